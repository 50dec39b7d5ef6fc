import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { BehaviorSubject } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { environment } from '@core/environment/environment';
import { SharedService } from '@core/feedback/shared.service';
import { HttpService } from '@core/http/http.service';
import { isAccepted } from '@core/http/response-envelope';
import { injectLazy } from '@core/late';
import { StorageService } from '@core/storage/storage.service';

/** Keeps the user to the account tab while a point-of-sale account must change its PIN. */
@Injectable({ providedIn: 'root' })
export class ValidatePinStatusService {
  /** Replays its last value, as the tab bar may open after the check. */
  readonly blocked$ = new BehaviorSubject(false);

  private readonly analyticsService = inject(AnalyticsService);
  private readonly changePinService = injectLazy(() =>
    import('@account/change-pin/change-pin.service').then((module) => module.ChangePinService),
  );
  private readonly httpService = inject(HttpService);
  private readonly router = inject(Router);
  private readonly sharedService = inject(SharedService);

  constructor() {
    // Only a change is told: the tab bar asks the backend on it, which a user who signs out no longer can.
    inject(StorageService).cleared$.subscribe(() => this.isBlocked && this.setBlocked(false));
  }

  get isBlocked(): boolean {
    return this.blocked$.value;
  }

  setBlocked(blocked: boolean): void {
    this.blocked$.next(blocked);
  }

  /** Several pending changes come one after the other: the PIN screen asks again after each. */
  async getStatus(): Promise<void> {
    const [pending] = Object.entries(await this.getPending());
    if (!pending) return;
    const [connection, { action }] = pending;
    // Nothing is unlinked without the backend's word.
    (await this.changePinService()).setData(connection, action || 'link', 'validate-status');
    this.setBlocked(true);
    await this.router.navigate(['tabs/account/change-pin'], { replaceUrl: true });
    this.sharedService.journey = 'pin change';
    void this.analyticsService.track('Pin Change Requested', { journey: 'pin change' });
  }

  /** Whether the backend still asks for the PIN of this account. */
  async isPending(connection: string): Promise<boolean> {
    return connection in (await this.getPending());
  }

  private async getPending(): Promise<Record<string, { action?: string }>> {
    const answer = await this.httpService.get<{ data?: Record<string, { action?: string }> }>(
      environment.endpoints.account.validatePinStatus,
      { showToast: false, proof: isAccepted },
    );
    return answer.response.data ?? {};
  }
}
