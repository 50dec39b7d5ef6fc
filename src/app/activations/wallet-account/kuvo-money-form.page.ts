/*
 * Asks for what a wallet account needs in a form filled in advance from the activation's customer,
 * then posts the order and opens the screen for its outcome. Init loads the form's document and
 * prepares the known data along with it; a submit merges the answers into the activation's order
 * and sends that. KuvoMoneyService is the shared state: the number and the order left there are
 * what the success page reads later. `joinedNames` links the two halves here, set by `load` and
 * used by `send`.
 */
import { Component, Input, OnDestroy, OnInit, inject } from '@angular/core';
import { Router } from '@angular/router';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ActivationFlowType, ActivationModalId, AppTab } from '@core/constants/constants';
import { PreloadedCustomer } from '@core/documents/preloaded-customer';
import { SharedService } from '@core/feedback/shared.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { isAccepted } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ScreenTaps } from '@core/modals/screen-taps';
import { ActivationOrderResult, activatedNumber, resultParameter } from '@journey/activation-order';
import { ActivationPortabilityService } from '@journey/activation-portability.service';
import { ActivationsService } from '@journey/activations.service';
import { StepFrameComponent } from '@journey/step-frame.component';
import { TypedAnswers } from '@journey/typed-answers';
import { UnansweredOrderService } from '@journey/unanswered-order.service';
import { FormSubmitEvent } from '@kit/form/form-submission';
import { FormComponent } from '@kit/form/form.component';
import { StoreOrdersService } from '@session/balance/store-orders.service';
import { combineNames, searchAtributes } from '../identity/customer/customer-record';
import { ActivationFailedPage } from '../order/result/activation-failed.page';
import { KuvoMoneySuccessPage } from './kuvo-money-success.page';
import { KuvoMoneyService } from './kuvo-money.service';
import { withWalletCustomer } from './wallet-customer';

/** Opens a wallet account for the customer whose line was just activated, over the screen that says so. */
@Component({
  selector: 'kv-kuvo-money-form',
  imports: [FormComponent, StepFrameComponent],
  template: `
    <kv-step-frame [document]="config" (kvBack)="back()">
      @if (config.value) {
        <kv-form
          [config]="config.value"
          [isLoading]="taps.running"
          [dataPreloadedCustomer]="dataPreloadedCustomer"
          (fieldsFormReadyEvent)="typedAnswers.putBack($event)"
          (submitFormEvent)="createKuvoMoney($event)"
        />
      }
    </kv-step-frame>
  `,
})
export class KuvoMoneyFormPage implements OnInit, OnDestroy {
  /** The answer to the activation. */
  @Input() data?: ActivationOrderResult;
  /** The new line's number as it is shown. */
  @Input() msisdn = '';

  protected readonly config = new Loading(() => this.load());
  protected readonly taps = new ScreenTaps();
  protected readonly typedAnswers = new TypedAnswers('wallet');
  /**
   * `load` replaces this before it returns the document, and the template draws the form only once
   * `config.value` exists. The form therefore starts with the known data and not with this empty
   * list.
   */
  protected dataPreloadedCustomer: PreloadedCustomer = { data: [], validate: true };

  private readonly activationPortabilityService = inject(ActivationPortabilityService);
  private readonly activationsService = inject(ActivationsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly kuvoMoneyService = inject(KuvoMoneyService);
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);
  private readonly sharedService = inject(SharedService);
  private readonly storeOrdersService = inject(StoreOrdersService);
  private readonly unansweredOrderService = inject(UnansweredOrderService);
  private readonly waitingService = inject(WaitingService);

  /**
   * The fields that show two names as one. If `first_name` shows "Ana María", its name has to be
   * listed here for withWalletCustomer to split it again into "Ana" and "María".
   */
  private joinedNames: readonly string[] = [];

  ngOnInit(): void {
    this.activationPortabilityService.currentFlow = ActivationFlowType.kuvoMoney;
    // The success page takes the number from the service and not from an input, so it has to be
    // there before `send` can open that page.
    this.kuvoMoneyService.phone = this.msisdn;
    void this.config.load();
  }

  ngOnDestroy(): void {
    // The counterpart of `putBack`, which the template calls when the form's fields are ready.
    // Being tied to destruction, it runs however the form is closed.
    this.typedAnswers.keep();
  }

  protected async back(): Promise<void> {
    await this.modalsService.closeModal(ActivationModalId.kuvoMoneyForm);
    // It was opened by its address.
    if (!this.data) await this.router.navigateByUrl(`/tabs/${AppTab.activations}`);
  }

  protected async createKuvoMoney(event: FormSubmitEvent): Promise<void> {
    // `taps.running` is bound to the form's `isLoading`, so the form shows as busy for as long as
    // the send lasts, including the opening of the result screen.
    await this.taps.run(() => this.waitingService.during(() => this.send(event)));
  }

  /**
   * Does more than fetch: it also sets `joinedNames` and the data for the form, both of which
   * depend on the document's fields. An error from the document request ends it before any of
   * that, and before the page is tracked.
   */
  private async load() {
    const config = await this.kuvoMoneyService.getKuvoMoneyFormConfig();
    const { customer } = this.activationsService.dataConfirmActivation;
    const known = searchAtributes(customer, config.formObjects, this.activationsService.dateFormats);
    // Has to come after the search, since it works on the attributes found. It gives back both the
    // data to show and the names of the fields that were joined.
    const { data, joined } = combineNames(known, [], config.formObjects);
    this.joinedNames = joined;
    this.dataPreloadedCustomer = { data: this.typedAnswers.without(data), validate: true };
    const properties = this.analyticsService.currentPropertiesActivation();
    void this.analyticsService.track('ID Page Loaded', {
      ...properties,
      validation_process: 'Kuvo Money Activation',
    });
    // The fallback sits inside String() on purpose: a missing journey becomes an empty string,
    // where String(undefined) would give the text "undefined".
    this.sharedService.journey = String(properties['journey'] ?? '');
    return config;
  }

  private async send({ dataForm, fields }: FormSubmitEvent): Promise<void> {
    // Cannot be undefined here, as the form that emits the submit exists only inside the
    // template's check of `config.value`.
    const config = this.config.value!;
    // The result is a copy, so the activation's own order stays as it was and another submit after
    // a failure starts from the same data. The number is undefined when the page has no `data`.
    const order = withWalletCustomer(
      this.activationsService.dataConfirmActivation,
      { dataForm, fields, country: config.country, joined: this.joinedNames },
      activatedNumber(this.data)?.value,
    );
    // Stored before the post because the success page shows the identification from it. It stays
    // there after a failure too, until the next submit overwrites it.
    this.kuvoMoneyService.data = order;
    // Tracked ahead of the post, so an attempt counts even if no answer comes back.
    void this.analyticsService.track('Activation Attempted', {
      ...this.analyticsService.currentPropertiesActivation(),
      product_variant: 'kuvomoney',
      currency: config.formatting.displayCurrency,
      verification_method: '',
    });
    // The post is passed as a function, so that the service runs it and `isAccepted` judges the
    // answer. What comes back is one of "unknown", "done" or a failure.
    const sent = await this.storeOrdersService.send(() => this.kuvoMoneyService.postKuvoMoneReques(order), isAccepted);
    // Neither result screen would be true here, because the account may or may not exist.
    if (sent.outcome === 'unknown') return this.unansweredOrderService.show('No sabemos si la cuenta quedó abierta');
    // One constant picks the id, the page and its inputs, which must agree with each other.
    // TypeScript also narrows `sent` through it, which is why `answer` can be read in one branch
    // and `result` and `error` in the other.
    const isDone = sent.outcome === 'done';
    // Opened over the form, which is not closed first. In the failed case `||` makes an empty
    // label fall back to the fixed heading as well, where `??` would show the empty text.
    await this.modalsService.open({
      id: isDone ? ActivationModalId.kuvoMoneySuccess : ActivationModalId.failed,
      load: async () => (isDone ? KuvoMoneySuccessPage : ActivationFailedPage),
      componentProps: isDone
        ? { data: sent.answer.response.data, sim: resultParameter(this.data, 'icc')?.formattedValue }
        : {
            errorTittle: config.forms.errorMessage?.label || 'No se pudo abrir la cuenta',
            errorMessage: sent.result.result_message?.formattedValue,
            errorJSON: sent.error,
            kuvoMoneyTransaction: true,
          },
      backdropDismiss: false,
    });
  }
}
