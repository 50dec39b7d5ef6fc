/*
 * Sends a QR order as soon as the screen opens and shows the image that comes back. The texts, the
 * order and the load event start side by side, and none waits for another. The order ends in one
 * of two states: base64Img is filled or refused is set. Leaving the screen with an image renews
 * the balance, since the payment may have been made in the meantime.
 */
import { Component, Input, OnDestroy, OnInit, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { AnalyticsService, EventProperties } from '@core/analytics/analytics.service';
import { PaymentMethodType } from '@core/constants/constants';
import { BrowserService } from '@core/device/browser.service';
import { environment } from '@core/environment/environment';
import { Loading } from '@core/loading';
import { StepFrameComponent } from '@journey/step-frame.component';
import { QrCardComponent, QrExport } from '@kit/qr-card/qr-card.component';
import { ToastService } from '@kit/toast/toast.service';
import { AuthService } from '@session/auth/auth.service';
import { BalanceService } from '@session/balance/balance.service';
import { StoreOrdersService } from '@session/balance/store-orders.service';
import { CashinPackage } from '../orders/cashin-records';
import { CashinService } from '../orders/cashin.service';
import { MethodScreen } from './method-screen';

/** Shows the code that the retailer's bank scans. Opening this screen submits the order: it is never asked for again. */
@Component({
  selector: 'kv-cash-in-pay-qr',
  imports: [IonButton, QrCardComponent, StepFrameComponent],
  templateUrl: './cash-in-pay-qr.page.html',
  styleUrl: './cash-in-pay-qr.page.scss',
})
export class CashInPayQrPage extends MethodScreen implements OnInit, OnDestroy {
  @Input() packageCashin?: CashinPackage;

  protected readonly id = 'Cash-In-Pay-QR-Page';
  protected readonly config = new Loading(() => this.cashinService.getPaymentQrMethodConfig());
  /**
   * Stays empty until an order brings an image, so ngOnDestroy() can take it as the sign that
   * there was something to pay.
   */
  protected base64Img = '';
  /**
   * Set when there is no package to order, or when the order ended without an image.
   */
  protected refused = false;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly balanceService = inject(BalanceService);
  private readonly browserService = inject(BrowserService);
  private readonly cashinService = inject(CashinService);
  private readonly storeOrdersService = inject(StoreOrdersService);
  private readonly toastService = inject(ToastService);

  ngOnInit(): void {
    void this.config.load();
    // The texts are already being loaded at this point, so a refused screen has them too.
    // Returning here keeps an order without an amount from being sent.
    if (!this.packageCashin) {
      this.refused = true;
      return;
    }
    void this.onInitQrImage();
    void this.onLoadSegmentTrack();
  }

  ngOnDestroy(): void {
    // By now the bank may have scanned it.
    if (this.base64Img) void this.balanceService.renewBalance();
  }

  /**
   * The time in milliseconds keeps the names of successive exports apart.
   */
  protected readonly fileName = () => `cash_in_qr_${Date.now()}.png`;

  protected reportExport(way: QrExport): void {
    this.report('Link Clicked', { flag: way === 'share' ? 'Compartir' : 'Descargar' });
  }

  /** A browser shows its downloads itself. */
  protected async confirmSaved(): Promise<void> {
    if (!environment.native) return;
    const toast = await this.toastService.create({
      message: this.config.value?.forms.alert?.label ?? 'La descarga se realizó con éxito',
      type: 'success',
      duration: 3000,
    });
    await toast.present();
  }

  protected async goToHelp(): Promise<void> {
    this.report('Link Clicked', { flag: 'Vér cómo pagar con QR' });
    const url = this.config.value?.forms.help_url?.label;
    // The tap is reported even if the config holds no address to open.
    if (url) await this.browserService.open({ url, windowName: '_self' });
  }

  protected async onBackHome(): Promise<void> {
    this.report('QR Code Used');
    await this.cashInExitService.leave();
  }

  /**
   * Without a package this is NaN, not 0.
   */
  private get amount(): number {
    return Number(this.packageCashin?.package.amount.value);
  }

  private async onInitQrImage(): Promise<void> {
    // The second function decides which answers count: one that arrives without a qr_image is no
    // success. The non-null assertions below rest on this check.
    const sent = await this.storeOrdersService.send(
      () => this.cashinService.getQrPaymentMethod(PaymentMethodType.QR, this.amount),
      (answer) => !!answer?.response?.data?.qr_image,
    );
    if (sent.outcome === 'done') {
      this.base64Img = sent.answer.response.data!.qr_image!;
      return;
    }
    this.refused = true;
    // Only a failed outcome carries a result to read. For other outcomes the event goes out with
    // empty error fields.
    const result = sent.outcome === 'failed' ? sent.result : undefined;
    this.report('QR Generation Failed', {
      error_id: result?.status ?? '',
      error_type: result?.code ?? '',
      error_message: result?.result_message?.formattedValue ?? '',
    });
  }

  private async onLoadSegmentTrack(): Promise<void> {
    // A profile that can't be had costs this one event and nothing else; the order runs on its
    // own.
    const profile = await this.authService.getProfile().catch(() => undefined);
    if (!profile) return;
    // Any missing link in this chain gives undefined instead of an error. The name is then joined
    // from the parts that exist, so a last name alone gets no leading space.
    const block = profile.user_metadata?.backend_info?.[1]?.kal_vora;
    void this.analyticsService.track('QR Code Loaded', {
      journey: 'cash-in',
      msisdn: profile.phone_number,
      name: [block?.owner?.name, block?.owner?.last_name].filter(Boolean).join(' '),
      id_number: block?.phone_number,
      reason: 'Abono a mi billetera Kuvo Money',
      cityCode: 'CBB',
      singleUse: false,
      // As a text: analytics would keep nothing of a date.
      expirationDate: this.buildExpirationDate(1).toISOString(),
      amount: this.amount,
      discount: 0,
      product_price: this.amount,
      product_category: 'cash-in',
      core_balance: this.amount,
    });
  }

  /**
   * Drops the time of day: 15 March 2025 at 14:30 plus one year is 15 March 2026 at local
   * midnight. A day that the target year lacks rolls over, so 29 February 2024 becomes 1 March
   * 2025. The caller's toISOString() then writes that moment in UTC, which can show another hour
   * or day.
   */
  private buildExpirationDate(years: number): Date {
    const today = new Date();
    return new Date(today.getFullYear() + years, today.getMonth(), today.getDate());
  }

  /**
   * The caller's properties are spread last, so they win over the defaults of the same name.
   */
  private report(event: string, properties: EventProperties = {}): void {
    void this.analyticsService.track(event, {
      journey: 'cash-in',
      product_category: 'cash-in',
      discount: 0,
      product_price: this.amount,
      ...properties,
    });
  }
}
