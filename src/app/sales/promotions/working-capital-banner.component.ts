/*
 * Fills in LinkBanner for working capital: the base class loads the picture and handles the tap,
 * and WorkingCapitalService supplies the config and the address.
 */
import { Component, inject } from '@angular/core';

import { WorkingCapitalService } from '@cash-in/methods/working-capital.service';
import { LinkBanner } from './link-banner';

@Component({
  selector: 'kv-working-capital-banner',
  templateUrl: './link-banner.html',
  styleUrl: './picture-banner.scss',
})
export class WorkingCapitalBannerComponent extends LinkBanner {
  protected readonly alt = 'Working Capital Banner';
  protected readonly imageObject = 'working_capital_banner_image';
  protected readonly label = 'WorkingCapital';
  /**
   * The click is reported before the address is asked for, so a tap counts even when that request
   * fails.
   */
  protected readonly countsEveryTap = true;

  private readonly workingCapitalService = inject(WorkingCapitalService);

  protected getConfig() {
    return this.workingCapitalService.getConfig();
  }

  protected getUrl() {
    return this.workingCapitalService.getUrlWorkingCapital();
  }
}
