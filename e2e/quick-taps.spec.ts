import type { Locator } from '@playwright/test';
import { createCatalog, manyPackages } from '../backend/areas/products';
import { expect, test } from './fixtures';
import { openStep } from './pages/journey';
import { bestPackages, bestTopUp, catalog, checkout, confirmSale, customerNumber, openScreens } from './pages/sale';
import { tab } from './pages/tab-bar';

// Recording would be much of the work that is measured.
test.use({ trace: 'off' });

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  /** Begin and length on the clock, in microseconds. */
  ts: number;
  dur?: number;
  /** The processor's time for it: however busy the machine is with other things, they don't count. */
  tdur?: number;
  args: { data?: { type?: string } };
}

/** How many milliseconds the page works from a finger's touch to the next picture on the screen. */
function workToPicture(events: TraceEvent[]): number {
  const dispatched = (type: string) =>
    events.find(({ name, args }) => name === 'EventDispatch' && args.data?.type === type)!;
  const touch = dispatched('pointerdown');
  const click = dispatched('click');
  const onPage = events.filter(({ pid, tid }) => pid === touch.pid && tid === touch.tid);
  const pictures = onPage.filter(({ name, ts }) => name === 'Layerize' && ts > click.ts + click.dur!);
  const picture = Math.min(...pictures.map(({ ts }) => ts));
  return onPage
    .filter(({ name, ts, dur = 0 }) => name.endsWith('RunTask') && ts + dur > touch.ts && ts < picture)
    .reduce((sum, { tdur }) => sum + tdur! / 1000, 0);
}

test('on a phone four times slower, every tap of a sale and into an activation shows within 200 ms', async ({
  browser,
  page,
  world,
  signIn,
}) => {
  test.slow();
  world.keep(createCatalog).packages = manyPackages(300);
  await signIn();
  await customerNumber(page).fill('88887777');
  const answers: Record<string, number> = {};
  const tap = async (name: string, target: Locator) => {
    await target.scrollIntoViewIfNeeded();
    // Like a retailer, who looks before the next tap.
    await page.waitForTimeout(500);
    const { x, y, width, height } = (await target.boundingBox())!;
    await browser.startTracing(page, { categories: ['devtools.timeline', 'toplevel'] });
    await page.touchscreen.tap(x + width / 2, y + height / 2);
    await page.waitForTimeout(500);
    const { traceEvents } = JSON.parse(String(await browser.stopTracing())) as { traceEvents: TraceEvent[] };
    answers[name] = Math.round(4 * workToPicture(traceEvents));
  };

  // Three taps after the number.
  await tap('best seller', bestTopUp(page, 'C$50.00'));
  await tap('confirm', confirmSale(page));
  await tap('home', page.getByText('VOLVER A INICIO'));
  await expect(openScreens(page)).toHaveCount(0);

  await tap('catalogue', bestPackages(page).getByRole('button', { name: 'Ver todos' }));
  await tap('category', catalog(page).getByRole('button', { name: 'Redes sociales', expanded: false }));
  await tap('package', catalog(page).locator('.package').first());
  await expect(checkout(page)).toBeVisible();

  await checkout(page).getByRole('button', { name: 'Volver' }).click();
  await catalog(page).getByRole('button', { name: 'Volver' }).click();
  await expect(openScreens(page)).toHaveCount(0);

  await tap('activations', tab(page, 'Activaciones'));
  await tap('first step', page.getByText('Activar una línea'));
  await expect(openStep(page)).toBeVisible();
  expect(Object.entries(answers).filter(([, time]) => !(time < 200))).toEqual([]);
});
