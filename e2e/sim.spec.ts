/*
 * Enters a SIM number in three ways, by typing, scanning and photographing, and checks how the app
 * completes, formats and validates it. `arrangeFlow` cuts the activation down to the SIM step and
 * the confirmation, so the SIM field is the first thing the journey shows. What the field holds is
 * compared with its display in groups of four, while the request and the detail carry the full
 * number. The photograph part runs once for each set of field settings, with a fresh configuration
 * every time.
 */
import { judgement } from '../backend/areas/documents';
import { filmCamera } from './codes-film';
import { expect, test } from './fixtures';
import { arrangeFlow, openStep, startActivation } from './pages/journey';

test.use(filmCamera());

test('a SIM card is typed, refused with its reason, and replaced by another', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['resource_eligibility', 'confirmation']);
  await signIn();
  await startActivation(page);
  const code = page.locator('#resource_code input');
  const go = page.locator('#btn-submitResourceElegibility');
  await expect(page.getByText('¿Qué SIM le entregas?')).toBeVisible();

  await code.pressSequentially('12345678900000');
  // The button wakes while the field still has the focus.
  await expect(go).toBeEnabled();
  await go.click();
  await expect(page.getByText('Esta SIM está bloqueada')).toBeVisible();

  await code.fill('12345678901234');
  await go.click();
  await expect(openStep(page)).toHaveAttribute('id', 'activations_detail');
  // The first call is the refused SIM and is skipped; the second has to carry the replacement,
  // completed from 14 to 19 digits.
  const [, sent] = world.calls('POST /activation/resources/validate');
  expect(sent.body[0].parameters).toEqual([
    { name: 'icc', value: '8950512345678901234' },
    { name: 'journey', value: 'activation' },
  ]);
});

test('a SIM card is scanned or photographed', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['resource_eligibility', 'confirmation']);
  await signIn();
  await startActivation(page);
  const code = page.locator('#resource_code input');
  // The second click of the pair must not disturb the scan that the first one began.
  await page.getByText('Escanear la SIM').dblclick();
  await expect(code).toHaveValue('0200 0012 3456 78');
  await page.locator('#btn-submitResourceElegibility').click();
  // The scanned 02000012345678 appears here with 89505 in front, as a typed number does.
  await expect(openStep(page).getByText('8950502000012345678')).toBeVisible();

  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  // One step back leaves the confirmation, the next one the SIM step, so the flow is closed before
  // its settings change.
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  // The setting is the text 'true', not a boolean. From here on the same button leads to a
  // photograph that is sent to be read.
  world.document('/activations/resources-validation/configuration').dataObjects[0].value = 'true';
  const { attributes } = world.document('/activation/resources/configuration')[0];
  const line = attributes.find(({ name }: { name: string }) => name === 'resource_pin_code');
  const read = { icc_id: '8950512345678901234', msisdn: '50588451209' };
  const readings = Object.entries(read).map(([key, value]) => ({ key, value }));
  // The line is read as 50588451209, 11 digits. Where the mask or the maximum leaves no room for
  // that, 505 is dropped: a maximum of 9 gives 88451209, and a mask of eight places 8845-1209. A
  // field that demands 11 digits keeps them all.
  const fields = [
    [{ mask: '9999-9999', maxlength2: '8' }, '8845-1209'],
    [{ mask: '9999-9999' }, '8845-1209'],
    [{ maxlength2: '9' }, '88451209'],
    [{ minlength2: '11', maxlength2: '11' }, '50588451209'],
  ] as const;
  for (const [settings, shown] of fields) {
    const characteristics = Object.entries(settings).map(([key, value]) => ({ key, value }));
    // The characteristics are replaced as a whole, so no mask or length of the previous round
    // lives on.
    Object.assign(line, { show: true, characteristics });
    // Without a newer generation the reload would go on with the configuration that the app has
    // kept.
    world.raiseGeneration();
    await page.reload();
    await startActivation(page);
    world.next('POST /activations/ocr/validations/document', judgement('success', '', readings));
    await page.getByText('Escanear la SIM').click();
    await page.locator('#btn-camare-preview').dblclick();
    await expect(code).toHaveValue('1234 5678 9012 34');
    await expect(page.getByRole('textbox', { name: 'Número de la línea' })).toHaveValue(shown);
    await expect(page.locator('#btn-submitResourceElegibility').getByRole('button')).toBeEnabled();
  }
  // One reading for each round, although the shutter was pressed twice each time.
  expect(world.calls('POST /activations/ocr/validations/document')).toHaveLength(fields.length);
});
