/*
 * Shows the form for the number and its PIN, has them checked by the backend, and on success
 * writes them into the order and moves to the next step. Loading the document also prepares a
 * retried order, and the form then reports its fields, into which kept or requested answers are
 * put. When the screen is opened after a PIN request, the data of that request replaces both the
 * kept answers and the preloaded order. Asking for a PIN opens the request screen and then closes
 * this one. Submitting and asking each run through a guard of their own.
 */
import { Component, Input, OnDestroy, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ActivationModalId, RequestPinFlow } from '@core/constants/constants';
import { PreloadedCustomer } from '@core/documents/preloaded-customer';
import { SharedService } from '@core/feedback/shared.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { inTime } from '@core/http/no-answer';
import { UNEXPECTED_ERROR, resultOf } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { ResourceParameter, parametersOf, withParameters } from '@journey/activation-order';
import { ActivationsService } from '@journey/activations.service';
import { ConfirmRequestPinData } from '@journey/journey-record';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { TypedAnswers } from '@journey/typed-answers';
import { FormField } from '@kit/form/form-field';
import { FormSubmitEvent } from '@kit/form/form-submission';
import { FormComponent } from '@kit/form/form.component';
import { ConfirmRequestPinService } from './confirm-request-pin.service';
import { prefill } from './prefill';

/** The number that the customer brings, and the PIN with which its operator lets it go. */
@Component({
  selector: 'kv-confirm-request-pin',
  imports: [FormComponent, StepFrameComponent],
  template: `
    <kv-step-frame [document]="config" (kvBack)="back()">
      @if (config.value) {
        <kv-form
          [config]="config.value"
          [isLoading]="sending.running"
          [dataPreloadedCustomer]="dataPreloadedCustomer"
          (fieldsFormReadyEvent)="fieldsFormReadyEvent($event)"
          (clickOpenRequestPinEvent)="onClickOpenRequestPin()"
          (submitFormEvent)="submitForm($event)"
        />
      }
    </kv-step-frame>
  `,
})
export class ConfirmRequestPinPage extends StepScreen implements OnInit, OnDestroy {
  /** Set when a PIN has just been asked for, with the form that asked. */
  @Input() requestPinFlow?: (typeof RequestPinFlow)[keyof typeof RequestPinFlow];
  /**
   * Used only when requestPinFlow says that a PIN has been asked for.
   */
  @Input() dataPostRequestPin: Record<string, unknown> = {};

  protected readonly config = new Loading(() => this.initializeForm());
  protected readonly sending = new OneAtATime();
  protected dataPreloadedCustomer: PreloadedCustomer = { data: [], validate: false };

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly confirmRequestPinService = inject(ConfirmRequestPinService);
  private readonly sharedService = inject(SharedService);
  private readonly waitingService = inject(WaitingService);
  private readonly asking = new OneAtATime();
  private readonly typedAnswers = new TypedAnswers('donor');
  private isPrefilled = false;
  private fields: readonly FormField[] = [];

  ngOnInit(): void {
    this.activationPortabilityService.dynamicSignature = true;
    // After a request its data count, and the PIN typed before is another one.
    if (this.comesFromRequest) this.typedAnswers.forget();
    void this.config.load();
  }

  /** The form tells so again whenever a field comes or goes. */
  protected fieldsFormReadyEvent(fields: FormField[]): void {
    this.typedAnswers.putBack(fields);
    // Stored before the early return below, because typedText has to read the present fields also
    // when nothing is prefilled.
    this.fields = fields;
    // Prefills once only: the event comes again when a field appears or goes, and another prefill
    // could put the requested values over what was typed since.
    if (this.isPrefilled || !this.comesFromRequest) return;
    this.isPrefilled = true;
    prefill(fields, this.dataPostRequestPin);
  }

  ngOnDestroy(): void {
    this.typedAnswers.keep();
  }

  /**
   * Gives undefined when the form has no such field or has not reported its fields yet.
   */
  private typedText(id: string): unknown {
    return this.fields.find((field) => field.id === id)?.control.value;
  }

  protected async onClickOpenRequestPin(): Promise<void> {
    await this.asking.run(async () => {
      // ngOnInit sets this to true again when the step is opened anew.
      this.activationPortabilityService.dynamicSignature = false;
      // A quick way back opens this step anew before the old one has gone.
      this.typedAnswers.keep();
      await this.modalsService.open({
        id: ActivationModalId.requestPin,
        load: () => import('./request-pin.page').then((module) => module.RequestPinPage),
        componentProps: {
          requestPinFlow: RequestPinFlow.activationPortability,
          dataConfirmActivationCustomer: this.activationsService.dataConfirmActivation.customer,
          typed: { donor_msisdn: this.typedText('donor_msisdn'), operator_id: this.typedText('operator_id') },
          currentComponent: this.currentComponent,
        },
        backdropDismiss: false,
      });
      // Only now, so that no earlier step is seen in between.
      await this.modalsService.closeModal(ActivationModalId.confirmRequestPin);
    });
  }

  protected async submitForm({ dataForm }: FormSubmitEvent): Promise<void> {
    const form = dataForm as ConfirmRequestPinData;
    await this.sending.run(async () => {
      this.startOver(form.customer_msisdn);
      const isRight = await this.waitingService.during(() => this.getPortabilityConfirmRequestCode(form));
      // Closed meanwhile: the answer is about a journey that is over.
      if (!isRight || this.left) return;
      const { operator_name, customer_msisdn } = this.donorOf(form);
      this.analyticsService.portabilityInfo = { operator_name, customer_msisdn };
      // Has to come before next(), so that the following step finds the number and the PIN in the
      // order.
      this.saveDataInResourcesToPortability(form);
      await this.next();
    });
  }

  private get comesFromRequest(): boolean {
    return this.requestPinFlow === RequestPinFlow.activationPortability;
  }

  private async initializeForm() {
    const config = await this.confirmRequestPinService.getConfirmRequestPinConfig();
    // Done before the document is returned, so that the preloaded data is there when the form is
    // first drawn.
    if (config.forms.preloadPortabilityRetry?.show) this.loadDataRetryPortability();
    const properties = this.analyticsService.currentPropertiesActivation();
    this.sharedService.journey = String(properties['journey'] ?? '');
    void this.analyticsService.track('Activation Pin Requested', properties);
    return config;
  }

  /** A reported order goes again: what it had is filled in, unless the PIN that was just asked for is for other data. */
  private loadDataRetryPortability(): void {
    const order = this.activationsService.dataConfirmActivation;
    const { identification, identification_type, nationality } = order.customer;
    // Set also after a PIN request, because the check merges the form into this record and sends
    // the identity along with the number and the PIN.
    this.confirmRequestPinService.dataPostConfirmRequestPin = {
      customer_id_number: identification,
      customer_id_type: identification_type,
      nationality,
    };
    if (this.comesFromRequest) return;
    // The form looks values up by key, so { name: 'customer_msisdn', value: '87654321' } becomes {
    // key: 'customer_msisdn', value: '87654321' }.
    const data = parametersOf(order).map(({ name, value }) => ({ key: name, value }));
    this.dataPreloadedCustomer = { data, validate: true };
  }

  /**
   * Tells by its result whether the PIN was accepted. A refusal is caught, tracked and shown here,
   * so the caller only has to stop on false.
   */
  private async getPortabilityConfirmRequestCode(form: ConfirmRequestPinData): Promise<boolean> {
    const { analyticsService, confirmRequestPinService: service } = this;
    const { operator_name: donor_telco, customer_msisdn: donor_msisdn } = this.donorOf(form);
    const properties = { ...analyticsService.currentPropertiesActivation(), donor_telco, donor_msisdn };
    void analyticsService.track('Activation Pin Submitted', properties);
    // The form's values win over earlier ones of the same name, while the identity that a retry
    // put there stays. The record is stored before the call and so is kept whatever the answer.
    service.dataPostConfirmRequestPin = { ...service.dataPostConfirmRequestPin, ...form };
    try {
      await inTime(service.getConfirmRequestPin(service.dataPostConfirmRequestPin));
      return true;
    } catch (failure) {
      const { value, formattedValue } = resultOf(failure)?.result_message ?? {};
      // Ids are compared as texts, so an id of 12 in the document matches a value of '12' in the
      // answer.
      const known = this.config.value?.dataObjects?.portability_pin_status?.find(
        ({ id }) => String(id) === String(value),
      );
      // A status listed in the document counts with its own message, and the backend's text is
      // used only for an unlisted one. If the chosen text is empty, the general error takes its
      // place.
      const message = (known ? known.message : formattedValue) || UNEXPECTED_ERROR;
      const type = known?.type ?? 'error';
      void analyticsService.track('Activation Pin Failed', { ...properties, error_message: message, error_type: type });
      await this.sharedService.presentToast({ message, type, showIcon: true });
      return false;
    }
  }

  /**
   * An operator's name counts only together with its id: without operator_id the name becomes an
   * empty text, whatever the form had.
   */
  private donorOf({ operator_id, operator_name, customer_msisdn }: ConfirmRequestPinData) {
    return { operator_name: operator_id ? operator_name : '', customer_msisdn };
  }

  private saveDataInResourcesToPortability(form: ConfirmRequestPinData): void {
    const order = this.activationsService.dataConfirmActivation;
    const entries: ResourceParameter[] = Object.entries(form).map(([name, value]) => ({ name, value }));
    const parameters = withParameters(parametersOf(order), entries);
    // Changes the shared order in place and reduces it to one activation: the first one's offer is
    // copied, the device is emptied, and the merged parameters form the single resource. With
    // '87654321' in the order, and '87654322' and a PIN in the form, one customer_msisdn of
    // '87654322' and one pin_code remain.
    order.activation = [{ offer: { ...order.activation[0]?.offer }, offer_device: {}, resources: [{ parameters }] }];
  }
}
