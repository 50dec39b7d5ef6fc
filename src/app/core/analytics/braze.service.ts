import { Injectable } from '@angular/core';
import type * as BrazeSdk from '@braze/web-sdk';
import { BehaviorSubject } from 'rxjs';

import { ContentCardFilter } from '../constants/constants';
import { marketingClient } from '../device/marketing-client';
import { environment } from '../environment/environment';
import { whenBetweenCustomers } from '../modals/between-customers';

/** A marketing card. `type` of its extras says where it may appear, `destination_name` on which page. */
export interface ContentCard {
  id?: string;
  viewed?: boolean;
  imageUrl?: string;
  url?: string;
  title?: string;
  description?: string;
  extras?: Record<string, string>;
  /** Set for the promotion banners. */
  image?: string;
  promo_nbo?: boolean;
  /** Its view has been reported to analytics. */
  segment?: boolean;
}

/** Marketing messages. Without the deployment's key the SDK is never loaded and there are no cards. */
@Injectable({ providedIn: 'root' })
export class BrazeService {
  /** Whether the web SDK has been started. */
  readonly isInitializeWeb = new BehaviorSubject(false);

  private sdk?: typeof BrazeSdk;

  async initializeNative(userId: string, phoneNumber?: string): Promise<void> {
    marketingClient()?.enableSdk();
    this.changeUser(userId);
    if (phoneNumber) this.setPhoneNumber(phoneNumber);
    marketingClient()?.startSessionTracking();
  }

  async initializeWeb(userId: string): Promise<void> {
    const { pwa, braze } = environment;
    const apiKey = pwa ? braze.apiKeyWeb : braze.apiKey;
    if (!apiKey) return;
    const sdk = await import('@braze/web-sdk');
    sdk.initialize(apiKey, {
      baseUrl: pwa ? braze.apiEndpointWeb : braze.apiEndpoint,
      enableLogging: pwa && !environment.production,
      // The app brings these icons itself.
      doNotLoadFontAwesome: true,
      // The app's own worker brings the push messages.
      manageServiceWorkerExternally: true,
    });
    if (pwa) sdk.automaticallyShowInAppMessages();
    this.sdk = sdk;
    this.changeUserWeb(userId);
    if (pwa) sdk.openSession();
    this.isInitializeWeb.next(true);
  }

  changeUser(userId: string): void {
    marketingClient()?.changeUser(userId);
  }

  setPhoneNumber(phoneNumber: string): void {
    marketingClient()?.setPhoneNumber(phoneNumber);
  }

  changeUserWeb(userId: string): void {
    this.sdk?.changeUser(userId);
  }

  disableSdk(): void {
    marketingClient()?.disableSdk();
  }

  /** The worker that brings the messages comes some time after the start, and a sale may be open by then. */
  async requestPushPermission(): Promise<void> {
    if (!environment.pwa || !this.sdk) return;
    await navigator.serviceWorker?.ready;
    await whenBetweenCustomers();
    this.sdk.requestPushPermission();
  }

  /** Fetches the cards again; fails when the service can't be reached or isn't started. */
  refreshContentCardsWeb(): Promise<void> {
    return new Promise((resolve, reject) => {
      const fail = () => reject(new Error('No content cards'));
      if (this.sdk) this.sdk.requestContentCardsRefresh(resolve, fail);
      else fail();
    });
  }

  /** Has the SDK draw the cards of the filter's types, and gives them. */
  async showContentCardsWeb(container: Element | undefined, filter: ContentCardFilter): Promise<ContentCard[]> {
    const { sdk } = this;
    if (!sdk) return [];
    return new Promise((resolve) =>
      sdk.showContentCards(container, (cards) => {
        const admitted = cards.filter((card) => this.hasType(card as ContentCard, filter));
        resolve(admitted as ContentCard[]);
        return admitted;
      }),
    );
  }

  async showContentCardsWithRefreshWeb(
    container: Element | undefined,
    filter: ContentCardFilter,
  ): Promise<ContentCard[]> {
    try {
      await this.refreshContentCardsWeb();
    } catch {
      return [];
    }
    return this.showContentCardsWeb(container, filter);
  }

  async getIfHasUnreadContentCards(filter: ContentCardFilter): Promise<boolean> {
    const cards = await this.getFreshCards();
    return cards.some((card) => !card.viewed && this.hasType(card, filter));
  }

  /** The fresh cards of a kind for the filter's page. */
  async getContentCardsFromServer(kind: string, filter: ContentCardFilter): Promise<ContentCard[]> {
    const cards = await this.getFreshCards();
    return cards
      .filter(
        (card) =>
          this.kindOf(card) === kind &&
          card.extras?.['destination_name'] === filter.destination_name &&
          this.hasType(card, filter),
      )
      .map((card) => Object.assign(card, { image: card.imageUrl, promo_nbo: false }));
  }

  /** Reports cards that the app draws by itself. */
  reportViewed(cards: ContentCard[]): void {
    this.sdk?.logContentCardImpressions(cards as BrazeSdk.Card[]);
  }

  reportTapped(card: ContentCard): void {
    this.sdk?.logContentCardClick(card as BrazeSdk.Card);
  }

  private async getFreshCards(): Promise<ContentCard[]> {
    try {
      await this.refreshContentCardsWeb();
    } catch {
      return [];
    }
    return (this.sdk?.getCachedContentCards()?.cards ?? []) as ContentCard[];
  }

  private hasType(card: ContentCard, filter: ContentCardFilter): boolean {
    return filter.type.includes(card.extras?.['type'] ?? '');
  }

  /** By the style class under which the app's filters know the kinds: pictures alone are banners. */
  private kindOf(card: ContentCard): string {
    const { sdk } = this;
    if (sdk && card instanceof sdk.ImageOnly) return 'ab-banner';
    return sdk && card instanceof sdk.CaptionedImage ? 'ab-captioned-image' : 'ab-classic-card';
  }
}
