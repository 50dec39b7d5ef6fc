/*
 * Posts a document's file to the backend for validation and returns the answer.
 */
import { Injectable, inject } from '@angular/core';

import { environment } from '../environment/environment';
import { HttpService } from '../http/http.service';
import { holdsList } from '../http/response-envelope';
import { RunningJourney } from '../ports/ports';
import { FileUploadRequest, OcrValidation, OcrValidationResult } from './ocr-validation';

@Injectable({ providedIn: 'root' })
export class FilesUploaderService {
  private readonly httpService = inject(HttpService);
  private readonly runningJourney = inject(RunningJourney);

  postDocumentValidation(request: FileUploadRequest): Promise<OcrValidationResult> {
    // The running journey is told before the post goes out, so it knows of the file even when the
    // call fails.
    this.runningJourney.sendsFile();
    return this.httpService.post<{ data: OcrValidation[] }>(environment.endpoints.activations.postFileUpload, request, {
      proof: holdsList,
    });
  }
}
