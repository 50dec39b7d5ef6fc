import { Injectable, OnDestroy, inject } from '@angular/core';
import { Subscription } from 'rxjs';

import { RoleEntry } from '@core/access/access-rule';
import { EnableService } from '@core/access/enable.service';
import { MappedMenu } from '@core/config/mapper-config.service';
import { ProductKind } from '@core/constants/constants';
import { ModalsService } from '@core/modals/modals.service';
import { CatalogProduct } from '../catalog/catalog-product';
import { NumberEntry, PhoneNumberService } from '../phone-number/phone-number.service';
import { NboOffertModal, OfferSheetProperties } from './nbo-offert-modal.component';
import { NextBestOfferService, RecommendedOffer } from './next-best-offer.service';

/**
 * What a checkout proposes beside its product, as its menu says: a carousel of offers, or a sheet with a better
 * package once it is known for whom. Each checkout has its own.
 */
@Injectable()
export class CheckoutOffersService implements OnDestroy {
  /** Whom the carousel is for; unset where there is none. */
  rolesNbo?: RoleEntry[];
  /** The carousel has offers for the customer. */
  existPromotions = false;

  private readonly enableService = inject(EnableService);
  private readonly modalsService = inject(ModalsService);
  private readonly nextBestOfferService = inject(NextBestOfferService);
  private readonly phoneNumberService = inject(PhoneNumberService);
  private readonly numbers = new Subscription();
  private requesting = false;
  /** The number that has had its answer. */
  private phoneNumber?: string;
  private sheet?: HTMLIonModalElement;

  /** `accept` gets the offer that the retailer took instead. */
  async open(item: CatalogProduct, menu: MappedMenu, accept: (offer: CatalogProduct) => void): Promise<void> {
    const carousel = menu['menu_sales_promotions_detail_page'];
    if (menu['menu_sales_nbo_v2_detail_page']?.isEnabled) {
      if (item.type.value !== ProductKind.package) return;
      const look = (entry: NumberEntry) => {
        // A sheet on its way up is for the number before.
        if (!this.isFor(this.phoneNumber)) this.closeSheet();
        void this.getBestOffer(item, entry, accept);
      };
      this.numbers.add(this.phoneNumberService.phone$.subscribe(look));
    } else if (carousel?.enabled && (await this.enableService.getEnabled({ roles: carousel.roles }))) {
      this.rolesNbo = carousel.roles;
    }
  }

  /** The checkout closes or sells: what is still on its way comes too late. */
  stop(): void {
    this.numbers.unsubscribe();
    this.closeSheet();
  }

  ngOnDestroy(): void {
    this.stop();
  }

  private async getBestOffer(
    item: CatalogProduct,
    { value: phone, invalid }: NumberEntry,
    accept: (offer: CatalogProduct) => void,
  ): Promise<void> {
    if (invalid || this.requesting || phone === this.phoneNumber || this.isOver) return;
    this.requesting = true;
    let data: RecommendedOffer[] | undefined;
    try {
      data = await this.nextBestOfferService.nboByProductId(item.id.value ?? '', phone);
    } catch {
      // The sale goes on; the next change of the number asks again.
      return;
    } finally {
      this.requesting = false;
    }
    if (!this.isFor(phone)) {
      // Typed on meanwhile: this answer is for somebody else.
      await this.getBestOffer(item, this.phoneNumberService.phone$.value, accept);
      return;
    }
    this.phoneNumber = phone;
    if (data && (await this.propose({ data, phone }))) accept(data[0]);
  }

  private async propose(properties: OfferSheetProperties): Promise<boolean> {
    const sheet = await this.modalsService.createModalSheet(
      NboOffertModal,
      { id: 'nbo offert modal', backdropDismiss: false },
      properties,
    );
    if (this.isOver || !this.isFor(properties.phone)) {
      sheet.remove();
      return false;
    }
    this.sheet = sheet;
    const closed = sheet.onDidDismiss();
    await sheet.present();
    const { data } = await closed;
    this.sheet = undefined;
    return !!data && !this.isOver && this.isFor(properties.phone);
  }

  private closeSheet(): void {
    void this.sheet?.dismiss();
  }

  /** Closed, or the sale is confirmed: no offer comes between any more. */
  private get isOver(): boolean {
    return this.numbers.closed;
  }

  private isFor(phone: string | undefined): boolean {
    return this.phoneNumberService.phone$.value.value === phone;
  }
}
