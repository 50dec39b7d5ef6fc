import type { Locator } from '@playwright/test';
import { createCatalog, manyPackages } from '../backend/areas/products';
import { expect, test } from './fixtures';
import { bestPackages, bestTopUp, catalog, checkout, confirmSale, customerNumber, openScreens } from './pages/sale';

// Recording would be most of the work that is measured.
test.use({ trace: 'off' });

test('no tap of a sale keeps the phone busy, among 300 packages either', async ({ page, world, signIn }) => {
  world.keep(createCatalog).packages = manyPackages(300);
  await signIn();
  await customerNumber(page).fill('88887777');

  // The processor's own time up to the next picture: other programs on this machine don't change it.
  const device = await page.context().newCDPSession(page);
  await device.send('Performance.enable', { timeDomain: 'threadTicks' });
  const worked = async () => {
    const { metrics } = await device.send('Performance.getMetrics');
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000;
  };
  const work: Record<string, number> = {};
  const tap = async (name: string, target: Locator) => {
    await target.scrollIntoViewIfNeeded();
    await page.waitForTimeout(500);
    const { x, y, width, height } = (await target.boundingBox())!;
    const before = await worked();
    await page.touchscreen.tap(x + width / 2, y + height / 2);
    await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve))));
    work[name] = Math.round((await worked()) - before);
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
  // Some 20 ms on an idle machine; drawing the whole catalogue at once would take many times as long.
  for (const [name, milliseconds] of Object.entries(work)) expect.soft(milliseconds, name).toBeLessThan(150);
});
