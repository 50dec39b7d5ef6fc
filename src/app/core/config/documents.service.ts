import { Injectable, inject } from '@angular/core';

import { environment } from '../environment/environment';
import { HttpService } from '../http/http.service';
import { ConfigurationDocument } from './configuration-document';

/** Reads configuration documents and menus through the response cache, for as long as one generation lasts. */
@Injectable({ providedIn: 'root' })
export class DocumentsService {
  private readonly httpService = inject(HttpService);

  async read<T = ConfigurationDocument>(
    address: string,
    options: { showToast?: boolean; force?: boolean } = {},
  ): Promise<T> {
    const answer = await this.httpService.getCache<{ config: T }>(address, {
      key: environment.endpoints.getPath(address),
      cacheTime: environment.cacheTime,
      ...options,
    });
    return answer.response.config;
  }
}
