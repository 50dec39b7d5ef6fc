import { Directive, EventEmitter, Input, Output, inject } from '@angular/core';

import { RunningJourney } from '@core/ports/ports';
import { OcrDocumentScanService } from '@core/documents/ocr-document-scan.service';
import { DOCUMENT_CHANNEL, OcrValidationResult, isRefused } from '@core/documents/ocr-validation';
import { SharedService } from '@core/feedback/shared.service';
import { isFailedCall } from '@core/http/response-envelope';
import { FormWidget } from '@kit/widgets/form-widget';

/** The texts and names of a document field, as a form keeps them. */
export interface DocumentField {
  label?: string;
  otherLabel?: string;
  typeFile?: string;
  subTypeFile?: string;
  validationTypeFile?: string;
  takePhotoText?: string;
  takePhotoIcon?: string;
  cancelText?: string;
  loadingText?: string;
  captureElement?: string;
  icon?: string;
}

/** What the form hands to each of its document fields; not every one needs all of it. */
@Directive()
export abstract class DocumentWidget extends FormWidget {
  @Input() id?: string;
  @Input() label?: string = '';
  @Input() otherLabel?: string = '';
  @Input() typeFile?: string = '';
  @Input() subTypeFile?: string = '';
  @Input() validationType?: string = '';
  @Input() takePhotoText?: string = '';
  @Input() takePhotoIcon?: string = '';
  @Input() cancelText?: string = '';
  @Input() loadingText?: string = '';
  /** What is photographed or picked, for the reports. */
  @Input() captureElement?: string = '';
  @Input() icon?: string = '';
  @Input() disabled?: boolean | null;
  @Input() required?: boolean | null;
  @Input() url?: string;
  @Input() showIcon?: boolean | null;

  /** All the texts and names at once. */
  @Input() set field(field: DocumentField) {
    this.label = field.label;
    this.otherLabel = field.otherLabel;
    this.typeFile = field.typeFile;
    this.subTypeFile = field.subTypeFile;
    this.validationType = field.validationTypeFile;
    this.takePhotoText = field.takePhotoText;
    this.takePhotoIcon = field.takePhotoIcon;
    this.cancelText = field.cancelText;
    this.loadingText = field.loadingText;
    this.captureElement = field.captureElement;
    this.icon = field.icon;
  }

  protected get isDisabled(): boolean {
    return !!this.disabled || this.controlDisabled;
  }
}

/** A field that holds one document, which the backend has to accept. */
@Directive()
export abstract class PostedDocumentWidget extends DocumentWidget {
  /** A document is held. */
  @Input() value = false;

  @Output() readonly kvChange = new EventEmitter<true | string>();

  fileLoaded = false;
  isLoading = false;
  /** The overlay of the last post. */
  loading?: HTMLIonLoadingElement;

  protected abstract readonly failureText: string;
  protected readonly ocrDocumentScanService = inject(OcrDocumentScanService);

  private readonly sharedService = inject(SharedService);
  private readonly runningJourney = inject(RunningJourney);

  clear(): void {
    this.fileLoaded = false;
    this.value = false;
  }

  clearFile(): void {
    this.clear();
    this.kvChange.emit('');
  }

  createLoading(message: string, icon: string, duration?: number): Promise<HTMLIonLoadingElement> {
    return this.sharedService.createLoadingPrimary({ message, icon, iconShow: 'assets/icons/loader.svg', duration });
  }

  /** What both kinds of request begin with. */
  protected get requestHead() {
    return {
      journey: this.runningJourney.journey,
      channel: DOCUMENT_CHANNEL,
      request_id: this.ocrDocumentScanService.requestId,
    };
  }

  protected hold(payload: true | string): void {
    this.fileLoaded = true;
    this.value = true;
    this.kvChange.emit(payload);
  }

  /** Sends the document under an overlay; tells whether the backend answered. */
  protected async post(message: string, send: () => Promise<OcrValidationResult>): Promise<boolean> {
    this.isLoading = true;
    try {
      this.loading = await this.createLoading(message, 'loading');
      await this.loading.present();
      const answer = await send();
      if (!isRefused(answer)) this.hold(true);
      return true;
    } catch (failure) {
      this.value = false;
      // A failed call has shown its own message.
      if (!isFailedCall(failure)) await this.showFailure();
      return false;
    } finally {
      this.isLoading = false;
      await this.loading?.dismiss();
    }
  }

  private showFailure(): Promise<void> {
    return this.sharedService.presentFailure(this.failureText, 3000);
  }
}
