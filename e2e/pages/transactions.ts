/*
 * Opens the reports and their filter, and fills the world with sales to list there. Both openers
 * wait for the button that the next action needs.
 */
import { expect, type Page } from '@playwright/test';
import type { World } from '../../backend/world';

export const list = (page: Page) => page.locator('kv-transactions');
export const cards = (page: Page) => list(page).locator('kv-hour-rows .head');
export const filter = (page: Page) => page.locator('kv-filter');
export const confirm = (page: Page) => filter(page).getByRole('button', { name: 'VER TRANSACCIONES' });

export async function openReports(page: Page): Promise<void> {
  await page.locator('ion-tab-bar').getByText('Reportes').click();
  await expect(page.getByRole('button', { name: 'FILTRAR' })).toBeVisible();
}

export async function openFilter(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'FILTRAR' }).click();
  await expect(confirm(page)).toBeVisible();
}

/** So many sales within the days that can be asked for, newest last. */
export function sellOften({ state }: World, count: number): void {
  // Up to 60 past sales serve as patterns, repeated in turn with new ids and dates 8 minutes
  // apart. With a count of 200 the first is 1,600 minutes old and the last 8. The patterns are
  // copied out before the list is replaced.
  const sold = state.past.slice(-60);
  state.past = Array.from({ length: count }, (_, place) => ({
    ...sold[place % sold.length],
    id: String(5_000_000 + place),
    date: new Date(Date.now() - (count - place) * 8 * 60_000).toISOString(),
  }));
}
