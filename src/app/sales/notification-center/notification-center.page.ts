/*
 * Shows the marketing cards in a modal, reports taps on them and falls back to an empty state when
 * none is left. The configuration and the cards load side by side, and neither waits for the
 * other. Once the cards are named and drawn, listeners pair the elements with the names by
 * position. Closing a card puts it in a set, and the empty state follows from comparing that set
 * with the cards received.
 */
import { AfterViewInit, Component, ElementRef, OnInit, ViewChild, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ModalController } from '@ionic/angular/modal-controller';

import { AnalyticsService } from '@core/analytics/analytics.service';
import { NotificationCenterCardFilter } from '@core/constants/constants';
import { BrazeService, ContentCard } from '@core/analytics/braze.service';
import { EmptyStateComponent } from '@kit/empty-state/empty-state.component';
import { IconComponent } from '@kit/icon/icon.component';
import { SkeletonComponent } from '@kit/skeleton/skeleton.component';
import { NotificationCenterConfig, NotificationCenterService } from '@kit/title-header/notification-center.service';

/** The marketing service draws its cards a moment after it has named them. */
const DRAWING_MS = 500;

/** What the operator wants the retailer to read. The marketing service draws the cards itself. */
@Component({
  selector: 'kv-notification-center',
  imports: [
    EmptyStateComponent,
    IconComponent,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    SkeletonComponent,
  ],
  template: `
    <ion-header class="ion-no-border">
      <ion-toolbar color="primary">
        <ion-buttons slot="start">
          <ion-button aria-label="Volver" (click)="close()">
            <kv-icon slot="icon-only" src="assets/icons/short-arrow-back.svg" />
          </ion-button>
        </ion-buttons>
        <ion-title>{{ config?.form?.title?.label }}</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <main class="kv-page">
        <div #container [hidden]="drawn && isEmpty"></div>
        @if (isEmpty) {
          @if (config?.form; as form) {
            <kv-empty-state
              [icon]="form.notificationDescriptionIcon"
              [title]="form.notificationMessage"
              [subtitle]="form.notificationMessageDescription"
            />
          } @else {
            <kv-skeleton height="110px" border="16px" />
          }
        }
      </main>
    </ion-content>
  `,
})
export class NotificationCenterPage implements OnInit, AfterViewInit {
  protected config?: NotificationCenterConfig;
  /**
   * Until the cards are named the list is empty and isEmpty is true. Without this flag the
   * container would be hidden while the marketing service is still drawing in it.
   */
  protected drawn = false;

  private readonly analyticsService = inject(AnalyticsService);
  private readonly brazeService = inject(BrazeService);
  private readonly modalController = inject(ModalController);
  private readonly notificationCenterService = inject(NotificationCenterService);
  private cards: ContentCard[] = [];
  /**
   * Holds the same objects as the cards list, since membership goes by identity and not by id.
   */
  private readonly deleted = new Set<ContentCard>();

  @ViewChild('container') private readonly container!: ElementRef<HTMLElement>;

  /**
   * When the configuration fails, the page view goes unreported and the template keeps its
   * skeleton for as long as there is no card.
   */
  async ngOnInit(): Promise<void> {
    try {
      this.config = await this.notificationCenterService.getConfig();
    } catch {
      // The cards come without it.
      return;
    }
    void this.analyticsService.pageOrScreen('Notificaciones');
  }

  async ngAfterViewInit(): Promise<void> {
    const container = this.container.nativeElement;
    // The container sits outside the conditional blocks of the template, so it exists here
    // whatever has loaded so far.
    this.cards = await this.brazeService.showContentCardsWeb(container, NotificationCenterCardFilter);
    this.drawn = true;
    // The listeners need the drawn elements, which are looked up once when the timer fires; a card
    // drawn later would get none.
    if (this.cards.length) setTimeout(() => this.handleClickContentCards(container), DRAWING_MS);
  }

  async close(): Promise<void> {
    // The id restricts the call to this modal, should another one lie on top of it.
    await this.modalController.dismiss(false, undefined, 'notification-center');
  }

  /** No card came, or the retailer has closed them all. */
  protected get isEmpty(): boolean {
    // For an empty list every() gives true, which covers the case that no card came. With two
    // cards it takes two closings.
    return this.cards.every((card) => this.deleted.has(card));
  }

  /**
   * Relies on the elements standing in the order of the list: the second element is taken for
   * cards[1]. An element beyond the end of the list gets no listener.
   */
  private handleClickContentCards(container: HTMLElement): void {
    container.querySelectorAll('.ab-card').forEach((element, index) => {
      const card = this.cards[index];
      if (!card) return;
      // On the way down: the close button may keep its click to itself.
      element.addEventListener(
        'click',
        ({ target }) => {
          // Closing counts as a tap too, so the report comes before the check for the close
          // button.
          this.reportClick(card, index);
          // The search goes upwards from the target, so a tap on something inside the button also
          // counts as closing.
          if ((target as Element).closest('.ab-close-button')) this.deleted.add(card);
        },
        { capture: true },
      );
    });
  }

  /**
   * Positions are reported from 1: the card at index 0 has position 1.
   */
  private reportClick(card: ContentCard, index: number): void {
    void this.analyticsService.track('Promotion Clicked', {
      product_label: 'notification_center',
      promo_nbo: 'no',
      promotion_id: card.id,
      promotion_creative_id: card.imageUrl,
      journey: 'sales',
      promotion_name: card.extras?.['campaign_name'],
      promotion_position: index + 1,
    });
  }
}
