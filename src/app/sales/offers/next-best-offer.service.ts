import { Injectable, inject } from '@angular/core';

import { WrappedValue } from '@core/config/configuration-document';
import { DocumentView, action, dataObject, formObject, formatting, shown } from '@core/config/document-view';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { CatalogProduct } from '../catalog/catalog-product';

const view = {
  form: {
    nboSubtitlePackage: formObject('subtitle_package'),
    nboSubtitleRecharge: formObject('subtitle_recharge'),
    nboNamePackage: formObject('name_package'),
    nboNameRecharge: formObject('name_recharge'),
    nboExtraMessage: formObject('extra_message'),
    nboTitleSheet: formObject('nbo_title_sheet'),
    nboSubtitleSheet: formObject('nbo_subtitle_sheet'),
    nboPrice: formObject('nbo_price'),
    additionalPriceSheet: formObject('additional_price_sheet'),
    additionalResourceSheet: formObject('additional_resource_sheet'),
    validitySheet: formObject('validity_sheet'),
    confirm: action('confirm_sheet'),
    cancel: action('cancel_sheet'),
  },
  dataObjects: { enabled: shown(dataObject('enabled')) },
  formatting: {
    displayCurrency: formatting('display_currency'),
    slideRotationTimeSecs: formatting('slide_rotation_time_secs'),
  },
};
export type NextBestOfferConfig = DocumentView<typeof view>;

/** A product that the backend recommends for one customer. */
export interface RecommendedOffer extends CatalogProduct {
  extra_message?: WrappedValue;
  /** What it costs more than the product that it is offered instead of. */
  additional_price?: WrappedValue<number>;
  /** Its view has been reported to analytics. */
  segment?: boolean;
}

/** The products that suit a customer best. */
@Injectable({ providedIn: 'root' })
export class NextBestOfferService {
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);

  getConfig(): Promise<NextBestOfferConfig> {
    return this.documentsService.view(environment.endpoints.sales.getNextBestOfferConfig, view, { showToast: false });
  }

  /** What suits the customer of that number, as typed. */
  getNextBestOffer(customer_msisdn: string): Promise<RecommendedOffer[]> {
    return this.getRecommended({ customer_msisdn });
  }

  /** What suits that customer better than the product; nothing when there is no such offer. */
  async nboByProductId(product_id: string | number, customer_msisdn: string): Promise<RecommendedOffer[] | undefined> {
    const offers = await this.getRecommended({ product_id, customer_msisdn });
    return offers.length ? offers : undefined;
  }

  private async getRecommended(params: Record<string, string | number>): Promise<RecommendedOffer[]> {
    const address = environment.endpoints.sales.getNextBestOffer;
    const answer = await this.httpService.get<{ data: RecommendedOffer[] }>(address, {
      options: { params },
      showToast: false,
    });
    return answer.response.data ?? [];
  }
}
