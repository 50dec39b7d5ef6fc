/*
 * Plays a shop on the reports tab against a backend that the tests steer through `world`. Past
 * transactions are set in its state, single answers are queued with `world.next`, and the requests
 * it received are read back to check what was asked. Whatever shapes the first report has to be
 * arranged before the tab is opened, mostly before signing in. The helpers at the top find the
 * parts of the tab, pick a period and work out a date in both forms the tests need. Amounts follow
 * from the backend's starting balance of 4,850.50 and a sales total of 1,025.00.
 */
import type { Page } from '@playwright/test';
import { data, isoDay, refuse } from '../backend/answers';
import { transactionOf } from '../backend/transactions';
import type { World } from '../backend/world';
import { expect, test } from './fixtures';
import { bestTopUp, confirmSale, customerNumber, ticket } from './pages/sale';
import { tab } from './pages/tab-bar';

const report = (page: Page) => page.locator('kv-daily');
const cards = (page: Page) => page.locator('kv-hour-rows');

/**
 * The combobox has to be opened first, because its options are looked up on the whole page and not
 * inside `#select-date`.
 */
async function choosePeriod(page: Page, name: string): Promise<void> {
  await page.locator('#select-date').getByRole('combobox').click();
  await page.getByRole('option', { name }).click();
}

/** The shop's day, so many days before today, as the app asks for it and as it shows it. */
function day(back = 0): { asked: string; shown: string } {
  // One day is 24 × 60 × 60 × 1000 = 86,400,000 milliseconds, so `back = 1` is the same time
  // yesterday.
  const date = new Date(Date.now() - back * 86_400_000);
  const asked = isoDay(date);
  const [year, , dayOfMonth] = asked.split('-');
  // The short Spanish month can be longer than three letters, as "sept" is, so it is cut. An asked
  // day of 2024-09-05 becomes 05/sep/2024. Callers compare without regard to case.
  const name = new Intl.DateTimeFormat('es', { month: 'short' }).format(date).slice(0, 3);
  return { asked, shown: `${dayOfMonth}/${name}/${year}` };
}

/**
 * Puts a filtered list in place of the backend's past. Called without types it leaves an empty
 * past, since `includes` then matches nothing.
 */
const keep = (world: World, ...types: string[]) =>
  (world.state.past = world.state.past.filter(({ type }) => types.includes(type)));

test('the tab shows today on the card of each channel, and keeps the chosen day', async ({ page, signIn, world }) => {
  await signIn();
  await tab(page, 'Reportes').click();
  await expect(page.locator('kv-reports kv-balance')).toContainText('4,850.50');
  await expect(page.locator('kv-summary-complex')).toContainText('C$1,025.00');
  await expect(page.locator('kv-summary-complex')).toContainText(new RegExp(day().shown, 'i'));
  for (const card of ['sales', 'cashin', 'activation', 'technical-service']) {
    await expect(cards(page).locator(`kv-${card}-detail`).first()).toBeVisible();
  }
  const registration = cards(page).locator('kv-manual-registration');
  await registration.getByRole('button').click();
  await expect(registration).toContainText('356789104523871');

  await choosePeriod(page, 'Ayer');
  await expect(page.locator('kv-summary')).toContainText(new RegExp(day(1).shown, 'i'));
  // The first report asked for was today's, so the last call is the one that the choice of "Ayer"
  // caused.
  expect(world.calls('GET /sales/report').at(-1)?.query['date']).toBe(day(1).asked);

  await tab(page, 'Ventas').click();
  // Counted after leaving the tab, so that the visit which follows must add exactly one request:
  // the chosen day is remembered, but its figures are fetched anew.
  const calls = world.calls('GET /sales/report').length;
  await tab(page, 'Reportes').click();
  await expect(page.locator('kv-summary')).toBeVisible();
  await expect(page.locator('#select-date')).toContainText('Ayer');
  expect(world.calls('GET /sales/report')).toHaveLength(calls + 1);
});

// `shown` pairs the summary element with its figure. Sales alone show an amount, activations alone
// show how many there were, and an empty day has a card of its own.
for (const { sold, types, shown } of [
  { sold: 'sales only', types: ['recharge', 'package'], shown: ['kv-summary', 'C$1,025.00'] },
  { sold: 'activations only', types: ['activation'], shown: ['kv-summary', '2'] },
  { sold: 'nothing', types: [], shown: ['kv-summary-empty', '0'] },
]) {
  test(`a day with ${sold} has its own figure`, async ({ page, signIn, world }) => {
    // The past is narrowed before the sign-in, so that the first report is already built from it.
    keep(world, ...types);
    await signIn();
    await tab(page, 'Reportes').click();
    const [card, figure] = shown;
    await expect(page.locator(card).first().locator('.figure')).toHaveText(figure);
    await expect(page.locator('kv-empty-state')).toHaveCount(types.length ? 0 : 1);
    // What follows concerns the empty day alone: its card must follow the chosen date although
    // there is nothing to add up.
    if (types.length) return;
    await choosePeriod(page, 'Ayer');
    await expect(page.locator(card)).toContainText(new RegExp(day(1).shown, 'i'));
  });
}

test('an hour stays when no card knows its transactions, and money that came in has its bar', async ({
  page,
  signIn,
  world,
}) => {
  // The test leans on the backend's past holding a reversal; the `!` states that, and without one
  // the next line would have nothing to work on.
  const reversal = world.state.past.findLast(({ type }) => type === 'reversal')!;
  const known = transactionOf(world.state, reversal);
  // Builds one hour of a report with a single transaction in it, so that a heading and a card can
  // be matched one to one.
  const hour = (formattedValue: string, transaction: object) => ({
    date_range: { formattedValue, attributes: [transaction] },
  });
  world.next('GET /sales/report', {
    times: 2,
    ...data({
      details: {
        attributes: [
          hour('9:00 AM', { ...known, channel: { value: 'lottery' } }),
          hour('8:00 AM', { ...known, channel: { value: ' SALES ' } }),
        ],
      },
    }),
  });
  await signIn();
  await tab(page, 'Reportes').click();
  // Both hours keep their heading, in the order the backend sent them, even the one whose channel
  // "lottery" has no card. `\s+` accepts whatever kind of space stands before AM.
  await expect(cards(page).getByRole('heading')).toHaveText([/9:00\s+AM/, /8:00\s+AM/]);
  // The one sales card comes from " SALES ", so the channel is matched without regard to capitals
  // and surrounding spaces.
  await expect(cards(page).locator('kv-sales-detail')).toHaveCount(1);
  await expect(cards(page).locator('kv-sales-detail')).toContainText('+C$500.00');
  await expect(cards(page).locator('kv-sales-detail')).toHaveClass(/credit green/);
});

test('a report that fails can be asked for again, and an old answer never wins', async ({ page, signIn, world }) => {
  world.next('GET /sales/report', refuse(500));
  await signIn();
  await tab(page, 'Reportes').click();
  await expect(report(page)).toContainText('Error en carga de información');
  // Today's second answer is held back, so that yesterday's can overtake it.
  const today = world.next('GET /sales/report', { hold: true });
  // The day stands without what can be done with it.
  world.next('POST /configuration', refuse(500));
  await page.getByText('Intentar de nuevo').click();
  await today.arrived;
  await choosePeriod(page, 'Ayer');
  await expect(page.locator('kv-summary')).toContainText(new RegExp(day(1).shown, 'i'));
  // The wait has to start before the release, or the answer could slip by unnoticed. The date in
  // the address tells today's answer from yesterday's.
  const late = page.waitForResponse((response) => response.url().includes(`date=${day().asked}`));
  today.release();
  // Waits for the whole body, so that the late report has really reached the browser before the
  // card is looked at again.
  await (await late).finished();
  await expect(page.locator('kv-summary')).toContainText(new RegExp(day(1).shown, 'i'));
});

test('a store that reads its reports with the wallet logs in once and comes back to them', async ({
  page,
  signIn,
  world,
}) => {
  // Changes the document the backend serves, so it must happen before the app reads it at the
  // sign-in.
  world.document('/report/configuration')[2].enabled = true;
  await signIn();
  await tab(page, 'Reportes').click();
  world.next('GET /report-period', refuse(403));
  await page.getByRole('link', { name: 'Ingresar' }).click();
  // Refused all the same: it is the retailer who tries again.
  await page.getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
  await expect(page.locator('kv-summary-complex')).toBeVisible();
  await expect(page).toHaveURL(/tabs\/reports$/);
  // The refused report period leads to a second try, yet one login is enough for both.
  expect(world.requests.filter(({ path }) => path === '/mfs/login')).toHaveLength(1);
});

test('a sale stands at the top of today; once reversed, balance, list and total agree', async ({ page, signIn }) => {
  const balance = page.locator('kv-reports kv-balance');
  const total = page.locator('kv-summary-complex');
  // A locator is looked up again at each use. `newest` is first the sale and, after the reversal,
  // the entry that reverses it.
  const newest = cards(page).locator('kv-sales-detail').first();
  await signIn();
  await customerNumber(page).fill('88887777');
  await bestTopUp(page, 'C$50.00').click();
  await confirmSale(page).click();
  await ticket(page).getByText('VOLVER A INICIO').click();
  await tab(page, 'Reportes').click();
  await expect(newest).toContainText('8888-7777');
  await expect(newest).toContainText('C$50.00');
  // The top-up adds 50 to the day, 1,025.00 + 50.00 = 1,075.00, and takes it from the balance,
  // 4,850.50 − 50.00 = 4,800.50. The reversal has to undo both.
  await expect(total).toContainText('C$1,075.00');
  await expect(balance).toContainText('4,800.50');

  await newest.getByRole('button', { name: 'Reversar' }).click();
  // By key: so quick a tap counts as the second half of the one before.
  await page.getByRole('button', { name: 'Reversar venta' }).press('Enter');
  await page.getByRole('button', { name: 'Volver a reportes' }).click();
  await expect(newest).toContainText('Reversión');
  await expect(newest).toContainText('+C$50.00');
  // The reversal now stands first, which moves the original sale to second place, where it is
  // marked as reversed.
  await expect(cards(page).locator('kv-sales-detail').nth(1)).toContainText('Reversada');
  await expect(total).toContainText('C$1,025.00');
  await expect(balance).toContainText('4,850.50');
});
