/*
 * Draws a toolbar with an optional back button, a title with an optional icon, and a bell that
 * depends on configuration. The bell's configuration loads when the header starts, and after it
 * the watch for unread cards begins; the template then asks the bell which action to draw. The
 * title and the back button don't wait for any of this.
 */
import { Component, EventEmitter, Input, OnInit, Output, booleanAttribute, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { IconComponent } from '@kit/icon/icon.component';

import { NotificationBell } from './notification-bell';
import { NotificationCenterConfig, NotificationCenterService } from './notification-center.service';

/** The header of most screens: a way back, the title and the bell. */
@Component({
  selector: 'kv-title-header',
  imports: [IconComponent, IonButton, IonButtons, IonHeader, IonTitle, IonToolbar],
  providers: [NotificationBell],
  template: `
    <ion-header>
      <ion-toolbar color="primary">
        @if (showBackButton) {
          <ion-buttons slot="start">
            <ion-button [id]="backId" aria-label="Volver" (click)="backOnPress.emit()">
              <kv-icon slot="icon-only" src="assets/icons/short-arrow-back.svg" />
            </ion-button>
          </ion-buttons>
        }
        <ion-title>
          <span>
            {{ titleHeader }}
            @if (showIconHeader) {
              <kv-icon [src]="iconHeader" alt="icon main" />
            }
          </span>
        </ion-title>
        @if (bell.choose(config?.actions); as action) {
          <ion-buttons slot="end">
            <ion-button
              id="icon-notificationAlert"
              [attr.aria-label]="bell.unreadNotifications ? 'Notificaciones sin leer' : 'Notificaciones'"
              (click)="bell.openNotificationsCenter()"
            >
              <kv-icon slot="icon-only" [src]="action.icon?.url" />
            </ion-button>
          </ion-buttons>
        }
      </ion-toolbar>
    </ion-header>
  `,
  styles: `
    :host {
      display: block;
      flex: none;
      z-index: 10;
    }
    /* A long title takes two lines. */
    ion-title span {
      display: block;
      padding-block: var(--kv-space-1);
      line-height: 1.2;
      white-space: normal;
      text-wrap: balance;
    }
    ion-title kv-icon {
      height: 24px;
      margin-inline-start: var(--kv-space-2);
      vertical-align: middle;
    }
  `,
})
export class TitleHeaderComponent implements OnInit {
  @Input() titleHeader?: string;
  /**
   * The bare attribute `showBackButton` counts as true, and the text "false" as false.
   */
  @Input({ transform: booleanAttribute }) showBackButton = false;
  @Input() backId = 'back-botton';
  @Input() iconHeader?: string;
  /**
   * Has no transform, unlike `showBackButton`: bind a real boolean, as a bare attribute would pass
   * an empty string, which counts as false.
   */
  @Input() showIconHeader = false;
  /**
   * The header doesn't navigate by itself; the parent decides what going back means.
   */
  @Output() readonly backOnPress = new EventEmitter<void>();

  /**
   * Undefined until loaded, and after a failure; `choose` then gets no actions and no bell is
   * drawn.
   */
  protected config?: NotificationCenterConfig;
  /**
   * Comes from this component's own providers, so two headers don't share their unread state.
   * While that state is true just the alert action counts: if its `show` is false there is no
   * bell, even where the plain action has `show` set.
   */
  protected readonly bell = inject(NotificationBell);

  private readonly notificationCenterService = inject(NotificationCenterService);

  async ngOnInit(): Promise<void> {
    try {
      this.config = await this.notificationCenterService.getConfig();
    } catch {
      // No bell; the rest of the header serves.
      return;
    }
    // Reached with a loaded configuration only: without one there is no bell to draw, so unread
    // cards needn't be looked up.
    this.bell.verifyUnreadNotifications();
  }
}
