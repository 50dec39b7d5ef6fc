/*
 * Finds the sales tab's promotions, with slides and offers sought inside the carousel so that the
 * same elements elsewhere don't count.
 */
import type { Page } from '@playwright/test';

export const carousel = (page: Page) => page.locator('kv-sales kv-promotions');
export const slides = (page: Page) => carousel(page).locator('[kvslide]');
export const offers = (page: Page) => carousel(page).locator('kv-next-best-offer');
/** The better package that a checkout proposes. */
export const offerSheet = (page: Page) => page.locator('kv-nbooffertmodal');
