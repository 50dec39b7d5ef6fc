import { Injectable, inject } from '@angular/core';

import { environment } from '../environment/environment';
import { HttpService } from '../http/http.service';
import { ConfigAnswer } from '../http/response-envelope';

/** Which entries of which kind of configuration content are wanted, and which of their members. */
export interface ConfigQuery {
  'content-type': string;
  filters: { key: string; value: string }[];
  fields: { key: string }[];
}

/** Asks for configuration content that is no screen's document. */
@Injectable({ providedIn: 'root' })
export class ConfigService {
  private readonly httpService = inject(HttpService);

  get<T>(query: ConfigQuery): Promise<ConfigAnswer<T>> {
    return this.httpService.postCache<{ config: T }>(environment.endpoints.postConfig, query, {
      key: this.getKey(query),
      cacheTime: environment.cacheTime,
    });
  }

  getKey({ filters, fields }: ConfigQuery): string {
    const path = environment.endpoints.getPath(environment.endpoints.postConfig);
    const wanted = filters.map(({ key, value }) => `${key}=${value}`).join(',');
    return `${path}?filters[${wanted}]&fields[${fields.map(({ key }) => key).join(',')}]`;
  }
}
