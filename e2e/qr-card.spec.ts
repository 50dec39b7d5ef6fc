/*
 * Reads the QR card's code back from the screen, and checks the message shown when the device
 * denies storage for sharing it.
 */
import { FakeDevice } from './fake-device';
import { expect, test } from './fixtures';
import { readQr } from './pages/qr';

test.use({ production: false });

test('a short code can be read in spite of the picture in its middle', async ({ page }) => {
  await page.goto('/kit/lists');
  expect(await readQr(page)).toBe('5e4c9d1a');
});

test('a code that the phone may not keep is told of', async ({ page }) => {
  // Builds a plugin method: answer('denied') gives a function that returns { publicStorage:
  // 'denied' }.
  const answer = (publicStorage: string) => () => ({ publicStorage });
  await FakeDevice.in(page, {
    Filesystem: { checkPermissions: answer('prompt'), requestPermissions: answer('denied') },
  });
  await page.goto('/kit/lists');
  await page.locator('kv-qr-card').getByRole('button', { name: 'Compartir' }).click();
  await expect(page.getByText('Permite que Kalvora guarde archivos')).toBeVisible();
});
