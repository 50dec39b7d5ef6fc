import { Injectable } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

import { ContentCardFilter } from '../constants/constants';

/** A card of the marketing service, with what the app reads and adds. */
export interface ContentCard {
  id?: string;
  url?: string;
  imageUrl?: string;
  extras?: { type?: string; destination_name?: string; campaign_name?: string };
  /** Copy of `imageUrl` on the cards of the promotion banners. */
  image?: string;
  promo_nbo?: boolean;
}

/** Marketing messages. Until its SDK has started there are no cards, and nothing is unread. */
@Injectable({ providedIn: 'root' })
export class BrazeService {
  readonly isInitializeWeb = new BehaviorSubject(false);

  /** Draws the cards of the filter's types into the container and gives them. */
  async showContentCardsWeb(_container: Element | undefined, _filter: ContentCardFilter): Promise<ContentCard[]> {
    return [];
  }

  async getIfHasUnreadContentCards(_container: Element | undefined, _filter: ContentCardFilter): Promise<boolean> {
    return false;
  }
}
