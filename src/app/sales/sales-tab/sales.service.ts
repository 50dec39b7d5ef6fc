import { Injectable, inject } from '@angular/core';

import { MenuDocument } from '@core/config/configuration-document';
import { MappedMenu, MapperConfigService } from '@core/config/mapper-config.service';
import { DocumentsService } from '@core/config/documents.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';
import { ResponseEnvelope } from '@core/http/response-envelope';

const entries = [
  'sales_balance',
  'sales_cashin',
  'sales_cashin_credit_loan',
  'sales_phone_number',
  'sales_promotions',
  'sales_topup_best_seller',
  'sales_packages_best_seller',
  'nbo_offers',
  'pre_sales',
  'working_capital',
  'loans_banner',
] as const;

/** An entry that the server leaves out is absent, and so not enabled. */
export type SalesMenu = Partial<Record<(typeof entries)[number], MappedMenu[string]>> & {
  /** The name of every entry as the server lists them: the order of the sections. */
  order: string[];
};

@Injectable({ providedIn: 'root' })
export class SalesService {
  /** Marketing cards have been shown since the app started. */
  existBraze = false;

  private readonly httpService = inject(HttpService);
  private readonly documentsService = inject(DocumentsService);
  private readonly mapperConfigService = inject(MapperConfigService);

  async getSalesConfig(): Promise<SalesMenu> {
    const config = await this.documentsService.read<MenuDocument>(environment.endpoints.sales.getConfig);
    const menu = await this.mapperConfigService.getMenu(config);
    return {
      ...Object.fromEntries(entries.map((name) => [name, menu[name]])),
      order: config.map(({ menuName }) => menuName),
    };
  }

  /** Sells a product. The caller tells the retailer how it went. */
  postProductPurchase<T>(body: object, productType: string): Promise<ResponseEnvelope<T>> {
    return this.httpService.post<T>(environment.endpoints.sales.postProductPurchase, body, {
      options: { headers: { 'x-function': productType } },
      showToast: false,
    });
  }
}
