/*
 * Tests the document fields on a page of their own, with photos that go to the document reader and
 * files that are picked from disk. Before each test the browser's camera is replaced by a canvas
 * stream, whose picture is plain or full of noise depending on a flag on the window. The tests
 * compare what a field reports with the requests the backend got, so that a cancelled or doubled
 * action shows up too.
 */
import type { FileChooser } from '@playwright/test';
import { data, refuse } from '../backend/answers';
import type { World } from '../backend/world';
import { expect, test } from './fixtures';
import { DocumentFields } from './pages/document-fields';

test.use({ production: false });

const ocr = 'POST /activations/ocr/validations/document';

/** Base64 characters of the picture that the backend got. */
const sizeOf = (world: World, index: number): number =>
  world.calls(ocr)[index].body.resources[0].image.split(',')[1].length;

test.beforeEach(async ({ page, signIn }) => {
  // Runs in the page ahead of its own scripts on every load, so it has to be registered before the
  // goto below.
  await page.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = async () => {
      const canvas = document.createElement('canvas');
      [canvas.width, canvas.height] = [900, 1600];
      const context = canvas.getContext('2d')!;
      const picture = context.createImageData(canvas.width, canvas.height);
      // All detail, which makes the photo as large as it gets.
      const detailed = (window as { detailedCamera?: boolean }).detailedCamera;
      const pixels = new Uint32Array(picture.data.buffer);
      // Without the flag the loop ends at once and the picture stays blank, which compresses to
      // very little.
      for (let index = 0, noise = 1; detailed && index < pixels.length; index++) {
        // Gives the same noise in every run, beginning with 48271. The product stays far below the
        // limit of exact integers, so no digits are lost.
        noise = (noise * 48271) % 0x7fffffff;
        // Sets the highest byte, which is the alpha of the pixel in little-endian memory, so the
        // noise is fully opaque.
        pixels[index] = noise | 0xff000000;
      }
      // A canvas stream gives a new frame only when something is drawn, so the same picture is put
      // there again and again.
      setInterval(() => context.putImageData(picture, 0, 0), 500);
      return canvas.captureStream(2);
    };
  });
  await signIn();
  await page.goto('/kit/documents');
});

test('a photo is accepted, taken away and taken again', async ({ page, world }) => {
  const fields = new DocumentFields(page);
  await page.evaluate(() => Object.assign(window, { detailedCamera: true }));
  await fields.photograph();
  // A slow machine takes its time to compress.
  await expect(fields.accepted).toBeVisible({ timeout: 30_000 });
  await expect(fields.reported('Foto')).toHaveText('true');
  // The field ignores taps until the overlay has faded.
  await expect(page.locator('ion-loading')).toHaveCount(0);

  await page.getByRole('button', { name: 'Quitar Cédula aceptada' }).click();
  await expect(fields.reported('Foto')).toHaveText('');
  await page.evaluate(() => Object.assign(window, { detailedCamera: false }));
  await fields.photograph();
  await expect(fields.accepted).toBeVisible();

  const [first, second] = world.calls(ocr).map(({ body }) => body);
  expect(first).toMatchObject({
    validation_type: 'national_id_validation',
    channel: 'kal_vora_morvi',
    resources: [{ type: 'national_id', sub_type: 'front_image', image_type: 'jpg' }],
  });
  expect(first.request_id).toBeTruthy();
  // The second try belongs to the same request, although the first photo was taken away.
  expect(second.request_id).toBe(first.request_id);
  // 0.6 MB as base64 text, while a small photo goes as it is.
  expect(sizeOf(world, 0)).toBeLessThan((0.6 * 1024 * 1024 * 4) / 3 + 4);
  expect(sizeOf(world, 0)).toBeGreaterThan(200_000);
  expect(sizeOf(world, 1)).toBeLessThan(200_000);
});

test('a photo that is refused or lost leaves the field empty', async ({ page, world }) => {
  const fields = new DocumentFields(page);
  // The request itself succeeds and only the status inside says ERROR, so the field has to read
  // the body as well.
  world.next(ocr, data([{ status: { name: 'ERROR', description: 'Foto borrosa' } }]));
  await fields.photograph();
  // Waits for the request first; before it, the missing overlay below could simply mean that
  // nothing had begun.
  await expect.poll(() => world.calls(ocr).length).toBe(1);
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await expect(fields.empty).toBeVisible();

  world.next(ocr, refuse(500, { message: 'El lector de documentos no responde' }));
  await fields.photograph();
  await expect(page.locator('ion-toast')).toHaveCount(1);
  await expect(page.getByText('El lector de documentos no responde')).toBeVisible();
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await expect(fields.empty).toBeEnabled();
  await expect(fields.reported('Foto')).toHaveText('');
});

test('leaving the camera posts nothing', async ({ page, world }) => {
  const fields = new DocumentFields(page);
  await fields.empty.click();
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(fields.empty).toBeVisible();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // Checked after the camera has closed, when a photo would already have been on its way.
  expect(world.calls(ocr)).toEqual([]);
});

test('a camera that was taken away gives no black photo', async ({ page, world }) => {
  const fields = new DocumentFields(page);
  await fields.empty.click();
  const video = page.locator('video');
  await expect(page.getByText('Cargando cámara...')).toBeHidden();
  // The width is 0 until the first frame arrives. Only then is the track stopped, so this is a
  // camera lost during use and not one that never began.
  await expect.poll(() => video.evaluate((element: HTMLVideoElement) => element.videoWidth)).toBeGreaterThan(0);
  await video.evaluate((element: HTMLVideoElement) => (element.srcObject as MediaStream).getTracks()[0].stop());
  await page.getByRole('button', { name: 'Tomar foto' }).click();
  // The button comes back and the camera view stays open, so the retailer can try again or cancel.
  await expect(page.getByRole('button', { name: 'Tomar foto' })).toBeEnabled();
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  expect(world.calls(ocr)).toEqual([]);
});

test('files come in one by one and keep the order of their places', async ({ page, world }) => {
  const fields = new DocumentFields(page);
  // The name has two dots, and only the part after the last one counts as the type.
  await fields.pick('Comprobante de domicilio', 'recibo.luz.pdf');
  await expect(fields.reported('Archivo')).toHaveText('true');
  const [upload] = world.calls('POST /files');
  expect(upload.body.resources).toEqual([
    { name: 'address', type: 'pdf', data: `data:application/pdf;base64,${btoa('recibo.luz.pdf')}` },
  ]);

  await fields.pick('Otro documento', 'uno.pdf');
  await fields.pick('Otro documento #2', 'dos.jpg');
  await expect(page.getByRole('button', { name: 'Otro documento #3' })).toBeVisible();
  await page.getByRole('button', { name: 'Quitar Otro documento #1' }).click();
  // The second file keeps its number when the first is removed, so the first place is free again.
  await expect(fields.reported('Lista')).toHaveText('extra2.jpg');
  await fields.pick('Otro documento #1', 'tres');
  // The new file goes before the older one because its place comes first. A name without a dot
  // serves whole as the ending, so tres becomes extra.tres.
  await expect(fields.reported('Lista')).toHaveText('extra.tres extra2.jpg');
  // The screen uploads these later.
  expect(world.calls('POST /files')).toHaveLength(1);
});

test('a double tap uploads one file and leaves no overlay', async ({ page, world }) => {
  const choosers: FileChooser[] = [];
  page.on('filechooser', (chooser) => choosers.push(chooser));
  await page.getByRole('button', { name: 'Comprobante de domicilio' }).dblclick();
  // Both taps must have opened a chooser before either gets its file, or there would be no second
  // one to test.
  await expect.poll(() => choosers.length).toBe(2);
  const upload = world.next('POST /files', { hold: true, times: 2 });
  const file = { name: 'recibo.pdf', mimeType: 'application/pdf', buffer: Buffer.from('recibo') };
  await choosers[0].setFiles(file);
  // The first upload is now under way and held, so the second file arrives in the middle of it.
  await upload.arrived;
  await choosers[1].setFiles(file);
  // Long enough for a second upload to begin.
  await page.waitForTimeout(500);
  upload.release();
  await expect(new DocumentFields(page).reported('Archivo')).toHaveText('true');
  await expect(page.locator('ion-loading')).toHaveCount(0);
  expect(world.calls('POST /files')).toHaveLength(1);
});
