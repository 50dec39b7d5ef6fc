import { Injectable, inject } from '@angular/core';
import { Platform } from '@ionic/angular/platform';

import { inTime, isTooLate } from '../http/no-answer';
import { SharedService } from './shared.service';

/** Above every screen's own meaning of the back key. */
const PRIORITY = 200;

interface Cover {
  /** How many works it covers. */
  works: number;
  end(): void;
}

/** Covers the screen while something is sent or fetched, so that no tap and no back key comes between. */
@Injectable({ providedIn: 'root' })
export class WaitingService {
  private readonly platform = inject(Platform);
  private readonly sharedService = inject(SharedService);
  /** One serves all that runs at the same time. */
  private cover?: Cover;

  /** As `during`, for one call that shows its failures itself: only that it stays without an answer it can't. */
  async forAnswer<T>(call: () => Promise<T>): Promise<T> {
    this.sharedService.clearErrors();
    try {
      return await this.during(() => inTime(call()));
    } catch (failure) {
      if (isTooLate(failure)) {
        await this.sharedService.presentFailure();
      }
      throw failure;
    }
  }

  /** With a message the cover is the blue one, which says what is being done. */
  async during<T>(work: () => Promise<T>, message?: string): Promise<T> {
    const cover = (this.cover ??= this.createCover(message));
    cover.works++;
    try {
      return await work();
    } finally {
      if (!--cover.works) cover.end();
    }
  }

  private createCover(message?: string): Cover {
    const backKey = this.platform.backButton.subscribeWithPriority(PRIORITY, () => undefined);
    const release = () => {
      backKey.unsubscribe();
      // Work that nobody answers may never end: what comes after it gets a cover of its own.
      if (this.cover === cover) this.cover = undefined;
    };
    const overlay =
      message === undefined
        ? this.sharedService.createLoading()
        : this.sharedService.createLoadingPrimary({ message, icon: 'loading', iconShow: 'assets/icons/loader.svg' });
    const shown = overlay
      .then(async (loading) => {
        // Over the next screen, where the retailer may be typing by now, it would take the focus.
        if (!cover.works) return void loading.remove();
        // It may also end by itself, when nothing answers.
        void loading.onWillDismiss().then(release);
        await loading.present();
        return loading;
      })
      // One that can't be shown keeps nothing from the work.
      .catch(() => undefined);
    const cover: Cover = {
      works: 0,
      end: () => {
        release();
        // The result needn't wait until the overlay has faded.
        void shown.then((loading) => loading?.dismiss());
      },
    };
    return cover;
  }
}
