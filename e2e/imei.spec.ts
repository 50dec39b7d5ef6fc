/*
 * Follows a device's IMEI from the activation step to the order that the backend accepts, whether
 * it is scanned, typed or picked from the customer's devices. `beforeEach` cuts the flow down to
 * the steps needed, the tests enter a number and submit, and `activate` confirms the summary and
 * returns what was ordered. The camera is replaced by a film of the first number below.
 */
import type { Page } from '@playwright/test';

import { ordersOf } from '../backend/areas/activations';
import type { World } from '../backend/world';
import { filmCamera } from './codes-film';
import { expect, test } from './fixtures';
import { isOpen, submit } from './pages/identity';
import { arrangeFlow, openStep, startActivation } from './pages/journey';

const [scanned, withCoupon, without] = ['356938035643809', '356938035643817', '356938035643825'];
test.use(filmCamera(scanned));

const imei = (page: Page) => openStep(page).getByRole('textbox', { name: 'IMEI' });
const scan = (page: Page) => openStep(page).getByText('Escanear el IMEI').click();

test.beforeEach(({ world }) => {
  arrangeFlow(world, ['activations_imei_scan', 'confirmation']);
  const document = world.document('/activations/imei-scan/configuration');
  document.form_objects.find(({ name }: { name: string }) => name === 'send_request_coupons_api').apply_to_flows = [];
});

/**
 * Expects the summary to be the next step, confirms it and returns the parameters of the newest
 * accepted order as "name=value".
 */
async function activate(page: Page, world: World): Promise<string[]> {
  await isOpen(page, 'activations_detail');
  await openStep(page).getByText('El cliente confirma').click();
  await openStep(page).getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' }).click();
  // The order is read after this message, when the backend has accepted it.
  await expect(page.getByText('¡Línea activada!')).toBeVisible();
  const [{ parameters }] = ordersOf(world).accepted.at(-1)!.order.activation[0].resources;
  return parameters.map(({ name, value }: { name: string; value: unknown }) => `${name}=${value}`);
}

test('a device is scanned, and a scan that is left changes nothing', async ({ page, world, signIn }) => {
  await signIn();
  await startActivation(page);
  await scan(page);
  // The field groups the digits 2-6-6-1 for reading; the order carries them without spaces.
  await expect(imei(page)).toHaveValue('35 693803 564380 9');
  // A camera that shows nothing any more.
  await page.evaluate(() => (navigator.mediaDevices.getUserMedia = () => new Promise(() => undefined)));
  // The camera now never answers, so this scan can end only by being cancelled, and the number
  // checked next must come from the first one.
  await scan(page);
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(imei(page)).toHaveValue('35 693803 564380 9');
  await submit(page).click();
  expect(await activate(page, world)).toContain(`imei=${scanned}`);
});

test("a device's coupon goes with it and with no other", async ({ page, world, signIn }) => {
  await signIn();
  await startActivation(page);
  await imei(page).fill('356938035643807');
  await submit(page).click();
  await expect(page.getByText('Descuento en esta compra: C$50.00')).toBeVisible();
  // Drawn down, the sheet decides nothing.
  await page
    .locator('#alert-sheet-coupons')
    .evaluate((sheet) => (sheet as unknown as { dismiss(): unknown }).dismiss());
  // Closing the sheet left the step open, so another number can be entered and the offer comes
  // again for it.
  await imei(page).fill(withCoupon);
  await submit(page).click();
  await page.getByRole('button', { name: 'Usar el cupón' }).click();
  await isOpen(page, 'activations_detail');
  await expect(openStep(page).getByText('CUPON-50')).toBeVisible();

  // Goes back with the coupon already accepted: replacing the device has to remove it from the
  // order too.
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await imei(page).fill(without);
  await submit(page).click();
  const parameters = await activate(page, world);
  expect(parameters).toContain(`imei=${without}`);
  expect(parameters.filter((one) => one.startsWith('coupon'))).toEqual([]);
});

test("the customer's own devices are offered", async ({ page, world, signIn }) => {
  // Replaces the flow set by `beforeEach`: the customer has to be identified first for their
  // devices to be offered.
  arrangeFlow(world, ['prevalidation_customer_identity', 'activations_imei_scan', 'confirmation']);
  const { form_objects: objects, dataObjects } = world.document('/activations/imei-scan/configuration');
  const field = objects.find(({ name }: { name: string }) => name === 'imei');
  Object.assign(field, { type: 'select' });
  // The type is set here as well as on the field itself, so that both say select.
  field.characteristics = [
    { key: 'id', value: 'imei' },
    { key: 'name', value: 'imei' },
    { key: 'type', value: 'select' },
    { key: 'map_select_with_dataObjects', value: 'true' },
  ];
  // A fixed choice, which has to remain beside the customer's devices.
  dataObjects.imei = [{ name: 'Otro equipo', value: 'imei_nuevo' }];
  objects.push({ name: 'send_request_imei_lists_api', show: true });
  await signIn();
  await startActivation(page);
  await openStep(page).getByRole('textbox', { name: 'Número de la línea' }).fill('88451209');
  await openStep(page).getByRole('textbox', { name: 'Número de cédula' }).fill('0011503900012K');
  await submit(page).click();
  await isOpen(page, 'activations_imei_scan');
  await openStep(page).getByText('IMEI', { exact: true }).last().click();
  await expect(page.getByText('Otro equipo')).toBeVisible();
  // The number offered ends in 88451209, the line entered in the first step.
  await page.getByText('356938088451209').click();
  await submit(page).click();
  expect(await activate(page, world)).toContain('imei=356938088451209');
});
