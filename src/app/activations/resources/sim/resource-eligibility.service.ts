/*
 * Supplies the SIM step with its texts and the card configuration in force, asks whether a card
 * may be used, and turns a photo of a card into its codes. The photo path goes from camera to
 * reading service, and a reading counts only with a success status. Refusals travel as an error
 * class of their own, which lets the last step tell them from failed calls. Photo problems are
 * reported and explained here, so the caller merely gets undefined.
 */
import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { DocumentView, action, dataObjects, formObject } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { DOCUMENT_CHANNEL, OcrValidationRequest } from '@core/documents/ocr-validation';
import { OcrDocumentScanService } from '@core/documents/ocr-document-scan.service';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { HttpService } from '@core/http/http.service';
import { DataAnswer, isAccepted, isFailedCall } from '@core/http/response-envelope';
import { ResourceParameter } from '@journey/activation-order';
import { CameraPreviewService } from '@kit/camera/camera-preview.service';
import { SimResourceConfig } from './sim-resource-config';

/**
 * The flag is worked out from the whole document: one entry with the right key and a truthy value
 * is enough. A document without entries gives false.
 */
const stepView = {
  forms: { title: formObject('title'), loadingText: formObject('loading_text') },
  actions: { confirm: action('confirm') },
  /** The scan button photographs the card instead of reading its barcode. */
  enabled: (document: Parameters<ReturnType<typeof dataObjects>>[0]) =>
    (dataObjects<{ key?: string; value?: unknown }[]>()(document) ?? []).some(
      ({ key, value }) => key === 'simcard_scan_backend' && !!value,
    ),
};
export type ResourceEligibilityConfig = DocumentView<typeof stepView>;

const photoView = {
  descriptionImportant: formObject('description_important'),
  description: formObject('description'),
  simcardScanLoading: formObject('simcard_scan_loading'),
  takePicture: action('take_picture'),
  takePictureCancel: action('take_picture_cancel'),
};

/**
 * A tuple of exactly one entry, so code that reads the first one needs no check.
 */
export type SimResourceRequest = [{ id?: string; type?: string; parameters: ResourceParameter[] }];

export interface SimValidation {
  /** Exactly "reject" refuses the card. */
  status?: { name?: string; description?: string };
}

/** What the photo of a card tells. Either may be missing. */
export interface SimReading {
  icc?: string;
  msisdn?: string;
}

/** Whether a SIM card may be used for the new line, and reading a card by photo. */
@Injectable({ providedIn: 'root' })
export class ResourceEligibilityService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly cameraPreviewService = inject(CameraPreviewService);
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly ocrDocumentScanService = inject(OcrDocumentScanService);
  private readonly sharedService = inject(SharedService);
  private readonly waitingService = inject(WaitingService);

  getConfig(): Promise<ResourceEligibilityConfig> {
    return this.documentsService.view(environment.endpoints.activations.getResourceEligibilityConfig, stepView);
  }

  /** The kind of card in force. */
  async getValidationSIMConfig(): Promise<SimResourceConfig | undefined> {
    const { getResourceValidationSIMConfig } = environment.endpoints.activations;
    const entries = await this.documentsService.read<SimResourceConfig[]>(getResourceValidationSIMConfig);
    // Only the boolean true counts, not the text, and the first such entry wins. Without one the
    // result is undefined, and the page stops loading.
    return entries.find(({ status }) => status === true);
  }

  postResourceEligibilityValidate(request: SimResourceRequest): Promise<DataAnswer<SimValidation[]>> {
    return this.httpService.post(environment.endpoints.activations.postResourceEligibility, request, {
      proof: isAccepted,
    });
  }

  /** Photographs a card and has it read. Nothing when the retailer leaves or the reading fails, which is said. */
  async openOCR(retakeCount: number, loadingText?: string): Promise<SimReading | undefined> {
    // Texts are a nicety here: if they can't be had, the camera opens without them, and no toast
    // appears.
    const texts = await this.documentsService
      .view(environment.endpoints.activations.getActivationsResourcesOcrConfig, photoView, { showToast: false })
      .catch(() => undefined);
    const photo = await this.cameraPreviewService.open(
      {
        titleText: texts?.descriptionImportant?.label,
        titleShow: texts?.descriptionImportant?.show,
        subtitleText: texts?.description?.label,
        subtitleShow: texts?.description?.show,
        takePhotoText: texts?.takePicture?.label,
        takePhotoShow: texts?.takePicture?.show,
        takePhotoIcon: texts?.takePicture?.icon?.url,
        takePhotoIconShow: texts?.takePicture?.icon?.show,
        cancelText: texts?.takePictureCancel?.label,
        cancelShow: texts?.takePictureCancel?.show,
        loadingText,
      },
      'sim',
      retakeCount,
      undefined,
      // The SIM step reports the photo under its own names.
      '',
    );
    // No photo means that the camera was left, which is reported as a cancellation and needs no
    // message.
    if (!photo) {
      this.report('Photo Capture Cancelled', retakeCount);
      return undefined;
    }
    // An empty label also falls back to the fixed text, which a check for undefined alone would
    // let through.
    const message = texts?.simcardScanLoading?.label || 'Leyendo la tarjeta...';
    try {
      // The await matters: without it a failed reading would leave the method as a rejected
      // promise and pass the catch by.
      return await this.waitingService.during(() => this.read(photo), message);
    } catch (error) {
      this.report('Photo Capture Failed', retakeCount);
      await this.explain(error);
      return undefined;
    }
  }

  private async read(photo: string): Promise<SimReading> {
    const request: OcrValidationRequest = {
      validation_type: 'national_id_validation',
      channel: DOCUMENT_CHANNEL,
      resources: [{ type: 'sim_card', sub_type: 'sim_card', image: photo, image_type: 'jpg' }],
    };
    // A missing answer becomes an empty object, so it has no status and is refused below instead
    // of breaking on the destructuring.
    const { status, data = [] } = (await this.ocrDocumentScanService.validate(request)) ?? {};
    // Compared in lower case, so SUCCESS and Success both pass. The description goes along only
    // with an error status; any other status is refused without a text.
    const outcome = status?.name?.toLowerCase();
    // A status that nobody knows is no reading either.
    if (outcome !== 'success') throw new RefusedReading(outcome === 'error' ? status?.description : undefined);
    // The first entry with the key decides. A number becomes text, while an empty or missing value
    // becomes undefined, so one code may be absent without spoiling the other.
    const valueOf = (key: string) => {
      const value = data.find((entry) => entry.key === key)?.value;
      return value ? String(value) : undefined;
    };
    return { icc: valueOf('icc_id'), msisdn: valueOf('msisdn') };
  }

  /** A failed call has its own message. */
  private async explain(error: unknown): Promise<void> {
    if (isFailedCall(error)) return;
    // Only the text of a refusal is passed on. The message of an unexpected error is technical and
    // stays out of what the retailer sees.
    await this.sharedService.presentFailure(error instanceof RefusedReading ? error.message : undefined);
  }

  private report(event: string, retake_count: number): void {
    // The fixed fields follow the journey's properties and so replace any of the same name.
    void this.analyticsService.track(event, {
      ...this.analyticsService.currentPropertiesActivation(),
      capture_element: 'sim',
      retake_count,
      verification_method: '',
    });
  }
}

/**
 * Marks an answer that came but held no usable reading. Standing last is fine, as the class is
 * first needed when a photo is read, long after the module has loaded.
 */
class RefusedReading extends Error {}
