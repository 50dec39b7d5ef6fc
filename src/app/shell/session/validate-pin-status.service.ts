import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { BehaviorSubject } from 'rxjs';

import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';

/** Keeps the user to the account tab while a point-of-sale account must change its PIN. */
@Injectable({ providedIn: 'root' })
export class ValidatePinStatusService {
  /** Replays its last value, as the tab bar may open after the check. */
  readonly blocked$ = new BehaviorSubject(false);

  private readonly httpService = inject(HttpService);
  private readonly router = inject(Router);

  get isBlocked(): boolean {
    return this.blocked$.value;
  }

  setBlocked(blocked: boolean): void {
    this.blocked$.next(blocked);
  }

  async getStatus(): Promise<void> {
    const answer = await this.httpService.get<{ data: Record<string, { action: string }> }>(
      environment.endpoints.account.validatePinStatus,
      { showToast: false },
    );
    if (Object.keys(answer.response.data).length === 0) return;
    this.setBlocked(true);
    await this.router.navigate(['tabs/account/change-pin'], { replaceUrl: true });
  }
}
