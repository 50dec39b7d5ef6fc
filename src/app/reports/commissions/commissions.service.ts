/*
 * Gives the commission components their configuration documents and their figures. Documents are
 * read through the documents service and then mapped, as a menu or as a module; figures come
 * straight over HTTP and are unwrapped from the answer. The public readers differ only in endpoint
 * and type, and the two private methods at the end do the work for all but the menu. Nothing is
 * kept here between calls.
 */
import { Injectable, inject } from '@angular/core';

import { ConfigurationDocument, MenuDocument, WrappedValue } from '@core/config/configuration-document';
import { DocumentsService } from '@core/config/documents.service';
import { MappedMenu, MappedModule, MapperConfigService } from '@core/config/mapper-config.service';
import { environment } from '@core/environment/environment';
import { HttpService } from '@core/http/http.service';

/** What the store has earned this month, and its place among the others. */
export interface CommissionMonthStatus {
  month?: WrappedValue;
  position?: WrappedValue<number>;
  sales?: WrappedValue<number>;
  amount?: WrappedValue<number>;
}

/**
 * All fields are optional, as the answer is only typed and not checked; whoever shows a seller
 * must cope with missing ones.
 */
export interface TopSeller {
  name?: WrappedValue;
  order?: WrappedValue<number>;
  sales?: WrappedValue<number>;
  amount?: WrappedValue<number>;
  /** Only true itself marks the store that is signed in. */
  highlight?: WrappedValue<boolean>;
}

export interface CommissionHistoryPoint {
  month?: WrappedValue;
  /**
   * The value may come as text, so the chart converts it to a number before drawing.
   */
  amount?: WrappedValue<number | string>;
}

const { reports: endpoints } = environment.endpoints;

/** The documents and the figures of the operator's commission programme. */
@Injectable({ providedIn: 'root' })
export class CommissionsService {
  private readonly documentsService = inject(DocumentsService);
  private readonly httpService = inject(HttpService);
  private readonly mapperConfigService = inject(MapperConfigService);

  /** Which sections of the programme the user sees. */
  async getMenu(): Promise<MappedMenu> {
    return this.mapperConfigService.getMenu(
      await this.documentsService.read<MenuDocument>(endpoints.getCommissionMenu),
    );
  }

  readonly getMonthConfig = () => this.getModule(endpoints.getCommissionMonthRQVConfig);
  readonly getTopConfig = () => this.getModule(endpoints.getCommissionTopRQVConfig);
  readonly getGraphConfig = () => this.getModule(endpoints.getCommissionGraphRQVConfig);
  readonly getCommissionsOptionsListConfig = () => this.getModule(endpoints.getCommissionsOptionsListConfig);

  readonly getMonthCommissions = () => this.getData<CommissionMonthStatus>(endpoints.getCommissionMonthRQV);
  readonly getTopCommissions = () =>
    this.getData<{ top_sellers?: { attributes?: TopSeller[] } }>(endpoints.getCommissionTopRQV);
  /** The latest month comes first. */
  readonly getHistoricalCommissions = () =>
    this.getData<{ historical_graph?: { attributes?: CommissionHistoryPoint[] } }>(
      endpoints.getCommissionHistoricalRQV,
    );

  /**
   * Reading comes before mapping, and a failure of either rejects the promise that the component's
   * load waits for.
   */
  private async getModule(address: string): Promise<MappedModule> {
    return this.mapperConfigService.getModule(await this.documentsService.read<ConfigurationDocument>(address));
  }

  private async getData<T>(address: string): Promise<T> {
    const answer = await this.httpService.get<{ data: T }>(address);
    const data = answer?.response?.data;
    // Turns an answer without data into a failure, so that callers can take fields from the result
    // at once. What lies inside is not checked: an empty object passes, and it is the month's
    // component that then rejects a missing amount.
    if (!data) throw new Error('The answer holds no commissions');
    return data;
  }
}
