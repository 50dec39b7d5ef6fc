/*
 * Takes the photos and the signature of an activation with a filmed camera and checks what follows
 * when the reader refuses them. Refusals are queued in the world and used up by the next
 * validations; once none is left, the photos are accepted. The configured number of tries decides
 * whether a refusal means another photo, the next side, typing by hand or the end of the journey.
 * The posted types and sides then confirm the path taken.
 */
import type { Page } from '@playwright/test';
import { refuse } from '../backend/answers';
import { judgement } from '../backend/areas/documents';
import type { World } from '../backend/world';
import { filmCamera } from './codes-film';
import { expect, test } from './fixtures';
import { arrangeFlow, openStep, startActivation } from './pages/journey';

test.use(filmCamera());

/**
 * Identity document, face, handset and signature all go through this one call, so a queued refusal
 * meets whichever comes first.
 */
const validation = 'POST /activations/ocr/validations/document';
const nextStep = 'activations_detail';

const takePhoto = (page: Page) => openStep(page).getByRole('button', { name: 'Tomar foto' });
const shutter = (page: Page) => page.locator('#btn-camare-preview');

/** What was posted, without the pictures. */
const posted = (world: World) =>
  world.calls(validation).map(({ body }) => `${body.resources[0].type} ${body.resources[0].sub_type}`);

/**
 * Stands for the next validations, one unless told otherwise; it must be queued before the shutter
 * is pressed.
 */
const refuseNext = (world: World, reason: string, times = 1) =>
  world.next(validation, { ...judgement('ERROR', reason), times });

function allow(world: World, path: string, retries: number, manualEntry = false): void {
  const { form_objects, formatting } = world.document(`/activations/${path}/configuration`);
  // The rules lie both under the form's objects and in the formatting. The new list holds the same
  // objects, so writing to them changes the configuration itself.
  const rules = [...form_objects.flatMap((one: { characteristics: object[] }) => one.characteristics), ...formatting];
  for (const rule of rules) {
    // By prefix, so that every such limit in the document gets the same number.
    if (rule.key.startsWith('ocr_retries')) rule.value = String(retries);
    // Values are strings: true becomes "true", while false becomes an empty string and not
    // "false".
    if (rule.key === 'retry_manual_entry') rule.value = String(manualEntry || '');
  }
}

test.describe('the identity document', () => {
  test.beforeEach(({ world }) => arrangeFlow(world, ['ocr_document_scan', 'confirmation']));

  test('is photographed from both sides, again after a refusal', async ({ page, world, signIn }) => {
    refuseNext(world, 'La foto salió borrosa');
    await signIn();
    await startActivation(page);
    await takePhoto(page).click();
    await shutter(page).click();
    await expect(page.getByText('La foto salió borrosa')).toBeVisible();
    await expect(page.getByText('Frente del documento')).toBeVisible();
    await shutter(page).click();
    await expect(page.getByText('Reverso del documento')).toBeVisible();
    await shutter(page).click();
    await expect(openStep(page)).toHaveAttribute('id', nextStep);

    // The refused front is sent again before the back is asked for, which makes three calls.
    expect(posted(world)).toEqual(['national_id front_image', 'national_id front_image', 'national_id back_image']);
    // All three calls must share one request id of at least eight characters; a new id after the
    // refusal would make the set larger.
    const ids = new Set(world.calls(validation).map(({ body }) => body.request_id));
    expect([...ids]).toEqual([expect.stringMatching(/.{8}/)]);
  });

  test('ends the journey when every photo is refused', async ({ page, world, signIn }) => {
    allow(world, 'ocr-document-scan', 2);
    // Two tries and two refusals: the first asks for the front again, the second uses up the
    // limit.
    refuseNext(world, 'La foto salió borrosa', 2);
    await signIn();
    await startActivation(page);
    await takePhoto(page).click();
    await shutter(page).click();
    await expect(page.getByText('La foto salió borrosa')).toBeVisible();
    await shutter(page).click();
    await expect(page.getByText('No pudimos leer el documento')).toBeVisible();
    await page.getByText('VOLVER A INICIO').click();
    await expect(page.locator('ion-modal')).toHaveCount(0);
    await expect(page.getByText('Activar una línea')).toBeVisible();
  });

  test('may be typed when its photos are refused', async ({ page, world, signIn }) => {
    // With one try for each side and typing allowed, the refused front leads on to the back, and
    // the refused back to the next step.
    allow(world, 'ocr-document-scan', 1, true);
    refuseNext(world, 'La foto salió borrosa', 2);
    await signIn();
    await startActivation(page);
    await takePhoto(page).click();
    await shutter(page).click();
    await expect(page.getByText('Reverso del documento')).toBeVisible();
    await shutter(page).click();
    await expect(page.getByText('No pudimos leer el reverso del documento.')).toBeVisible();
    await expect(openStep(page)).toHaveAttribute('id', nextStep);
  });

  test('can be photographed again after the camera was left and after a failed call', async ({
    page,
    world,
    signIn,
  }) => {
    // A failed call and not a judgement on the photo, so the step must stay usable.
    world.next(validation, refuse(500, { message: 'El lector no responde' }));
    await signIn();
    await startActivation(page);
    await takePhoto(page).click();
    await expect(page.getByText('Frente del documento')).toBeVisible();
    // Leaves the camera before anything is sent, so the failure is still waiting for the photo
    // taken next.
    await page.keyboard.press('Escape');
    await takePhoto(page).click();
    await shutter(page).click();
    await expect(page.getByText('El lector no responde')).toBeVisible();
    await expect(takePhoto(page)).toBeEnabled();
    // A cover left lying would block the button, even though it is enabled.
    await expect(page.locator('ion-loading')).toHaveCount(0);
  });
});

test("the customer's face: every photo refused ends the journey", async ({ page, world, signIn }) => {
  arrangeFlow(world, ['activations_ocr_profile_picture', 'confirmation']);
  allow(world, 'ocr-profile-pic', 1);
  // A single refusal, which the first journey uses up; the second finds the reader willing.
  refuseNext(world, 'No se ve la cara');
  await signIn();
  await startActivation(page);
  await takePhoto(page).click();
  await shutter(page).click();
  await expect(page.getByText('No pudimos reconocer al cliente')).toBeVisible();
  await page.getByText('VOLVER A INICIO').click();
  await expect(page.locator('ion-modal')).toHaveCount(0);

  await startActivation(page);
  await takePhoto(page).click();
  await shutter(page).click();
  await expect(openStep(page)).toHaveAttribute('id', nextStep);
  // One photo from each journey: the refusal ended the first without a further try.
  expect(posted(world)).toEqual(['profile_image front_image', 'profile_image front_image']);
});

test('a handset whose front is given up is photographed from behind', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['ocr_device_scan', 'confirmation']);
  allow(world, 'ocr-device-scan', 1);
  // The front's only try is refused, so the back is asked for and accepted, and the journey goes
  // on without a front.
  refuseNext(world, 'No se ve el equipo');
  await signIn();
  await startActivation(page);
  await takePhoto(page).click();
  await shutter(page).click();
  await expect(page.getByText('Dale vuelta al equipo')).toBeVisible();
  await shutter(page).click();
  await expect(openStep(page)).toHaveAttribute('id', nextStep);
  expect(posted(world)).toEqual(['device front_image', 'device back_image']);
});

test('the customer signs', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['dinamic_signature', 'confirmation']);
  refuseNext(world, 'La firma no es legible');
  await signIn();
  await startActivation(page);
  const help = page.getByText('Firma aquí con el dedo');
  const end = page.getByRole('button', { name: 'Terminar' });
  // The number of points sets both the length and the steps: 2 points move 18 pixels across, 20
  // move 180. The canvas is measured each time, since turning the screen moves it.
  const draw = async (points: number) => {
    const { x, y } = (await page.locator('canvas').boundingBox())!;
    await page.mouse.move(x + 20, y + 40);
    await page.mouse.down();
    await page.mouse.move(x + 20 + points * 9, y + 90, { steps: points });
    await page.mouse.up();
  };

  await expect(help).toBeVisible();
  await draw(2);
  await expect(help).toBeHidden();
  // Two points hide the help but are too little for a signature.
  await expect(end).toBeDisabled();
  await draw(20);
  await expect(end).toBeEnabled();
  await page.getByRole('button', { name: 'Borrar' }).click();
  await expect(end).toBeDisabled();
  await expect(help).toBeVisible();

  await draw(20);
  await expect(end).toBeEnabled();
  // Turning the phone clears the drawing, so the help returns and the customer has to sign again.
  await page.setViewportSize({ width: 844, height: 390 });
  await expect(end).toBeDisabled();
  await expect(help).toBeVisible();

  await draw(20);
  await end.click();
  await expect(page.getByText('La firma no es legible')).toBeVisible();
  // Unlike a refused photo, a refused signature is reported and the journey still goes on.
  await expect(openStep(page)).toHaveAttribute('id', nextStep);
  const [resource] = world.calls(validation)[0].body.resources;
  expect(resource).toMatchObject({ type: 'signature', image_type: 'png' });
  // The picture travels as a data URL, with its type in front of the content.
  expect(resource.image).toMatch(/^data:image\/png;base64,/);
});
