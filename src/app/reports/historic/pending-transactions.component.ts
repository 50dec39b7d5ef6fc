/*
 * Shows the number of pending transactions as a row that opens their list. The count and the
 * captions are read together into one Loading, whose value the template checks before its state,
 * so a value that is there wins over a failure. The error state's retry and a return from the
 * opened list both go through load again.
 */
import { Component, OnInit, inject } from '@angular/core';

import { Loading } from '@core/loading';
import { BadgeComponent } from '@kit/badge/badge.component';
import { RowComponent } from '@kit/row/row.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { ErrorStateComponent } from '../summary/error-state.component';
import { FilteredTransactionsService } from './filtered-transactions.service';

/** How many transactions nobody knows the end of yet, and the way to them. */
@Component({
  selector: 'kv-pending-transactions',
  imports: [BadgeComponent, ErrorStateComponent, RowComponent, SkeletonComponent],
  template: `
    @if (pending.value; as pending) {
      <kv-row showArrow (click)="open()">
        @if (pending.forms['pending_transactions']; as caption) {
          <span label>{{ caption.show ? caption.label : '' }}</span>
        }
        @if (pending.forms['pending_transactions_count']?.show) {
          <kv-badge end color="warning">{{ pending.count.formattedValue }}</kv-badge>
        }
      </kv-row>
    } @else if (pending.state === 'failed') {
      <kv-error-state (kvRetry)="load()" />
    } @else {
      <kv-skeleton height="64px" border="16px" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
    kv-row {
      border: 1px solid var(--kv-line-strong);
      border-radius: var(--kv-radius);
      background: var(--kv-surface);
    }
    kv-badge {
      font-size: 14px;
      font-variant-numeric: tabular-nums;
    }
  `,
})
export class PendingTransactionsComponent implements OnInit {
  protected readonly pending = new Loading(() => this.read());

  private readonly filteredTransactionsService = inject(FilteredTransactionsService);

  ngOnInit(): void {
    void this.load();
  }

  /** The former count stands until the new one is there. */
  async load(): Promise<void> {
    await this.pending.load();
  }

  /**
   * The count is read again only when openPending resolves to something truthy; otherwise the row
   * stays as it is.
   */
  protected async open(): Promise<void> {
    if (await this.filteredTransactionsService.openPending()) await this.load();
  }

  private async read() {
    // Both are needed for the row, so one rejection fails the whole load.
    const [{ number_pending_transactions: count }, { forms }] = await Promise.all([
      this.filteredTransactionsService.getTransactions(),
      this.filteredTransactionsService.getConfigPendingTransactions(),
    ]);
    // Tests for the wrapper, not for the number in it: a count of 0 still arrives as an object and
    // passes.
    if (!count) throw new Error('The answer does not say how many transactions are pending');
    return { count, forms };
  }
}
