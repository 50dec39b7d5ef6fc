/*
 * Keeps the biometric lock: it reads the texts, asks through the device's prompt, covers the
 * screens meanwhile and watches for idle time. A start calls initializeIdle, which prepares the
 * idle callback and asks at once if the unlock is on; each success then starts the watch that
 * leads to the next question. The locked state is shared, so that other code can wait for it to
 * end. Two stored flags remember whether the unlock is on and whether it was offered, and the
 * backend gets a record of the choice for this device.
 */
import { Injectable, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { BehaviorSubject, filter, firstValueFrom } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { action, formObject, formatting } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { BiometricAvailability, BiometricPromptService } from '@core/device/biometric-prompt.service';
import { DeviceUtilsService } from '@core/device/device-utils.service';
import { IdleService } from '@core/device/idle.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { DataAnswer } from '@core/http/response-envelope';
import { injectLazy } from '@core/late';
import { isScreenOpen } from '@core/modals/between-customers';
import { OneAtATime } from '@core/one-at-a-time';
import { DeviceBiometrics, UserProfile, isProfile } from '@core/ports/user-profile';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';

import { AuthService } from '../auth/auth.service';

/**
 * The texts for the lock, the failed unlock and the offer all come from this view. The modal
 * component derives its type from it, so a renamed key must be changed there too.
 */
const view = {
  actions: {
    retry: action('retry'),
    closeSession: action('close_session'),
    sessionActivate: action('session_activate'),
    sessionSkip: action('session_skip'),
  },
  form: {
    logo: formObject('logo'),
    title: formObject('title'),
    subtitle: formObject('subtitle'),
    sessionFingerprint: formObject('session_fingerprint'),
    sessionTitle: formObject('session_title'),
    sessionSubtitle: formObject('session_subtitle'),
    sessionNativeTitle: formObject('session_native_title'),
    sessionNativeCancel: formObject('session_native_cancel'),
  },
  formatting: { biometricsExpirationSecs: formatting('biometrics_expiration_secs') },
};

const accountView = {
  actions: { toggleBiometrics: action('toggle_biometrics') },
  form: {
    pageTitle: formObject('page_title'),
    cardTitle: formObject('card_title'),
    cardDescription: formObject('card_description'),
  },
};

/**
 * Differs from the id of the modal for a failed unlock, so closing that one by id can't hit the
 * cover.
 */
const COVER = 'biometric-modal-cover';
const report = { journey: '2FA' };
/**
 * A thrown value without a message, even undefined, becomes an empty string.
 */
const messageOf = (error: unknown) => (error as Error | undefined)?.message ?? '';

/** Locks the app on devices: at each start and after a while without use, until the retailer has shown who they are. */
@Injectable({ providedIn: 'root' })
export class BiometricService {
  private readonly analyticsService = inject(AnalyticsService);
  private readonly authService = inject(AuthService);
  private readonly biometricPrompt = inject(BiometricPromptService);
  private readonly deviceUtilsService = inject(DeviceUtilsService);
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly idleService = inject(IdleService);
  private readonly modalController = inject(ModalController);
  private readonly storageService = inject(StorageService);
  private readonly utilsService = inject(UtilsService);
  private readonly alertService = injectLazy(() =>
    import('@kit/alerts/alert.service').then((module) => module.AlertService),
  );

  private readonly locked$ = new BehaviorSubject(false);
  /**
   * Set by initializeIdle: a configured 120 gives 121, while a missing, zero or non-numeric value
   * falls back to 300 and gives 301.
   */
  private idleSeconds = 0;
  /**
   * Present only between initializeIdle and stopIdleAndClearSubscription; without it idleWatch
   * does nothing.
   */
  private onIdle?: () => void;
  private texts?: Awaited<ReturnType<BiometricService['getConfigBiometrics']>>;

  get isLocked(): boolean {
    return this.locked$.value;
  }

  /** A phone that has slept may not have locked the app yet. */
  lockIfIdle(): void {
    this.idleService.check();
  }

  /** Resolves at once while the app is not locked. */
  async whenUnlocked(): Promise<void> {
    await firstValueFrom(this.locked$.pipe(filter((locked) => !locked)));
  }

  /** Part of every start: asks at once when the unlock is on. The watch itself begins with an unlock. */
  async initializeIdle(): Promise<void> {
    // The lock works without its document, and most phones have none: neither keeps a retailer from selling.
    this.texts = await this.getConfigBiometrics().catch(() => undefined);
    // One second more is the time in which a last touch still counts.
    this.idleSeconds = (Number(this.texts?.formatting.biometricsExpirationSecs) || 300) + 1;
    this.onIdle = () => void this.loginBiometric().catch(() => undefined);
    // The start doesn't wait for the retailer's answer. The lock is already on when this call
    // returns, though, because loginBiometric sets it before its first await, so whoever calls
    // whenUnlocked afterwards does wait.
    if (await this.isEnabled()) this.onIdle();
  }

  /** Fails when the retailer does; the screen that is open then lets them try again or sign out. */
  async loginBiometric(): Promise<void> {
    // Check and set follow each other without an await, so two triggers close together can't open
    // two prompts. The second call resolves at once, which doesn't mean that the app is unlocked.
    if (this.isLocked) return;
    this.locked$.next(true);
    void this.analyticsService.track('Biometrics Login Loaded', report);
    if (!(await this.isEnabled())) {
      this.locked$.next(false);
      return;
    }
    // Presented before the prompt, so that the screens can't be read behind it.
    const cover = await this.createCover();
    await cover.present();
    try {
      await this.verify();
    } catch (error) {
      // Resolves once the modal is presented, not when it is answered. Only then does the cover
      // go, so there is no moment in which the screens lie open. The lock stays on until that
      // modal is dismissed.
      await this.showFailedUnlock();
      await cover.dismiss();
      const message = messageOf(error);
      void this.analyticsService.track('Biometrics Login Failed', {
        ...report,
        error_id: message,
        error_message: message,
      });
      throw error;
    }
    // Waiting code is let go last, when the cover has gone, so that nothing it opens meets the
    // cover.
    this.idleWatch();
    await cover.dismiss();
    this.locked$.next(false);
    void this.analyticsService.track('Biometrics Login Succeeded', report);
  }

  async verify(): Promise<void> {
    // Without its texts the question is still better than a lock that nothing opens.
    const config = await this.getLockTexts().catch(() => undefined);
    // A text counts only if it is shown and not empty: with show false and label "Entrar" the
    // result is empty, and the fallback beside the call is used.
    const label = (item?: { show?: boolean; label?: string }) => (item?.show && item.label) || '';
    await this.biometricPrompt.verify(
      label(config?.form.sessionNativeTitle) || 'Kalvora',
      label(config?.form.sessionNativeCancel) || 'Cancelar',
    );
  }

  /**
   * Turns the unlock on only after the retailer has passed the prompt once. Failure is reported as
   * false, not thrown.
   */
  async activate(): Promise<boolean> {
    try {
      await this.verify();
      await this.setEnabled(true);
    } catch (error) {
      const error_message = messageOf(error);
      void this.analyticsService.track('Biometrics Recognition Activate Failed', { ...report, error_message });
      // Written also after a failure, so an unlock that was on before is off afterwards.
      await this.setEnabled(false);
      return false;
    }
    await this.showMessage('activated');
    void this.analyticsService.track('Biometrics Recognition Activate Succeeded', report);
    return true;
  }

  /** Offers the unlock, once. Resolves when the retailer has answered, or needn't. */
  async displayModal(): Promise<void> {
    if (!environment.native) return;
    // Otherwise the offer could open on top of the lock.
    await this.whenUnlocked();
    const { actions, form } = await this.getConfigBiometrics();
    const { sessionActivate, sessionSkip } = actions;
    // An offer that can't be answered would never close.
    if (!sessionActivate?.show && !sessionSkip?.show) return;
    // The stored flag comes first: once the offer has been answered, the device isn't asked about
    // its sensors.
    if ((await this.isDisplayed()) || !(await this.isAvailable()).isAvailable) return;

    const alertService = await this.alertService();
    // The next start offers it again.
    if (isScreenOpen()) return;
    // One guard for both buttons, so that accepting and skipping don't run side by side.
    const taps = new OneAtATime();
    // The handlers use the modal that is still being created here. They can run only after it is
    // presented, when the constant has its value; the explicit type is needed because the
    // initializer refers to itself.
    const modal: HTMLIonModalElement = await alertService.create({
      backdropDismiss: false,
      icon: form.sessionFingerprint?.icon?.url,
      message: form.sessionTitle?.show ? form.sessionTitle.label : '',
      description: form.sessionSubtitle?.show ? form.sessionSubtitle.label : '',
      buttons: [
        ...(sessionActivate?.show
          ? [{ text: sessionActivate.label, handler: () => taps.run(() => this.acceptOffer(modal)) }]
          : []),
        ...(sessionSkip?.show
          ? [{ text: sessionSkip.label, fill: 'clear', handler: () => taps.run(() => this.skipOffer(modal)) }]
          : []),
      ],
    });
    await modal.present();
    void this.analyticsService.track('Biometrics Activation Loaded', report);
    // A failed activation leaves the modal open, so this goes on waiting until a later try
    // succeeds or the offer is skipped.
    await modal.onWillDismiss();
  }

  async showMessage(kind: string): Promise<void> {
    const modal = await (
      await this.alertService()
    ).create({
      icon: 'assets/icons/confirmation.svg',
      message: kind === 'activated' ? 'Datos biométricos activados' : 'Datos biométricos desactivados',
      backdropDismiss: true,
    });
    await modal.present();
    // The caller doesn't wait for these five seconds; showMessage resolves as soon as the message
    // is on screen.
    setTimeout(() => void modal.dismiss(), 5000);
  }

  isAvailable(): Promise<BiometricAvailability> {
    return this.biometricPrompt.isAvailable();
  }

  isEnabled(): Promise<boolean> {
    return this.readFlag(StorageKeys.biometricEnabled);
  }

  setEnabled(enabled: boolean): Promise<void> {
    return this.storageService.set({ key: StorageKeys.biometricEnabled, value: String(enabled) });
  }

  isDisplayed(): Promise<boolean> {
    return this.readFlag(StorageKeys.biometricDisplayed);
  }

  setDisplayed(displayed: boolean): Promise<void> {
    return this.storageService.set({ key: StorageKeys.biometricDisplayed, value: String(displayed) });
  }

  idleWatch(): void {
    if (this.onIdle) this.idleService.watch(this.idleSeconds, this.onIdle);
  }

  /**
   * Keeps the callback, so idleWatch can take up the watch again.
   */
  idleStop(): void {
    this.idleService.stop();
  }

  /**
   * Ends the watch for good: a later idleWatch has no effect until initializeIdle has run again.
   */
  stopIdleAndClearSubscription(): void {
    this.idleStop();
    this.onIdle = undefined;
  }

  async getDeviceId(): Promise<string> {
    return (await this.deviceUtilsService.deviceId()).identifier ?? '';
  }

  /**
   * Tells two cases apart: a profile without a device list throws, while a list that lacks this
   * device gives undefined.
   */
  getDevicesBiometricsFromAuth0(profile: UserProfile, deviceId: string): DeviceBiometrics | undefined {
    const devices = profile.user_metadata?.devices_biometrics;
    if (!devices) throw new Error('The profile lists no devices');
    return devices.find(({ device_id }) => device_id === deviceId);
  }

  /**
   * Tells the backend whether this device uses the unlock. The record matters later: a start
   * copies its value into the local flag if the profile lists the device. A failed request or an
   * answer that is no profile gives undefined.
   */
  async postBiometricsActivate(device: DeviceBiometrics): Promise<UserProfile | undefined> {
    const { epoch } = this.storageService;
    try {
      const { response }: DataAnswer<UserProfile> = await this.httpService.post(
        environment.endpoints.postBiometricsActivate,
        device,
        { showToast: false },
      );
      if (!isProfile(response.data)) return undefined;
      // If the storage's epoch has changed while the request ran, the profile is returned but not
      // stored, so it can't end up among data of a later epoch.
      if (epoch === this.storageService.epoch) await this.authService.setProfileToStorage(response.data);
      return response.data;
    } catch {
      return undefined;
    }
  }

  /** As the start has read them: a phone that wakes without an answer must open all the same. */
  async getLockTexts() {
    return this.texts ?? this.getConfigBiometrics();
  }

  getConfigBiometrics() {
    return this.documentsService.view(environment.endpoints.getBiometricsConfiguration, view);
  }

  getConfigBiometricsAccount() {
    return this.documentsService.view(environment.endpoints.getBiometricsAccountConfiguration, accountView);
  }

  private async acceptOffer(modal: HTMLIonModalElement): Promise<void> {
    // The offer stays open and isn't marked as displayed, so the retailer can try again or skip.
    if (!(await this.activate())) return;
    await this.setDisplayed(true);
    await modal.dismiss();
    // The start began no watch while the unlock was off, so the first one begins here.
    this.idleWatch();
    void this.postBiometricsActivate({ device_id: await this.getDeviceId(), biometrics: true });
  }

  private async skipOffer(modal: HTMLIonModalElement): Promise<void> {
    // Both flags are stored before the modal closes, so displayModal resolves only after the
    // choice is kept.
    await this.setDisplayed(true);
    await this.setEnabled(false);
    await modal.dismiss();
    void this.analyticsService.track('Biometrics Activation Skipped', report);
    void this.postBiometricsActivate({ device_id: await this.getDeviceId(), biometrics: false });
  }

  private async createCover(): Promise<HTMLIonModalElement> {
    const { BiometricModalBackgroundComponent } = await import('./biometric-modal-background.component');
    return this.modalController.create({
      component: BiometricModalBackgroundComponent,
      id: COVER,
      backdropDismiss: false,
      // What it covers must be gone before the prompt comes.
      animated: false,
      cssClass: 'kv-lock',
    });
  }

  private async showFailedUnlock(): Promise<void> {
    const { BiometricModalComponent } = await import('./biometric-modal.component');
    const modal = await this.modalController.create({
      component: BiometricModalComponent,
      id: 'biometric-modal-options',
      backdropDismiss: false,
      animated: false,
      cssClass: 'kv-lock',
    });
    await modal.present();
    // By a new try or by signing out: either ends the lock.
    void modal.onDidDismiss().then(() => this.locked$.next(false));
  }

  /**
   * Only the exact text "true" counts; a flag that was never stored reads as false.
   */
  private async readFlag(key: string): Promise<boolean> {
    return (await this.storageService.get({ key })).value === 'true';
  }
}
