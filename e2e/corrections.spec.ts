/*
 * Checks what an order carries after the retailer has gone back and changed something: the
 * customer, the line, the coupon, the photos and papers. The tests walk a flow, shortened where
 * that helps, return with `backTo`, correct a value and read the bodies that were sent. An upload
 * is tied to its order by `request_id`, and `filedUnderOrder` turns that into a row of true and
 * false, one for each upload. Answers from `world.next` must be queued before the click that asks
 * for them.
 */
import type { Page } from '@playwright/test';

import { refuse, type Json } from '../backend/answers';
import { ordersOf } from '../backend/areas/activations';
import { judgement } from '../backend/areas/documents';
import type { World } from '../backend/world';
import { filmCamera } from './codes-film';
import { expect, test } from './fixtures';
import { isOpen, photographDocument, proveLine, sign, submit } from './pages/identity';
import { arrangeFlow, identify, openStep, startActivation } from './pages/journey';

// `launchOptions` belong to the worker and not to a single test, so Playwright accepts this at the
// top of a file but refuses it inside a describe group.
test.use(filmCamera());

const [customerA, customerB] = ['0011503900012K', '0012208990004B'];
const back = (page: Page) => openStep(page).getByRole('button', { name: 'Volver' }).click();
const field = (page: Page, name: string) => openStep(page).getByRole('textbox', { name });

/**
 * Takes the ids in the order in which they are met, the nearest step first, and presses Volver
 * once for each. Waiting for every step to open keeps the next press from hitting the one that is
 * just closing.
 */
async function backTo(page: Page, ...ids: string[]): Promise<void> {
  for (const id of ids) {
    await back(page);
    await isOpen(page, id);
  }
}

async function confirm(page: Page): Promise<void> {
  await isOpen(page, 'activations_detail');
  // `all()` does not wait for anything and returns what is there at that moment, so the step has
  // to be open before the boxes are collected. How many there are depends on the flow.
  for (const tick of await openStep(page).locator('ion-checkbox').all()) await tick.click();
  // A name given as a string matches a part of the label, so this also finds CONFIRMAR ACTIVACIÓN.
  await openStep(page).getByRole('button', { name: 'CONFIRMAR' }).click();
}

/**
 * Orders that were refused are in this list too, in the order in which they were sent.
 */
const sent = (world: World) => world.calls('POST /activation/order').map(({ body }) => body);
/**
 * Turns the list of pairs into an object: `{ name: 'pin', value: '88451209' }` becomes `pin:
 * '88451209'`. It reads the first resource of the first activation, and if a name comes twice the
 * later value wins.
 */
const parametersOf = (order: Json): Record<string, Json> =>
  Object.fromEntries(order.activation[0].resources[0].parameters.map(({ name, value }: Json) => [name, value]));

/** The line's own facts are checked before the form shows, and belong to every customer who is typed into it. */
test('a mistyped document number takes nothing of the line out of the order', async ({ page, world, signIn }) => {
  const form = world.document('/activations/customer-prevalidation/configuration').form_objects;
  const check = form.find(({ name }: { name: string }) => name === 'validate_prepaid_line');
  Object.assign(check, { show: true, apply_to_flows: [] });
  arrangeFlow(world, [
    'otp_request',
    'otp_validation',
    'prevalidation_customer_identity',
    'customer_identity',
    'confirmation',
  ]);
  await signIn();
  await startActivation(page);
  await proveLine(page, '88451209');
  // Differs from customer A in the last letter only. The step accepts it, so the mistake has to be
  // corrected by going back.
  await field(page, 'Número de cédula').fill('0011503900012L');
  await submit(page).click();
  await isOpen(page, 'activations_customer_identify');
  await backTo(page, 'prevalidation_customer_identity');
  await field(page, 'Número de cédula').fill(customerA);
  await submit(page).click();
  await isOpen(page, 'activations_customer_identify');
  // The number was given in the step before and is locked here.
  await expect(field(page, 'Número de cédula')).toBeDisabled();
  await identify(page, customerA);
  await confirm(page);
  await expect.poll(() => sent(world)).toHaveLength(1);
  const [order] = sent(world);
  expect(order.customer.identification).toBe(customerA);
  // The facts of the line were found before the mistyped number was corrected and must still be
  // there, whereas the document has to be the corrected one.
  expect(parametersOf(order)).toMatchObject({
    pin: '88451209',
    imsi: expect.anything(),
    customer_document_plan: customerA,
  });
});

test("an order that was booked before its answer failed is not the next customer's", async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['customer_identity', 'confirmation']);
  await signIn();
  await startActivation(page);
  await identify(page, customerA);
  // Booked, and yet the answer is a refusal.
  await page.route(
    '**/activation/order',
    async (route) => {
      // The request really reaches the backend, which books the order. Only the answer is
      // exchanged for a failure, once, so that the app believes nothing was booked.
      await route.fetch();
      const { status, body } = refuse(500, { message: 'Error interno' });
      // The answer made here replaces the backend's headers as well. Without this one a page from
      // another origin could not read the refusal.
      await route.fulfill({ status, json: body, headers: { 'access-control-allow-origin': '*' } });
    },
    { times: 1 },
  );
  await confirm(page);
  await page.getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
  await backTo(page, 'activations_customer_identify');
  await identify(page, customerB);
  await confirm(page);
  await expect(page.getByText('¡Línea activada!')).toBeVisible();
  // Both orders must stand, the one whose answer was lost and customer B's own. If B's were taken
  // for a repetition of the first, the list would end with customer A.
  expect(ordersOf(world).accepted.map(({ order }) => order.customer.identification)).toEqual([customerA, customerB]);
});

/** Whether each photo and paper, in the order in which they went, belongs to the order that was sent. */
async function filedUnderOrder(world: World): Promise<boolean[]> {
  // `confirm` returns as soon as the button is pressed, so the order has to be waited for. There
  // must be exactly one, as the comparison uses the first.
  await expect.poll(() => sent(world)).toHaveLength(1);
  const { request_id } = parametersOf(sent(world)[0]);
  // Without an id in the order, an upload that has none either would count as belonging to it.
  expect(request_id).toBeTruthy();
  // Photos of the document are listed first and other files after them, each kind in its own
  // order.
  const files = ['POST /activations/ocr/validations/document', 'POST /files'].flatMap((call) => world.calls(call));
  return files.map(({ body }) => body.request_id === request_id);
}

test('whoever corrects a misread number keeps the photos', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['ocr_document_scan', 'customer_identity', 'confirmation']);
  await signIn();
  const misread = customerA.replace('12K', '17K');
  const read = judgement('success', '', [{ key: 'identification', value: misread }]);
  // Front and back are judged in separate requests, so the misread number has to come twice.
  world.next('POST /activations/ocr/validations/document', { ...read, times: 2 });
  await startActivation(page);
  await photographDocument(page);
  await expect(field(page, 'Número de cédula')).toHaveValue('001-150390-0017K');
  await identify(page, customerA);
  await confirm(page);
  expect(await filedUnderOrder(world)).toEqual([true, true]);
});

test('another customer is photographed again', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['ocr_document_scan', 'customer_identity', 'confirmation']);
  await signIn();
  await startActivation(page);
  await photographDocument(page);
  await identify(page, customerA);
  await isOpen(page, 'activations_detail');
  await backTo(page, 'activations_customer_identify');
  // Customer A had already gone on to the summary when the number changes, and the photos no
  // longer count. In the test above the number was corrected before the step was first submitted,
  // and they were kept.
  await identify(page, customerB);
  await expect(page.getByText('Es otro cliente: toma otra vez')).toBeVisible();
  await photographDocument(page);
  await identify(page, customerB);
  await confirm(page);
  // The first pair of photos stays with customer A, the second pair goes with the order for
  // customer B.
  expect(await filedUnderOrder(world)).toEqual([false, false, true, true]);
});

test('a paper that is attached on the way back belongs to the order', async ({ page, world, signIn }) => {
  const documents = 'module_activations_customer_documents_form';
  arrangeFlow(world, ['customer_identity', documents, 'confirmation']);
  await signIn();
  await startActivation(page);
  await identify(page, customerA);
  await isOpen(page, documents);
  // The step is passed without a paper the first time, so the summary has already been open once
  // when the paper is attached.
  await submit(page).click();
  await isOpen(page, 'activations_detail');
  await backTo(page, documents);
  // The wait has to begin before the click, or the event could pass unnoticed.
  const chooser = page.waitForEvent('filechooser');
  await openStep(page).locator('kv-upload-form').getByRole('button').first().click();
  await (await chooser).setFiles({ name: 'recibo.pdf', mimeType: 'application/pdf', buffer: Buffer.from('recibo') });
  await expect(openStep(page).getByText(/Documento #1/)).toBeVisible();
  await submit(page).click();
  await confirm(page);
  expect(await filedUnderOrder(world)).toEqual([true]);
});

test('a migration without a photo of the document has its signature', async ({ page, world, signIn }) => {
  const flows = world.document('/activations/main-menu/configuration').dataObjects.all_flows;
  // Keeps the listed steps in the order they have in the flow and drops the others, among them the
  // photo. The signature is then the one upload that the order can have.
  flows.prepaid_to_pospaid = flows.prepaid_to_pospaid.filter(({ component_name }: Json) =>
    ['component_default', 'customer_identity', 'dinamic_signature', 'confirmation'].includes(component_name),
  );
  await signIn();
  await startActivation(page, 'Pasar de prepago a pospago');
  await identify(page, customerA);
  await expect(page.getByText('Firma aquí con el dedo')).toBeVisible();
  await sign(page);
  await confirm(page);
  expect(await filedUnderOrder(world)).toEqual([true]);
});

test('whoever is photographed after another one has an order without his photos', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['ocr_document_scan', 'customer_identity', 'confirmation']);
  await signIn();
  await startActivation(page);
  await photographDocument(page);
  await identify(page, customerA);
  await isOpen(page, 'activations_detail');
  await backTo(page, 'activations_customer_identify', 'ocr_document_validation');
  const read = judgement('success', '', [{ key: 'identification', value: customerB }]);
  // From here on the photos read as customer B, so the number comes from the new document and is
  // not a correction typed over the old one.
  world.next('POST /activations/ocr/validations/document', { ...read, times: 2 });
  await photographDocument(page);
  await identify(page, customerB);
  await confirm(page);
  expect(await filedUnderOrder(world)).toEqual([false, false, true, true]);
});

test("a refused device's coupon does not go with another one", async ({ page, world, signIn }) => {
  const document = world.document('/activations/imei-scan/configuration');
  document.form_objects.find(({ name }: { name: string }) => name === 'send_request_coupons_api').apply_to_flows = [];
  arrangeFlow(world, ['customer_identity', 'activations_imei_scan', 'confirmation']);
  await signIn();
  await startActivation(page);
  await identify(page, customerA);
  await field(page, 'IMEI').fill('356938035643817');
  await submit(page).click();
  await page.getByRole('button', { name: 'Usar el cupón' }).click();
  world.next('POST /activation/order', refuse(409, { message: 'El equipo no se puede registrar' }));
  await confirm(page);
  await page.getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
  await backTo(page, 'activations_imei_scan');
  await field(page, 'IMEI').fill('356938035643825');
  await submit(page).click();
  await isOpen(page, 'activations_detail');
  // Customer and flow are unchanged and only the device is another one, so the coupon has to
  // disappear together with the IMEI that brought it.
  await expect(openStep(page).getByText('CUPON-50')).toHaveCount(0);
  await confirm(page);
  await expect.poll(() => sent(world)).toHaveLength(2);
  // Shows that the coupon was really in use. Without this the check on the second order would also
  // pass if no coupon had ever been taken.
  expect(JSON.stringify(sent(world)[0])).toContain('CUPON-50');
  expect(JSON.stringify(sent(world)[1])).not.toContain('CUPON-50');
});

test('the same line finds its customer and device filled in again, another line finds neither', async ({
  page,
  signIn,
}) => {
  await signIn();
  await startActivation(page, 'Registrar un equipo');
  await proveLine(page, '88451209');
  await identify(page, customerA);
  // Typed but not submitted. It must be remembered nevertheless when the same line comes back.
  await field(page, 'IMEI').fill('356938035643809');
  const [line, customer, device] = ['otp_request', 'activations_customer_identify', 'activations_imei_scan'];
  await backTo(page, customer, 'otp_validation', line);
  await proveLine(page, '88451209');
  await isOpen(page, customer);
  await expect(field(page, 'Número de cédula')).toHaveValue('001-150390-0012K');
  // Nothing is typed this time: what was filled in again has to be enough to go on.
  await submit(page).click();
  await isOpen(page, device);
  await expect(field(page, 'IMEI')).toHaveValue(/^35/);
  await backTo(page, customer, 'otp_validation', line);
  // Another line makes it another case, so neither the customer nor the device of the first may
  // show. The customer is typed again merely to reach the device step.
  await proveLine(page, '88451307');
  await isOpen(page, customer);
  await expect(field(page, 'Número de cédula')).toHaveValue('');
  await identify(page, customerA);
  await isOpen(page, device);
  await expect(field(page, 'IMEI')).toHaveValue('');
});
