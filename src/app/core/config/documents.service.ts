import { Injectable, inject } from '@angular/core';

import { environment } from '../environment/environment';
import { HttpService } from '../http/http.service';
import { ConfigurationDocument } from './configuration-document';
import { DocumentView, ViewTable, viewOf } from './document-view';

export interface ReadOptions {
  showToast?: boolean;
  force?: boolean;
}

export interface ViewOptions extends ReadOptions {
  /** Run in this order before anything is looked up; each gives a changed copy. */
  filters?: readonly ((document: ConfigurationDocument) => ConfigurationDocument)[];
}

/** Reads configuration documents and menus through the response cache, for as long as one generation lasts. */
@Injectable({ providedIn: 'root' })
export class DocumentsService {
  private readonly httpService = inject(HttpService);

  /** What the table asks of the document. */
  async view<const V extends ViewTable>(address: string, view: V, options: ViewOptions = {}): Promise<DocumentView<V>> {
    const { filters = [], ...readOptions } = options;
    const document = await this.read(address, readOptions);
    try {
      return viewOf(
        filters.reduce((filtered, filter) => filter(filtered), document),
        view,
      );
    } catch (error) {
      // It lacks what its screen can't do without. Kept, it would shut the screen for weeks.
      await this.httpService.dropCache(environment.endpoints.getPath(address));
      throw error;
    }
  }

  /** A list or record that isn't configuration but changes as seldom, such as a catalogue. `cacheTime` in seconds. */
  async readData<T>(address: string, options: ReadOptions & { cacheTime?: number } = {}): Promise<T> {
    const answer = await this.httpService.getCache<{ data: T }>(address, this.cachedAs(address, options));
    return answer.response.data;
  }

  async read<T = ConfigurationDocument>(address: string, options: ReadOptions = {}): Promise<T> {
    const answer = await this.httpService.getCache<{ config: T }>(address, this.cachedAs(address, options));
    return answer.response.config;
  }

  private cachedAs<O extends ReadOptions>(address: string, options: O) {
    return { key: environment.endpoints.getPath(address), cacheTime: environment.cacheTime, ...options };
  }
}
