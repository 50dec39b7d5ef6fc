/*
 * Shows that the wallet account was opened after the activation of a line, drawn by
 * `kv-wallet-opened`. Its values come from three places: the inputs hold the backend's answer and
 * the SIM, KuvoMoneyService holds the number and the order that was posted, and the document holds
 * the labels. On init the document is loaded, the success is tracked and the rows are built, in
 * that order.
 */
import { Component, Input, OnInit, inject } from '@angular/core';
import { Router } from '@angular/router';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { AppTab } from '@core/constants/constants';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationOrderResult } from '@journey/activation-order';
import { maskedText } from '@journey/summary-texts';
import { TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { KuvoMoneyService } from './kuvo-money.service';
import { WalletOpenedComponent } from './wallet-opened.component';

/** The new line's customer has a wallet account too. */
@Component({
  selector: 'kv-kuvo-money-success',
  imports: [WalletOpenedComponent],
  template: `
    <kv-wallet-opened
      ownHeading="Cuenta abierta"
      [document]="config"
      [heading]="config.value?.forms?.confirmMessage"
      [phone]="kuvoMoneyService.phone"
      [rows]="rows"
      [home]="onClickActivationReturn"
      [reports]="goToReports"
    />
  `,
})
export class KuvoMoneySuccessPage implements OnInit {
  @Input() data?: ActivationOrderResult;
  /** The SIM's number as it is shown. */
  @Input() sim?: string;

  /**
   * `kuvoMoneyService` is set on the next line, so it may be used only inside the function, which
   * runs later.
   */
  protected readonly config = new Loading(() => this.kuvoMoneyService.getConfirmKuvoMoneyConfig());
  protected readonly kuvoMoneyService = inject(KuvoMoneyService);
  protected rows: TicketRow[] = [];

  private readonly analyticsService = inject(AnalyticsService);
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);

  async ngOnInit(): Promise<void> {
    const config = await this.config.load();
    void this.analyticsService.track('Activation Succeeded', {
      ...this.analyticsService.currentPropertiesActivation(),
      currency: config?.displayCurrency,
      ekyc_check: '',
      msisdn: this.kuvoMoneyService.phone,
      iccid: this.sim,
      verification_method: '',
    });
    // Comes after the tracking on purpose: a success without a document is still counted, and only
    // the rows are given up.
    if (!config) return;
    const { phone, customerIdentification, sim, email, date } = config.forms;
    // Both are renamed to avoid a mix-up. `phone` is already the form object above, and the
    // service's `data` is the order that was sent, while `this.data` is the answer to it.
    const { phone: number, data: order } = this.kuvoMoneyService;
    // The order is optional in the service, so a missing one leaves the identification undefined
    // instead of throwing.
    this.rows = shownRows([
      { object: phone, value: maskedText(phone, number), isMoney: true },
      { object: customerIdentification, value: maskedText(customerIdentification, order?.customer.identification) },
      { object: sim, value: this.sim },
      { object: email, value: this.data?.customer?.attributes?.['email']?.formattedValue },
      { object: date, value: this.data?.transaction_date?.value },
    ]);
  }

  /** Also leaves the activation beneath, whose order ends with it. */
  protected readonly onClickActivationReturn = () => this.modalsService.closeAll();

  /**
   * The tab beneath changes before the modals close, so the activation's screen does not come into
   * view in between. With `replaceUrl` the reports take that screen's place in the history.
   */
  protected readonly goToReports = async () => {
    await this.router.navigateByUrl(`/tabs/${AppTab.reports}`, { replaceUrl: true });
    await this.modalsService.closeAll();
  };
}
