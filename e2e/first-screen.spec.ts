/*
 * Adds up the body sizes of the app's own requests that finish before the network falls idle, and
 * lists the ten largest files when the sum is too high.
 */
import { expect, test } from './fixtures';

test('the first screen arrives on a slow connection: under 300 kB with its typeface', async ({ page, world }) => {
  const transfers: Promise<{ address: string; size: number }>[] = [];
  page.on('requestfinished', (request) => {
    if (!request.url().startsWith(world.app)) return;
    transfers.push(
      request.sizes().then(({ responseBodySize }) => ({ address: request.url(), size: responseBodySize })),
    );
  });
  await page.goto('/', { waitUntil: 'networkidle' });
  const files = (await Promise.all(transfers)).sort((one, other) => other.size - one.size);
  const total = files.reduce((sum, { size }) => sum + size, 0);
  expect(total, JSON.stringify(files.slice(0, 10), null, 1)).toBeLessThan(300_000);
  // A sum near zero would meet the limit above without having measured anything.
  expect(total).toBeGreaterThan(50_000);
});
