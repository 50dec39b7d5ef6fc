/*
 * Takes devices through the support flow, from the contact data over scan, details and fault to a
 * summary, and then corrects, goes back or confirms from there. The steps are modals stacked on
 * one another, so going back uncovers the one below. beforeEach shortens the flow and opens it,
 * and leaveDevice relies on that first step being open. What the summary shows is checked on the
 * page, what is ordered in the bodies the test backend has recorded.
 */
import type { Page } from '@playwright/test';
import { data, refuse } from '../backend/answers';
import type { World } from '../backend/world';
import { expect, test } from './fixtures';
import { isOpen, submit } from './pages/identity';
import { identify, openStep, startActivation } from './pages/journey';

/**
 * Bodies come in the order of the calls, and refused orders are among them, which is what lets a
 * retry be compared with its first attempt.
 */
const posted = (world: World) => world.calls('POST /create/service/order').map(({ body }) => body);
const confirm = (page: Page) => openStep(page).getByRole('button', { name: 'CONFIRMAR REPARACIÓN' });
/**
 * The exact heading keeps a section from being picked because its title merely contains the wanted
 * word.
 */
const section = (page: Page, title: string) =>
  openStep(page)
    .locator('section')
    .filter({ has: page.getByRole('heading', { name: title, exact: true }) });

async function choose(page: Page, label: string, option: string): Promise<void> {
  await openStep(page).getByRole('combobox', { name: label }).click();
  // The same words may stand elsewhere on the page, for instance as the value already chosen, so
  // the last match in document order is taken. This holds as long as the opened options come after
  // the step in the document.
  await page.getByText(option, { exact: true }).last().click();
}

/** From the menu to the summary. */
async function leaveDevice(page: Page, imei: string, comment?: string): Promise<void> {
  await openStep(page).getByRole('textbox', { name: 'Teléfono de contacto' }).fill('88451207');
  await identify(page, '0011503900012K');
  await isOpen(page, 'activations_imei_scan');
  await openStep(page).getByRole('textbox', { name: 'IMEI' }).fill(imei);
  await submit(page).click();
  // The rest of the device is known.
  await isOpen(page, 'imei_detail');
  await submit(page).click();
  await choose(page, 'Tipo de falla', 'No carga');
  // Without exact, the text would match as a case-insensitive part of other texts, and two letters
  // are found in many.
  await openStep(page).getByText('Si', { exact: true }).click();
  for (const accessory of ['Cargador', 'Caja']) await openStep(page).getByText(accessory).click();
  // With no comment given the field is left untouched, so whatever it holds from before would
  // reach the summary and be noticed there.
  if (comment) await openStep(page).getByRole('textbox', { name: 'Comentario' }).fill(comment);
  await submit(page).click();
  await expect(confirm(page)).toBeVisible();
}

test.beforeEach(async ({ page, world, signIn }) => {
  // Done before signIn, so the app cannot have loaded the longer flow yet. filter makes a new
  // array, which therefore has to be put back into the document.
  const { all_flows } = world.document('/activations/main-menu/configuration').dataObjects;
  // The photo of a device has its own test.
  all_flows.technical_support_device = all_flows.technical_support_device.filter(
    ({ component_name }: { component_name: string }) => component_name !== 'ocr_device_scan',
  );
  await signIn();
  await startActivation(page, 'Soporte técnico');
});

test('a device goes into repair with what was corrected, and the next one with nothing of it', async ({
  page,
  world,
}) => {
  await leaveDevice(page, '356938035643809', 'Se cayó al agua');
  await expect(section(page, 'Equipo')).toContainText('Samsung');
  await expect(section(page, 'Falla')).toContainText('No carga');
  await expect(section(page, 'Falla')).toContainText('Cargador / Caja');
  await section(page, 'Equipo').getByText('Editar').click();
  await choose(page, 'Marca', 'Honor');
  await submit(page).click();
  await expect(section(page, 'Equipo')).toContainText('Honor');
  await section(page, 'Falla').getByText('Editar').click();
  // Clearing is a correction too: an empty comment has to replace the earlier one instead of being
  // taken for no change.
  await openStep(page).getByRole('textbox', { name: 'Comentario' }).fill('');
  await submit(page).click();
  await expect(section(page, 'Falla')).not.toContainText('Se cayó al agua');

  await section(page, 'Cliente').getByText('Editar').click();
  await openStep(page).getByRole('textbox', { name: 'Teléfono de contacto' }).fill('88451208');
  await submit(page).click();
  await expect(section(page, 'Cliente')).toContainText('8845-1208');
  // The step before the summary has learnt of it too.
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await isOpen(page, 'technical_support_device');
  await submit(page).click();
  await expect(section(page, 'Cliente')).toContainText('8845-1208');
  await expect(section(page, 'Equipo')).toContainText('Honor');

  // Refuses the next order alone; the one after it is answered normally. It has to be queued
  // before the tap.
  world.next('POST /create/service/order', refuse(409, { message: 'El taller no recibe equipos hoy' }));
  await confirm(page).dblclick();
  await expect(page.getByText('El taller no recibe equipos hoy')).toBeVisible();
  await page.getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
  await confirm(page).click();
  await expect(page.getByText(/^ST-\d+/)).toBeVisible();
  await expect(page.getByText(/^L-\d+/)).toBeVisible();
  // Three clicks make two orders: the double click posts once and is refused, the retry posts once
  // and is accepted. A second post from the double click would end up in others.
  const [refused, accepted, ...others] = posted(world);
  expect(others).toEqual([]);
  // The retry repeats the whole body, its request_id included, so both attempts can be told to be
  // the same order.
  expect(accepted).toEqual(refused);
  expect(accepted.warranty[0].device).toMatchObject({ brand_id: '4', phone_accessories: ['Cargador', 'Caja'] });
  const names = accepted.warranty[0].resources[0].parameters.map(({ name }: { name: string }) => name);
  // Sorted because the order of the parameters does not matter; a third name or a missing one
  // fails.
  expect(names.sort()).toEqual(['msisdn', 'request_id']);
  await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('the way back out of a correction shows the step below, and an abandoned order ends there', async ({
  page,
  world,
}) => {
  await leaveDevice(page, '356938035643809', 'Se cayó al agua');
  await section(page, 'Equipo').getByText('Editar').click();
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await isOpen(page, 'activations_imei_scan');
  // The correction was opened from the summary, yet leaving it does not lead back there: the scan
  // and the customer's step beneath it are the two modals left.
  await expect(page.locator('ion-modal')).toHaveCount(2);
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await expect(openStep(page).getByRole('textbox', { name: 'Nombres' })).toHaveValue('María José');
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);

  await page.getByText('Soporte técnico').click();
  await leaveDevice(page, '861253088451207');
  await expect(section(page, 'Falla')).not.toContainText('Se cayó al agua');
  await confirm(page).click();
  await expect(page.getByText(/^ST-\d+/)).toBeVisible();
  // Searching the serialized bodies finds the old comment or IMEI in whatever field it might have
  // survived.
  expect(JSON.stringify(posted(world))).not.toMatch(/Se cayó al agua|356938035643809/);
});

test('what was typed of a device waits for the retailer who goes back two steps', async ({ page, world }) => {
  const back = () => openStep(page).getByRole('button', { name: 'Volver' }).click();
  // A locator looks up its element at each use, so it can be made before the details step is open
  // and still serves after that step has been closed and opened again.
  const model = openStep(page).getByRole('textbox', { name: 'Modelo' });
  await leaveDevice(page, '356938035643809', 'Se cayó al agua');
  await back();
  await isOpen(page, 'technical_support_device');
  await back();
  await isOpen(page, 'imei_detail');
  await choose(page, 'Marca', 'Nokia');
  await model.fill('3310');
  await back();
  await isOpen(page, 'activations_imei_scan');
  // The IMEI is submitted unchanged, so the details typed by hand, 3310 in place of the known
  // model, have to be kept.
  await submit(page).click();
  await isOpen(page, 'imei_detail');
  await expect(model).toHaveValue('3310');
  await submit(page).click();
  await isOpen(page, 'technical_support_device');
  await submit(page).click();
  await expect(section(page, 'Equipo')).toContainText('Nokia');
  await expect(section(page, 'Falla')).toContainText('Cargador / Caja');
  await expect(section(page, 'Falla')).toContainText('Se cayó al agua');

  for (const step of ['technical_support_device', 'imei_detail', 'activations_imei_scan']) {
    await back();
    await isOpen(page, step);
  }
  // Another IMEI means another device: the typed 3310 must give way to the model known for this
  // one.
  await openStep(page).getByRole('textbox', { name: 'IMEI' }).fill('861253088451217');
  await submit(page).click();
  await isOpen(page, 'imei_detail');
  await expect(model).toHaveValue('Galaxy A05');
  // An answer without lists gives the fault step nothing to offer. After the retry the fault
  // chosen earlier has to be selected again, so the failed load must not wipe it.
  world.next('GET /activations/device/warranty-lists', data({}));
  await submit(page).click();
  await openStep(page).getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
  await expect(openStep(page).getByRole('combobox', { name: 'Tipo de falla' })).toContainText('No carga');
});
