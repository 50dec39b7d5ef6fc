/*
 * Gives a step its start and its reporting: ngOnInit reports the screen and begins loading the
 * configuration through the subclass's load. Events carry the activation's properties and the
 * phone number held by OtpService at that moment.
 */
import { Directive, OnInit, inject } from '@angular/core';

import { AnalyticsService, EventProperties } from '@core/analytics/analytics.service';
import { SharedService } from '@core/feedback/shared.service';
import { WaitingService } from '@core/feedback/waiting.service';
import { Loading } from '@core/loading';
import { OneAtATime } from '@core/one-at-a-time';
import { StepScreen } from '@journey/step-screen';
import { OtpService } from './otp.service';

/** What the two steps of the code share. */
@Directive()
export abstract class OtpStep<Config> extends StepScreen implements OnInit {
  /**
   * The arrow function waits until ngOnInit, when the services below and the subclass's fields are
   * set.
   */
  protected readonly config = new Loading(() => this.load());
  protected readonly sending = new OneAtATime();

  protected readonly analyticsService = inject(AnalyticsService);
  protected readonly otpService = inject(OtpService);
  protected readonly sharedService = inject(SharedService);
  protected readonly waitingService = inject(WaitingService);

  protected abstract readonly screenName: string;
  protected abstract load(): Promise<Config>;

  /**
   * A subclass with its own ngOnInit has to call this one, or its configuration is never loaded.
   */
  ngOnInit(): void {
    void this.analyticsService.pageOrScreen(this.screenName);
    void this.config.load();
  }

  protected properties(): EventProperties {
    return this.analyticsService.currentPropertiesActivation(true, 'Prueba de Tenencia');
  }

  protected report(event: string, more: EventProperties = {}): void {
    // Later entries win, so more can replace even msisdn.
    void this.analyticsService.track(event, { ...this.properties(), msisdn: this.otpService.phoneOtp, ...more });
  }

  protected nameJourney(): void {
    this.sharedService.journey = String(this.properties()['journey'] ?? '');
  }
}
