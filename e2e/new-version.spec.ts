import { createHash } from 'node:crypto';
import { cpSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startWorld } from '../backend/world';
import { expect, test } from './fixtures';

test.use({ serviceWorkers: 'allow' });

/** The same app, published anew with another title. */
function publish(folder: string, title: string): void {
  const index = join(folder, 'index.html');
  const list = join(folder, 'ngsw.json');
  const page = readFileSync(index, 'utf8').replace(/<title>.*?<\/title>/, `<title>${title}</title>`);
  const manifest = JSON.parse(readFileSync(list, 'utf8'));
  manifest.hashTable['/index.html'] = createHash('sha1').update(page).digest('hex');
  manifest.timestamp++;
  writeFileSync(index, page);
  writeFileSync(list, JSON.stringify(manifest));
}

test('a new version is offered and installed', async ({ page }) => {
  const appDir = mkdtempSync(join(tmpdir(), 'kalvora-'));
  cpSync('dist', appDir, { recursive: true });
  const world = await startWorld({ appDir });
  try {
    await page.goto(world.app);
    await page.evaluate(() => navigator.serviceWorker.ready);
    await page.reload();
    await expect.poll(() => page.evaluate(() => !!navigator.serviceWorker.controller)).toBe(true);

    publish(appDir, 'Kalvora nueva');
    await page.reload();
    await expect(page.getByText('Hay una actualización disponible')).toBeVisible();
    await expect(page).toHaveTitle('Kalvora');
    await page.getByText('Instalar').click();
    await expect(page).toHaveTitle('Kalvora nueva');
  } finally {
    await world.close();
    rmSync(appDir, { recursive: true });
  }
});
