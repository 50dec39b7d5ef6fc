/*
 * Takes buttons, texts or conditions out of the activation documents and checks that the retailer
 * can still read what happened and get out. `part` finds the object to change, and the changes are
 * made before `signIn`, so the app loads the altered document. The last test gives a retry a
 * destination that the signed-in role does not have.
 */
import { data, refuse } from '../backend/answers';
import type { World } from '../backend/world';
import { expect, test } from './fixtures';
import { isOpen, submit } from './pages/identity';
import { arrangeFlow, openStep, startActivation } from './pages/journey';

/**
 * A form object of a document; `attributes` nests the same shape, as with the buttons inside an
 * alert.
 */
interface Part {
  name: string;
  label?: string;
  show: boolean;
  attributes: Part[];
}

/**
 * Returns the document's own object and not a copy, so assigning to it changes what the backend
 * answers. An unknown name gives undefined despite the declared type.
 */
const part = (world: World, document: string, name: string): Part =>
  world.document(`/activations/${document}/configuration`).form_objects.find((one: Part) => one.name === name);

test('a document that hides every button of an alert leaves a way out', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['activations_postpaid_offer', 'confirmation']);
  for (const one of part(world, 'postpaid-offer', 'show_fullscreen_error').attributes) {
    if (one.name.startsWith('button')) one.show = false;
  }
  // An empty list of offers is what raises the alert whose buttons were just hidden.
  world.next('GET /offer', data([]));
  await signIn();
  await startActivation(page);
  await expect(page.getByText('No encontramos planes para este cliente')).toBeVisible();
  await page.getByRole('button', { name: 'CONTINUAR' }).click();
  await isOpen(page, 'activations_postpaid_offer');
});

test('a coupon and a stolen device are told without their texts too', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['activations_imei_scan', 'imei_detail', 'confirmation']);
  // An empty list names no flow, yet the coupon and the stolen device must still be reported
  // below.
  Object.assign(part(world, 'imei-scan', 'send_request_coupons_api'), { apply_to_flows: [] });
  Object.assign(part(world, 'imei-detail', 'validate_white_black_list'), { apply_to_flows: [] });
  part(world, 'imei-scan', 'coupons_card').show = false;
  const alert = part(world, 'imei-detail', 'show_fullscreen_error');
  alert.show = false;
  // The buttons stay but lose their labels, so the app has to supply VOLVER A INICIO itself.
  for (const one of alert.attributes) if (one.name.startsWith('button')) one.label = '';
  await signIn();
  await startActivation(page);
  await openStep(page).getByRole('textbox', { name: 'IMEI' }).fill('356938035643817');
  await submit(page).click();
  await expect(page.getByText('Hay un cupón de C$50.00')).toBeVisible();
  await page.getByRole('button', { name: 'Ahora no' }).click();
  await isOpen(page, 'imei_detail');
  // The first IMEI brought the coupon; this one differs in its last two digits and is the one
  // reported as stolen.
  await openStep(page).getByRole('textbox', { name: 'IMEI' }).fill('356938035643899');
  await submit(page).click();
  await expect(page.getByRole('heading', { name: 'Este equipo está reportado como robado.' })).toBeVisible();
  await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('a retry that leads to the reports keeps the order of who has none', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['confirmation']);
  const { actions } = world.document('/activations/error/configuration');
  // Points the retry at the reports, which an assistant does not have, so following it would lose
  // the order.
  actions.find(({ name }: { name: string }) => name === 'retry').action_url = 'reports';
  world.next('POST /activation/order', refuse(409, { message: 'La SIM ya está en uso' }));
  await signIn('Asistente');
  await startActivation(page);
  await openStep(page).getByText('El cliente confirma').click();
  await openStep(page).getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' }).click();
  await expect(page.getByText('La SIM ya está en uso')).toBeVisible();
  await page.getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
  // The retry returns to the confirmation instead, with the journey still open.
  await isOpen(page, 'activations_detail');
});
