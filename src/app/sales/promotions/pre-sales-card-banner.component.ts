/*
 * Fills in LinkBanner for pre-sales: the base class loads the picture and handles the tap, and
 * PreSalesService supplies the config and the address.
 */
import { Component, inject } from '@angular/core';

import { LinkBanner } from './link-banner';
import { PreSalesService } from './pre-sales.service';

@Component({
  selector: 'kv-pre-sales-card-banner',
  templateUrl: './link-banner.html',
  styleUrl: './picture-banner.scss',
})
export class PreSalesCardBannerComponent extends LinkBanner {
  protected readonly alt = 'Pre Sales Banner';
  protected readonly imageObject = 'banner_image';
  protected readonly label = 'presales';
  /**
   * The click is reported once the address has come, so a failed request leaves none.
   */
  protected readonly countsEveryTap = false;

  private readonly preSalesService = inject(PreSalesService);

  protected getConfig() {
    return this.preSalesService.getConfig();
  }

  protected getUrl() {
    return this.preSalesService.getUrlPreSales();
  }
}
