import { Injectable, inject } from '@angular/core';
import { Platform } from '@ionic/angular/platform';

import { SharedService } from './shared.service';

/** Above every screen's own meaning of the back key. */
const PRIORITY = 200;

/** Covers the screen while something is sent or fetched, so that no tap and no back key comes between. */
@Injectable({ providedIn: 'root' })
export class WaitingService {
  private readonly platform = inject(Platform);
  private readonly sharedService = inject(SharedService);
  /** One cover serves all that runs at the same time. */
  private running = 0;
  private uncover = () => undefined as void;

  /** With a message the cover is the blue one, which says what is being done. */
  async during<T>(work: () => Promise<T>, message?: string): Promise<T> {
    if (!this.running++) this.cover(message);
    try {
      return await work();
    } finally {
      if (!--this.running) this.uncover();
    }
  }

  private cover(message?: string): void {
    const backKey = this.platform.backButton.subscribeWithPriority(PRIORITY, () => undefined);
    const overlay =
      message === undefined
        ? this.sharedService.createLoading()
        : this.sharedService.createLoadingPrimary({ message, icon: 'loading', iconShow: 'assets/icons/loader.svg' });
    const shown = overlay.then(async (loading) => {
      // It may also end by itself, when nothing answers.
      void loading.onWillDismiss().then(() => backKey.unsubscribe());
      await loading.present();
      return loading;
    });
    this.uncover = () => {
      backKey.unsubscribe();
      // One that can't be shown keeps nothing from the work.
      shown.then((loading) => loading.dismiss()).catch(console.warn);
    };
  }
}
