/*
 * Locators for a sale, from the number and the best sellers on the sales tab through the checkout
 * to the receipt. Those of the checkout start from its own element, because the sales tab beneath
 * holds a number field of the same kind.
 */
import type { Page } from '@playwright/test';

/** The customer's number on the sales tab, and the one in the checkout that covers it. */
export const customerNumber = (page: Page) => page.locator('kv-sales kv-phone-number input');
export const checkout = (page: Page) => page.locator('kv-product-detail');
export const receiver = (page: Page) => checkout(page).locator('kv-phone-number input');
export const confirmSale = (page: Page) => checkout(page).getByRole('button', { name: 'Confirmar venta' });

export const bestTopUp = (page: Page, price: string) =>
  page.locator('kv-best-selling-recharges').getByRole('button', { name: price });
export const bestPackages = (page: Page) => page.locator('kv-best-selling-packages');
export const catalog = (page: Page) => page.locator('kv-catalog');
export const balance = (page: Page) => page.locator('kv-sales kv-balance');
export const ticket = (page: Page) => page.locator('kv-product-purchase-success');
/**
 * Counts every modal in the page, also one covered by another.
 */
export const openScreens = (page: Page) => page.locator('ion-modal');
