/*
 * Shows a handset sale with what it should earn, and registers it when the user confirms. Loading
 * reads the profile, the two rights and the document, settles `registered`, and then builds the
 * rows. `registered` is the state that ties the screen together: it picks the earnings shown, the
 * parts of the request and the inputs of the success modal. Loading must therefore have finished
 * before a confirmation means anything. A confirmation ends in one of three ways: accepted,
 * unanswered or refused.
 */
import { Component, OnInit, inject } from '@angular/core';

import { DataObject } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { ActivationModalId } from '@core/constants/constants';
import { SharedService } from '@core/feedback/shared.service';
import { isAccepted } from '@core/http/response-envelope';
import { Loading } from '@core/loading';
import { UserProfile } from '@core/ports/user-profile';
import { StepScreen } from '@journey/step-screen';
import { SummaryStepComponent } from '@journey/summary-step.component';
import { maskedText } from '@journey/summary-texts';
import { UnansweredOrderService } from '@journey/unanswered-order.service';
import { TicketRow } from '@kit/result/result.component';
import { priceText } from '@kit/result/amounts';
import { shownRows } from '@kit/result/summary-rows';
import { AuthService } from '@session/auth/auth.service';
import { StoreOrdersService } from '@session/balance/store-orders.service';
import { ReportActionService } from '@session/report-action.service';
import { JourneyFactsService } from '../order/journey-facts.service';
import {
  ManualRegistrationRequest,
  ManualRegistrationResult,
  RegisterCommissionsDetailService,
} from './register-commissions-detail.service';
import { RegisterCommissionsSuccessPage } from './register-commissions-success.page';
import { couponProperties } from './registration-events';
import { Registered } from './registration-outcome';

/** The last step of a sale's registration: what it is and what it earns. */
@Component({
  selector: 'kv-register-commissions-detail',
  imports: [SummaryStepComponent],
  template: `
    @let forms = step.value?.forms;
    <kv-summary-step
      [document]="step"
      [cardTitle]="forms?.['title_card']"
      [rows]="sale"
      [button]="step.value?.actions?.['confirm']"
      [taps]="taps"
      [confirm]="onClickConfirm"
      (kvBack)="back()"
    >
      @if (earnings.length) {
        <section>
          @if (forms?.['subtitle_card']?.show) {
            <h2 class="subtitle-1-bold">{{ forms?.['subtitle_card']?.label }}</h2>
          }
          <dl class="kv-ticket">
            @for (row of earnings; track $index) {
              <div>
                <dt>{{ row.label }}</dt>
                <dd>{{ row.value }}</dd>
              </div>
            }
          </dl>
        </section>
      }
    </kv-summary-step>
  `,
  styles: `
    h2 {
      margin: 0 0 var(--kv-space-2);
    }
  `,
})
export class RegisterCommissionsDetailPage extends StepScreen implements OnInit {
  /**
   * The arrow function puts off `load()` until `ngOnInit` asks for it. When this initializer runs,
   * the services injected further down aren't assigned yet.
   */
  protected readonly step = new Loading(() => this.load());
  protected sale: TicketRow[] = [];
  /**
   * Stays empty when neither a reward nor a coupon is registered, and the template then leaves out
   * the whole section.
   */
  protected earnings: TicketRow[] = [];

  private readonly authService = inject(AuthService);
  private readonly journeyFactsService = inject(JourneyFactsService);
  private readonly registerCommissionsDetailService = inject(RegisterCommissionsDetailService);
  private readonly reportActionService = inject(ReportActionService);
  private readonly sharedService = inject(SharedService);
  private readonly storeOrdersService = inject(StoreOrdersService);
  private readonly unansweredOrderService = inject(UnansweredOrderService);
  private readonly utilsService = inject(UtilsService);

  /** By the user's rights. The coupon also needs one that the customer has, and a document that shows it. */
  private registered: Registered = { reward: false, coupon: false };

  ngOnInit(): void {
    void this.step.load();
  }

  /**
   * An arrow property, since the template hands it to `kv-summary-step` as a value. A plain method
   * would lose `this` when called from there.
   */
  protected readonly onClickConfirm = async () => {
    // Reported before the request goes out, so an attempt counts however it ends.
    this.journeyFactsService.report('Attempted', {
      product_id: '',
      product_name: '',
      product_variant: '',
      product_price: '',
      msisdn: '',
      iccid: '',
      order_id: '',
      currency: '',
      verification_method: 'dpi',
    });
    // Undefined when there is neither reward nor coupon. The request is still sent, without a
    // body.
    const body = this.buildDataToAPI();
    // The request goes in as a function, so that `send` starts it, and `isAccepted` is the test
    // for its answer. The outcome that comes back decides which branch below runs.
    const sent = await this.storeOrdersService.send(
      () => this.registerCommissionsDetailService.postRegisterCommissions(body),
      isAccepted,
    );
    if (sent.outcome === 'done') {
      // The day's report lies beneath the programme from which this began.
      this.reportActionService.refresh();
      return this.openSuccessModal(sent.answer.response.data);
    }
    // Without a known outcome the sale may or may not be registered. Calling it a failure could
    // lead the user to register it twice.
    if (sent.outcome === 'unknown') {
      return this.unansweredOrderService.show('No sabemos si la venta quedó registrada');
    }
    // What remains is a refusal, the one case here whose `result` carries the backend's message.
    void this.sharedService.presentFailure(sent.result.result_message?.formattedValue);
  };

  /**
   * The order matters at the end: `registered` must be set before `show`, which reads it to choose
   * the earnings. The document is also the return value, because the template takes its labels and
   * its button from `step.value`.
   */
  private async load(): Promise<MappedModule> {
    const service = this.registerCommissionsDetailService;
    const profile = await this.authService.getProfile();
    const reward = await service.validateKuvoRewardWithPermission();
    const mayUseCoupons = await service.validateCouponsWithPermission();
    const config = await service.getRegisterCommissionsDetailConfig();
    const { coupon } = this.journeyFactsService;
    // Three conditions must hold for the coupon. With both rights and a visible `coupon_id` but no
    // coupon in the journey, the result is `{ reward: true, coupon: false }`, and the coupon is
    // left out of rows and request alike.
    this.registered = { reward, coupon: !!config.forms['coupon_id']?.show && mayUseCoupons && !!coupon };
    this.show(config, profile);
    this.journeyFactsService.report('Details Loaded', {
      imei: this.journeyFactsService.imei,
      ...couponProperties(coupon),
    });
    return config;
  }

  private show({ forms, dataObject }: MappedModule, profile: UserProfile): void {
    const { coupon, imei, transactionType } = this.journeyFactsService;
    // The document pairs each status value with a name for display. A status that it doesn't list
    // leaves the row's value undefined.
    const statuses = (dataObject as { coupon_status?: DataObject[] }).coupon_status;
    const characteristic = (name: string, key: string) => this.utilsService.findCharacteristics(forms[name], key);
    this.sale = shownRows([
      { object: forms['transaction_type'], value: transactionType },
      { object: forms['imei'], value: maskedText(forms['imei'], imei) },
      { object: forms['account_name'], value: accountName(profile) },
    ]);
    // The reward's amount is a fixed text from the document, its `show_value`, whereas the
    // coupon's comes from the coupon that the journey holds.
    this.earnings = [
      ...(this.registered.reward
        ? shownRows([{ object: forms['kuvo_reward'], value: characteristic('kuvo_reward', 'show_value') }])
        : []),
      ...(this.registered.coupon
        ? shownRows([
            {
              object: forms['coupon_status'],
              value: statuses?.find(({ value }) => value === coupon?.status?.value)?.name,
            },
            {
              object: forms['coupon_amount'],
              value: priceText(characteristic('coupon_amount', 'display_currency'), coupon?.amount?.formattedValue),
            },
          ])
        : []),
    ];
  }

  /**
   * Spreading `false` adds nothing, so a part that isn't registered leaves no key behind. With a
   * reward, no coupon and the IMEI `123`, the body is `{ rqv_resources: { id_type: 'imei', id:
   * '123' } }`. An empty IMEI becomes undefined, which JSON drops.
   */
  private buildDataToAPI(): ManualRegistrationRequest | undefined {
    const { coupon, imei } = this.journeyFactsService;
    const { registered } = this;
    if (!registered.reward && !registered.coupon) return undefined;
    return {
      ...(registered.reward && { rqv_resources: { id_type: 'imei', id: imei || undefined } }),
      ...(registered.coupon && {
        coupon_resources: { id: coupon?.id?.value, amount: String(coupon?.amount?.value ?? '') },
      }),
    };
  }

  /**
   * Hands over `registered` as it was when the body was built, so that the result judges just what
   * was sent. The page closes itself by this `id`, and a tap on the backdrop doesn't close it.
   */
  private async openSuccessModal(data: ManualRegistrationResult | undefined): Promise<void> {
    await this.modalsService.open({
      id: ActivationModalId.registerCommissionsSuccess,
      load: async () => RegisterCommissionsSuccessPage,
      componentProps: { data, validateKuvoReward: this.registered.reward, validateCoupons: this.registered.coupon },
      backdropDismiss: false,
    });
  }
}

/** Assistants register under their own name, owners under that of their store's account. */
function accountName({ name, user_metadata }: UserProfile): string | undefined {
  // Compared without regard to case. An absent type counts as an owner.
  if (user_metadata?.user_type?.toLowerCase() === 'assistant') return name;
  // Any missing link in this chain gives undefined, and the row then has no name to show.
  return user_metadata?.backend_info?.[0]?.kal_vora?.owner?.name;
}
