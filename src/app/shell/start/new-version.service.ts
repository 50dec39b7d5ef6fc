import { Injectable, inject } from '@angular/core';
import { NavigationError, RedirectCommand, Router } from '@angular/router';
import { SwUpdate } from '@angular/service-worker';

import { SharedService } from '@core/feedback/shared.service';
import { inTime } from '@core/http/no-answer';
import { isBetweenCustomers, shownResults } from '@core/modals/between-customers';
import { OneAtATime } from '@core/one-at-a-time';
import { isMissingScript, isScriptGone, script, scriptGone$ } from '@core/scripts';

/** The worker itself looks only when a page is loaded, and an installed app stays open for days. */
const CHECK_EVERY_MS = 60 * 60_000;
/** For the new version to be fetched. */
const UPDATE_LIMIT_MS = 30_000;

/** Takes a browser to the released version, at a moment that costs the retailer nothing. */
@Injectable({ providedIn: 'root' })
export class NewVersionService {
  private readonly sharedService = inject(SharedService);
  private readonly updates = inject(SwUpdate);
  private readonly starts = new OneAtATime();
  private readonly offers = new OneAtATime();

  watch(): void {
    scriptGone$.subscribe(() => this.replaceScripts());
    if (this.updates.isEnabled)
      setInterval(() => void this.updates.checkForUpdate().catch(() => undefined), CHECK_EVERY_MS);
  }

  /** The notice would hide the headline of a ticket: it shows once that is closed, unless a tap there waits for it. */
  async offer(install: () => Promise<void>, { isAwaited = false } = {}): Promise<void> {
    if (isAwaited) for (const result of shownResults()) result.classList.add('kv-awaits-update');
    await this.offers.run(async () => {
      const toast = await this.sharedService.createToast({
        message: 'Hay una actualización disponible',
        type: 'info',
        showIcon: true,
        duration: 0,
        buttons: [{ text: 'Instalar', handler: () => void install() }],
      });
      toast.classList.add('kv-update');
      await toast.present();
      await toast.onWillDismiss();
    });
  }

  /** The app has been open since before a release, which renamed a script that is needed now. */
  replaceScripts(): void {
    void (isBetweenCustomers() ? this.startAnew() : this.offer(() => this.startAnew(), { isAwaited: true }));
  }

  private async startAnew(): Promise<void> {
    await this.starts.run(async () => {
      // The worker would bring the old version once more.
      if (navigator.serviceWorker?.controller) {
        const update = () => this.updates.checkForUpdate().then(() => this.updates.activateUpdate());
        await this.sharedService.whileLoading(() => inTime(update(), UPDATE_LIMIT_MS)).catch(() => undefined);
      }
      location.replace('/');
    });
  }
}

/** The retailer stays where they are, and is told why, or the app starts anew. */
export function reloadForMissingScript({ error }: NavigationError): RedirectCommand | void {
  if (!isMissingScript(error)) return;
  const router = inject(Router);
  const sharedService = inject(SharedService);
  if (router.url === '/') {
    // A start has nothing else to show.
    if (!navigator.onLine) return;
    inject(NewVersionService).replaceScripts();
  } else {
    script(Promise.reject(error)).catch((failure) => {
      if (!isScriptGone(failure)) void sharedService.presentFailure();
    });
  }
  return new RedirectCommand(router.parseUrl(router.url));
}
