/*
 * Scans both sides of an identity document, compares the number read with the one the customer
 * typed, and keeps the data for later forms. The base class runs the loop of camera, judgement and
 * retake; this class supplies the request, the comparison, what is kept and what happens when
 * attempts run out. The same step also serves as a stand-alone identity test, which closes a modal
 * instead of moving through the journey.
 */
import { Component } from '@angular/core';

import { ActivationModalId } from '@core/constants/constants';
import { DocumentStepConfig, isOn } from '@core/documents/ocr-step-config';
import { OcrValidation } from '@core/documents/ocr-validation';
import { FailedAttemptsErrorPage } from './failed-attempts-error.page';
import { PhotoGuideComponent } from './photo-guide.component';
import { refusalReport } from './photo-step';
import { Side, TwoSidesStep } from './two-sides-step';

const valueOf = (result: OcrValidation | undefined, key: string) =>
  result?.data?.find((entry) => entry.key === key)?.value;

/** Accents and case don't make another document. */
const plain = (number: unknown) =>
  String(number)
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase();

/** Photographs the customer's identity document, from which later forms are filled. */
@Component({
  selector: 'kv-ocr-document-scan',
  imports: [PhotoGuideComponent],
  template: `
    <kv-photo-guide
      [config]="config"
      [busy]="taking.running"
      (kvTake)="onClickTakePhotoFront()"
      (kvBack)="onClickBackButton()"
    />
  `,
})
export class OcrDocumentScanPage extends TwoSidesStep<DocumentStepConfig> {
  protected readonly captures = {
    front: ['ID front', 'Document Scan'],
    back: ['ID back', 'Document Scan'],
  } as const;

  /**
   * Data from an earlier scan is dropped on opening, and validate stays false until keep has
   * stored a side.
   */
  override ngOnInit(): void {
    this.ocrDocumentScanService.ensureRequestId();
    this.ocrDocumentScanService.dataPreloadedCustomer = { data: [], validate: false };
    void this.analyticsService.pageOrScreen('Foto del documento');
    super.ngOnInit();
  }

  /**
   * Leaving a test gives the same role as running out of attempts; the data value close tells the
   * two apart.
   */
  override async onClickBackButton(): Promise<void> {
    await (this.isTest ? this.closeTest('true', 'close') : super.onClickBackButton());
  }

  /**
   * The open modals are closed first, so that closing them can't take the new page along.
   */
  async openFailedAttemptsErrorPage(indentificationMatch: boolean): Promise<void> {
    await this.modalsService.closeAll();
    await this.modalsService.open({
      id: ActivationModalId.failedAttemptsError,
      load: async () => FailedAttemptsErrorPage,
      backdropDismiss: false,
      componentProps: { config: this.config.value, indentificationMatch },
    });
  }

  protected override begin(): void {
    this.photographCustomer();
  }

  protected readConfig(): Promise<DocumentStepConfig> {
    return this.ocrDocumentScanService.getConfig();
  }

  /**
   * Looks up the nationality and then the document type in the configuration. If either is not
   * found, the national id check and type are used.
   */
  protected request(photo: string, sub_type: string) {
    const { nationality, typeDocument, headerXFunction } = this.activationPortabilityService;
    const kind = this.config.value?.dataObjects?.select_nationality_types
      ?.find(({ value }) => value === nationality)
      ?.identification_type?.find(({ value }) => value === typeDocument);
    const validation_type = kind?.ocr_validation_type || 'national_id_validation';
    const request = this.requestFor(photo, {
      validation_type,
      type: kind?.ocr_document_type || 'national_id',
      sub_type,
    });
    const [resource] = request.resources;
    // Only checks other than the national one carry the nationality, inside the single resource
    // that requestFor has built.
    return {
      ...request,
      action: headerXFunction,
      resources: [validation_type === 'national_id_validation' ? resource : { ...resource, nationality }],
    };
  }

  /** A number that one of the two lacks speaks against nothing. */
  protected override validIdentification(result: OcrValidation | undefined): boolean {
    const expected = this.activationPortabilityService.currentUserDocument;
    const read = valueOf(result, 'identification');
    return !expected || !read || plain(expected) === plain(read);
  }

  protected override keep(side: Side, result: OcrValidation | undefined): void {
    // In a test only the front's data is kept.
    if (this.isTest && side === 'back') return;
    super.keep(side, result, this.config.value?.forms.replaceIndetication?.show);
  }

  /**
   * In this step's test the role false means accepted and true means given up or left. The profile
   * picture step uses them the other way round.
   */
  protected override async finish(): Promise<void> {
    await (this.isTest ? this.closeTest('false') : super.finish());
  }

  protected async giveUp(side: Side, indentificationMatch: boolean): Promise<void> {
    // When manual entry is allowed, a used-up front still leads to the back, without a message. If
    // the back is hidden, or is itself used up, the message of that side's limit is shown and the
    // next step opens.
    const { forms, formatting } = this.config.value!;
    if (this.isTest) return this.closeTest('true');
    if (!isOn(formatting.retryManualEntry)) return this.openFailedAttemptsErrorPage(indentificationMatch);
    const isLast = side === 'back' || !forms.documentScanBack?.show;
    if (isLast) {
      const limit = side === 'front' ? formatting.ocrRetriesScanFront : formatting.ocrRetriesScanBack;
      await this.showError(limit?.error?.message);
    }
    await (isLast ? this.nextStepInFlow() : this.photograph('back'));
  }

  protected override successReport(result: OcrValidation | undefined) {
    return { scoring: valueOf(result, 'scoring'), identification_version: valueOf(result, 'identification_version') };
  }

  protected override refusalReport(result: OcrValidation | undefined) {
    // The number of somebody's document is nobody's business but the backend's.
    const data = result?.data?.filter(({ key }) => key !== 'identification');
    // The filtered copy is passed on because raw_response is a dump of whatever result is given;
    // the full one would carry the number along.
    return {
      ...refusalReport(result && { ...result, data }),
      fields: data ?? [],
      ...this.successReport(result),
    };
  }
}
