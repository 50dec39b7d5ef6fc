import { Injectable, OnDestroy, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { Subscription } from 'rxjs';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { BrazeService } from '@core/analytics/braze.service';
import { ConfigAction } from '@core/config/configuration-document';
import { NotificationCenterCardFilter } from '@core/constants/constants';
import { injectLate } from '@core/late';
import { ModalsService } from '@core/modals/modals.service';
import { OneAtATime } from '@core/one-at-a-time';
import { FeatureScreens } from '@core/ports/ports';

/** A header's bells: the plain one and the one that tells of something unread. */
export interface BellActions {
  notification?: ConfigAction;
  notificationAlert?: ConfigAction;
}

/** What the bell of a header knows and does. Each header provides its own. */
@Injectable()
export class NotificationBell implements OnDestroy {
  unreadNotifications = false;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly brazeService = inject(BrazeService);
  private readonly featureScreens = injectLate(FeatureScreens);
  private readonly modalController = inject(ModalController);
  private readonly modalsService = inject(ModalsService);
  private watching?: Subscription;
  private readonly taps = new OneAtATime();

  /** Looks for unread cards each time the marketing service has started. */
  verifyUnreadNotifications(): void {
    this.watching ??= this.brazeService.isInitializeWeb.subscribe(async (ready) => {
      if (!ready) return;
      this.unreadNotifications = await this.brazeService.getIfHasUnreadContentCards(NotificationCenterCardFilter);
    });
  }

  /** The bell to show now, if the document shows it. */
  choose(actions: BellActions | undefined): ConfigAction | undefined {
    const action = this.unreadNotifications ? actions?.notificationAlert : actions?.notification;
    return action?.show ? action : undefined;
  }

  openNotificationsCenter(): Promise<void> {
    return this.taps.run(async () => {
      void this.analyticsService.track('Notifications Clicked', { journey: 'promotions' });
      const id = 'notification-center';
      const component = await this.featureScreens().notificationCenter();
      const modal = await this.modalController.create({ component, id });
      await modal.present();
      this.modalsService.addModal(id);
      const { data } = await modal.onWillDismiss<boolean>();
      this.unreadNotifications = data ?? false;
    });
  }

  ngOnDestroy(): void {
    this.watching?.unsubscribe();
  }
}
