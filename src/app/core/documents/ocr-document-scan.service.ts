import { Injectable, inject } from '@angular/core';

import { environment } from '../environment/environment';
import { HttpService } from '../http/http.service';
import { OcrValidation, OcrValidationRequest, OcrValidationResult } from './ocr-validation';
import { PreloadedCustomer } from './preloaded-customer';

/** Sends photos to be read and keeps what a journey knows of the customer's document. */
@Injectable({ providedIn: 'root' })
export class OcrDocumentScanService {
  /** Ties the photos, files and order of one journey together. */
  requestId = '';
  dataPreloadedCustomer: PreloadedCustomer = { data: [], validate: false };

  private readonly httpService = inject(HttpService);

  /** Keeps the id that the journey already has. */
  ensureRequestId(): string {
    this.requestId ||= crypto.randomUUID();
    return this.requestId;
  }

  postOcrDocumentValidation(request: OcrValidationRequest): Promise<OcrValidationResult> {
    return this.httpService.post<{ data: OcrValidation[] }>(
      environment.endpoints.activations.ocr.postOcrDocumentValidation,
      request,
    );
  }
}
