import type { Page } from '@playwright/test';

const names =
  'kv-balance, kv-title-header, kv-cashin-btn, kv-phone-number, kv-best-selling-recharges, kv-best-selling-packages';

/** The element names of the sales tab's sections, from top to bottom. */
export const sections = (page: Page) =>
  page
    .locator('kv-sales')
    .locator(names)
    .evaluateAll((found) => found.map((element) => element.localName));
