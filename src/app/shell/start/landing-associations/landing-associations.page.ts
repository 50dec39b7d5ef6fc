/*
 * Lets a signed-in user link an account, accept an invitation or log out, and explains why they
 * ended up here. Entering the view first explains a changed PIN, then load() reads the texts and
 * the profile and may link a sole account without a tap. Errors of linking arrive separately
 * through AuthService's hasError$, which is listened to from load() until the view is left.
 * AuthService also holds the pinReset and profileChange flags, which this page clears once it has
 * dealt with them.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { ModalController } from '@ionic/angular/modal-controller';
import { Subscription } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ConfigAction, FormObject } from '@core/config/configuration-document';
import { UtilsService } from '@core/config/utils.service';
import { LinkAccountError } from '@core/constants/constants';
import { BrowserService } from '@core/device/browser.service';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { formatMask } from '@core/format/masks';
import { OneAtATime } from '@core/one-at-a-time';
import { UserProfile } from '@core/ports/user-profile';
import { script } from '@core/scripts';
import { IconComponent } from '@kit/icon/icon.component';
import { RowComponent } from '@kit/row/row.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { ToastService } from '@kit/toast/toast.service';

import { AuthService } from '@session/auth/auth.service';
import { AssociationsService, ConnectionOption } from '@session/accounts/associations.service';
import { LogoutService } from '@session/auth/logout.service';

/**
 * Derived from what getConfig() returns, so the two can't drift apart.
 */
type AssociationsConfig = Awaited<ReturnType<AssociationsService['getConfig']>>;

/**
 * Used when the PIN reset brings no message of its own.
 */
const PIN_CHANGED = 'Tu PIN cambió y por seguridad tu sesión fue cerrada. Ingresa de nuevo.';

/** The accounts that a signed-in user without a point of sale can link or join. */
@Component({
  selector: 'kv-landing-associations',
  imports: [IconComponent, IonButton, IonContent, RowComponent, SkeletonComponent],
  templateUrl: './landing-associations.page.html',
  styleUrl: './landing-associations.page.scss',
})
export class LandingAssociationsPage {
  protected config?: AssociationsConfig;
  protected profile?: UserProfile;
  /** Without its texts the page still offers ways out. */
  protected failed = false;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly associationsService = inject(AssociationsService);
  private readonly authService = inject(AuthService);
  private readonly browserService = inject(BrowserService);
  private readonly logoutService = inject(LogoutService);
  private readonly modalController = inject(ModalController);
  private readonly sharedService = inject(SharedService);
  private readonly toastService = inject(ToastService);
  private readonly utilsService = inject(UtilsService);
  /**
   * Set while the page listens for linking errors; it also tells load() that a subscription
   * already exists.
   */
  private errors?: Subscription;
  private choices = new OneAtATime();

  async ionViewWillEnter(): Promise<void> {
    // Linking and invitations share this instance. A fresh one per entry means a run left over
    // from an earlier visit has no say in this one.
    this.choices = new OneAtATime();
    void this.analyticsService.pageOrScreen('Asociacion de PDV');
    const { pinReset } = this.authService;
    // Comes before load(), which clears the status at its end.
    if (pinReset.status) await this.explainPinReset(pinReset.message);
    await this.load();
  }

  /**
   * Can run again during the same visit: it resets failed first and keeps an existing
   * subscription. Any rejection on the way, including one from linking the sole account, ends in
   * failed and not in the caller.
   */
  protected async load(): Promise<void> {
    const { pinReset } = this.authService;
    this.failed = false;
    try {
      const config = await this.associationsService.getConfig();
      // Subscribed only now because the error toasts take their texts from config. The ??= keeps a
      // second load() from subscribing twice, which would show each error twice.
      this.errors ??= this.authService.hasError$.subscribe((error) => void this.hasError(error, config));
      if (this.authService.profileChange) await this.explainProfileChange(config);
      this.profile = await this.authService.getProfile();
      // Set after the profile has arrived, so on a first load the template doesn't get the texts
      // without the user they belong to.
      this.config = config;
      void this.analyticsService.track('POA Login Loaded', { journey: 'Login' });
      // One account leaves nothing to choose, so it is opened at once, but only in the native
      // production app. With two accounts, or right after a PIN reset, the user has to tap.
      const only = config.data.length === 1 && environment.production && !environment.pwa && !pinReset.status;
      if (only) await this.loginLink(config.data[0]);
    } catch (error) {
      console.warn(error);
      this.failed = true;
    } finally {
      // Runs on failure too. It puts a new object in place with status false and the old message
      // kept, so the next entry doesn't explain the same reset again.
      this.authService.pinReset = { ...pinReset, status: false };
    }
  }

  /**
   * Clearing the field matters as much as unsubscribing: load() subscribes again on the next entry
   * only if it is undefined.
   */
  ionViewWillLeave(): void {
    this.errors?.unsubscribe();
    this.errors = undefined;
    // They stay until they are closed, but say nothing about the next screen.
    this.toastService.dismissAll();
  }

  /** The number by which the user knows the account, masked. */
  protected get phone(): string {
    // Empty if the configuration hides the number, or if the texts or the nickname aren't there.
    const shown = this.config?.forms.phoneNumber?.show;
    return shown && this.profile?.nickname ? this.maskPhone(this.profile.nickname) : '';
  }

  protected getCharacteristics(object: FormObject | ConfigAction | undefined, key: string): string | undefined {
    return this.utilsService.findCharacteristics(object, key);
  }

  protected async loginLink(option: ConnectionOption): Promise<void> {
    // Without a tab of its own: from here every way leads home.
    await this.choices.run(() => this.associationsService.loginLink(option, ''));
  }

  protected openLogoutModal(): Promise<void> {
    return this.logoutService.ask('association_screen');
  }

  /**
   * Goes through the same instance as loginLink(), so both kinds of choice are run by one gate.
   */
  protected async acceptInvitation(): Promise<void> {
    await this.choices.run(() => this.openInvitation());
  }

  /**
   * The component's code is imported at the tap, not with the page.
   */
  private async openInvitation(): Promise<void> {
    void this.analyticsService.track('QR Login Selected', { journey: 'login' });
    const { AcceptInvitationComponent } = await script(import('./accept-invitation.component'));
    // The id is how the sheet's own component closes it. It opens at half height, and the
    // breakpoint 0 lets the user drag it shut.
    const sheet = await this.modalController.create({
      component: AcceptInvitationComponent,
      id: 'acceptInvitationModal',
      initialBreakpoint: 0.5,
      breakpoints: [0, 0.5],
      cssClass: 'sheet',
    });
    await sheet.present();
  }

  /**
   * Strips the plus sign and the prefix before masking. With the prefix '52', '+5215550100'
   * becomes '5215550100' and then '15550100', which goes to formatMask().
   */
  private maskPhone(text: string): string {
    const { phoneNumberMask, phoneNumberPrefix = '' } = this.config?.formatting ?? {};
    // The plus goes first, so the prefix has to be configured without one to match. replace() with
    // a string takes the first match only, so the same digits later in the number stay.
    const number = text.replace('+', '').replace(phoneNumberPrefix, '');
    return formatMask(number, phoneNumberMask);
  }

  /**
   * The session was closed by the PIN change, so it is tracked as a logout with that method. The
   * journey is taken over before the toast is created.
   */
  private async explainPinReset(message: string): Promise<void> {
    void this.analyticsService.track('Logout Succeeded', { logout_method: 'pin changed', journey: 'Login' });
    this.sharedService.journey = this.analyticsService.currentPropertiesActivation()['journey'] as string;
    await this.inform(message || PIN_CHANGED);
  }

  /**
   * When the configuration hides the message, this returns before the flag is cleared, so
   * profileChange stays set. Otherwise the flag is cleared before the toast, and the user is told
   * once.
   */
  private async explainProfileChange({ forms: { profileChangeMessage } }: AssociationsConfig): Promise<void> {
    if (!profileChangeMessage?.show) return;
    this.authService.profileChange = false;
    await this.inform(profileChangeMessage.label ?? '');
  }

  /**
   * Waits until the toast is presented, not until its six seconds are over, so loading goes on
   * beneath it.
   */
  private async inform(message: string): Promise<void> {
    const toast = await this.sharedService.createToast({ message, type: 'info', showIcon: true, duration: 6000 });
    await toast.present();
  }

  /**
   * null stands for no error and is ignored. Of the others, timeError has its own toast and any
   * other value gets the message about equal user ids.
   */
  private async hasError(error: LinkAccountError | null, config: AssociationsConfig): Promise<void> {
    if (error === null) return;
    // Reset before the toast is awaited, so the handled error doesn't linger in AuthService.
    this.authService.resetError();
    await (error === LinkAccountError.timeError ? this.timeError(config) : this.usersIdAssociationEquals(config));
  }

  /**
   * The button appears only if the configuration shows it, and its tap opens a browser window only
   * if the action carries a url.
   */
  private async timeError({ forms, actions: { timeErrorButton } }: AssociationsConfig): Promise<void> {
    const url = this.utilsService.findParameters(timeErrorButton, 'url');
    const handler = () => url && void this.browserService.open({ url, windowName: '_blank' });
    const toast = await this.toastService.create({
      type: 'error',
      message: forms.timeErrorMessage?.label ?? '',
      buttons: timeErrorButton?.show ? [{ text: timeErrorButton.label ?? '', handler }] : [],
    });
    await toast.present();
  }

  /**
   * Has no button, as there is no page to send the user to; a missing text gives an empty message.
   */
  private async usersIdAssociationEquals({ forms }: AssociationsConfig): Promise<void> {
    const message = forms.linkAccountSameUsersIdsErrorMessage?.label ?? '';
    await (await this.toastService.create({ type: 'error', message })).present();
  }
}
