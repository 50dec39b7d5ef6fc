/*
 * Loads the step's configuration, checks the line where the configuration asks for it, and only
 * then shows the form. Such a check can skip the step or refuse the line, and the field ending,
 * shared by these paths, keeps the two from getting in each other's way. Once the form is open, a
 * coupon may be looked for and offered. Submitting records the request and the answer, applies the
 * configured rules to the journey and moves on, or explains the failure and stays. After nearly
 * every wait the code looks again whether the retailer has left, because a late answer must not
 * act on a step that is gone.
 */
import { Component, ElementRef, OnDestroy, OnInit, inject } from '@angular/core';

import { AnalyticsService, EventProperties } from '@core/analytics/analytics.service';
import { UtilsService } from '@core/config/utils.service';
import { ActivationModalId } from '@core/constants/constants';
import { PreloadedCustomer } from '@core/documents/preloaded-customer';
import { SharedService } from '@core/feedback/shared.service';
import { ToastType } from '@core/feedback/toast-type';
import { WaitingService } from '@core/feedback/waiting.service';
import { inTime } from '@core/http/no-answer';
import { UNEXPECTED_ERROR, resultOf } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { writeParametersBesideOffer } from '@journey/activation-order';
import { ActivationsService } from '@journey/activations.service';
import { ConfiguredAlertsService, partOf } from '@journey/configured-alerts.service';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { TypedAnswers } from '@journey/typed-answers';
import { FormField } from '@kit/form/form-field';
import { FormSubmitEvent } from '@kit/form/form-submission';
import { FormComponent } from '@kit/form/form.component';
import { OtpService } from '../otp/otp.service';
import { AnswerRulesService, errorRule } from './answer-rules.service';
import { CouponOfferService } from './coupon-offer.service';
import {
  LineContractAnswer,
  PrevalidationConfig,
  PrevalidationCustomerIdentityService,
  statusOf,
} from './prevalidation-customer-identity.service';

const FULLSCREEN_ERROR_AFTER_MS = 500;
/** Before the form shows, each of the two checks of the line may take its minute. */
const LINE_CHECKS_MS = 140_000;

const messageOf = (failure: unknown) => resultOf(failure)?.result_message?.formattedValue;

/** Asks the backend whether the customer may have what the journey is for, before anything else is collected. */
@Component({
  selector: 'kv-prevalidation-customer-identity',
  imports: [FormComponent, StepFrameComponent],
  template: `
    <kv-step-frame [document]="config" (kvBack)="back()" (kvRetry)="open()">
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
export class PrevalidationCustomerIdentityPage extends StepScreen implements OnDestroy, OnInit {
  /**
   * Two checks of 60,000 ms make 120,000, which leaves 20,000 ms for reading the document itself.
   */
  protected readonly config = new Loading(() => this.load(), LINE_CHECKS_MS);
  protected readonly sending = new OneAtATime();
  /**
   * Filled in place by load before the form is rendered. Its first entry also tells lockProved
   * which field holds the line.
   */
  protected readonly dataPreloadedCustomer: PreloadedCustomer = { data: [], validate: false };

  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly answerRulesService = inject(AnswerRulesService);
  private readonly configuredAlertsService = inject(ConfiguredAlertsService);
  private readonly couponOfferService = inject(CouponOfferService);
  /**
   * Has to stand above typedAnswers, whose initializer reads phoneOtp: fields are initialized in
   * the order in which they are written.
   */
  private readonly otpService = inject(OtpService);
  private readonly prevalidationCustomerIdentityService = inject(PrevalidationCustomerIdentityService);
  private readonly sharedService = inject(SharedService);
  private readonly utilsService = inject(UtilsService);
  private readonly waitingService = inject(WaitingService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Of this line. */
  private readonly typedAnswers = new TypedAnswers(JSON.stringify(['prevalidation', this.otpService.phoneOtp]));
  /** A line check can end the step in one of two ways, once. */
  private ending?: 'skipped' | 'refused';
  private appeared?: Promise<unknown>;

  ngOnInit(): void {
    const modal = this.element.closest('ion-modal');
    // The listener is set before open starts, because the event may come while the document still
    // loads, and jumpForm would then wait for it in vain. Outside a modal there is nothing to wait
    // for, so the promise resolves at once.
    this.appeared = new Promise((resolve) => {
      if (modal) modal.addEventListener('ionModalDidPresent', resolve, { once: true });
      else resolve(undefined);
    });
    void this.open();
  }

  /**
   * What was typed is kept for the line in the key of typedAnswers, and prepare puts it back when
   * the form is built again.
   */
  ngOnDestroy(): void {
    this.typedAnswers.keep();
  }

  /**
   * Runs on init and again on each retry. The coupon is looked for after the document has loaded,
   * so the form is already there and a slow search can't count against the time limit of config.
   */
  protected async open(): Promise<void> {
    const config = await this.config.load();
    if (!config?.forms.sendRequestCouponsApi?.show || this.isLeft) return;
    const coupon = await this.waitingService.during(() =>
      this.couponOfferService.find(config, this.otpService.phoneOtp ?? ''),
    );
    // Checked again, since the retailer may have left during the search. A step that skipped
    // itself still offers its coupon, a refused line doesn't.
    if (coupon && !this.isLeft && this.ending !== 'refused') await this.couponOfferService.offer(config, coupon);
  }

  /**
   * A failed request is handled inside prevalidate. What is caught here comes from the steps
   * around it, such as naming the customer or moving on, and the form stays open for another try.
   */
  protected async submitForm(event: FormSubmitEvent): Promise<void> {
    await this.sending.run(async () => {
      try {
        if (await this.prevalidate(event)) await this.next();
      } catch (failure) {
        console.warn(failure);
      }
    });
  }

  protected prepare(fields: FormField[]): void {
    this.lockProved(fields);
    this.typedAnswers.putBack(fields);
  }

  /** Another line than the one that was proved by its code could be activated: who wants one goes back to the code. */
  private lockProved(fields: FormField[]): void {
    const [number] = this.dataPreloadedCustomer.data;
    // Without a preloaded number there would be nothing in the field to lock.
    if (!this.isProved || !number) return;
    for (const field of fields) {
      // The configured key may be either name of the field: with the key 'phone_number', a field
      // that has it only as its backend_property is locked too.
      if ([field.name, field.backend_property].includes(number.key)) field.disabledHasValue = true;
    }
  }

  /**
   * What counts is that the journey has the otp_validation step. Both the preload in load and the
   * lock in lockProved go by it.
   */
  private get isProved(): boolean {
    const steps = this.activationPortabilityService.currentComponentsInFlow;
    return steps.some(({ component_name }) => component_name === 'otp_validation');
  }

  /** The form shows only when the line has been checked. */
  private async load(): Promise<PrevalidationConfig> {
    // A check whose screen couldn't open says nothing yet: it comes again.
    this.ending = undefined;
    const service = this.prevalidationCustomerIdentityService;
    const config = await (this.activationPortabilityService.offerType
      ? service.getActivationsCustomerPrevalidationConfig()
      : service.getPrevalidationCustomerIdentityConfig());
    // Only the documents of activations describe the two line checks. For a SIM change both are
    // undefined, and no check runs.
    const { validatePrepaidLine, validateKuvoLine, phoneNumberPreload } = config.forms;
    if (validatePrepaidLine?.show) await this.isLinePrepaid(config);
    if (validateKuvoLine?.show) await this.isLineKuvo();

    this.report('Customer Eligibility Requested');
    this.sharedService.journey = String(this.analyticsService.currentPropertiesActivation()['journey'] ?? '');
    const { phoneOtp } = this.otpService;
    // A proved line is filled in even when the document doesn't ask for the preload, because
    // lockProved needs its entry.
    if (phoneOtp && (phoneNumberPreload?.show || this.isProved)) {
      // An empty configured key falls back to 'phone_number' as well, which is also the name that
      // prevalidate reads from the form.
      const key = this.utilsService.findCharacteristics(phoneNumberPreload, 'value') || 'phone_number';
      this.dataPreloadedCustomer.validate = true;
      this.dataPreloadedCustomer.data = [{ key, value: phoneOtp }];
    }
    return config;
  }

  /** The retailer has gone back. A step that skipped itself is gone too, but its journey goes on. */
  private get isLeft(): boolean {
    return this.left && this.ending !== 'skipped';
  }

  /**
   * Lets only prepaid lines on. The line's data goes into the order before the possible jump,
   * because a skipped form gives no later occasion to write it.
   */
  private async isLinePrepaid({ forms }: PrevalidationConfig): Promise<void> {
    const line = await this.readLine();
    if (!line || this.isLeft) return;
    const planType = line.Plan?.attributes?.planType?.value;
    // Any plan type but 'PRE' is refused, a missing one too, and the type found is what the
    // failure event gets as its message.
    if (planType !== 'PRE') return this.openFailedModal(planType);
    writeParametersBesideOffer(this.activationsService.dataConfirmActivation, [
      { name: 'imsi', value: line.asset?.attributes?.imsi?.value },
      { name: 'customer_document_plan', value: line.ClientType?.attributes?.documenNumber?.value },
    ]);
    if (forms.jumpForm?.show) await this.jumpForm();
  }

  /**
   * Getting an answer is enough here, whatever is in it, because the request fails for a line that
   * isn't the operator's own.
   */
  private async isLineKuvo(): Promise<void> {
    if (await this.readLine()) await this.jumpForm();
  }

  /** Nothing when the backend refused it: the failed screen has opened. */
  private async readLine(): Promise<LineContractAnswer['response']['data'] | undefined> {
    const customer = { msisdn: this.otpService.msisdn };
    try {
      const answer = await this.waitingService.during(() =>
        inTime(this.prevalidationCustomerIdentityService.postIsLinePrepaid({ customer })),
      );
      // An answer without data becomes an empty object, which is truthy and so differs from the
      // undefined of a refusal. isLinePrepaid then finds no plan type and refuses the line, while
      // isLineKuvo takes it as a yes.
      return answer?.response?.data ?? {};
    } catch (failure) {
      await this.openFailedModal(messageOf(failure));
      return undefined;
    }
  }

  /**
   * When both checks want to skip, the second finds ending set and does nothing, so the journey
   * moves on by one step and not by two.
   */
  private async jumpForm(): Promise<void> {
    if (this.ending || this.isLeft) return;
    this.ending = 'skipped';
    // While this step is still opening, the engine opens no other.
    await this.appeared;
    // Asks left itself: ending is 'skipped' by now, so isLeft would be false even for a retailer
    // who went back during the wait.
    if (!this.left) await this.skip();
  }

  /**
   * The event is sent before the guards, so a second refusal is still reported though it opens no
   * second screen. load clears ending, after which the screen can open again.
   */
  private async openFailedModal(error_message: string | undefined): Promise<void> {
    this.report('Customer Eligibility Failed', { msisdn: this.otpService.phoneOtp, error_message });
    if (this.ending === 'refused' || this.isLeft) return;
    this.ending = 'refused';
    await this.modalsService.open({
      id: ActivationModalId.otpFailed,
      load: () => import('../otp/otp-failed.page').then((m) => m.OtpFailedPage),
      backdropDismiss: false,
    });
  }

  /** Whether the journey may go on. */
  private async prevalidate({ dataForm, fields }: FormSubmitEvent): Promise<boolean> {
    const service = this.prevalidationCustomerIdentityService;
    const { forms } = this.config.value!;
    const msisdn = dataForm['phone_number'] as string | undefined;
    // As JSON the two values can't run together: '1' with '23' gives another key than '12' with
    // '3'. A missing number becomes null.
    this.startOver(JSON.stringify([dataForm['identification'], msisdn]));
    if (!(await this.nameCustomer(String(dataForm['identification'] ?? '')))) return false;
    const record = service.dataPrevalidationCustomerIdentity;
    const request = service.requestFor(dataForm);
    this.analyticsService.saveValidationProcess = false;
    record.dataForm = dataForm;
    record.dataPost = request;
    this.saveNationalityInfo(dataForm, fields);
    // The events keep their member, but no document's number leaves for outside analytics.
    this.report('Customer Eligibility Submitted', { msisdn, national_id: '' });
    this.analyticsService.msisdnClient = this.otpService.phoneOtp || msisdn;
    // No backend is asked, and the request itself is stored in place of an answer. It has no
    // response member, so the service's status and reference stay undefined.
    if (forms.noValidate?.show) {
      record.responsePost = request;
      return true;
    }
    try {
      const answer = await this.waitingService.during(() => inTime(service.postPrevalidationCustomerIdentity(request)));
      // Returning false keeps submitForm from moving on, and the rules below from changing a
      // journey that the retailer has stepped back in.
      if (this.left) return false;
      record.responsePost = answer;
      const status = statusOf(answer);
      await this.showToastApiResponse(status, msisdn);
      // Awaited before true is returned, so the flow and the steps are already changed when
      // submitForm calls next.
      await this.answerRulesService.apply(forms.validateSuccessErrorResponseMFS, status);
      return true;
    } catch (failure) {
      const error_message = messageOf(failure);
      this.report('Customer Eligibility Failed', { msisdn, national_id: '', error_message });
      // The failure is reported in either case, but explained only to someone who is still on the
      // step.
      if (!this.left) await this.explain(error_message);
      return false;
    }
  }

  /**
   * Three ways, tried in this order: the failed screen if the document shows it, a plain failure
   * message if there is no error rule, and otherwise an alert made from that rule.
   */
  private async explain(message: string | undefined): Promise<void> {
    const { showPageError, validateSuccessErrorResponseMFS } = this.config.value!.forms;
    if (showPageError?.show) return this.openFailedModal(message);
    const rule = errorRule(validateSuccessErrorResponseMFS);
    if (!rule) {
      return this.sharedService.presentFailure(message);
    }
    await new Promise((resolve) => setTimeout(resolve, FULLSCREEN_ERROR_AFTER_MS));
    // The retailer may have gone back during the pause, and the alert would then open over another
    // step.
    if (this.left) return;
    const run = () => this.modalsService.closeAll();
    await this.configuredAlertsService.present(
      rule,
      [
        { name: 'button_modal', fill: 'solid', run, ownLabel: 'VOLVER A INICIO' },
        { name: 'button_home', fill: 'clear', run },
      ],
      { description: message, ownWords: UNEXPECTED_ERROR },
    );
  }

  private async showToastApiResponse(status: unknown, msisdn: string | undefined): Promise<void> {
    const { showToastApiResponse: rules } = this.config.value!.forms;
    // The status is looked up as the name of a part here, whereas AnswerRulesService compares it
    // with a rule's label.
    const rule = rules?.show ? partOf(rules, String(status)) : undefined;
    if (!rule) return;
    const toast = await this.sharedService.createToast({
      message: rule.label ?? '',
      type: rule.type as ToastType | undefined,
      showIcon: true,
      additionalTrackProperties: { national_id: '', msisdn },
    });
    await toast.present();
  }

  /** Later documents are made for the customer's nationality and kind of document. */
  private saveNationalityInfo(dataForm: FormSubmitEvent['dataForm'], fields: FormField[]): void {
    const engine = this.activationPortabilityService;
    const { nationality, identification_type: type, identification } = dataForm;
    // Finds the text of a chosen option among the visible fields, comparing as text so that 1
    // matches '1'. An empty value finds nothing.
    const nameOf = (value: unknown) =>
      fields
        .filter(({ visible }) => visible)
        .flatMap(({ optionsSelect }) => optionsSelect ?? [])
        .find((option) => value && String(option.value) === String(value))?.name;
    if (nationality) {
      engine.nationality = String(nationality);
      this.analyticsService.nationalitySelect = nameOf(nationality);
    }
    if (type) engine.typeDocument = String(type);
    this.analyticsService.typeDocumentSelect = nameOf(type);
    // Needs typeDocument from just above: nationality 'A' with type '2' gives 'A2'. If both are
    // empty, the earlier user type stays.
    engine.currentUserType = `${nationality ?? ''}${engine.typeDocument}` || engine.currentUserType;
    engine.currentUserDocument = String(identification ?? '');
  }

  private report(event: string, properties: EventProperties = {}): void {
    const activation = this.analyticsService.currentPropertiesActivation();
    // The given properties are spread last and win, so an empty national_id replaces one that the
    // activation's properties might hold. Nobody waits for the tracking.
    void this.analyticsService.track(event, { ...activation, ...properties });
  }
}
