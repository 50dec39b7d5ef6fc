import { Component, Input, OnInit, inject } from '@angular/core';
import { Router } from '@angular/router';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { AppTab } from '@core/constants/constants';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { ActivationOrderResult } from '@journey/activation-order';
import { maskedText } from '@journey/summary-texts';
import { OwnWords, ResultButton, ResultComponent, TicketRow } from '@kit/result/result.component';
import { shownRows } from '@kit/result/summary-rows';
import { KuvoMoneyService } from './kuvo-money.service';

/** The new line's customer has a wallet account too. */
@Component({
  selector: 'kv-kuvo-money-success',
  imports: [ResultComponent],
  template: `
    <kv-result
      outcome="done"
      [document]="config"
      [picture]="config.value?.forms?.confirm?.icon"
      [heading]="config.value?.forms?.confirmMessage"
      [ownWords]="ownWords"
      [rows]="rows"
      [buttons]="buttons"
      [home]="onClickActivationReturn"
    />
  `,
})
export class KuvoMoneySuccessPage implements OnInit {
  @Input() data?: ActivationOrderResult;
  /** The SIM's number as it is shown. */
  @Input() sim?: string;

  protected readonly config = new Loading(() => this.kuvoMoneyService.getConfirmKuvoMoneyConfig());
  protected rows: TicketRow[] = [];

  private readonly analyticsService = inject(AnalyticsService);
  private readonly kuvoMoneyService = inject(KuvoMoneyService);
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
    if (!config) return;
    const { phone, document, sim, email, date } = config.forms;
    const { phone: number, data: order } = this.kuvoMoneyService;
    this.rows = shownRows([
      { object: phone, value: maskedText(phone, number), isMoney: true },
      { object: document, value: maskedText(document, order?.customer.identification) },
      { object: sim, value: this.sim },
      { object: email, value: this.data?.customer?.attributes?.['email']?.formattedValue },
      { object: date, value: this.data?.transaction_date?.value },
    ]);
  }

  /** Also leaves the activation beneath, whose order ends with it. */
  protected readonly onClickActivationReturn = () => this.modalsService.closeAll();

  protected get ownWords(): OwnWords {
    const { phone } = this.kuvoMoneyService;
    return { heading: 'Cuenta abierta', rows: [{ label: 'Número', value: phone, isMoney: true }] };
  }

  protected get buttons(): ResultButton[] {
    const { activationReturn, report } = this.config.value?.actions ?? {};
    return [
      { action: activationReturn, label: 'VOLVER A INICIO', run: this.onClickActivationReturn },
      { action: report, label: 'VER MIS TRANSACCIONES', run: () => this.goToReports() },
    ];
  }

  private async goToReports(): Promise<void> {
    await this.router.navigateByUrl(`/tabs/${AppTab.reports}`, { replaceUrl: true });
    await this.modalsService.closeAll();
  }
}
