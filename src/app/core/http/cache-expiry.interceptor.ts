/*
 * Notices from a response header that the configuration has a newer generation, then drops what is
 * kept and loads it again. The interceptor hands the address and headers of answers and failures
 * alike to CacheGeneration, without holding up the request. There the checks run in a queue, each
 * against the stored number.
 */
import { HttpErrorResponse, HttpHeaders, HttpInterceptorFn, HttpResponseBase } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { tap } from 'rxjs';

import { environment } from '../environment/environment';
import { injectLate } from '../late';
import { Tabs } from '../ports/ports';
import { MaintenanceModeService } from './maintenance-mode.service';

const HEADER = 'x-cache-expiration-date';

/** Takes in newer generations of the configuration, one after the other. */
@Injectable({ providedIn: 'root' })
export class CacheGeneration {
  private readonly maintenanceModeService = injectLate(MaintenanceModeService);
  private readonly tabs = injectLate(Tabs);
  private last: Promise<unknown> = Promise.resolve();

  observe(address: string | null, headers: HttpHeaders | undefined): void {
    const value = headers?.get(HEADER);
    // A value that is no number would block every later generation.
    if (!value || !Number.isFinite(Number(value)) || !address?.startsWith(environment.endpoints.baseUrl)) return;
    // Two answers with the same new number would otherwise both find the old one stored and both
    // reset. The catch lets the queue go on after a failed check.
    this.last = this.last.then(() => this.check(address, value)).catch(() => undefined);
  }

  private async check(address: string, value: string): Promise<void> {
    const maintenance = this.maintenanceModeService();
    const stored = (await maintenance.getDate()).value;
    // With nothing usable stored there is nothing to compare: the number is only noted, without a
    // reset.
    if (!stored || !Number.isFinite(Number(stored))) return maintenance.setDate(value);
    if (Number(value) <= Number(stored)) return;

    await maintenance.reset();
    // Stored before the reloads, so that answers bringing the same number count as known. If the
    // reset fails, the old number stays and a later answer tries again.
    await maintenance.setDate(value);
    console.log(address, 'Cambio cache', value, stored);
    const { getTabsConfiguration, getMaintenanceMode } = environment.endpoints;
    if (address !== getTabsConfiguration) await this.tabs().getConfigTabs(true);
    if (address !== getMaintenanceMode) await maintenance.checkMaintenanceMode();
    maintenance.cacheChanged();
  }
}

export const cacheExpiryInterceptor: HttpInterceptorFn = (request, next) => {
  const generation = inject(CacheGeneration);
  return next(request).pipe(
    tap({
      next: (event) => {
        // The stream also carries events without headers, such as the one for sending.
        if (event instanceof HttpResponseBase) generation.observe(event.url, event.headers);
      },
      error: (failure) => {
        if (failure instanceof HttpErrorResponse) generation.observe(failure.url, failure.headers);
      },
    }),
  );
};
