import type { Page } from '@playwright/test';
import config from '../playwright.config';
import { startWorld } from '../backend/world';
import { codesFilm } from './codes-film';
import { expect, test as base } from './fixtures';

const test = base.extend({
  /** The kit's own page exists in development alone. */
  world: async ({}, use) => {
    const world = await startWorld({ production: false });
    await use(world);
    await world.close();
  },
});

test.use({
  launchOptions: {
    ...config.use!.launchOptions,
    args: [
      ...config.use!.launchOptions!.args!,
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-video-capture=${codesFilm()}`,
    ],
  },
  permissions: ['camera'],
});

const result = (page: Page) => page.getByRole('status');
const shutter = (page: Page) => page.getByRole('button', { name: 'Tomar foto' });

async function openCamera(page: Page, kind: string) {
  await page.goto('/kit/capture');
  await page.getByRole('button', { name: `Foto: ${kind}` }).click();
}

/** How many cameras are on. */
async function watchCameras(page: Page): Promise<() => Promise<number>> {
  await page.addInitScript(() => {
    const tracks: MediaStreamTrack[] = [];
    const devices = navigator.mediaDevices;
    const open = devices.getUserMedia.bind(devices);
    devices.getUserMedia = async (constraints) => {
      const stream = await open(constraints);
      tracks.push(...stream.getTracks());
      return stream;
    };
    Object.assign(window, { openCameras: () => tracks.filter((track) => track.readyState === 'live').length });
  });
  return () => page.evaluate(() => (window as unknown as { openCameras: () => number }).openCameras());
}

for (const [kind, ratio] of [['documento', 1.586], ['selfie', 9 / 16], ['generic', 9 / 16]] as const) {
  test(`photographs: ${kind}`, async ({ page }) => {
    const openCameras = await watchCameras(page);
    await openCamera(page, kind);
    await shutter(page).click();
    await expect(result(page)).toHaveText('foto');

    const photo = page.getByAltText('Foto tomada');
    expect(await photo.getAttribute('src')).toMatch(/^data:image\/jpeg;base64,/);
    const size = await photo.evaluate((image: HTMLImageElement) => image.naturalWidth / image.naturalHeight);
    expect(size).toBeCloseTo(ratio, 2);
    expect(await openCameras()).toBe(0);
  });
}

test('leaves the camera without a photo', async ({ page }) => {
  const openCameras = await watchCameras(page);
  await openCamera(page, 'documento');
  await expect(shutter(page)).toBeVisible();
  await expect.poll(openCameras).toBe(1);
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(result(page)).toHaveText('nada');
  expect(await openCameras()).toBe(0);
});
