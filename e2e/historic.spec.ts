/*
 * Checks the sales report against summaries from the test's own backend. Each test begins signed
 * in on the reports tab and picks a period, which requests a summary; rows, bars and total are
 * then compared with each other or with an answer the test has prepared. Prepared answers are
 * queued before the period is chosen, since that choice sends the request.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures';

const report = (page: Page) => page.locator('kv-historic');

async function choosePeriod(page: Page, name: string): Promise<void> {
  await page.locator('#select-date').getByRole('combobox').click();
  await page.getByRole('option', { name }).click();
}

test.beforeEach(async ({ page, signIn }) => {
  await signIn();
  await page.locator('ion-tab-bar').getByText('Reportes').click();
});

test('the week shows a bar for each day, its best one and the total of all', async ({ page }) => {
  await choosePeriod(page, 'Últimos 7 días');
  const days = report(page).getByRole('group').getByRole('button');
  await expect(days).toHaveCount(7);
  // Keeps digits and the decimal point, so C$1,250.50 becomes 1250.5. A minus sign is dropped too,
  // so this suits weeks without negative amounts.
  const amounts = (await report(page).locator('kv-row .amount').allTextContents()).map((text) =>
    Number(text.replace(/[^\d.]/g, '')),
  );
  expect(amounts).toHaveLength(7);
  // Bars and rows share one order, so one index finds the best day in both.
  const best = amounts.indexOf(Math.max(...amounts));
  await expect(days.nth(best)).toHaveAttribute('aria-pressed', 'true');
  await expect(report(page).locator('.kv-list kv-row').nth(best)).toContainText('Tu mejor día');
  const sum = amounts.reduce((total, amount) => total + amount, 0);
  const total = report(page).locator('.total .kv-price');
  expect(Number((await total.textContent())!.replace(/[^\d.]/g, ''))).toBeCloseTo(sum, 2);
  await expect(report(page).locator('.bar')).toHaveCount(7);

  // Some day other than the best, which is already selected.
  const other = best ? 0 : 1;
  await days.nth(other).click();
  await expect(report(page).locator('.tooltip')).toContainText(amounts[other].toLocaleString('en-US'));
});

test('a week in which more was taken back than sold stays within its chart, and an amount that is missing is none', async ({
  page,
  world,
}) => {
  const day = (value: number | null) => ({ amount: { value, formattedValue: value && `${value}.00` } });
  world.next('/sales/report/summary', { body: { response: { data: [day(300), null, day(-200), day(null)] } } });
  await choosePeriod(page, 'Últimos 7 días');
  // 300 − 200 = 100: missing amounts add nothing.
  await expect(report(page).locator('.total')).toContainText('C$100.00');
  await expect(report(page).locator('kv-row .amount')).toHaveText([/C\$-200.00/, /C\$300.00/]);
  await expect(report(page).locator('.bar')).toHaveCount(3);
  // Matches come in document order, so the svg has to precede its bars for `frame` to be the
  // chart's box.
  const [frame, ...bars] = await report(page)
    .locator('.place > svg, .bar')
    .evaluateAll((parts) => parts.map((part) => part.getBoundingClientRect()).map(({ top, bottom }) => [top, bottom]));
  for (const [top, bottom] of bars) {
    expect(top).toBeGreaterThanOrEqual(frame[0]);
    expect(bottom).toBeLessThanOrEqual(frame[1]);
  }
});

test('the last period chosen wins, and a failed one can be asked for again', async ({ page, world }) => {
  const weekly = world.next('/sales/report/summary', { hold: true });
  await choosePeriod(page, 'Últimos 7 días');
  // The held request must have arrived before the next choice, or the monthly one could be held in
  // its place.
  await weekly.arrived;
  await choosePeriod(page, 'Últimos 30 días');
  await expect(report(page).getByText('Tu mejor semana')).toBeVisible();
  // Listening starts before the release; afterwards the response could already have passed.
  const late = page.waitForResponse(/sales\/report\/summary/);
  weekly.release();
  await late;
  // Five weeks still stand; had the late answer won, there would be seven days.
  await expect(report(page).locator('kv-row .amount')).toHaveCount(5);

  world.next('/sales/report/summary', { status: 500 });
  await choosePeriod(page, 'Últimos 7 días');
  await report(page).getByText('Intentar de nuevo').click();
  await expect(report(page).locator('kv-row .amount')).toHaveCount(7);

  world.state.past = [];
  await choosePeriod(page, 'Últimos 30 días');
  await expect(report(page).getByText('Todavía no hay ventas')).toBeVisible();
});
