import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { BehaviorSubject, filter, firstValueFrom } from 'rxjs';

import { EnableService } from '@core/access/enable.service';
import { BrazeService } from '@core/analytics/braze.service';
import { MedalliaService } from '@core/analytics/medallia.service';
import { environment } from '@core/environment/environment';
import { MaintenanceModeService } from '@core/http/maintenance-mode.service';
import { TabEntry } from '@core/ports/ports';
import { UserProfile } from '@core/ports/user-profile';
import { StorageService } from '@core/storage/storage.service';

import { BiometricService } from '../lock/biometric.service';
import { ValidatePinStatusService } from '../lock/validate-pin-status.service';
import { TabsService, plainRoute, tabRoutes } from '../tabs/tabs.service';

const PIN_CHANGE = '/tabs/account/change-pin';
const NO_TAB = '/global-error';

/** What every road into the signed-in app shares. */
@Injectable({ providedIn: 'root' })
export class SplashService {
  /** Whether the splash has run; until then it takes every address first. */
  initialized = false;
  /** The address that was asked for before. */
  route?: string;

  /** A link is being followed: the start keeps out of its way. */
  enter = false;

  private readonly isStarting$ = new BehaviorSubject(true);
  /** A link was being followed when the home tab should have opened. */
  private homeSkipped = false;

  private readonly router = inject(Router);
  private readonly enableService = inject(EnableService);
  private readonly maintenanceModeService = inject(MaintenanceModeService);
  private readonly tabsService = inject(TabsService);
  private readonly validatePinStatusService = inject(ValidatePinStatusService);
  private readonly biometricService = inject(BiometricService);
  private readonly medalliaService = inject(MedalliaService);
  private readonly brazeService = inject(BrazeService);

  constructor() {
    // Whoever signs out while a link waits behind the lock has no home tab.
    inject(StorageService).cleared$.subscribe(() => (this.homeSkipped = false));
  }

  setInitialized(): void {
    this.initialized = true;
  }

  setRoute(address: string): void {
    this.route = address;
  }

  setStarting(isStarting: boolean): void {
    this.isStarting$.next(isStarting);
  }

  /** Resolves at once while no start is running. */
  async whenStarted(): Promise<void> {
    await firstValueFrom(this.isStarting$.pipe(filter((isStarting) => !isStarting)));
  }

  async initializations(profile: UserProfile): Promise<void> {
    // Surveys and marketing must never keep a retailer from selling.
    const warn = (error: unknown) => console.warn(error);
    await Promise.all([
      this.medalliaService.initialize(profile).catch(warn),
      this.initializeBraze(profile).catch(warn),
      this.getAndSaveDeviceId(profile),
      this.biometricService.initializeIdle(),
    ]);
  }

  async initializeBraze({ user_id, phone_number }: UserProfile): Promise<void> {
    await this.brazeService.initializeNative(user_id, phone_number);
    await this.brazeService.initializeWeb(user_id);
  }

  /** Takes over the backend's record of this device's biometric unlock, or makes one. */
  async getAndSaveDeviceId(profile: UserProfile): Promise<void> {
    try {
      const deviceId = await this.biometricService.getDeviceId();
      const device = profile.user_metadata?.devices_biometrics?.find(({ device_id }) => device_id === deviceId);
      if (!device) {
        void this.biometricService.postBiometricsActivate({ device_id: deviceId, biometrics: false });
        return;
      }
      await this.biometricService.setEnabled(device.biometrics);
      if (device.biometrics) await this.biometricService.setDisplayed(true);
    } catch {
      // The unlock is an offer; the start goes on without it.
    }
  }

  /** Opens the first tab that the user may see. */
  async goToHome(): Promise<void> {
    if (this.maintenanceModeService.maintenanceMode) return;
    this.homeSkipped = this.enter;
    if (this.homeSkipped) return;
    const { route } = this;
    this.route = undefined;
    const isRemembered = !environment.production && tabRoutes.some((tab) => route?.startsWith(`/tabs/${tab}`));
    const home = (isRemembered && route) || (await this.getHomeAddress());
    // Maintenance or a PIN change that is due may have come up meanwhile.
    if (this.maintenanceModeService.maintenanceMode) return;
    await this.open(this.validatePinStatusService.isBlocked ? PIN_CHANGE : home);
  }

  /** Where the user is at home: the first tab that they may see. */
  async getHomeAddress(): Promise<string> {
    if (this.validatePinStatusService.isBlocked) return PIN_CHANGE;
    const [home] = await this.getOpenTabs();
    return home ? `/tabs/${home.route}` : NO_TAB;
  }

  /** Whether the user may see a tab now. */
  async mayOpen(route: string): Promise<boolean> {
    // Also for a role without that tab: the PIN can be changed nowhere else.
    if (this.validatePinStatusService.isBlocked) return route === 'account';
    return (await this.getOpenTabs()).some((tab) => tab.route === route);
  }

  /** After a link that led nowhere the home tab opens, if it gave way to that link. */
  async endLink(opened: boolean): Promise<void> {
    const { homeSkipped } = this;
    this.homeSkipped = false;
    if (homeSkipped && !opened) await this.goToHome();
  }

  async getTab(): Promise<TabEntry | undefined> {
    return (await this.getOpenTabs())[0];
  }

  private async getOpenTabs(): Promise<TabEntry[]> {
    const [tabs, user] = await Promise.all([this.tabsService.getConfigTabs(), this.enableService.getUserAccess()]);
    return tabs.filter(
      ({ route, roles, connections }) =>
        tabRoutes.includes(plainRoute(route)) && this.enableService.getEnabledSync({ roles, connections, ...user }),
    );
  }

  private async open(address: string): Promise<void> {
    await this.router.navigateByUrl(address, { replaceUrl: true });
  }
}
