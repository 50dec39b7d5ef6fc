import { HttpClient, HttpContext, HttpHeaders, HttpParams } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { firstValueFrom, timeout } from 'rxjs';

import { AnalyticsService } from '../analytics/analytics.service';
import { environment } from '../environment/environment';
import { SharedService } from '../feedback/shared.service';
import { injectLate } from '../late';
import { isTapped, shownResult } from '../modals/between-customers';
import { ConnectionScreen } from '../ports/ports';
import { StorageService } from '../storage/storage.service';
import { isAskingAnew } from './asking-anew';
import { describeFailure, pathOf, withoutDigits } from './failure-report';
import { ANSWER_LIMIT_MS } from './no-answer';
import { RequestsUnderWay } from './requests-under-way';
import {
  ResponseEnvelope,
  UNEXPECTED_ERROR,
  Unproven,
  holdsContent,
  isWorthKeeping,
  lacksPart,
  refusalIn,
  resultOf,
  withoutNulls,
} from './response-envelope';

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE';

export interface HttpCallOptions {
  options?: {
    context?: HttpContext;
    headers?: Record<string, string | string[]>;
    params?: HttpParams | Record<string, string | number | boolean | readonly (string | number | boolean)[]>;
    withCredentials?: boolean;
  };
  /** Only false suppresses the error toast. */
  showToast?: boolean;
  /**
   * For a call that changes or checks something, such as `isAccepted`: an answer without this proof is a failed call,
   * whatever its status. Orders go through `sendOnce` instead, which also knows when nobody can tell.
   */
  proof?: (answer: unknown) => boolean;
  /** Put first into the properties of the failure event. */
  segmentData?: Record<string, unknown>;
}

export interface CacheCallOptions extends HttpCallOptions {
  /** By convention the address without the API base. */
  key: string;
  /** Seconds. */
  cacheTime?: number;
  force?: boolean;
}

interface CacheEntry<T> {
  /** The instant of expiry in epoch milliseconds. */
  date: number;
  data: T;
}

/** The one way to the operator's API. It never repeats a call. A reading without an answer fails after a minute. */
@Injectable({ providedIn: 'root' })
export class HttpService {
  private readonly http = inject(HttpClient);
  private readonly storageService = inject(StorageService);
  private readonly sharedService = injectLate(SharedService);
  private readonly analyticsService = injectLate(AnalyticsService);
  private readonly connectionScreen = injectLate(ConnectionScreen);
  private readonly fetching = new RequestsUnderWay();
  /** Grows when the cache is dropped, so that an answer from before isn't kept after. */
  private cacheEpoch = 0;

  get<T>(address: string, options?: HttpCallOptions): Promise<ResponseEnvelope<T>> {
    return this.request('GET', address, undefined, options);
  }

  post<T>(address: string, body: unknown, options?: HttpCallOptions): Promise<ResponseEnvelope<T>> {
    return this.request('POST', address, body, options);
  }

  put<T>(address: string, body: unknown, options?: HttpCallOptions): Promise<ResponseEnvelope<T>> {
    return this.request('PUT', address, body, options);
  }

  delete<T>(address: string, options?: HttpCallOptions): Promise<ResponseEnvelope<T>> {
    return this.request('DELETE', address, undefined, options);
  }

  getCache<T>(address: string, options: CacheCallOptions): Promise<ResponseEnvelope<T>> {
    return this.cached(options, () => this.request('GET', address, undefined, options, true));
  }

  postCache<T>(address: string, body: unknown, options: CacheCallOptions): Promise<ResponseEnvelope<T>> {
    return this.cached(options, () => this.request('POST', address, body, options, true));
  }

  saveCache(key: string, cacheTime: number | undefined, data: unknown): void {
    const entry = { date: Date.now() + 1000 * Number(cacheTime), data };
    void this.storageService.set({ key, value: JSON.stringify(entry) });
  }

  /** Drops one cached answer. */
  async dropCache(key: string): Promise<void> {
    await this.storageService.remove({ key });
  }

  /** Drops every cached answer. */
  async clearCache(): Promise<void> {
    this.cacheEpoch++;
    this.fetching.forget();
    const { keys } = await this.storageService.keys();
    await Promise.all(keys.filter((key) => key.startsWith('/')).map((key) => this.storageService.remove({ key })));
  }

  getVersion(): string {
    return environment.pwa ? `PWA-${environment.version}` : environment.version;
  }

  isNoConnection(): Promise<void> {
    return this.connectionScreen().displayNoConnectionModal();
  }

  private async cached<T>(
    { key, cacheTime, force }: CacheCallOptions,
    fetch: () => Promise<ResponseEnvelope<T>>,
  ): Promise<ResponseEnvelope<T>> {
    const { value } = await this.storageService.get({ key });
    if (value && !force && !isAskingAnew()) {
      const entry = JSON.parse(value) as CacheEntry<ResponseEnvelope<T>>;
      // An entry without a date never expires; one whose date isn't a number (null in JSON) always has.
      const isCurrent = !(entry.date < Date.now());
      // Earlier versions kept nulls too.
      if (isCurrent && isWorthKeeping(entry.data) && !lacksPart(entry.data)) return withoutNulls(entry.data);
    }
    const fetchAndSave = async () => {
      const { epochs } = this;
      const answer = await fetch();
      const isWhole = !lacksPart(answer);
      const data = withoutNulls(answer);
      if (epochs === this.epochs && isWhole && isWorthKeeping(data)) this.saveCache(key, cacheTime, data);
      return data;
    };
    return this.fetching.join(key, fetchAndSave, force);
  }

  private get epochs(): string {
    return `${this.cacheEpoch}/${this.storageService.epoch}`;
  }

  private async request<T>(
    method: Method,
    address: string,
    body: unknown,
    { options, showToast, proof, segmentData }: HttpCallOptions = {},
    isKept = false,
  ): Promise<ResponseEnvelope<T>> {
    const formerResult = shownResult();
    const headers = new HttpHeaders({ 'x-version': this.getVersion(), ...options?.headers });
    try {
      const call = this.http.request<ResponseEnvelope<T>>(method, address, {
        ...options,
        headers,
        body,
        responseType: 'json',
      });
      // Taken back, not only forgotten: browsers keep a second reading waiting for the first one's answer.
      const answer = await firstValueFrom(method === 'GET' ? call.pipe(timeout(ANSWER_LIMIT_MS)) : call);
      if (isKept && !holdsContent(answer)) throw new Error('The answer holds nothing');
      if (proof && !proof(answer)) throw new Unproven(refusalIn(answer));
      // What is kept asks for itself what was null.
      return isKept ? answer : withoutNulls(answer);
    } catch (failure) {
      // Over a sale's ticket, what another screen lacks would be taken for a sale that failed.
      const result = shownResult();
      const isReading = method === 'GET' || isKept;
      const isOverResult = isReading && !!result && (result !== formerResult || !isTapped(result));
      if (showToast !== false && !isOverResult) await this.showFailure(method, address, failure);
      const report = this.analyticsService().track('Server Response Failed', {
        ...segmentData,
        ...describeFailure(address, failure, method),
      });
      if (method === 'GET') await report;
      throw failure;
    }
  }

  private async showFailure(method: Method, address: string, failure: unknown): Promise<void> {
    if (this.connectionScreen().displaying) return;
    const sharedService = this.sharedService();
    sharedService.journey = this.analyticsService().currentjourney;
    await sharedService.presentToast({
      message: resultOf(failure)?.result_message?.formattedValue || UNEXPECTED_ERROR,
      type: 'error',
      id: `http-${withoutDigits(pathOf(address))}`,
      showIcon: method === 'GET' || undefined,
    });
  }
}
