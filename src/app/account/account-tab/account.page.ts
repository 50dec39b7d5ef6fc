/*
 * Builds the account tab from the signed-in profile, the configuration documents and the user's
 * access rights. One load gathers them all, sorts the retailer's connections into linked ones and
 * ones still to link, and returns what the template needs to decide which sections and menu rows
 * appear. Menu rows carry their own action, so a tap only runs what the load put there. Choosing
 * an account hands it to the options page through AssociatedAccountsService, which has to hold it
 * before the navigation starts.
 */
import { Component, OnInit, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';

import { EnableService } from '@core/access/enable.service';
import { MedalliaService } from '@core/analytics/medallia.service';
import { ConfigAction, MenuEntry } from '@core/config/configuration-document';
import { AppTab } from '@core/constants/constants';
import { SharedService } from '@core/feedback/shared.service';
import { injectLazy } from '@core/late';
import { Loading } from '@core/loading';
import { ModalsService } from '@core/modals/modals.service';
import { OneAtATime } from '@core/one-at-a-time';
import { PointOfSaleAccount } from '@core/ports/user-profile';
import { BackgroundComponent } from '@kit/background/background.component';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { RowComponent } from '@kit/row/row.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { AssociationsService, ConnectionOption } from '@session/accounts/associations.service';
import { AuthService } from '@session/auth/auth.service';
import { LogoutService } from '@session/auth/logout.service';
import { BalanceOrTitleComponent } from '@session/balance/balance-or-title.component';
import { BiometricService } from '@session/lock/biometric.service';
import { ValidatePinStatusService } from '@session/lock/validate-pin-status.service';
import { TabScreen } from '@session/tabs/tab-screen';
import {
  AssociatedAccountsService,
  describeAccount,
  optionOf,
} from '../associated-accounts/associated-accounts.service';
import { ValidationOwnerService } from '../users-roles/validation-owner.service';
import { AccountMainMenu, AccountService } from './account.service';
import { ProfileComponent } from './profile.component';

/**
 * A configured action together with what a tap on it does. isLast is set for the sign-out row
 * alone.
 */
interface MenuRow {
  action: ConfigAction;
  run: () => Promise<unknown>;
  isLast: boolean;
}

const USERS_ROLES = 'tabs/account/users-roles';

/** Who the retailer is, which accounts they sell with, and what they can do about it. */
@Component({
  selector: 'kv-account',
  imports: [
    BackgroundComponent,
    BalanceOrTitleComponent,
    IonButton,
    IonContent,
    LoadFailedComponent,
    ProfileComponent,
    RouterLink,
    RowComponent,
    SkeletonComponent,
  ],
  templateUrl: './account.page.html',
  styles: `
    /* Above the header's colour. */
    main {
      position: relative;
    }
    h2 {
      margin-bottom: var(--kv-space-2);
    }
  `,
})
export class AccountPage extends TabScreen implements OnInit {
  protected readonly tab = AppTab.account;
  protected readonly screenName = 'Cuenta';
  /**
   * The arrow function matters: getInitialData uses services that are injected in fields further
   * down, so it may only run once the instance is complete.
   */
  protected readonly content = new Loading(() => this.getInitialData());
  protected associatedAccounts: PointOfSaleAccount[] = [];
  /** Connections that can still be linked. */
  protected othersAssociatedAccounts: ConnectionOption[] = [];
  protected readonly describe = describeAccount;

  private readonly accountService = inject(AccountService);
  private readonly associatedAccountsService = inject(AssociatedAccountsService);
  private readonly associationsService = inject(AssociationsService);
  private readonly authService = inject(AuthService);
  private readonly biometricService = inject(BiometricService);
  private readonly enableService = inject(EnableService);
  /**
   * The lint rules let the account feature reach cash-in through import() alone; a static import
   * of this service would be refused.
   */
  private readonly loanCreditBannerService = injectLazy(() =>
    import('@cash-in/methods/loan-credit-banner.service').then((module) => module.LoanCreditBannerService),
  );
  private readonly logoutService = inject(LogoutService);
  private readonly medalliaService = inject(MedalliaService);
  private readonly modalsService = inject(ModalsService);
  private readonly ownerValidationService = injectLazy(() =>
    import('../users-roles/owner-validation.service').then((module) => module.OwnerValidationService),
  );
  private readonly sharedService = inject(SharedService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);
  private readonly validationOwnerService = inject(ValidationOwnerService);
  /**
   * Shared by the menu rows and the rows that link an account, so both kinds of tap go through the
   * same guard.
   */
  private readonly taps = new OneAtATime();

  /**
   * A failure of this early fetch is dropped, since nobody has asked for anything yet.
   * onClickUserRoles asks for the service again and tells the user if that fails.
   */
  override ngOnInit(): void {
    super.ngOnInit();
    // Ready when its row is tapped.
    void this.ownerValidationService()
      .then((service) => service.getConfig())
      .catch(() => undefined);
  }

  override ionViewDidEnter(): void {
    super.ionViewDidEnter();
    this.medalliaService.setScreenName(this.medalliaService.screenNames.account);
  }

  /** Until then nothing else can be done. */
  protected get mustChangePin(): boolean {
    return this.validatePinStatusService.isBlocked;
  }

  /**
   * Taken from the first account that passed the filter in takeAccounts; empty while nothing is
   * loaded or none is linked.
   */
  protected get storeName(): string {
    return this.associatedAccounts[0]?.kal_vora?.store?.name ?? '';
  }

  /**
   * Before the content has loaded, the account is matched against an empty list instead of
   * throwing.
   */
  protected optionFor(account: PointOfSaleAccount): ConnectionOption {
    return optionOf(this.content.value?.accounts.dataObjects ?? [], account);
  }

  protected open({ run }: MenuRow): Promise<unknown> {
    return this.taps.run(run);
  }

  protected async goToAssociatedAccountsOptions(account: PointOfSaleAccount): Promise<void> {
    void this.analyticsService.track('Accounts Selected', { journey: 'profile' });
    // Set before navigating: the options page copies it once while it is constructed, and returns
    // to this tab if it finds none.
    this.associatedAccountsService.currentAccount = account;
    await this.router.navigate(['/tabs/account/associated-accounts-options']);
  }

  /** Links a further account, by its own sign-in. */
  protected async goToAssociations(option: ConnectionOption): Promise<void> {
    await this.taps.run(() => this.associationsService.loginLink(option));
  }

  protected openLogoutModal(): Promise<void> {
    return this.logoutService.ask();
  }

  /**
   * On the owner's device the page opens directly; otherwise the alert gets the same path as its
   * destination. The check, the lazy import and the navigation share one catch, so a failure in
   * any of them is shown to the user.
   */
  private async onClickUserRoles(): Promise<void> {
    try {
      if (await this.sharedService.whileLoading(() => this.validationOwnerService.isOwnersDevice(true))) {
        await this.router.navigateByUrl(USERS_ROLES);
      } else {
        await (await this.ownerValidationService()).displayAlert(USERS_ROLES);
      }
    } catch (error) {
      console.warn(error);
      await this.sharedService.presentFailure();
    }
  }

  private async showCashIn(): Promise<void> {
    void this.analyticsService.track('Payment Selected', { journey: 'cash-in' });
    await this.modalsService.openScreen('cash-in-page', () =>
      import('@cash-in/orders/cash-in.page').then((module) => module.CashInPage),
    );
  }

  /**
   * The maintenance check is awaited first, so nothing is fetched if it rejects. The reads after
   * it run side by side and depend on each other in no way. Only the biometrics check may fail,
   * which counts as not available; any other rejection fails the whole load.
   */
  private async getInitialData() {
    await this.goToMaintenance();
    const [biometrics, sections, accounts, profile, tabs, { actions }, user] = await Promise.all([
      this.biometricService.isAvailable().catch(() => ({ isAvailable: false })),
      this.accountService.getConfigMenu(),
      this.associatedAccountsService.getConfig(),
      this.authService.getProfile(),
      this.tabsService.getConfigTabs(),
      this.accountService.getConfig(),
      this.enableService.getUserAccess(),
    ]);
    // A section missing from the configuration becomes an empty entry, so the check gets undefined
    // roles and connections instead of throwing here.
    const admits = ({ roles, connections }: Partial<MenuEntry> = {}) =>
      this.enableService.getEnabledSync({ roles, connections, ...user });
    // Case does not matter, and a profile without a user type is not an assistant.
    const isAssistant = profile.user_metadata?.user_type?.toLowerCase() === 'assistant';
    // Has to come before the result is built, because showsAccounts reads the length of the list
    // that this call fills.
    this.takeAccounts(profile.user_metadata?.backend_info ?? [], accounts.dataObjects);
    const { accountAssociatedAccounts, accountMenu, accountUserDetails } = sections;
    return {
      sections,
      accounts,
      title: tabs.find(({ menuName }) => menuName === 'tabs_account')?.title,
      showsProfile: admits(accountUserDetails),
      showsAccounts:
        !!accountAssociatedAccounts?.enabled &&
        admits(accountAssociatedAccounts) &&
        this.associatedAccounts.length > 0 &&
        !isAssistant,
      menu: accountMenu?.enabled
        ? this.menuOf(actions, { isAssistant, hasBiometrics: biometrics.isAvailable }).filter(
            ({ action }) => action.show && this.enableService.getEnabledSync({ access: action.access, ...user }),
          )
        : [],
    };
  }

  /**
   * Splits the connections in two. If the retailer has a and b, and the options are b, c with a
   * status and d without, then b is shown as linked and c is offered for linking; a is dropped
   * because no option describes it, d because its status is off. With no account of their own,
   * both lists end up empty.
   */
  private takeAccounts(own: PointOfSaleAccount[], options: ConnectionOption[]): void {
    this.associatedAccounts = own.filter(({ connection }) => options.some(({ value }) => value === connection));
    // Who has no store links the first one on the landing.
    this.othersAssociatedAccounts = own.length
      ? options.filter(({ value, status }) => status && !own.some(({ connection }) => connection === value))
      : [];
    // Leaves after both lists are set, so a reload without accounts clears the old ones but
    // reports nothing.
    if (!own.length) return;
    const stores = this.associatedAccounts.map(({ kal_vora }) => kal_vora);
    // An account without store data stays in as undefined values, so both lists keep one entry for
    // each linked account.
    void this.analyticsService.track('Accounts Loaded', {
      journey: 'profile',
      linked_accounts: stores.map((store) => ({ msisdn: store?.phone_number, poa_sales_type: store?.type })),
      linked_msisdns: stores.map((store) => store?.phone_number),
    });
  }

  /** In the order in which they stand. */
  private menuOf(
    { usersRoles, cashin_button, loansCreditButton, biometrics, signout }: AccountMainMenu['actions'],
    { isAssistant, hasBiometrics }: { isAssistant: boolean; hasBiometrics: boolean },
  ): MenuRow[] {
    // Gives a list of one row, or an empty one if the action is not configured, so that spreading
    // it below leaves no gap.
    const row = (action: ConfigAction | undefined, run: MenuRow['run'], isLast = false): MenuRow[] =>
      action ? [{ action, run, isLast }] : [];
    // Rows drop out here for reasons the configuration does not know: assistants get no users and
    // roles, and biometrics needs a device that has it. The caller then filters by show and
    // access.
    return [
      ...(isAssistant ? [] : row(usersRoles, () => this.onClickUserRoles())),
      ...row(cashin_button, () => this.showCashIn()),
      ...row(loansCreditButton, async () => (await this.loanCreditBannerService()).salesTabRedirect()),
      ...(hasBiometrics ? row(biometrics, () => this.router.navigate(['/tabs/account/biometrics-data'])) : []),
      ...row(signout, () => this.openLogoutModal(), true),
    ];
  }
}
