import { Injectable, inject } from '@angular/core';

import { ConfigAction, FormObject, WrappedValue } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { UtilsService } from '@core/config/utils.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { CatalogProduct } from '../catalog/catalog-product';

export interface NextBestOfferConfig {
  form: {
    nboSubtitlePackage?: FormObject;
    nboSubtitleRecharge?: FormObject;
    nboNamePackage?: FormObject;
    nboNameRecharge?: FormObject;
    nboExtraMessage?: FormObject;
    nboTitleSheet?: FormObject;
    nboSubtitleSheet?: FormObject;
    nboPrice?: FormObject;
    additionalPriceSheet?: FormObject;
    additionalResourceSheet?: FormObject;
    validitySheet?: FormObject;
    confirm?: ConfigAction;
    cancel?: ConfigAction;
  };
  dataObjects: { enabled?: boolean };
  formatting: { displayCurrency?: string; slideRotationTimeSecs?: string };
}

/** A product that the backend recommends for one customer. */
export interface RecommendedOffer extends CatalogProduct {
  extra_message?: WrappedValue;
  /** What it costs more than the product that it is offered instead of. */
  additional_price?: WrappedValue<number>;
  /** Its view has been reported to analytics. */
  segment?: boolean;
}

/** The products that suit a customer best, and what carousel and checkout tell each other about them. */
@Injectable({ providedIn: 'root' })
export class NextBestOfferService {
  /** The carousel has offers for the customer. */
  existPromotions = false;
  /** The product in the open checkout, which needs no offer any more. */
  currentProduct?: string | number;
  /** The sale in the open checkout has been confirmed: no offer comes between. */
  checkoutDestroyed = false;

  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly utilsService = inject(UtilsService);

  async getConfig(): Promise<NextBestOfferConfig> {
    const address = environment.endpoints.sales.getNextBestOfferConfig;
    const document = await this.documentsService.read(address, { showToast: false });
    const form = (name: string) => this.utilsService.findFormObject(document, name);
    return {
      form: {
        nboSubtitlePackage: form('subtitle_package'),
        nboSubtitleRecharge: form('subtitle_recharge'),
        nboNamePackage: form('name_package'),
        nboNameRecharge: form('name_recharge'),
        nboExtraMessage: form('extra_message'),
        nboTitleSheet: form('nbo_title_sheet'),
        nboSubtitleSheet: form('nbo_subtitle_sheet'),
        nboPrice: form('nbo_price'),
        additionalPriceSheet: form('additional_price_sheet'),
        additionalResourceSheet: form('additional_resource_sheet'),
        validitySheet: form('validity_sheet'),
        confirm: this.utilsService.findAction(document, 'confirm_sheet'),
        cancel: this.utilsService.findAction(document, 'cancel_sheet'),
      },
      dataObjects: { enabled: this.utilsService.findDataObject(document, 'enabled')?.show },
      formatting: {
        displayCurrency: this.utilsService.findFormatting(document, 'display_currency'),
        slideRotationTimeSecs: this.utilsService.findFormatting(document, 'slide_rotation_time_secs'),
      },
    };
  }

  /** What suits the customer of that number, as typed. */
  getNextBestOffer(customer_msisdn: string): Promise<RecommendedOffer[]> {
    return this.getRecommended({ customer_msisdn });
  }

  /** What suits that customer better than the product; nothing when there is no such offer. */
  async nboByProductId(product_id: string | number, customer_msisdn: string): Promise<RecommendedOffer[] | undefined> {
    const offers = await this.getRecommended({ product_id, customer_msisdn });
    return offers?.length ? offers : undefined;
  }

  private async getRecommended(params: Record<string, string | number>): Promise<RecommendedOffer[]> {
    const address = environment.endpoints.sales.getNextBestOffer;
    const answer = await this.httpService.get<{ data: RecommendedOffer[] }>(address, {
      options: { params },
      showToast: false,
    });
    return answer.response.data;
  }
}
