import { Injectable, inject } from '@angular/core';

import { applyingTo } from '../config/document-view';
import { DocumentsService } from '../config/documents.service';
import { environment } from '../environment/environment';
import { HttpService } from '../http/http.service';
import { holdsList } from '../http/response-envelope';
import { MAX_PHOTO_SIZE, compressImage } from '../images/compress-image';
import { getSizeOfBase64 } from '../images/image-files';
import { RunningJourney } from '../ports/ports';
import {
  CustomerPhotoStepConfig,
  DeviceStepConfig,
  DocumentStepConfig,
  customerPhotoStepView,
  deviceStepView,
  documentStepView,
} from './ocr-step-config';
import { OcrValidation, OcrValidationRequest, OcrValidationResult } from './ocr-validation';
import { PreloadedCustomer } from './preloaded-customer';

/** A photo that can't be sent: nobody has told the retailer yet. A failed call has shown its own message. */
export class UnusablePhoto extends Error {}

/** Sends photos to be read, and shows what the running journey knows of the customer's document. */
@Injectable({ providedIn: 'root' })
export class OcrDocumentScanService {
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly runningJourney = inject(RunningJourney);

  get requestId(): string {
    return this.runningJourney.requestId;
  }

  set requestId(id: string) {
    this.runningJourney.requestId = id;
  }

  get dataPreloadedCustomer(): PreloadedCustomer {
    return this.runningJourney.dataPreloadedCustomer;
  }

  set dataPreloadedCustomer(read: PreloadedCustomer) {
    this.runningJourney.dataPreloadedCustomer = read;
  }

  /** For photos of the identity document, as it applies to the customer's kind of document. */
  getConfig(): Promise<DocumentStepConfig> {
    const { currentFlowAllFlow, currentUserType } = this.runningJourney;
    return this.documentsService.view(
      environment.endpoints.activations.ocr.getOcrDocumentValidationConfig,
      documentStepView,
      { filters: [applyingTo(currentFlowAllFlow, currentUserType)] },
    );
  }

  getDeviceOcrConfig(): Promise<DeviceStepConfig> {
    return this.documentsService.view(environment.endpoints.activations.ocr.getOcrDeviceConfig, deviceStepView, {
      filters: [applyingTo(this.runningJourney.currentFlowAllFlow)],
    });
  }

  getConfigOcrProfilePicture(): Promise<CustomerPhotoStepConfig> {
    return this.documentsService.view(
      environment.endpoints.activations.ocr.getOcrProfilePictureConfig,
      customerPhotoStepView,
    );
  }

  /** Keeps the id that the journey already has. */
  ensureRequestId(): string {
    this.requestId ||= crypto.randomUUID();
    return this.requestId;
  }

  postOcrDocumentValidation(request: OcrValidationRequest): Promise<OcrValidationResult> {
    if (request.request_id) this.runningJourney.sendsFile();
    return this.httpService.post<{ data: OcrValidation[] }>(
      environment.endpoints.activations.ocr.postOcrDocumentValidation,
      request,
      { proof: holdsList },
    );
  }

  /** Has the backend look at the request's photo, made small enough to travel. */
  async validate(request: OcrValidationRequest): Promise<OcrValidation | undefined> {
    const resources = await Promise.all(
      request.resources.map(async (resource) => ({ ...resource, image: await this.fit(resource.image) })),
    );
    const { response } = await this.postOcrDocumentValidation({ ...request, resources });
    return response.data[0];
  }

  private async fit(photo: string): Promise<string> {
    try {
      return getSizeOfBase64(photo) > MAX_PHOTO_SIZE ? await compressImage(photo) : photo;
    } catch {
      throw new UnusablePhoto();
    }
  }
}
