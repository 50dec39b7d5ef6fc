/*
 * Shows a switch for the app's biometric lock and carries out its changes. The configuration loads
 * when the page is created, and again on a retry; it decides the texts and whether the row can be
 * tapped. The state of the switch is read anew whenever the page is entered. A tap goes through
 * `toggle`, which picks the way on or off by the current state; both ways change the device's
 * setting first and then report it to the backend without waiting.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { LoadFailedComponent } from '@kit/load-failed/load-failed.component';
import { RowComponent } from '@kit/row/row.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { TitleHeaderComponent } from '@kit/title-header/title-header.component';
import { BiometricService } from '@session/lock/biometric.service';

const report = { journey: '2FA' };

/** Whether this phone locks the app. */
@Component({
  selector: 'kv-biometrics-data',
  imports: [IonContent, LoadFailedComponent, RowComponent, SkeletonComponent, TitleHeaderComponent],
  template: `
    <kv-title-header
      showBackButton
      [titleHeader]="config.value?.form?.pageTitle?.show ? config.value?.form?.pageTitle?.label : undefined"
      (backOnPress)="goBack()"
    />
    <ion-content>
      <main class="kv-page">
        @switch (config.state) {
          @case ('loading') {
            <kv-skeleton height="124px" />
          }
          @case ('failed') {
            <kv-load-failed class="kv-card" (kvRetry)="config.load()" />
          }
          @default {
            @let form = config.value!.form;
            @let toggles = !!config.value!.actions.toggleBiometrics?.show;
            <div class="kv-list kv-fade-in">
              <kv-row
                icon="assets/icons/fingerprint.svg"
                [label]="form.cardTitle?.show ? form.cardTitle?.label : undefined"
                [detail]="form.cardDescription?.show ? form.cardDescription?.label : undefined"
                [switched]="toggles ? isOn : undefined"
                [tappable]="toggles"
                (click)="toggles && toggle()"
              />
            </div>
          }
        }
      </main>
    </ion-content>
  `,
})
export class BiometricsDataPage {
  /**
   * Copy of the stored setting for the template. It is false until `ionViewWillEnter` has read the
   * real one.
   */
  protected isOn = false;
  protected readonly config = new Loading(() => this.biometricService.getConfigBiometricsAccount());

  private readonly analyticsService = inject(AnalyticsService);
  private readonly biometricService = inject(BiometricService);
  private readonly navController = inject(NavController);
  private readonly taps = new OneAtATime();

  constructor() {
    void this.config.load();
  }

  async ionViewWillEnter(): Promise<void> {
    void this.analyticsService.pageOrScreen('Datos Biométricos');
    // Read here and not in the constructor, because Ionic can keep a page alive and enter it again
    // without creating it anew.
    this.isOn = await this.biometricService.isEnabled();
  }

  protected goBack(): void {
    this.navController.back();
  }

  protected async toggle(): Promise<void> {
    // The state is read inside the callback, so the direction is chosen when the run starts and
    // not before.
    await this.taps.run(() => (this.isOn ? this.switchOff() : this.switchOn()));
  }

  /** Only who could unlock the app may take its lock away. */
  private async switchOff(): Promise<void> {
    this.track('Deactivate Attempted');
    try {
      // A rejection means that the user wasn't verified. Nothing has been changed by then, so
      // returning leaves the lock on.
      await this.biometricService.verify();
    } catch (error) {
      // What is thrown may be undefined or lack a message; the event then carries an empty string.
      const message = (error as Error | undefined)?.message ?? '';
      this.track('Deactivate Failed', { error_id: message, error_message: message });
      return;
    }
    this.track('Deactivate Succeeded');
    this.isOn = false;
    await this.biometricService.setEnabled(false);
    this.biometricService.idleStop();
    // Comes after `isOn` has changed, because `tellBackend` reads it. It isn't awaited, so the
    // message below doesn't wait for the backend.
    void this.tellBackend();
    await this.biometricService.showMessage('deactivated');
  }

  private async switchOn(): Promise<void> {
    this.track('Activate Attempted');
    // A check that throws counts as "not available", so the switch stays off.
    const { isAvailable } = await this.biometricService.isAvailable().catch(() => ({ isAvailable: false }));
    // `activate` is called only on a device that offers biometrics. When it answers false, nothing
    // has been switched on or reported yet.
    if (!isAvailable || !(await this.biometricService.activate())) return;
    this.isOn = true;
    this.biometricService.idleWatch();
    await this.biometricService.setDisplayed(true);
    void this.tellBackend();
  }

  private async tellBackend(): Promise<void> {
    // Copied before the device id is awaited, so the value sent is the one at the time of the
    // call, even if the switch is moved again meanwhile.
    const biometrics = this.isOn;
    await this.biometricService.postBiometricsActivate({
      device_id: await this.biometricService.getDeviceId(),
      biometrics,
    });
  }

  private track(event: string, properties: Record<string, unknown> = {}): void {
    // The given properties are spread last and would replace the journey if they named one.
    // "Activate Attempted" is sent as "Biometrics Recognition Activate Attempted".
    void this.analyticsService.track(`Biometrics Recognition ${event}`, { ...report, ...properties });
  }
}
