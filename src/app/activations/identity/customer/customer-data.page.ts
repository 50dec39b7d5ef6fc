/*
 * Collects further data of a customer whom an earlier step has put on the order. Loading the
 * configuration also fetches the lists the form needs and gathers what is known already, from the
 * order and from the document reading. Choosing a place fetches the list that depends on it.
 * Submitting checks the e-mail first and only then writes to the shared order and goes on.
 */
import { Component, OnDestroy, OnInit, inject, viewChild } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { OcrDocumentScanService } from '@core/documents/ocr-document-scan.service';
import { PreloadedCustomer, readOf } from '@core/documents/preloaded-customer';
import { SharedService } from '@core/feedback/shared.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { ActivationsService } from '@journey/activations.service';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { TypedAnswers } from '@journey/typed-answers';
import { findCharacteristic } from '@kit/form/dynamic-form-config';
import { PendingError } from '@kit/form/field-validators';
import { FormSubmitEvent, submissionKey } from '@kit/form/form-submission';
import { ChangeSelectEvent, FormComponent } from '@kit/form/form.component';
import { CustomerIdentityService } from './customer-identity.service';
import { buildCustomer, combineNames, memberAtPath, searchAtributes, writtenFormats } from './customer-record';
import { deepMerge } from './deep-merge';

/** The rest of what the operator needs to know of the customer: profession, e-mail, address. */
@Component({
  selector: 'kv-customer-data',
  imports: [FormComponent, StepFrameComponent],
  template: `
    <kv-step-frame [document]="config" (kvBack)="back()">
      @if (config.value) {
        <kv-form
          [config]="config.value"
          [isLoading]="sending.running"
          [infoFound]="notFound"
          [clearEmailError]="errorEmail"
          [dataPreloadedCustomer]="dataPreloadedCustomer"
          (fieldsFormReadyEvent)="typedAnswers.putBack($event)"
          (submitFormEvent)="saveAditionalData($event)"
          (changeSelectEvent)="searchDeparmentInfo($event)"
        />
      }
    </kv-step-frame>
  `,
})
export class CustomerDataPage extends StepScreen implements OnInit, OnDestroy {
  protected readonly config = new Loading(() => this.initializeFormCustomerData());
  protected readonly sending = new OneAtATime();
  /**
   * Filled while the configuration loads, before config.value exists, so the form has the known
   * values from its first rendering.
   */
  protected dataPreloadedCustomer: PreloadedCustomer = { data: [], validate: true };
  /**
   * Gets a new object with each rejection. The binding therefore changes even if the same field is
   * rejected twice running.
   */
  protected errorEmail: PendingError = { name: '', value: false };
  protected readonly typedAnswers = new TypedAnswers('customer-data');

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly customerIdentityService = inject(CustomerIdentityService);
  private readonly ocrDocumentScanService = inject(OcrDocumentScanService);
  private readonly sharedService = inject(SharedService);
  private readonly waitingService = inject(WaitingService);
  private readonly form = viewChild(FormComponent);

  /** The backend didn't know the customer: nothing that is filled in is settled yet. */
  protected readonly notFound = this.activationsService.notfounUser;
  /**
   * Found by combineNames on loading and needed again by buildCustomer on submitting, so it has to
   * outlive the load.
   */
  private joinedNames: string[] = [];
  private states = { state: '', city: '' };
  /** The last request for each list. A former one's answer belongs to a place that is no longer chosen. */
  private readonly asked = new Map<string, object>();

  ngOnInit(): void {
    this.track('Client Details Loaded');
    void this.config.load();
  }

  ngOnDestroy(): void {
    this.typedAnswers.keep();
  }

  /**
   * Level 1 starts a new place. Choosing state 5 there asks for ('5', ''); choosing city 7 at the
   * next level asks for ('5', '7'). Without the reset, a new state would be sent with the former
   * city. Clearing the map also disowns requests still running for lists further down.
   */
  protected async searchDeparmentInfo({ arraychanged, name, value, level }: ChangeSelectEvent): Promise<void> {
    if (Number(level) === 1) {
      this.states = { state: '', city: '' };
      this.asked.clear();
    }
    this.states = { ...this.states, [name]: String(value ?? '') };
    // An empty object serves as a token: it equals only itself, so two requests for the same list
    // can be told apart.
    const request = {};
    this.asked.set(arraychanged, request);
    const { state, city } = this.states;
    try {
      const childrens = await this.waitingService.during(() => this.customerIdentityService.getStatesList(state, city));
      // Suppose state 5 is chosen and then state 6, and the answer for 5 comes last. The map holds
      // the token of 6 by then, so the late list is dropped.
      if (this.asked.get(arraychanged) === request) {
        this.form()?.changeChildresOpction({ children: arraychanged, childrens });
      }
    } catch (failure) {
      // The call has shown its message; choosing the place again asks again.
      console.warn(failure);
    }
  }

  /**
   * Nothing reaches the order until the e-mail has passed and the page is still open. The check of
   * left comes after the wait because the user can leave during the request.
   */
  protected async saveAditionalData(event: FormSubmitEvent): Promise<void> {
    await this.sending.run(async () => {
      this.startOver();
      const email = event.dataForm['email'] as string | undefined;
      if (!(await this.validateEmailCustomer(email)) || this.left) return;
      // A visible field that was emptied clears the stored address. A form that doesn't show the
      // field leaves the address from the identity step alone.
      const asksForEmail = event.fields.some((field) => field.visible && submissionKey(field) === 'email');
      if (asksForEmail) this.activationsService.email = email;
      const order = this.activationsService.dataConfirmActivation;
      // Has to come before deepMerge. The merge writes into the order that holds this customer;
      // assigned afterwards, the new record would take the place of the one just merged into.
      order.customer = buildCustomer(order.customer, event, this.config.value?.country ?? '', this.joinedNames);
      this.track('Client Details Submitted');
      deepMerge(order, event.object);
      // Empty fields add no format, so one stored earlier under their key stays. Each filled field
      // is noted by its submission key and by its path in the order; for an equal key the path's
      // entry wins.
      const filled = event.fields.filter((field) => event.dataForm[submissionKey(field)]);
      Object.assign(
        this.activationsService.dateFormats,
        writtenFormats(filled, submissionKey),
        writtenFormats(filled, memberAtPath),
      );
      await this.next();
    });
  }

  /**
   * The configuration must come first, as it decides which lists are wanted. Those are then
   * fetched side by side, and if either fails, so does the whole load.
   */
  private async initializeFormCustomerData() {
    const config = await this.customerIdentityService.getAditionCustomerDataConfig();
    const { searchApiDeparment, searchApiProfession } = config.forms;
    const [states, profession] = await Promise.all([
      searchApiDeparment?.show ? this.customerIdentityService.getStatesList('', '') : undefined,
      searchApiProfession?.show ? this.customerIdentityService.getProfesionList() : undefined,
    ]);
    const { customer } = this.activationsService.dataConfirmActivation;
    const known = searchAtributes(customer, config.formObjects, this.activationsService.dateFormats);
    // The number on the order goes before the one from the prevalidation, which only fills in when
    // the order has none.
    const number = customer.identification || this.activationPortabilityService.currentUserDocument;
    const read = readOf(this.ocrDocumentScanService.dataPreloadedCustomer.data, number);
    const { data, joined } = combineNames(known, read, config.formObjects);
    this.dataPreloadedCustomer = { data: this.typedAnswers.without(data), validate: true };
    this.joinedNames = joined;
    // A list that wasn't fetched is undefined and spreads to nothing, so a configured list of that
    // name remains. A fetched one replaces it.
    const dataObjects = { ...config.dataObjects, ...(states && { states }), ...(profession && { profession }) };
    return { ...config, dataObjects };
  }

  /** Whether the address may be used. A form without one has nothing to ask. */
  private async validateEmailCustomer(email: string | undefined): Promise<boolean> {
    // Only the answer 'rejected' marks the address as bad; an answer without data lets it pass. A
    // failed request stops the submission too, but without marking the field.
    const rule = this.config.value?.forms.validationEmail;
    if (!rule?.show || !email) return true;
    try {
      const answer = await this.waitingService.during(() =>
        this.customerIdentityService.postEmailCustomerValidation({ email }),
      );
      if (answer.response.data?.value !== 'rejected') return true;
    } catch (failure) {
      // The call has shown its message.
      console.warn(failure);
      return false;
    }
    // The rule object itself says which field gets the error and what the message is. The field is
    // marked before the message is awaited, so both are there together.
    const given = (key: string) => String(findCharacteristic(rule, key)?.value ?? '');
    this.errorEmail = { name: given('name'), value: true };
    await this.sharedService.presentFailure(given('error_message'));
    return false;
  }

  private track(event: string): void {
    void this.analyticsService.track(event, this.analyticsService.currentPropertiesActivation());
  }
}
