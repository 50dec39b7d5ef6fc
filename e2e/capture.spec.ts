/*
 * Drives the /kit/capture page through photographs and code reading, first with the browser's own
 * camera, then with access denied, then with device plugins answered by FakeDevice. Each test
 * presses a button of that page and waits for the outcome in its status element: foto, nada or the
 * text that was read. Beyond the outcome, the tests check that the camera is released on each way
 * out they take. Camera counters, init scripts and fake devices must be in place before start
 * opens the page, since they have to be there when the app loads.
 */
import type { Page } from '@playwright/test';
import QRCode from 'qrcode';
import { filmCamera, qrText, simCode } from './codes-film';
import { FakeDevice } from './fake-device';
import { expect, test } from './fixtures';

test.use({
  production: false,
  ...filmCamera(),
});

/**
 * Holds the outcome of the last capture; nada means that the user left or nothing was found.
 */
const result = (page: Page) => page.getByRole('status');
const shutter = (page: Page) => page.getByRole('button', { name: 'Tomar foto' });

async function start(page: Page, button: string) {
  await page.goto('/kit/capture');
  await page.getByRole('button', { name: button }).click();
}

/** Gives a way to ask how many cameras are on. */
async function watchCameras(page: Page): Promise<() => Promise<number>> {
  // Init scripts run before the page's own on each navigation, so this has to be called before
  // start. The list of tracks lives in the page and begins empty again after a reload.
  await page.addInitScript(() => {
    const tracks: MediaStreamTrack[] = [];
    const devices = navigator.mediaDevices;
    // Bound to its object, because the browser refuses getUserMedia when it is called without it.
    const open = devices.getUserMedia.bind(devices);
    devices.getUserMedia = async (constraints) => {
      const stream = await open(constraints);
      tracks.push(...stream.getTracks());
      return stream;
    };
    // A track stays live until it is stopped, so this counts cameras that were opened and not yet
    // released.
    Object.assign(window, { openCameras: () => tracks.filter((track) => track.readyState === 'live').length });
  });
  return () => page.evaluate(() => (window as unknown as { openCameras: () => number }).openCameras());
}

test.describe('with the camera of a browser', () => {
  // Width divided by height of the finished photo.
  for (const [kind, ratio] of [
    ['documento', 1.586],
    ['selfie', 9 / 16],
    ['generic', 9 / 16],
  ] as const) {
    test(`photographs: ${kind}`, async ({ page }) => {
      const openCameras = await watchCameras(page);
      await start(page, `Foto: ${kind}`);
      await shutter(page).click();
      await expect(result(page)).toHaveText('foto');

      const photo = page.getByAltText('Foto tomada');
      await expect(photo).toHaveAttribute('src', /^data:image\/jpeg;base64,/);
      const shape = await photo.evaluate((image: HTMLImageElement) => image.naturalWidth / image.naturalHeight);
      // Two digits allow a difference below 0.005: for 9 / 16 = 0.5625 anything between 0.5575 and
      // 0.5675 passes, which leaves room for rounding to whole pixels.
      expect(shape).toBeCloseTo(ratio, 2);
      // Asked once, without polling: the camera must already be off when the photo is on show.
      expect(await openCameras()).toBe(0);
    });
  }

  test('leaves without a photo', async ({ page }) => {
    const openCameras = await watchCameras(page);
    await start(page, 'Foto: documento');
    // Without seeing the camera on first, the zero at the end would also pass if it had never been
    // opened.
    await expect.poll(openCameras).toBe(1);
    await expect(page.getByText('Cargando cámara...')).toBeHidden();
    await page.keyboard.press('Escape');
    await expect(result(page)).toHaveText('nada');
    expect(await openCameras()).toBe(0);
  });

  for (const [button, text] of [
    ['Código de barras', simCode],
    ['Dos códigos seguidos', `${simCode} ${simCode}`],
    ['Código QR', qrText],
  ]) {
    test(`reads: ${button}`, async ({ page }) => {
      const openCameras = await watchCameras(page);
      await start(page, button);
      // Reading needs a usable frame of the film to come by, which can take longer than the usual
      // timeout.
      await expect(result(page)).toHaveText(text, { timeout: 20_000 });
      // Polled, as the camera may go off shortly after the text appears.
      await expect.poll(openCameras).toBe(0);
    });
  }

  test('reads a QR code from a picture', async ({ page }) => {
    await page.goto('/kit/capture');
    const choose = (buffer: Buffer) =>
      page.getByLabel('Imagen con QR').setInputFiles({ name: 'invitacion.png', mimeType: 'image/png', buffer });
    await choose(await QRCode.toBuffer(qrText));
    await expect(result(page)).toHaveText(qrText);
    // A screenshot of the page is a valid picture without a QR code, so the text read before must
    // give way to nada.
    await choose(await page.screenshot());
    await expect(result(page)).toHaveText('nada');
  });
});

test.describe('without the permission', () => {
  test.beforeEach(({ page }) =>
    page.addInitScript(() => {
      // Rejects with the error that browsers give when the user denies the camera.
      navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException('Denied', 'NotAllowedError'));
    }),
  );

  for (const [button, wayOut] of [
    ['Foto: documento', 'Cancelar'],
    ['Foto: selfie', 'Cerrar'],
    ['Código de barras', 'Cancelar'],
    ['Código QR', 'Cerrar'],
  ]) {
    test(`can be left: ${button}`, async ({ page }) => {
      await start(page, button);
      await expect(page.getByText('No pudimos abrir la cámara.')).toBeVisible();
      await page.getByRole('button', { name: wayOut }).click();
      await expect(result(page)).toHaveText('nada');
    });
  }
});

test.describe('on a device', () => {
  const pageBehind = (page: Page) => page.locator('ion-app > ion-router-outlet');
  const transparent = (page: Page) => page.locator('body.scanner-active');

  test('lets the camera through, and takes another photo when one failed', async ({ page }) => {
    // A screenshot of the blank page is a cheap source of a real picture, needed below as the
    // answer of the plugin.
    await page.goto('about:blank');
    const picture = (await page.screenshot()).toString('base64');
    // Handed out one per capture: the first is empty and counts as a failed photo, the second can
    // be used.
    const photos = ['', picture];
    const device = await FakeDevice.in(page, {
      CameraPreview: { start: () => ({}), stop: () => ({}), capture: () => ({ value: photos.shift() }) },
    });
    await start(page, 'Foto: documento');
    await expect(transparent(page)).toBeAttached();
    await expect(pageBehind(page)).toBeHidden();
    await expect.poll(() => device.callsOf('CameraPreview')).toEqual(['start']);
    // The native preview lies behind the web page, so it has to be placed exactly where the page
    // leaves its gap. The box may have fractions, while the plugin is given whole numbers: 56.4
    // becomes 56.
    const frame = await page.locator('#space').boundingBox();
    expect(device.calls.find(({ name }) => name === 'CameraPreview.start')?.options).toMatchObject({
      parent: 'space',
      position: 'rear',
      toBack: true,
      x: 0,
      y: Math.round(frame!.y),
      width: Math.round(frame!.width),
      height: Math.round(frame!.height),
    });

    await shutter(page).click();
    // One photo left means that the failed capture has been answered, so the next click asks for
    // the good one.
    await expect.poll(() => photos.length).toBe(1);
    await shutter(page).click();
    await expect(result(page)).toHaveText('foto');
    await expect(transparent(page)).not.toBeAttached();
    // One start for two captures: the failed photo must not restart the camera, and stop comes
    // once, at the end.
    expect(device.callsOf('CameraPreview')).toEqual(['start', 'capture', 'capture', 'stop']);
  });

  test('leaves by the back key while the photo is taken', async ({ page }) => {
    // The capture never settles, which keeps the screen in its validating state for as long as the
    // test needs.
    await FakeDevice.in(page, {
      CameraPreview: { start: () => ({}), stop: () => ({}), capture: () => new Promise(() => undefined) },
    });
    await start(page, 'Foto: documento');
    await shutter(page).click();
    await expect(page.getByText('Validando documento')).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(result(page)).toHaveText('nada');
    // The notice has to go with the screen, because no answer will ever come to take it away.
    await expect(page.getByText('Validando documento')).toBeHidden();
  });

  test('stops a camera that starts after its screen was left', async ({ page }) => {
    // Filled when the plugin's start is called; calling it later decides when the camera reports
    // that it runs.
    let started!: (value: object) => void;
    const device = await FakeDevice.in(page, {
      CameraPreview: { start: () => new Promise((resolve) => (started = resolve)), stop: () => ({}) },
    });
    await start(page, 'Foto: generic');
    await expect.poll(() => device.callsOf('CameraPreview')).toEqual(['start']);
    await page.getByRole('button', { name: 'Cancelar' }).click();
    await expect(result(page)).toHaveText('nada');
    started({});
    // Two stops for one start: a stop sent while the camera was still starting is not enough, so
    // the late start has to be followed by another.
    await expect.poll(() => device.callsOf('CameraPreview')).toEqual(['start', 'stop', 'stop']);
  });

  for (const [button, formats] of [
    ['Código de barras', undefined],
    ['Código QR', ['QR_CODE']],
  ] as const) {
    test(`reads with the device's scanner: ${button}`, async ({ page }) => {
      const device = await FakeDevice.in(page, {
        BarcodeScanner: {
          requestPermissions: () => ({ camera: 'granted' }),
          startScan: () => ({}),
          stopScan: () => ({}),
        },
      });
      await start(page, button);
      await expect(transparent(page)).toBeAttached();
      await expect(pageBehind(page)).toBeHidden();
      await expect.poll(() => device.callsOf('BarcodeScanner')).toEqual(['requestPermissions', 'startScan']);
      // toEqual takes an undefined property for an absent one, so the barcode case passes whether
      // formats is left out or undefined.
      expect(device.calls.at(-1)?.options).toEqual({ formats });

      const scanned = { barcodes: [{ rawValue: simCode }] };
      await device.emit('BarcodeScanner', 'barcodesScanned', scanned);
      // The same code is reported twice, as a scanner can do before it has stopped. The second
      // report must neither change the result nor stop the scan again.
      await device.emit('BarcodeScanner', 'barcodesScanned', scanned);
      await expect(result(page)).toHaveText(simCode);
      await expect(transparent(page)).not.toBeAttached();
      // The first two calls, the permission and the start, were checked above.
      expect(device.callsOf('BarcodeScanner').slice(2)).toEqual(['stopScan']);
    });
  }
});
