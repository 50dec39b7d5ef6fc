/*
 * Asks the backend for the retailer's status and, if it reports a PIN reset, leads the user to the
 * associations page. `validateStatus` joins the two halves: `getStatus` turns the answer or the
 * error into a status, and `goAssociations` leaves the reason on AuthService and navigates.
 */
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

import { ResultStatus } from '@core/constants/constants';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { resultOf } from '@core/http/response-envelope';
import { ModalsService } from '@core/modals/modals.service';

import { AuthService } from './auth.service';
import { BiometricService } from '../lock/biometric.service';

/** Sends the retailer back to the accounts when the PIN of theirs was changed elsewhere. */
@Injectable({ providedIn: 'root' })
export class StatusService {
  private readonly authService = inject(AuthService);
  private readonly biometricService = inject(BiometricService);
  private readonly httpService = inject(HttpService);
  private readonly modalsService = inject(ModalsService);
  private readonly router = inject(Router);

  async goAssociations(message = ''): Promise<void> {
    // Set before navigating, so that it is in place when the next page opens.
    this.authService.pinReset = { status: true, message };
    await this.modalsService.closeAll();
    this.biometricService.stopIdleAndClearSubscription();
    await this.router.navigate(['/landing-associations']);
  }

  /**
   * A PIN reset that comes as an error response becomes a normal result with its message. Other
   * errors give undefined, so a lost connection never sends the user away.
   */
  async getStatus(): Promise<{ status?: string; message: string } | undefined> {
    try {
      const answer = await this.httpService.get(environment.endpoints.validateStatus, { showToast: false });
      // A successful answer carries no message, even if its status is the PIN reset.
      return { status: answer.response.result?.status, message: '' };
    } catch (error) {
      const result = resultOf(error);
      if (result?.status !== ResultStatus.pinReset) return undefined;
      return { status: result.status, message: result.result_message?.value ?? '' };
    }
  }

  async validateStatus(): Promise<void> {
    const answer = await this.getStatus();
    if (answer?.status === ResultStatus.pinReset) await this.goAssociations(answer.message);
  }
}
