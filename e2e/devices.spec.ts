/*
 * Goes through the device step of a line activation: choosing a phone from the offer, having its
 * IMEI checked against lists, and getting its details from the backend. Each test first arranges
 * the flow and widens the configuration rules in the fake backend, and only then signs in and
 * starts, so the app loads the changed documents. A single answer is prepared with world.next
 * before the tap that asks for it. The first test also reads the accepted order, because the
 * screens alone do not show what was sent.
 */
import type { Page } from '@playwright/test';
import { data, refuse } from '../backend/answers';
import { ordersOf } from '../backend/areas/activations';
import type { World } from '../backend/world';
import { expect, test } from './fixtures';
import { isOpen, submit } from './pages/identity';
import { arrangeFlow, openStep, startActivation } from './pages/journey';

const imei = (page: Page) => openStep(page).getByRole('textbox', { name: 'IMEI' });

/** The document's rules count in the flow that is started here too. */
function inEveryFlow(world: World, ...names: string[]): void {
  // Edits the stored document itself, so it has to run before the app loads it. The model field is
  // opened up in every call, while objects that are not named keep the flows they had.
  for (const object of world.document('/activations/imei-detail/configuration').form_objects) {
    if (['model', ...names].includes(object.name)) object.apply_to_flows = [];
  }
}

test('the phone that was found and tapped is ordered, also with its IMEI', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['activations_devices_offer', 'imei_detail', 'confirmation']);
  inEveryFlow(world, 'validate_white_black_list', 'brand_name');
  await signIn();
  world.next('GET /device-offer', refuse(500, { message: 'El catálogo no está' }));
  await startActivation(page);
  const error = page.getByText('El catálogo no está');
  await expect(error).toBeVisible();
  await page.waitForTimeout(1000);
  await openStep(page).getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
  // Only a second and a half is allowed, so the message has to go soon after the retry.
  await expect(error).toHaveCount(0, { timeout: 1500 });
  const rows = openStep(page).locator('kv-row');
  await expect(rows).toHaveCount(6);
  const search = openStep(page).getByRole('searchbox');
  // Capitals and accents in the search still find their rows, two of the six; clearing the field
  // brings all six back.
  await search.fill('BATERÍA');
  await expect(rows).toHaveCount(2);
  await search.fill('');
  await expect(rows).toHaveCount(6);
  await search.fill('moto');
  await rows.filter({ hasText: 'Motorola Moto G24' }).click();
  await imei(page).fill('861253088451207');
  await imei(page).blur();
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await isOpen(page, 'activations_devices_offer');
  await search.fill('');
  await rows.filter({ hasText: 'Nokia 105' }).click();
  await isOpen(page, 'imei_detail');
  // The IMEI belongs to the phone it was typed for: the Nokia starts empty, and going back to the
  // Motorola brings its number back.
  await expect(imei(page)).toHaveValue('');
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await isOpen(page, 'activations_devices_offer');
  await rows.filter({ hasText: 'Motorola Moto G24' }).click();
  // The field groups the digits by 2, 6, 6 and 1, so 861253088451207 reads 86 125308 845120 7.
  await expect(imei(page)).toHaveValue('86 125308 845120 7');

  await imei(page).fill('356938035643809');
  await openStep(page).getByRole('textbox', { name: 'Marca' }).fill('Motorola');
  await openStep(page).getByRole('textbox', { name: 'Modelo' }).fill('Moto G24');
  await openStep(page).getByRole('textbox', { name: 'Modelo' }).blur();
  await submit(page).click();
  await openStep(page).getByText('El cliente confirma').click();
  await openStep(page).getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' }).click();
  await expect(page.getByText('¡Línea activada!')).toBeVisible();
  const [item] = ordersOf(world).accepted[0].order.activation;
  // The order must carry the phone tapped last, not the Nokia tapped in between. Its IMEI is the
  // one typed last, without the spaces that the field shows.
  expect(item.offer_device).toEqual({ id: 'EQ-G24', name: 'Motorola Moto G24' });
  expect(item.resources[0].parameters).toContainEqual({ name: 'imei', value: '356938035643809' });
});

test('a device on a list goes no further', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['imei_detail', 'confirmation']);
  inEveryFlow(world, 'validate_white_black_list');
  await signIn();
  await startActivation(page);
  await openStep(page).getByRole('textbox', { name: 'Modelo' }).fill('Moto G24');

  // The first check fails as a request and says nothing about the device, so the step stays open
  // and another IMEI can be tried in the same field.
  world.next('GET /check-imei-list', refuse(500, { message: 'No pudimos revisar las listas' }));
  await imei(page).fill('356938035643809');
  await submit(page).click();
  await expect(page.getByText('No pudimos revisar las listas')).toBeVisible();

  await imei(page).fill('356938035643888');
  await submit(page).click();
  await expect(page.getByText('Este equipo no se puede registrar aquí.')).toBeVisible();
  // A refused device also blocks the button, so the same number cannot be sent again.
  await expect(submit(page)).toBeDisabled();
  await page.locator('kv-toast').getByText('VOLVER A INICIO').click();
  await expect(page.locator('ion-modal')).toHaveCount(0);

  // Going home has closed the flow, so the next number needs a new activation with the model
  // filled in again.
  await startActivation(page);
  await openStep(page).getByRole('textbox', { name: 'Modelo' }).fill('Moto G24');
  await imei(page).fill('356938035643899');
  await submit(page).click();
  await expect(page.getByText('Este equipo está reportado como robado.')).toBeVisible();
  await expect(page.locator('#activations_detail')).toHaveCount(0);
  await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('what the backend knows of a device is filled in, and more is asked when it knows nothing', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['otp_request', 'imei_detail', 'confirmation']);
  inEveryFlow(world, 'validate_data_preload', 'search_list_technical_support', 'brand');
  const { form_objects } = world.document('/activations/imei-detail/configuration');
  const named = (name: string) => form_objects.find((object: { name: string }) => object.name === name);
  // Copied after inEveryFlow has run, so the new field inherits the model's open flow rule. A
  // clone is needed because renaming the object itself would lose the model field.
  const extra = structuredClone(named('model'));
  extra.name = 'colour';
  extra.label = 'Color';
  extra.characteristics = [
    { key: 'id', value: 'colour' },
    { key: 'name', value: 'colour' },
    { key: 'type', value: 'text' },
    { key: 'show_on_error', value: true },
  ];
  form_objects.push(extra);
  named('validate_data_preload').characteristics = [{ key: 'map_with_data_object', value: 'brand' }];
  await signIn();
  await startActivation(page);
  await openStep(page).getByRole('textbox').first().fill('88451207');
  await submit(page).click();
  // The IMEI found ends in 88451207, the number typed one step earlier.
  await expect(imei(page)).toHaveValue('35 693808 845120 7');
  // An empty list shows its own label, so any other text means that a brand was chosen.
  await expect(openStep(page).getByRole('combobox', { name: 'Marca' })).not.toHaveText('Marca');
  await expect(openStep(page).getByText('Color')).toHaveCount(0);

  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await isOpen(page, 'otp_request');
  // Another number, so the device has to be looked up anew. Both lookups are prepared to yield
  // nothing: one is refused, the other comes back empty.
  await openStep(page).getByRole('textbox').first().fill('88451208');
  world.next('GET /activations/device-info', refuse(500));
  world.next('GET /activations/device/warranty-lists', data({}));
  await submit(page).click();
  await openStep(page).getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
  await expect(openStep(page).getByText('Color').first()).toBeVisible();
  // Nothing of the device found for the first number may remain.
  await expect(imei(page)).toHaveValue('');
});
