/*
 * Asks who the customer is, has the backend check it and makes the checked record the order's
 * customer. Opening the page resets the results of an earlier check and adds what the journey
 * knows to the preloaded values; then the form loads. A submission runs through validate, which
 * records the answers and sends them, and take, which judges the reply and saves it. Only if both
 * agree does the journey go on. Later steps read what is stored in the shared services.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, OnDestroy, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { OcrDocumentScanService } from '@core/documents/ocr-document-scan.service';
import { ReadValue, readOf } from '@core/documents/preloaded-customer';
import { SharedService } from '@core/feedback/shared.service';
import { ToastType } from '@core/feedback/toast-type';
import { WaitingService } from '@core/feedback/waiting.service';
import { UNEXPECTED_ERROR, resultOf } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { CustomerRecord } from '@journey/activation-order';
import { ActivationsService } from '@journey/activations.service';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { TypedAnswers } from '@journey/typed-answers';
import { FormField } from '@kit/form/form-field';
import { FormSubmitEvent, submissionKey } from '@kit/form/form-submission';
import { FormComponent } from '@kit/form/form.component';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';
import { ConfirmRequestPinService } from '../../portability/confirm-request-pin.service';
import { TechnicalSupportService } from '../../technical-support/technical-support.service';
import { OtpService } from '../otp/otp.service';
import { CustomerIdentityService, CustomerValidationResult } from './customer-identity.service';
import { checkedCustomer, writtenFormats } from './customer-record';

/** Who the customer is, as the document says it. The backend's answer becomes the order's customer. */
@Component({
  selector: 'kv-customer-identity',
  imports: [FormComponent, StepFrameComponent],
  template: `
    <kv-step-frame [document]="config" (kvBack)="back()">
      @if (config.value) {
        <kv-form
          [config]="config.value"
          [isLoading]="sending.running"
          [dataPreloadedCustomer]="dataPreloadedCustomer"
          (fieldsFormReadyEvent)="prepare($event)"
          (submitFormEvent)="submitForm($event)"
        />
      }
    </kv-step-frame>
  `,
})
export class CustomerIdentityPage extends StepScreen implements OnDestroy, OnInit {
  protected readonly config = new Loading(() => this.load());
  protected readonly sending = new OneAtATime();

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly confirmRequestPinService = inject(ConfirmRequestPinService);
  private readonly customerIdentityService = inject(CustomerIdentityService);
  /**
   * This and otpService are read by field initialisers further down, which run in the order
   * written, so both must stay above dataPreloadedCustomer and typedAnswers.
   */
  private readonly ocrDocumentScanService = inject(OcrDocumentScanService);
  private readonly otpService = inject(OtpService);
  private readonly sharedService = inject(SharedService);
  private readonly technicalSupportService = inject(TechnicalSupportService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);
  private readonly waitingService = inject(WaitingService);

  /** The journey's own record: what is added here is there for the steps that follow. */
  protected readonly dataPreloadedCustomer = this.ocrDocumentScanService.dataPreloadedCustomer;

  /** Of whom the line and the document speak that were taken before. Where neither does, it may be anybody. */
  private readonly typedAnswers = new TypedAnswers(
    JSON.stringify(['identity', this.otpService.phoneOtp, this.dataPreloadedCustomer.data]),
  );

  ngOnInit(): void {
    this.activationsService.manualInputOCR = false;
    this.activationsService.notfounUser = false;
    // Nothing here waits for the status, and a failure is swallowed, so it can't keep the form
    // from opening.
    void this.validatePinStatusService.getStatus().catch(() => undefined);
    // Must run before the preload below. That adds the known number and nationality to the same
    // data, and the list would no longer be empty for a customer nobody has read.
    if (!this.dataPreloadedCustomer.data.length && !this.otpService.phoneOtp) this.typedAnswers.forget();
    // Comes before the load because the form is bound to the record itself: its data should be
    // complete when the form first appears.
    this.nationalityDocumentsPreload();
    void this.config.load();
  }

  ngOnDestroy(): void {
    this.typedAnswers.keep();
  }

  protected prepare(fields: FormField[]): void {
    this.lockApproved(fields);
    this.typedAnswers.putBack(fields);
  }

  /** The person whom the prevalidation has approved is the one who signs: who has another customer goes back. */
  private lockApproved(fields: FormField[]): void {
    if (!this.activationPortabilityService.currentUserDocument) return;
    for (const field of fields) {
      // Compares whole names: 'identification' is locked, 'identification_type' is not. Either the
      // field's name or its backend property is enough.
      if ([field.name, field.backend_property].includes('identification')) field.disabledHasValue = true;
    }
  }

  protected async submitForm(event: FormSubmitEvent): Promise<void> {
    await this.sending.run(async () => {
      try {
        // The waiting covers only the check; moving on happens after it. Whatever take or next
        // throws ends in the catch below, and the form stays open for another try.
        const mayGoOn = await this.waitingService.during(() => this.validate(event));
        if (mayGoOn) await this.next();
      } catch (failure) {
        console.warn(failure);
        await this.present(UNEXPECTED_ERROR);
      }
    });
  }

  private async load() {
    const config = await this.customerIdentityService.getCustomerValidationConfig();
    const properties = this.analyticsService.currentPropertiesActivation();
    void this.analyticsService.pageOrScreen('Identidad del Cliente');
    // Stands after the awaited configuration, so a failed load isn't tracked as loaded. The empty
    // national_id comes after the spread in order to override any number among the properties.
    void this.analyticsService.track('ID Page Loaded', { ...properties, national_id: '' });
    this.sharedService.journey = String(properties['journey'] ?? '');
    return config;
  }

  /** What was typed before the document was read stands behind the reading, and so counts more. */
  private nationalityDocumentsPreload(): void {
    // The document type is added only along with a nationality. With number 123 and no
    // nationality, just the identification is added.
    const { currentUserDocument, nationality, typeDocument } = this.activationPortabilityService;
    const known: ReadValue[] = [];
    if (currentUserDocument) {
      this.dataPreloadedCustomer.validate = true;
      known.push({ key: 'identification', value: currentUserDocument });
    }
    if (nationality) {
      known.push({ key: 'nationality', value: nationality });
      if (typeDocument) known.push({ key: 'identification_type', value: typeDocument });
    }
    const read = readOf(this.dataPreloadedCustomer.data, currentUserDocument);
    // Replaces the list but keeps the record, which the journey shares. The customer data step
    // reads these entries from there too.
    this.dataPreloadedCustomer.data = [...read, ...known];
  }

  /** Whether the journey may go on. */
  private async validate({ dataForm, fields, manualInputOCR, outputObject }: FormSubmitEvent): Promise<boolean> {
    const { activationPortabilityService: engine, activationsService, analyticsService } = this;
    // Starting over and naming the customer come before any answer is stored: if nameCustomer says
    // no, the values of the last attempt stay untouched.
    this.startOver(dataForm['identification']);
    if (!(await this.nameCustomer(textOf(dataForm['identification'])))) return false;
    // The default goes first. findNationality may then set the name to undefined for a type that
    // the nationality lacks; a default applied after it would fill that gap again.
    analyticsService.typeDocumentSelect ||= this.defaultDocument('name');
    this.findNationality(dataForm['nationality'], dataForm['identification_type']);
    engine.nationality = textOf(dataForm['nationality']);
    activationsService.manualInputOCR = manualInputOCR;
    const customer = this.filterTechnicalSupportObject(dataForm, outputObject);
    // Replaces the formats as a whole, unlike the later steps, which add theirs. A new identity
    // thus drops what was noted for the one before.
    activationsService.dateFormats = writtenFormats(fields, submissionKey);
    activationsService.email = textOf(customer['email']);
    void analyticsService.track('ID Submitted', {
      ...analyticsService.currentPropertiesActivation(),
      // The event keeps its member, but no document's number leaves for outside analytics.
      national_id: '',
      birth_date: customer['dob'],
      manual_input: manualInputOCR,
    });

    // A configured text means that this page explains a failure itself, so the call below is then
    // passed false and explainFailure speaks in its place.
    const refusal = this.config.value?.formatting.errorUserIncorrect;
    let answer: CustomerValidationResult | undefined;
    // Only the request is inside the try. What goes wrong in take is no failed call and is left to
    // submitForm.
    try {
      const order = { action: engine.headerXFunction ?? '', journey: engine.journey };
      const envelope = await this.customerIdentityService.postCustomerValidation({ customer, order }, !refusal);
      answer = envelope.response.data;
    } catch (failure) {
      await this.explainFailure(failure, refusal);
      return false;
    }
    // Closed meanwhile: the answer is about a journey that is over.
    return !this.left && this.take(answer ?? {}, customer);
  }

  /**
   * With 'reject' the step stays open. With 'notfound' it goes on only if the document has a
   * nextStep, and the customer is then marked as unknown. Other names go on, and so does an empty
   * reply: it adds no attributes, so the record rests on what was typed.
   */
  private async take({ status, customer }: CustomerValidationResult, typed: CustomerRecord): Promise<boolean> {
    const name = status?.attributes?.name?.value;
    const text = status?.attributes?.description?.formattedValue;
    const isUnknown = name === 'notfound';
    if (name === 'reject') {
      void this.analyticsService.track('Invalid ID Notified', {
        ...this.analyticsService.currentPropertiesActivation(),
        verification_method: 'otp',
        error_message: text,
      });
    }
    if (name === 'reject' || (isUnknown && !this.config.value?.formatting.nextStep)) {
      await this.present(text || UNEXPECTED_ERROR);
      return false;
    }
    const { activationPortabilityService: engine } = this;
    // Unwraps the attributes into a list: { identification: { value: '123' } } becomes [{ key:
    // 'identification', value: '123' }].
    const answered = Object.entries(customer?.attributes ?? {}).map(([key, wrapped]) => ({
      key,
      value: wrapped?.value,
    }));
    // A form without the number's field leaves it to the prevalidation.
    const identification = typed.identification || engine.currentUserDocument;
    // The typed answers go in with the number already settled. If the checked record still has
    // none, the error below ends the attempt before anything is saved, and submitForm shows the
    // general message.
    const checked = checkedCustomer({ ...typed, identification }, answered);
    // Nobody could tell later whose order it is.
    if (!checked.identification) throw new Error('The customer has no document');
    checked.identification_type ||= this.defaultDocument('value');
    // Set only once the reply is accepted. The customer data page copies it when it is created, so
    // it has to be stored before next() is called.
    this.activationsService.notfounUser = isUnknown;
    this.saveDataPostConfirmRequestPin(checked);
    this.saveDataCustomerIdentity(checked);
    return true;
  }

  private saveDataPostConfirmRequestPin(customer: CustomerRecord): void {
    this.confirmRequestPinService.dataPostConfirmRequestPin = {
      customer_id_number: customer.identification,
      customer_id_type: customer.identification_type,
      nationality: customer.nationality,
    };
  }

  /**
   * Relies on validate having set the nationality, and findNationality the type, for this same
   * submission.
   */
  private saveDataCustomerIdentity(customer: CustomerRecord): void {
    const { activationPortabilityService: engine } = this;
    this.activationsService.dataConfirmActivation.customer = customer;
    // Nationality 'NI' and type 'C' give 'NIC'. If both are empty texts, the former type stays.
    // CustomerFormsService filters by this value where a form asks for it.
    engine.currentUserType = `${engine.nationality ?? ''}${engine.typeDocument}` || engine.currentUserType;
  }

  /** Fields of a repair's order go there; the others are the customer's. */
  private filterTechnicalSupportObject(
    dataForm: FormSubmitEvent['dataForm'],
    outputObject: FormSubmitEvent['outputObject'],
  ): Record<string, unknown> {
    // With color marked 'resources' in outputObject, { color: 'red', email: 'x' } sends color to
    // the repair and returns { email: 'x' }. A key without an entry belongs to the customer.
    const isParameter = (key: string) => outputObject.find((entry) => entry.key === key)?.value === 'resources';
    const entries = Object.entries(dataForm);
    // Called even when no field is a parameter, and then with an empty list.
    this.technicalSupportService.writeParameters(
      entries.filter(([key]) => isParameter(key)).map(([name, value]) => ({ name, value: value as string })),
    );
    return Object.fromEntries(entries.filter(([key]) => !isParameter(key)));
  }

  /** A type that the nationality doesn't have leaves none. */
  private findNationality(nationality: unknown, type: unknown): void {
    // Both sides are compared as text, so 5 matches '5'. A nationality that isn't in the list
    // changes nothing. One that is there overwrites the type, with an empty text if it doesn't
    // have the type chosen.
    const nationalities = this.config.value?.dataObjects?.['select_nationality_types'];
    const chosen = nationalities?.find(({ value }) => textOf(value) === textOf(nationality));
    if (!chosen) return;
    const types = chosen['identification_type'] as { name?: string; value?: unknown }[] | undefined;
    const chosenType = types?.find(({ value }) => textOf(value) === textOf(type));
    this.analyticsService.nationalitySelect = chosen.name;
    this.analyticsService.typeDocumentSelect = chosenType?.name;
    this.activationPortabilityService.typeDocument = textOf(chosenType?.value) ?? '';
  }

  private defaultDocument(member: 'name' | 'value'): string {
    // Only a true boolean marks the default; the text 'true' doesn't. Without a default the result
    // is an empty text, which the callers' ||= treats as still unset.
    const types = this.config.value?.dataObjects?.['select_document_types'];
    return textOf(types?.find((type) => type['default'] === true)?.[member]) ?? '';
  }

  private async explainFailure(failure: unknown, refusal: string | undefined): Promise<void> {
    // The configured text is kept for status 400 and shown as a warning. Other failures show the
    // server's own text if it sent one.
    if (refusal && failure instanceof HttpErrorResponse && failure.status === 400) {
      await this.present(refusal, 'warning');
      return;
    }
    const text = resultOf(failure)?.result_message?.formattedValue;
    // Without a configured text, the call itself has said already that something went wrong.
    if (text || refusal) await this.present(text || UNEXPECTED_ERROR);
  }

  private async present(message: string, type: ToastType = 'error'): Promise<void> {
    // The requests can outlast the page. Once it has been left, a message about it would turn up
    // over another screen.
    if (!this.left) await this.sharedService.presentToast({ message, type, showIcon: true });
  }
}

/** Codes come as texts and as numbers. */
const textOf = (value: unknown): string | undefined =>
  value === undefined || value === null || value === '' ? undefined : String(value);
