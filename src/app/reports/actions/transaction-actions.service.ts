/*
 * Finds the actions that the configuration, the user's access and the state of a transaction allow
 * together, and follows the one pressed. The configuration is one list for all kinds of
 * transaction, fetched with the same query each time and searched here by type and subtype.
 * Following an action is left to ActionRoadsService, with presses holding back a second one
 * meanwhile.
 */
import { Injectable, inject } from '@angular/core';

import { EnableService } from '@core/access/enable.service';
import { AnalyticsService } from '@core/analytics/analytics.service';
import { ConfigQuery, ConfigService } from '@core/config/config.service';
import { OneAtATime } from '@core/one-at-a-time';
import { ReportTransaction } from '../report-transaction';
import { ActionRoadsService } from './action-roads.service';
import { ReportAction, TransactionDetailType, isEnabled } from './report-action';

/**
 * No filters, so a single request serves every transaction, and it can be made before any is
 * known.
 */
const query: ConfigQuery = {
  'content-type': 'kal-vora-transaction-detail-type',
  filters: [],
  fields: ['transaction_detail_type', 'transactionDetailSubtype', 'actions', 'status'].map((key) => ({ key })),
};

/** What can still be done with a reported transaction. */
@Injectable({ providedIn: 'root' })
export class TransactionActionsService {
  private readonly actionRoadsService = inject(ActionRoadsService);
  private readonly analyticsService = inject(AnalyticsService);
  private readonly configService = inject(ConfigService);
  private readonly enableService = inject(EnableService);
  private readonly presses = new OneAtATime();

  /** In the configured order. Without a transaction it only fetches the configuration ahead of the cards. */
  async getActions(item?: ReportTransaction): Promise<ReportAction[]> {
    // Comes before the check for item, since the call without one is made just for this fetch.
    const { config } = (await this.configService.get<TransactionDetailType[]>(query)).response;
    if (!item || !Array.isArray(config)) return [];
    // Both must match exactly, including case: a subtype of Recharge doesn't find an entry for
    // recharge. The first match counts.
    const kind = config.find(
      ({ transaction_detail_type, transactionDetailSubtype }) =>
        transaction_detail_type === item.type?.value && transactionDetailSubtype === item.subtype?.value,
    );
    if (!kind?.actions?.length) return [];
    const user = await this.enableService.getUserAccess();
    // The access is fetched once, before the loop, so that each action can be checked
    // synchronously; filter keeps the configured order.
    return kind.actions.filter(
      (action) => this.enableService.getEnabledSync({ access: action.access, ...user }) && isEnabled(action, item),
    );
  }

  /** Ignored until the action pressed before has ended, or shows its own screen. */
  async onClickAction(action: ReportAction, item: ReportTransaction): Promise<void> {
    await this.presses.run(async () => {
      // The address is worked out just for browser actions; others report an empty link_url.
      // Tracking isn't awaited and can't delay the action.
      void this.analyticsService.track('Link Clicked', {
        flag: action.label,
        journey: 'reports',
        link_url: action.subtype === 'browser' ? this.actionRoadsService.addressOf(action, item) : '',
      });
      await this.actionRoadsService.follow(action, item);
    });
  }
}
