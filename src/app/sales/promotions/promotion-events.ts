/*
 * Builds the analytics properties of a promotion, one function for recommended offers and one for
 * marketing cards. Both only read what they are given, and the caller turns its index into a
 * position before the call.
 */
import { EventProperties } from '@core/analytics/analytics.service';
import { ContentCard } from '@core/analytics/braze.service';
import { RecommendedOffer } from '../offers/next-best-offer.service';

/** An offer as "Promotion Viewed" and "Promotion Clicked" report it. Positions count from 1. */
export function offerProperties(
  offer: RecommendedOffer,
  msisdn: string | undefined,
  position: number,
): EventProperties {
  // The type of offer and the trace id may be missing and are then undefined; the other offer
  // fields read here must exist, or the call throws.
  return {
    product_label: 'nbo',
    promo_nbo: 'yes',
    promotion_id: offer.id.formattedValue,
    promotion_creative_id: '',
    msisdn,
    journey: 'sales',
    product_id: offer.id.formattedValue,
    product_name: offer.name.formattedValue,
    product_variant: offer.type.formattedValue,
    product_category: offer.category_product.formattedValue,
    promotion_name: offer.offer_type?.formattedValue,
    promotion_position: position,
    promotion_type: 'banner',
    promotion_trace_id: offer.promotion_trace_id?.formattedValue,
  };
}

/** A marketing card, likewise. */
export function cardProperties(card: ContentCard, msisdn: string | undefined, position: number): EventProperties {
  // Has the same keys as an offer, except promotion_type and promotion_trace_id.
  return {
    product_label: 'home_content_card',
    promo_nbo: card.promo_nbo ? 'yes' : 'no',
    promotion_id: card.id,
    promotion_creative_id: card.image,
    msisdn,
    journey: 'sales',
    product_id: '',
    product_name: '',
    product_variant: '',
    product_category: '',
    promotion_name: '',
    promotion_position: position,
  };
}
