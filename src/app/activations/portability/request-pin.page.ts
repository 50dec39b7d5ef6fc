/*
 * Shows the form for a portability PIN, sends it and opens the confirmation. In an activation the
 * fields are filled once from the customer's record and from what was typed before; from the menu
 * they start without that. A submission stores the phone and document in RequestPinService.data,
 * posts the form, adds the date of the answer and passes the form on to the confirmation modal,
 * which reads that same data. A failure is shown here and leaves the form open. Going back is
 * blocked while a request runs.
 */
import { Component, Input, OnInit, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { NamedAttribute } from '@core/config/configuration-document';
import { ActivationModalId, RequestPinFlow } from '@core/constants/constants';
import { SharedService } from '@core/feedback/shared.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { inTime } from '@core/http/no-answer';
import { resultOf } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { onBack } from '@core/modals/on-back';
import { OneAtATime } from '@core/one-at-a-time';
import { CustomerRecord } from '@journey/activation-order';
import { StepFrameComponent } from '@journey/step-frame.component';
import { StepScreen } from '@journey/step-screen';
import { FormField } from '@kit/form/form-field';
import { FormSubmitEvent } from '@kit/form/form-submission';
import { FormComponent } from '@kit/form/form.component';
import { IconComponent } from '@kit/icon/icon.component';
import { prefill } from './prefill';
import { RequestPinService } from './request-pin.service';

type Form = FormSubmitEvent['dataForm'];

/**
 * Asks for the PIN with which a number leaves its operator: from the menu, or from the step of an activation that
 * needs it. That step has closed meanwhile and opens again afterwards.
 */
@Component({
  selector: 'kv-request-pin',
  imports: [FormComponent, IconComponent, StepFrameComponent],
  template: `
    @let forms = config.value?.forms;
    <kv-step-frame [document]="config" (kvBack)="back()">
      @if (config.value) {
        <kv-form
          [config]="config.value"
          [isLoading]="sending.running"
          (fieldsFormReadyEvent)="fieldsFormReadyEvent($event)"
          (submitFormEvent)="submitForm($event)"
        />
        @if (forms?.helpCard?.show) {
          <section class="kv-card">
            <h2 class="subtitle-1-bold">{{ forms?.helpCard?.label }}</h2>
            <ul>
              @for (hint of hints; track $index) {
                <li class="body-2">
                  @if (hint.icon?.url; as icon) {
                    <kv-icon [src]="icon" />
                  }
                  {{ hint.label }}
                </li>
              }
            </ul>
          </section>
        }
      }
    </kv-step-frame>
  `,
  styles: `
    ul {
      display: grid;
      gap: var(--kv-space-3);
      margin: var(--kv-space-3) 0 0;
      padding: 0;
      list-style: none;
    }
    li {
      display: flex;
      gap: var(--kv-space-3);
      align-items: center;
    }
    kv-icon {
      flex: none;
      width: 24px;
      height: 24px;
    }
  `,
})
export class RequestPinPage extends StepScreen implements OnInit {
  @Input() requestPinFlow?: (typeof RequestPinFlow)[keyof typeof RequestPinFlow];
  @Input() dataConfirmActivationCustomer: CustomerRecord = {};
  /** What the retailer has typed already where the PIN is missing, by the ids of the fields. */
  @Input() typed: Record<string, unknown> = {};

  protected readonly config = new Loading(() => this.requestPinService.getRequestPinConfig());
  /**
   * Read by the template to show the form as loading and by back() to refuse to leave.
   */
  protected readonly sending = new OneAtATime();

  private readonly analyticsService = inject(AnalyticsService);
  private readonly requestPinService = inject(RequestPinService);
  private readonly sharedService = inject(SharedService);
  private readonly waitingService = inject(WaitingService);
  private readonly leaving = new OneAtATime();
  /**
   * Set at the first fill, since the form repeats its event. A second fill would overwrite what
   * the retailer has changed since.
   */
  private isPrefilled = false;

  constructor() {
    super();
    // The device's way back takes the same path as the one in the frame, so both obey the block
    // during sending.
    onBack(() => void this.back());
  }

  ngOnInit(): void {
    void this.analyticsService.track('Portability Pin Selected', { journey: 'portability' });
    void this.config.load();
  }

  protected get hints(): NamedAttribute[] {
    // Without a help card, or with one that has no attributes, the list is empty.
    const attributes = (this.config.value?.forms.helpCard?.attributes ?? []) as NamedAttribute[];
    return attributes.filter(({ show }) => show);
  }

  /** The form tells so again whenever a field comes or goes. */
  protected fieldsFormReadyEvent(fields: FormField[]): void {
    // From the menu there is no customer record to fill in, so the flag stays unset too.
    if (this.isPrefilled || !this.isInFlow) return;
    this.isPrefilled = true;
    // Until the fields are drawn, their default options would still take the place of what is known.
    setTimeout(() => {
      // The customer's data goes first and locks the fields that accept it. What was typed follows
      // without a lock, so it stays open to correction; where both know the same id, the typed
      // value is the one that remains.
      prefill(fields, this.dataConfirmActivationCustomer, true);
      prefill(fields, this.typed);
    });
  }

  protected async submitForm({ dataForm }: FormSubmitEvent): Promise<void> {
    await this.sending.run(() => this.waitingService.during(() => this.postPortabilityRequestCode(dataForm)));
  }

  protected override async back(): Promise<void> {
    // Leaving in the middle of a request would let its answer open the confirmation over a step
    // that is gone.
    if (this.sending.running) return;
    await this.leaving.run(async () => {
      // Opened without a flow, this is an ordinary step and goes back like one. With a flow it is
      // a modal to be closed, and in an activation the step that asked for the PIN opens again
      // first. That reopening carries no form data, unlike the one after a successful request.
      if (!this.requestPinFlow) return super.back();
      if (this.isInFlow) await this.activationPortabilityService.reopen(this.currentComponent);
      await this.modalsService.closeModal(ActivationModalId.requestPin);
    });
  }

  private get isInFlow(): boolean {
    return this.requestPinFlow === RequestPinFlow.activationPortability;
  }

  private async postPortabilityRequestCode(form: Form): Promise<void> {
    const { analyticsService, requestPinService } = this;
    // Kept apart because the failure event reports the operator and number without the kind of
    // document.
    const donor = { donor_telco: form['operator_id'], donor_msisdn: form['donor_msisdn'] };
    // The events keep their member, but no document's number leaves for outside analytics.
    const properties = { national_id_type: form['id_type'], national_id: '', ...donor };
    // Stored before the request, as the confirmation takes its rows from here and not from the
    // form it receives. After a failure the values stay until the next submission writes over
    // them.
    requestPinService.data.document = textOf(form['id_number']);
    requestPinService.data.phone = textOf(form['donor_msisdn']);
    void analyticsService.track('Portability Pin Submitted', { journey: 'portability', ...properties });
    const place = { journey: 'Portability', parent_screen: 'Home' };
    try {
      const { response } = await inTime(requestPinService.postRequestPin(form));
      // An answer without a date stores undefined, which also replaces the date of an earlier
      // request.
      requestPinService.data.date = response.data?.date?.formattedValue;
    } catch (failure) {
      // Any rejection ends up here, also one that carries no result from the backend; the message
      // is then undefined.
      const message = resultOf(failure)?.result_message?.formattedValue;
      void analyticsService.track('Portability Pin Failed', {
        ...analyticsService.currentPropertiesActivation(),
        ...place,
        error_message: message,
        ...donor,
      });
      // Set before presentFailure, so that the failure is shown with this journey already in
      // place.
      this.sharedService.journey = 'portability';
      await this.sharedService.presentFailure(message);
      // Ends here, so neither the success event nor the confirmation follows a failure, and the
      // retailer can send the form again.
      return;
    }
    void analyticsService.track('Portability Pin Succeeded', { ...place, ...properties });
    await this.openSuccessModal(form);
  }

  private async openSuccessModal(form: Form): Promise<void> {
    // The confirmation gets the step to reopen and the whole form, whose nationality and id_type
    // it needs when no flow is running. A tap beside the modal doesn't close it, so the retailer
    // leaves through its buttons.
    await this.modalsService.open({
      id: ActivationModalId.requestPinSuccess,
      // Imported on demand, so the page's code is loaded when the first PIN has been granted.
      load: () => import('./request-pin-success.page').then((module) => module.RequestPinSuccessPage),
      componentProps: {
        requestPinFlow: this.requestPinFlow,
        dataPostRequestPin: form,
        currentComponent: this.currentComponent,
      },
      backdropDismiss: false,
    });
  }
}

/**
 * Null and undefined become empty text rather than the words 'null' and 'undefined'; a 0 is kept
 * as '0'.
 */
const textOf = (value: unknown): string => String(value ?? '');
