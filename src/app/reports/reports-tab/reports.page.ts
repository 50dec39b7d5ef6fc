/*
 * Loads the reports tab each time it is entered, and again when the cache changes. A load reads
 * the configuration and the tab titles, then the periods, and goes through the wallet login where
 * the configuration asks for it. A login never continues the load that needed it: logIn always
 * throws, and success starts a new load. The flags mayLogIn and isTapped carry over between loads
 * and decide whether a refusal may lead to a login and whether the retailer asked for the load.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { Component, OnDestroy, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { Subscription } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { MedalliaService } from '@core/analytics/medallia.service';
import { AppTab, ReportPeriod } from '@core/constants/constants';
import { environment } from '@core/environment/environment';
import { MaintenanceModeService } from '@core/http/maintenance-mode.service';
import { Loading } from '@core/loading';
import { BackgroundComponent } from '@kit/background/background.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { SelectComponent } from '@kit/select/select.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { BalanceOrTitleComponent } from '@session/balance/balance-or-title.component';
import { TabsService } from '@session/tabs/tabs.service';
import { AuthMfsService } from '@session/wallet-login/auth-mfs.service';
import { WalletAccessService } from '@session/wallet-login/wallet-access.service';
import { DailyComponent } from '../daily/daily.component';
import { HistoricComponent } from '../historic/historic.component';
import { ReportPeriodOption } from '../report';
import { ReportsConfig, ReportsService } from '../reports.service';

/** How many days each period reports. */
const periodDays: Partial<Record<ReportPeriod, number>> = {
  [ReportPeriod.daily]: 1,
  [ReportPeriod.weekly]: 7,
  [ReportPeriod.monthly]: 30,
};

/** What the store did: a period to choose, and its report. */
@Component({
  selector: 'kv-reports',
  imports: [
    BackgroundComponent,
    BalanceOrTitleComponent,
    DailyComponent,
    HistoricComponent,
    IonContent,
    LoadFailedComponent,
    SelectComponent,
    SkeletonComponent,
  ],
  templateUrl: './reports.page.html',
  styles: `
    /* Above the header's colour. */
    main {
      position: relative;
    }
  `,
})
export class ReportsPage implements OnDestroy {
  /**
   * Stands until the first load has read the tabs, then gives way to their title.
   */
  protected titleHead?: string = 'Reportes';
  protected readonly tab = new Loading(() => this.read());
  /** Stays chosen as long as the app is open. */
  protected selected?: ReportPeriodOption;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly authMfsService = inject(AuthMfsService);
  private readonly maintenanceModeService = inject(MaintenanceModeService);
  private readonly medalliaService = inject(MedalliaService);
  private readonly reportsService = inject(ReportsService);
  private readonly router = inject(Router);
  private readonly tabsService = inject(TabsService);
  private readonly walletAccessService = inject(WalletAccessService);
  private cacheChanges?: Subscription;
  /** A refusal leads to one login at most in each visit. */
  private mayLogIn = true;
  /** The retailer asked for the load that begins. */
  private isTapped = false;

  /**
   * Ionic calls this at each entry, also when it kept the page alive and ngOnInit doesn't run
   * again.
   */
  ionViewWillEnter(): void {
    // An entry without a leave before it would otherwise add a second subscription, and each
    // change would load twice.
    this.cacheChanges?.unsubscribe();
    this.cacheChanges = this.maintenanceModeService.cacheChanged$.subscribe(() => void this.enter());
    // In a browser the login starts the app anew: one that is refused all the same must not lead to the next.
    this.mayLogIn = environment.native || !this.authMfsService.hasLoggedIn;
    void this.enter();
  }

  ionViewWillLeave(): void {
    this.cacheChanges?.unsubscribe();
  }

  ngOnDestroy(): void {
    this.cacheChanges?.unsubscribe();
  }

  protected async retry(): Promise<void> {
    // A retry counts like a new visit: it may lead to a login again, even if this visit has had
    // one.
    this.mayLogIn = true;
    this.isTapped = true;
    await this.tab.load();
  }

  protected choose(period: unknown): void {
    this.selected = period as ReportPeriodOption;
    // Undefined for a period that the table doesn't list; the event then carries neither
    // date_range nor end_date.
    const days = periodDays[this.selected.period_id?.value as ReportPeriod];
    // Taken once, so both dates are measured from the same moment. For 7 days end_date lies 6 days
    // back, as today counts; for 1 day both dates are equal.
    const now = Date.now();
    void this.analyticsService.track('Sales Data Range Selected', {
      journey: 'reports',
      start_date: new Date(now).toISOString(),
      // The earlier end of the period: it is counted as it always was.
      ...(days && {
        date_range: days === 1 ? '1 day' : `${days} days`,
        end_date: new Date(now - (days - 1) * 86_400_000).toISOString(),
      }),
    });
  }

  private async enter(): Promise<void> {
    // Started but not awaited yet, so the screen is reported and the reports are told to load
    // without waiting for the answer.
    const loading = this.tab.load();
    void this.analyticsService.pageOrScreen('Reportes');
    this.reportsService.viewEntered.next();
    this.medalliaService.setScreenName(this.medalliaService.screenNames.reports);
    await loading;
  }

  private async read() {
    // Obtained before the first await, and asked by logIn only when a login is due, after the
    // reads before it.
    const isFree = this.walletAccessService.watchPlace({ isTapped: this.isTapped });
    // Used up by this load: a later one that starts by itself must not pass for a tap.
    this.isTapped = false;
    if (await this.tabsService.getMaintenanceModeByRoute(AppTab.reports)) {
      // Replaces the history entry, so going back from the maintenance page doesn't return here.
      void this.router.navigate(['tabs', `maintenance-${AppTab.reports}`], { replaceUrl: true });
    }
    const [config, tabs] = await Promise.all([this.reportsService.getConfig(), this.tabsService.getConfigTabs()]);
    this.titleHead = tabs.find(({ menuName }) => menuName === 'tabs_reports')?.title;
    // A selection that is missing or disabled gives no periods, and the next line turns that into
    // a failed load.
    const periods = config.selection?.enabled ? await this.readPeriods(config, isFree) : [];
    if (!periods.length) throw new Error('There is no period to report');
    // Only the first successful load chooses; later ones keep the retailer's period.
    this.selected ??= periods[0];
    const options = periods.map((value) => ({
      name: value.short_name?.formattedValue ?? '',
      icon: value.icon?.value?.url,
      value,
    }));
    return { balance: config.balance ?? {}, options };
  }

  /** Behind the wallet's login where the store needs it. */
  private async readPeriods({ loginMfs }: ReportsConfig, isFree: () => boolean): Promise<ReportPeriodOption[]> {
    // Since logIn always throws, the periods aren't requested without a valid login. This way
    // doesn't ask mayLogIn; only a refusal does.
    if (loginMfs?.enabled && !(await this.authMfsService.getInTTL())) await this.logIn(isFree);
    try {
      return await this.reportsService.getPeriods();
    } catch (error) {
      const isRefused = error instanceof HttpErrorResponse && error.status === 403;
      // With a login under way its own error leaves this method. Any other failure, or a second
      // refusal in the same visit, passes on the backend's error.
      if (isRefused && loginMfs?.enabled && this.mayLogIn) await this.logIn(isFree);
      throw error;
    }
  }

  /** Ends this load: a login may be abandoned. One that succeeds begins the next, as does the retailer's retry. */
  private async logIn(isFree: () => boolean): Promise<never> {
    if (!isFree()) {
      // The retry logs in; what was read before can't be renewed without it.
      this.tab.value = undefined;
      throw new Error('The wallet login would take the page from a sale');
    }
    // Cleared only once the login really starts, so a load stopped above leaves the permission
    // untouched.
    this.mayLogIn = false;
    const { succeeded } = await this.walletAccessService.enter({ lastLoginCounts: false, fromReports: true });
    // Not awaited, as the answer may be long in coming or never come; the load ends with the error
    // below meanwhile.
    void succeeded.then((isDone) => {
      if (isDone) void this.tab.load();
    });
    throw new Error('The reports wait for the wallet login');
  }
}
