/*
 * Lets the user choose a range of days, a search text, and types and states of transactions, then
 * hands the choice to whoever opened the modal. `read` builds the range and the ticks from the
 * configuration, and the template changes these same objects in place. `isValid` and `end` read
 * them back, so no second copy of the choice has to be kept in step. Whatever way the page is
 * left, `close` leads to `end`, which dismisses the modal with a role and, when confirmed, the
 * filter.
 */
import { Component, ElementRef, OnInit, ViewChild, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '@ionic/angular/modal-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { FormObject } from '@core/config/configuration-document';
import { ISO_DATE, dayjs } from '@core/format/dates';
import { Loading } from '@core/loading';
import { onBack } from '@core/modals/on-back';
import { ScreenTaps } from '@core/modals/screen-taps';
import { IconComponent } from '@kit/icon/icon.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SearchComponent } from '@kit/search/search.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { BackdropComponent } from '@kit/widgets/backdrop.component';
import { PickedEvent, pickedDay } from '@kit/widgets/picked-day';
import { DateRange } from './date-range';
import { FilteredTransactionsService, ReportFilter, filterEvent } from './filtered-transactions.service';
import { OptionTicks } from './option-ticks';

/** Asks which transactions to see. It closes as "confirm" with a `ReportFilter`, or as "cancel". */
@Component({
  selector: 'kv-filter',
  imports: [
    BackdropComponent,
    IconComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonDatetime,
    IonFooter,
    IonHeader,
    IonTitle,
    IonToolbar,
    LoadFailedComponent,
    SearchComponent,
    SkeletonComponent,
  ],
  templateUrl: './filter.page.html',
  styleUrl: './filter.page.scss',
})
export class FilterPage implements OnInit {
  /**
   * A function, because the service that `read` needs is injected further down.
   */
  protected readonly filter = new Loading(() => this.read());
  protected search?: string;
  /** Whose calendar is open. */
  protected picking?: 'start' | 'end';

  /** Brings the calendar wholly on screen when it opens. */
  @ViewChild('calendar') protected set calendar(calendar: ElementRef<HTMLElement> | undefined) {
    // Angular calls the setter with undefined when the calendar leaves the page, hence the
    // optional call. "nearest" scrolls no further than needed, and not at all if the calendar is
    // wholly visible already.
    calendar?.nativeElement.scrollIntoView({ block: 'nearest' });
  }

  private readonly taps = new ScreenTaps();
  private readonly analyticsService = inject(AnalyticsService);
  private readonly filteredTransactionsService = inject(FilteredTransactionsService);
  private readonly modalController = inject(ModalController);

  constructor() {
    // Going back counts as cancelling, and takes the same way out as the buttons.
    onBack(() => void this.close('cancel'));
  }

  ngOnInit(): void {
    void this.filter.load();
  }

  protected get isValid(): boolean {
    const { dates, transactionType, transactionStatus } = this.filter.value ?? {};
    // Before the filter has loaded there are no dates, so the choice isn't valid. After a new
    // start day it is invalid as well, until an end day has been picked.
    return !!dates?.startDate && !!dates.endDate && !transactionType?.isEmptied && !transactionStatus?.isEmptied;
  }

  protected pick(dates: DateRange, event: PickedEvent): void {
    const day = pickedDay(event);
    // An event without a day changes nothing and leaves the calendar open.
    if (!day) return;
    // A new start also clears the end, which might otherwise lie before the start or beyond the
    // longest range. A new end leaves the start as it is.
    if (this.picking === 'start') dates.changeStartDate(day);
    else dates.endDate = day;
    // Closes the calendar. It must come after the branch above, which still needs to know whose
    // day was picked.
    this.picking = undefined;
  }

  protected formatLabel(day: string | undefined, empty: string): string {
    return day ? dayjs(day).format('DD/MMM') : empty;
  }

  protected async close(role: 'confirm' | 'cancel'): Promise<void> {
    await this.taps.run(() => this.end(role));
  }

  private async end(role: 'confirm' | 'cancel'): Promise<void> {
    // The value is missing while the filter loads or after it failed; the empty object lets the
    // page be cancelled even then.
    const { dates, transactionType, transactionStatus } = this.filter.value ?? {};
    let filter: ReportFilter | undefined;
    // The checks also narrow the types: `ReportFilter` demands both days, while the end of a range
    // may be unset.
    if (role === 'confirm' && dates?.startDate && dates.endDate && transactionType && transactionStatus) {
      filter = {
        startDate: dates.startDate,
        endDate: dates.endDate,
        search: this.search,
        typesSelected: transactionType.checked,
        statusSelected: transactionStatus.checked,
      };
      void this.analyticsService.track('Sales List Filtered', filterEvent(filter));
    }
    // The id must be the one that `openFilterModal` gives the modal, or another modal might be
    // meant. The opener receives the filter as `data` and acts on it only for the role "confirm".
    await this.modalController.dismiss(filter, role, 'filter-reports');
  }

  private async read() {
    const { forms, actions, dataObject } = await this.filteredTransactionsService.getConfigFilter();
    const { frontend } = dataObject;
    const transactionType = new OptionTicks(frontend.transaction_types);
    const transactionStatus = new OptionTicks(frontend.transaction_status);
    const section = (name: string, ticks: OptionTicks) => {
      // The type says what the lookup alone would hide: the document may lack the form, and the
      // section then has neither `show` nor a label.
      const form: FormObject | undefined = forms[name];
      return { show: form?.show, label: form?.label, ticks };
    };
    // The ticks stand here twice, by name for `isValid` and `end`, and within `lists` for display.
    // Both are the same objects, so a tick made in a list counts at once. The range ends today by
    // the device's calendar; if 7 days are allowed and today is 2026-03-05, it begins on
    // 2026-02-27.
    return {
      forms,
      actions,
      dates: new DateRange(frontend, dayjs().format(ISO_DATE)),
      transactionType,
      transactionStatus,
      lists: [section('transaction_type', transactionType), section('transaction_status', transactionStatus)],
    };
  }
}
