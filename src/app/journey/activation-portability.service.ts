import { Injectable, inject } from '@angular/core';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { ActivationFlowType } from '@core/constants/constants';

/** What is known of the running activation flow. */
@Injectable({ providedIn: 'root' })
export class ActivationPortabilityService {
  /** Unset when none runs. */
  currentFlow?: ActivationFlowType;
  /** The nationality chosen for the customer. */
  nationality?: string;
  /** The journey that the selected flow's configuration names. */
  journey?: string;

  private readonly analyticsService = inject(AnalyticsService);

  async clearNationailityInfo(): Promise<void> {
    this.nationality = undefined;
    this.analyticsService.clearActivationInfo();
  }
}
