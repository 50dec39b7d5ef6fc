/*
 * Puts the suggested packages into the shared carousel frame. The base class loads them and
 * handles taps, while this class names the section and variants and fetches through the packages
 * service. The frame receives the loading and failed flags and gives back retries and view-all
 * taps.
 */
import { Component, inject } from '@angular/core';
import { IconComponent } from '@kit/icon/icon.component';

import { PackagesConfig, PackagesService } from '../catalog/packages.service';
import { BestSellers } from './best-sellers';
import { BestSellersSectionComponent } from './best-sellers-section.component';

/**
 * Attributes are styled by position: first main, then second, then two as detail, and just those
 * last two may carry an icon. The slice keeps the index within the four class names, so change
 * both together. Products are tracked by id, which should be unique in the list. The header button
 * and the last card open the same catalogue but report different flags.
 */
@Component({
  selector: 'kv-best-selling-packages',
  imports: [BestSellersSectionComponent, IconComponent],
  template: `
    <kv-best-sellers-section
      cardHeight="140px"
      [loading]="products.state === 'loading'"
      [failed]="products.state === 'failed'"
      failedMessage="No pudimos cargar los paquetes más vendidos."
      (kvRetry)="load()"
      [icon]="config?.form?.packages"
      [title]="config?.form?.packageTitle"
      [viewAll]="config?.actions?.viewAll"
      (viewAllClick)="openOther('home_packages')"
    >
      @for (product of data; track product.id.value) {
        <button type="button" class="kv-card package" (click)="openConfirmation(product)">
          @for (attribute of product.characteristics?.attributes?.slice(0, 4); track $index) {
            <span [class]="['main', 'second', 'detail', 'detail'][$index]">
              @if ($index > 1 && attribute.icon?.show) {
                <kv-icon [src]="attribute.icon?.formattedValue?.url" />
              }
              @if (attribute.description?.show) {
                <span>{{ attribute.description?.formattedValue }}</span>
              }
            </span>
          }
        </button>
      }
      @if (config?.actions?.other?.show) {
        <button type="button" class="kv-card other" (click)="openOther('home_packages_slider')">
          <kv-icon [src]="config?.actions?.other?.icon?.url" />
          <span>{{ config?.actions?.other?.label }}</span>
        </button>
      }
    </kv-best-sellers-section>
  `,
  styleUrl: './cards.scss',
})
export class BestSellingPackagesComponent extends BestSellers<PackagesConfig> {
  /**
   * Selects the catalogue that openOther opens and ends the reported link_url.
   */
  protected readonly section = 'packages';
  /**
   * List and click events use the same word here, unlike those for recharges.
   */
  protected readonly variants = { listed: 'packages', clicked: 'packages' };

  private readonly packagesService = inject(PackagesService);

  protected readConfig() {
    return this.packagesService.getPackagesConfig();
  }

  protected readProducts(count: number) {
    return this.packagesService.getSuggestedPackages(count);
  }
}
