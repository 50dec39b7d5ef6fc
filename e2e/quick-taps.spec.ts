import { availableParallelism, loadavg } from 'node:os';
import type { Locator } from '@playwright/test';
import { createCatalog, manyPackages } from '../backend/areas/products';
import { expect, test } from './fixtures';
import { bestPackages, bestTopUp, catalog, checkout, confirmSale, customerNumber, openScreens } from './pages/sale';

// Recording would be most of the work that is measured.
test.use({ trace: 'off' });
// Other programs can make a run slow, never a slow app quick.
test.describe.configure({ retries: 2 });
test.skip(() => loadavg()[0] > availableParallelism() / 2, 'Times taps, which a busy machine cannot: run this file alone.');

test('on a phone four times slower, every tap of a sale shows within 200 ms, among 300 packages too', async ({
  page,
  world,
  signIn,
}) => {
  world.keep(createCatalog).packages = manyPackages(300);
  await signIn();
  await customerNumber(page).fill('88887777');
  const device = await page.context().newCDPSession(page);
  await device.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  // From each tap to the next picture on the screen.
  await page.evaluate(() => {
    const slowTaps: string[] = [];
    Object.assign(globalThis, { slowTaps });
    new PerformanceObserver((list) => {
      for (const { name, duration, target } of list.getEntries() as PerformanceEventTiming[]) {
        if (name === 'click' && duration > 200) slowTaps.push(`${target?.textContent?.trim()}: ${duration} ms`);
      }
    }).observe({ type: 'event', durationThreshold: 200 } as PerformanceObserverInit);
  });
  // Like a retailer, who looks before the next tap. Looking for the target by script would delay the picture.
  const tap = async (target: Locator) => {
    await target.scrollIntoViewIfNeeded();
    await page.waitForTimeout(500);
    const { x, y, width, height } = (await target.boundingBox())!;
    await page.touchscreen.tap(x + width / 2, y + height / 2);
    await page.waitForTimeout(500);
  };

  // Three taps after the number.
  await tap(bestTopUp(page, 'C$50.00'));
  await tap(confirmSale(page));
  await tap(page.getByText('VOLVER A INICIO'));
  await expect(openScreens(page)).toHaveCount(0);

  await tap(bestPackages(page).getByRole('button', { name: 'Ver todos' }));
  await tap(catalog(page).getByRole('button', { name: 'Redes sociales', expanded: false }));
  await tap(catalog(page).locator('.package').first());
  await expect(checkout(page)).toBeVisible();
  expect(await page.evaluate(() => (globalThis as unknown as { slowTaps: string[] }).slowTaps)).toEqual([]);
});
