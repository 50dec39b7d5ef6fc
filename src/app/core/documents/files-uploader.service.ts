import { Injectable, inject } from '@angular/core';

import { environment } from '../environment/environment';
import { HttpService } from '../http/http.service';
import { holdsList } from '../http/response-envelope';
import { FileUploadRequest, OcrValidation, OcrValidationResult } from './ocr-validation';

@Injectable({ providedIn: 'root' })
export class FilesUploaderService {
  private readonly httpService = inject(HttpService);

  postDocumentValidation(request: FileUploadRequest): Promise<OcrValidationResult> {
    return this.httpService.post<{ data: OcrValidation[] }>(environment.endpoints.activations.postFileUpload, request, {
      proof: holdsList,
    });
  }
}
