/*
 * Shows the details of a card payment for confirmation, pays and opens the page with the result.
 * Loading comes first: the configuration decides the mask of the phone number, the rows and their
 * labels, and only then is the order reported to analytics. Paying has three outcomes, done,
 * failed and unknown, and two guards: `sending` around the running payment, and `settled` for what
 * may be paid already.
 */
import { Component, Input, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { MappedModule } from '@core/config/mapper-config.service';
import { UtilsService } from '@core/config/utils.service';
import { BrowserService } from '@core/device/browser.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { formatMask } from '@core/format/masks';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ScreenTaps } from '@core/modals/screen-taps';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { TicketRow } from '@kit/result/result.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { amountOf, inCurrency, priceIn } from '@kit/result/amounts';
import { settled } from '@kit/result/settled';
import { CashinConfirmData, CashinPaymentData } from '../cashin-records';
import { CashinService } from '../cashin.service';
import { PaymentService } from '../payment.service';
import { CashInPayFailPage } from './cash-in-pay-fail.page';
import { CashInPayResumePage } from './cash-in-pay-resume.page';

/** The earlier confirmation of card payments, which only its address still opens. */
@Component({
  selector: 'kv-cash-in-pay-confirm',
  imports: [IonButton, IonContent, IonFooter, LoadFailedComponent, SkeletonComponent, TitleHeaderComponent],
  templateUrl: './cash-in-pay-confirm.page.html',
  styleUrl: '../cash-in-payment-confirm.page.scss',
})
export class CashInPayConfirmPage implements OnInit {
  @Input() paymentData?: CashinPaymentData;
  @Input() confirmData?: CashinConfirmData;

  /**
   * The `settled` called here is the imported function, not the field of that name below.
   */
  protected readonly config = new Loading(() => settled(this.cashinService.getTransactionDetailCashinConfig()));
  protected readonly sending = new ScreenTaps();
  /** This order is paid, or may be: it is never submitted again. */
  protected settled = false;
  protected rows: TicketRow[] = [];
  protected phoneNumber = '';

  private readonly analyticsService = inject(AnalyticsService);
  private readonly browserService = inject(BrowserService);
  private readonly cashinService = inject(CashinService);
  private readonly modalsService = inject(ModalsService);
  private readonly paymentService = inject(PaymentService);
  private readonly utilsService = inject(UtilsService);
  private readonly waitingService = inject(WaitingService);

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    const config = await this.config.load();
    // Without a configuration there are no labels or formats, so the rows stay empty and nothing
    // is reported.
    if (!config) return;
    // Has to come before the rows, which show the masked number from this field.
    this.phoneNumber = this.maskPhoneNumber(this.confirmData?.phoneNumber, config.forms.number_phone);
    this.rows = this.buildRows(config);
    this.report(config);
  }

  protected async confirmPay(): Promise<void> {
    const { paymentData } = this;
    // Without payment data there is nothing to send.
    if (!paymentData || this.settled) return;
    await this.sending.run(async () => {
      const { outcome, ...ending } = await this.waitingService.during(() => this.paymentService.pay(paymentData));
      // Only a clear failure leaves the order open for another try. With `unknown` the money may
      // have been taken, so that counts as settled too, though it leads to the fail page.
      this.settled = outcome !== 'failed';
      const done = outcome === 'done';
      // The result page gets the number as shown here, masked. The input keeps the original.
      const confirmData = { ...this.confirmData, phoneNumber: this.phoneNumber };
      await this.modalsService.open({
        id: done ? 'Cash-In-Pay-Resume-Page' : 'Cash-in-pay-fail',
        // `failed` and `unknown` share the fail page, where `unanswered` tells them apart: false
        // for the first, true for the second. The page for a paid order doesn't get it.
        load: async () => (done ? CashInPayResumePage : CashInPayFailPage),
        backdropDismiss: false,
        componentProps: {
          response: { paymentData, confirmData, ...ending },
          ...(!done && { unanswered: outcome === 'unknown' }),
        },
      });
    });
  }

  protected async goTYC(): Promise<void> {
    const url = this.utilsService.findParameters(this.config.value?.forms.button_terms_conditions, 'url');
    const flag = 'Términos y condiciones';
    // The tap is reported even when the configuration has no address; just the opening is left out
    // then.
    void this.analyticsService.track('Link Clicked', { flag, journey: 'cash-in', link_url: url });
    if (url) await this.browserService.open({ url, windowName: '_self' });
  }

  protected onClickBackButton(): void {
    void this.modalsService.closeModal('Cash-In-Pay-ConfirmPage');
  }

  private maskPhoneNumber(phone: string | undefined, form: FormObject | undefined): string {
    // The mask comes from the configured form object of the number, so this works only once the
    // configuration is loaded.
    return formatMask(phone, this.utilsService.findCharacteristics(form, 'mask'));
  }

  private buildRows({ forms, formatting }: MappedModule): TicketRow[] {
    const c = this.confirmData ?? {};
    const money = priceIn(formatting);
    // Without a value too.
    const row = (name: string, value: string | undefined): TicketRow[] =>
      forms[name]?.show ? [{ label: forms[name].label, value }] : [];
    // The order here is the order on the screen. A row that the configuration hides is an empty
    // array, which the spread and the `map` simply pass over. The tax row also needs a value,
    // while a discount that is configured to show appears even without one.
    return [
      ...row('number_phone', this.phoneNumber),
      ...row('payment_method', c.cardType),
      ...row('card_number', c.formattedCardNumber),
      ...row('amount', money(c.amount)).map((one) => ({ ...one, isMoney: true })),
      ...row('discount', money(c.discount?.formattedValue)),
      ...row('balance_credited', money(c.balanceCredited)),
      ...(c.tax?.formattedValue ? row('tax', money(c.tax.formattedValue)) : []),
    ];
  }

  /**
   * Sent after each successful load. It takes the phone number from `confirmData`, as received,
   * and not the masked one on the screen.
   */
  private report({ formatting }: MappedModule): void {
    const c = this.confirmData ?? {};
    const currency = formatting.display_currency?.value;
    const money = inCurrency(currency);
    void this.analyticsService.track('Order Details Loaded', {
      revenue: '',
      product_name: money(c.amount),
      product_id: '',
      product_category: 'cash-in',
      product_label: '',
      product_variant: 'cash-in',
      journey: 'cash-in',
      destination_msisdn: c.phoneNumber,
      currency,
      discount: amountOf(c.discount),
      core_balance: money(c.balanceCredited),
      card_issuer: c.cardType,
      ...(c.email && { email: c.email }),
      product_price: Number(c.amount),
    });
  }
}
