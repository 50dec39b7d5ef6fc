import { ChangeDetectionStrategy, Component, Input, OnInit, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { BadgeComponent } from '@kit/badge/badge.component';
import { IconComponent } from '@kit/icon/icon.component';
import { ReportAction } from '../actions/report-action';
import { TransactionActionsService } from '../actions/transaction-actions.service';
import { ReportChannel, ReportTransaction, channelOf } from '../report-transaction';
import { DailyTransactionsConfig } from '../reports.service';
import { CardView, cardView } from './card-view';

/** What the opened card counts as; the other channels count as sales. */
const openedAs: Partial<Record<ReportChannel, string>> = {
  [ReportChannel.activations]: 'activation',
  [ReportChannel.manualRegistration]: 'manual_registration',
};

let cards = 0;

/** One transaction of the reports: a row that opens to a ticket, with what can still be done. */
@Component({
  selector:
    'kv-sales-detail, kv-cashin-detail, kv-activation-detail, kv-technical-service-detail, kv-manual-registration',
  imports: [BadgeComponent, IconComponent, IonButton],
  templateUrl: './transaction-card.component.html',
  styleUrl: './transaction-card.component.scss',
  // A thousand of them may stand in a list.
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class.credit]': 'view?.isCredit', '[class.green]': 'isGreen', '[id]': 'elementId' },
})
export class TransactionCardComponent implements OnInit {
  @Input({ required: true }) item!: ReportTransaction;
  @Input({ required: true }) transactionsConfig!: DailyTransactionsConfig;

  protected view?: CardView;
  protected expanded = false;
  /** The first that this user may do now. */
  protected readonly action = signal<ReportAction | undefined>(undefined);
  protected readonly rowsId = `transaction-${++cards}`;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly transactionActionsService = inject(TransactionActionsService);

  protected get isGreen(): boolean {
    return !!this.item.color_type?.formattedValue?.split(' ').includes('green');
  }

  protected get elementId(): string | null {
    const channel = channelOf(this.item);
    if (channel === ReportChannel.cashIn) return null;
    return `report-${channel === ReportChannel.activations ? 'activation' : 'sell'}-${this.item.id?.formattedValue}`;
  }

  async ngOnInit(): Promise<void> {
    this.view = cardView(this.item, this.transactionsConfig);
    // Without the actions the card still tells what happened; the failed call has shown its message.
    const actions = await this.transactionActionsService.getActions(this.item).catch(() => []);
    this.action.set(actions[0]);
  }

  protected onClickAction(action: ReportAction): void {
    void this.transactionActionsService.onClickAction(action, this.item);
  }

  protected onClick(): void {
    this.expanded = !this.expanded;
    if (!this.expanded) return;
    const channel = channelOf(this.item);
    void this.analyticsService.track('Sales Detail Displayed', {
      journey: 'reports',
      transaction_type: (channel && openedAs[channel]) ?? 'sales',
    });
  }
}
