/*
 * Lists transactions by day and narrows them by the chosen filter and the typed text. The
 * configuration and the list load side by side, and the page is ready only when neither is loading
 * or failed. A loaded list stays whole in transactions; filterTransactions derives
 * transactionsFiltered from it, and showMore derives shown from that, so searching and scrolling
 * need no further request. Without filterProps nothing is tracked and no choice of kinds or states
 * applies.
 */
import { Component, Input, OnDestroy, OnInit, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { ModalController } from '@ionic/angular/modal-controller';
import { Subscription } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { Loading } from '@core/loading';
import { onBack } from '@core/modals/on-back';
import { EmptyStateComponent } from '@kit/empty-state/empty-state.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SearchComponent } from '@kit/search/search.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { BalanceOrTitleComponent } from '@session/balance/balance-or-title.component';
import { ReportActionService } from '@session/report-action.service';
import { TransactionActionsService } from '../actions/transaction-actions.service';
import { HourRowsComponent } from '../cards/hour-rows.component';
import { ReportsService } from '../reports.service';
import {
  FilteredTransactionsService,
  ReportFilter,
  TransactionsOrigin,
  filterEvent,
} from './filtered-transactions.service';
import { TransactionDay, daysOf, firstOf, matchingDays } from './match-transactions';

/**
 * Nobody waits for more while reading these; each further one costs a slow phone some milliseconds. A larger screen
 * needs more, however it is held: where they don't fill it, there is nothing to scroll and the others never come.
 */
const AT_A_TIME = Math.max(12, Math.ceil(Math.max(screen.width, screen.height) / 64) - 2);
/**
 * The pause after the last keystroke before the search runs.
 */
const TYPING_MS = 500;

/** Transactions day by day: what is pending, or what the retailer looks for. */
@Component({
  selector: 'kv-transactions',
  imports: [
    BalanceOrTitleComponent,
    EmptyStateComponent,
    HourRowsComponent,
    IonContent,
    IonInfiniteScroll,
    LoadFailedComponent,
    SearchComponent,
    SkeletonComponent,
  ],
  templateUrl: './transactions.page.html',
  styleUrl: './transactions.page.scss',
})
export class TransactionsPage implements OnInit, OnDestroy {
  @Input() origin = TransactionsOrigin.pendingTransactions;
  @Input() filterProps?: ReportFilter;

  /**
   * The arrow functions put off reading until load is called, so the services injected further
   * down are set by then.
   */
  protected readonly config = new Loading(() => this.readConfig());
  protected readonly transactions = new Loading(() => this.read());
  protected search = '';
  protected transactionsFiltered: TransactionDay[] = [];
  /** The first of them; the others follow as the retailer scrolls. */
  protected shown: TransactionDay[] = [];

  private readonly analyticsService = inject(AnalyticsService);
  private readonly filteredTransactionsService = inject(FilteredTransactionsService);
  private readonly modalController = inject(ModalController);
  private readonly reportActionService = inject(ReportActionService);
  private readonly reportsService = inject(ReportsService);
  private readonly transactionActionsService = inject(TransactionActionsService);
  private refreshes?: Subscription;
  /**
   * Handed over on closing, so that whoever opened the modal can tell that the data has changed.
   */
  private refreshed = false;
  /**
   * The upper limit for shown, not its length: it may exceed the number of transactions found.
   */
  private count = 0;
  private typing?: ReturnType<typeof setTimeout>;

  constructor() {
    // Going back takes the same way as closing, so the refresh flag is handed over here too.
    onBack(() => void this.close());
  }

  ngOnInit(): void {
    // Set before the list loads, because filterTransactions takes the text from this field and not
    // from filterProps.
    this.search = this.filterProps?.search ?? '';
    void this.config.load();
    void this.load();
    this.refreshes = this.reportActionService.refresh$.subscribe(() => void this.refresh());
  }

  ngOnDestroy(): void {
    this.refreshes?.unsubscribe();
    // A search still waiting for its pause would otherwise run and be tracked after the page is
    // gone.
    clearTimeout(this.typing);
  }

  /**
   * Undefined until the configuration is there.
   */
  protected get heading(): string | undefined {
    const { forms } = this.config.value ?? {};
    return forms?.[this.origin === TransactionsOrigin.filter ? 'title_advanced_search' : 'title']?.label;
  }

  protected get chips(): (string | undefined)[] {
    const { typesSelected = [], statusSelected = [] } = this.filterProps ?? {};
    return [...typesSelected, ...statusSelected].map(({ label }) => label);
  }

  protected get state(): 'loading' | 'ready' | 'failed' {
    const states = [this.config.state, this.transactions.state];
    // The order decides: one failed part makes the page failed even while the other is still
    // loading.
    return (['failed', 'loading'] as const).find((state) => states.includes(state)) ?? 'ready';
  }

  protected retry(): void {
    void this.config.loadIfFailed();
    // Only what failed is read again; a list that came through is kept when just the configuration
    // failed.
    if (this.transactions.state === 'failed') void this.load();
  }

  protected onType(text: string): void {
    clearTimeout(this.typing);
    // Each keystroke replaces the timer: three letters typed 200 ms apart lead to one search, 500
    // ms after the third.
    this.typing = setTimeout(() => this.searchFor(text.toLowerCase()), TYPING_MS);
  }

  protected showMore(): void {
    // Where the longer side of the screen is 1280, AT_A_TIME is 1280 / 64 - 2 = 18, and the count
    // runs 18, 36, 54. At 800 it would be 11, so the minimum of 12 applies.
    this.count += AT_A_TIME;
    this.shown = firstOf(this.transactionsFiltered, this.count);
  }

  protected async close(): Promise<void> {
    // The id names the modal to dismiss, so another one lying above it isn't closed in its place.
    await this.modalController.dismiss({ refresh: this.refreshed }, undefined, 'transactions');
  }

  private async load(): Promise<void> {
    if (await this.transactions.load()) this.filterTransactions();
  }

  private async refresh(): Promise<void> {
    // Also for a retailer who doesn't wait for the new list.
    this.refreshed = true;
    // With the old list gone, searchFor only stores what is typed meanwhile, and load filters the
    // new list by it.
    this.transactions.value = undefined;
    await this.load();
  }

  private searchFor(text: string): void {
    this.search = text;
    // What is still on its way is searched when it comes.
    if (this.transactions.value) this.filterTransactions();
    // Sent even while the list is still loading. Where it is there, filterTransactions has already
    // sent its own event.
    if (this.filterProps) this.track('Sales List Filtered', { search_query: text });
  }

  private filterTransactions(): void {
    const { filterProps, search } = this;
    // The search comes last in the object, so the typed text overrides the one in filterProps.
    this.transactionsFiltered = matchingDays(this.transactions.value ?? [], { ...filterProps, search });
    // Starts again at the first portion; otherwise a new result would show as many as were
    // scrolled to in the former one.
    this.count = 0;
    this.showMore();
    // It counts days: so the reports have always told it.
    if (filterProps)
      this.track('Sales List Displayed', {
        search_query: search || undefined,
        quantity: this.transactionsFiltered.length,
      });
  }

  private track(event: string, properties: Record<string, unknown>): void {
    // Callers must have checked filterProps first. The properties given here win over those of the
    // same name from filterEvent.
    void this.analyticsService.track(event, { ...filterEvent(this.filterProps!), ...properties });
  }

  private async readConfig() {
    const [{ balance }, transactionsConfig, { forms }] = await Promise.all([
      this.reportsService.getConfig(),
      this.reportsService.getDailyTransactionsConfig(),
      this.filteredTransactionsService.getConfigPendingTransactions(),
      // Fetched here once, not by each card; the list serves without.
      this.transactionActionsService.getActions().catch(() => []),
    ]);
    return { balance: balance ?? {}, transactionsConfig, forms };
  }

  private async read(): Promise<TransactionDay[]> {
    const { startDate: start_date, endDate: end_date } = this.filterProps ?? {};
    // Days are sent only as a pair: with one end missing, the request goes out without dates.
    const days = start_date && end_date ? { start_date, end_date } : undefined;
    return daysOf(await this.filteredTransactionsService.getTransactions(days));
  }
}
