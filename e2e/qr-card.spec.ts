import { expect, test } from './fixtures';
import { readQr } from './pages/qr';

test.use({ production: false });

test('a short code can be read in spite of the picture in its middle', async ({ page }) => {
  await page.goto('/kit/lists');
  expect(await readQr(page)).toBe('5e4c9d1a');
});
