/*
 * Exercises what a retailer can do with a past sale in the reports: reverse it, cancel an order,
 * save a receipt, sign a contract, check a payment or resend a portability. A sale is written
 * straight into the backend's state, then its card is opened after signing in. From there each
 * test scripts refusals, held or dropped answers, and compares the screen with the requests
 * received and with the backend's state.
 */
import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';

import { data, refuse } from '../backend/answers';
import { portabilityPins } from '../backend/areas/portability';
import { recordSale, type Sale } from '../backend/sales';
import type { World } from '../backend/world';
import { expect, test, type Account } from './fixtures';
import { submit } from './pages/identity';
import { openStep } from './pages/journey';
import { tab } from './pages/tab-bar';

/**
 * Taken from the third parameter of recordSale, so the products here follow its signature.
 */
type Product = Parameters<typeof recordSale>[2];

const topUp: Product = { type: 'recharge', phone: '88112233', name: 'Recarga C$50', price: 50, moved: -50 };
const repair: Product = {
  type: 'technical-support',
  status: 'pending',
  phone: '88112233',
  name: 'Samsung Galaxy A15',
  price: 0,
  moved: 0,
};

/** Sells it and opens its card in the reports. */
async function openCard(page: Page, world: World, signIn: (account?: Account) => Promise<void>, product: Product) {
  // The sale has to exist before the reports are opened, since nothing here reloads them for it.
  const sale = recordSale(world, world.state.users[0], product);
  await signIn();
  await tab(page, 'Reportes').click();
  const card = cardOf(page, sale);
  await card.getByRole('button').first().click();
  return { card, sale };
}

/**
 * Most cards are found by an element id that ends in the sale's id. A repair is taken as the first
 * card of its kind, so it must be the topmost one in the list.
 */
const cardOf = (page: Page, { id, type }: Sale) =>
  type === 'technical-support'
    ? page.locator('kv-technical-service-detail').first()
    : page.locator(`[id$="-${id}"]`).first();
const reversal = (page: Page) => page.locator('kv-reverse-transaction');
const reverseButton = (page: Page) => reversal(page).getByRole('button', { name: 'Reversar venta' });

test('a sale is reversed once, however often it is tapped, and the reports and the balance agree', async ({
  page,
  world,
  signIn,
}) => {
  const { card, sale } = await openCard(page, world, signIn, topUp);
  // Read after the sale, so it is the balance that the reversal has to raise by 50.
  const balance = world.state.balance;
  await card.getByRole('button', { name: 'Reversar' }).dblclick();
  await expect(reversal(page)).toHaveCount(1);
  for (const text of ['Recarga C$50.00', '8811-2233', 'No se puede deshacer']) {
    await expect(reversal(page).getByText(text)).toBeVisible();
  }
  // The full ratio demands that the whole button is on the screen, not just an edge of it.
  await expect(reverseButton(page)).toBeInViewport({ ratio: 1 });
  const sending = world.next('POST /sales/transaction/reverse', { hold: true });
  // At once a tap would count as the second half of the one that opened the question.
  await page.waitForTimeout(1000);
  // Both the second tap and the Escape below come while the answer is held back. Neither may send
  // another request or lose the result.
  await reverseButton(page).dblclick();
  await sending.arrived;
  await page.keyboard.press('Escape');
  sending.release();

  const ticket = page.locator('kv-success');
  await expect(ticket.getByText('Venta reversada')).toBeVisible();
  await expect(ticket.getByText('C$50.00').last()).toBeVisible();
  await expect(reversal(page)).toHaveCount(0);
  // The rest of the list must be empty, which proves that the double tap sent a single reversal.
  const [call, ...others] = world.calls('POST /sales/transaction/reverse');
  expect(others).toEqual([]);
  expect(call.headers['x-function']).toBe('recharge');
  expect(call.body).toEqual({
    amount: 50,
    customer_msisdn: '88112233',
    request_id: expect.any(String),
    transaction_id: sale.id,
    transaction_type: 'sale',
  });

  const reports = world.calls('GET /sales/report').length;
  await ticket.getByRole('button', { name: 'Volver a reportes' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await expect(card.getByText('Reversada')).toBeVisible();
  // Going back reloads the report exactly once. The card is found by the sale's id, so the same
  // locator sees its new state.
  expect(world.calls('GET /sales/report')).toHaveLength(reports + 1);
  expect(world.state.balance).toBe(balance + 50);
  // The screen must agree with the backend: 4,800.50 after the sale plus the returned 50 makes
  // 4,850.50.
  await expect(page.locator('kv-reports kv-balance')).toContainText('4,850.50');
});

test('a refused reversal says why, and one without an answer where to look', async ({ page, world, signIn }) => {
  const { card } = await openCard(page, world, signIn, topUp);
  const reports = world.calls('GET /sales/report').length;
  const reverse = async (text: string) => {
    await card.getByRole('button', { name: 'Reversar' }).click();
    // Enter is no tap, so it needs no pause after the one that opened the question.
    await reverseButton(page).press('Enter');
    await expect(page.locator('kv-failed').getByText(text)).toBeVisible();
    await page.locator('kv-failed').getByRole('button').click();
    await expect(page.locator('ion-modal')).toHaveCount(0);
  };
  world.next('POST /sales/transaction/reverse', refuse(409, { message: 'El cliente ya usó la recarga' }));
  await reverse('El cliente ya usó la recarga');
  // Also where the refusal comes as a success.
  world.next('POST /sales/transaction/reverse', { ...refuse(409, { message: 'Fuera de horario' }), status: 200 });
  await reverse('Fuera de horario');
  // A refusal changes nothing, so neither of the two may have reloaded the report.
  expect(world.calls('GET /sales/report')).toHaveLength(reports);
  // Dropped up to twenty times, so that a repeated request gets no answer either.
  world.next('POST /sales/transaction/reverse', { drop: true, times: 20 });
  await reverse('Revisa tus transacciones antes de intentarlo de nuevo.');
  // Without an answer the sale may or may not be reversed, so here the report is loaded once more.
  await expect.poll(() => world.calls('GET /sales/report').length).toBe(reports + 1);
});

test('each screen of a reversal can be left without its documents', async ({ page, world, signIn }) => {
  const { card } = await openCard(page, world, signIn, topUp);
  const open = () => card.getByRole('button', { name: 'Reversar' }).click();
  // This document fails for the first opening only; the second one goes on to the reversal itself.
  world.next('GET /reverse/transaction-detail/configuration', refuse(500));
  // From the start: what has been read once is kept.
  world.next('GET /reverse/transaction-success/configuration', { ...refuse(500), times: 9 });
  await open();
  await reversal(page).getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await open();
  await reverseButton(page).press('Enter');
  const ticket = page.locator('kv-success');
  await expect(ticket.getByText('8811-2233')).toBeVisible();
  await expect(ticket.getByText('C$50.00')).toBeVisible();
  // The missing documents must not be reported to the user: the ticket shows the number and the
  // amount without them.
  await expect(page.locator('ion-toast')).toHaveCount(0);
  await ticket.getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('the backend cancels an order, says so and the report shows it', async ({ page, world, signIn }) => {
  const { card, sale } = await openCard(page, world, signIn, repair);
  const cancel = card.getByRole('button', { name: 'Cancelar orden' });
  // Meets the first tap only. The double tap further down gets the backend's own answer, which
  // cancels the order.
  world.next('POST /reports/action', refuse(409, { message: 'Ahora no se puede' }));
  await cancel.click();
  await expect(page.getByText('Ahora no se puede')).toBeVisible();
  await page.waitForTimeout(1000);
  await cancel.dblclick();
  await expect(page.locator('ion-toast.success')).toContainText('Cancelamos la orden');
  await expect(page.locator('ion-toast')).toHaveCount(1);
  await expect(card.getByText('Fallida')).toBeVisible();
  // Skips the refused call and takes the next; nothing may follow it, so the double tap counted
  // once.
  const [, { body }, ...others] = world.calls('POST /reports/action');
  expect(others).toEqual([]);
  // Empty objects in a partial match only require that channel and additional_data are there as
  // objects, whatever they hold.
  expect(body).toMatchObject({ name: 'cancel', item: { id: { value: sale.id }, channel: {}, additional_data: {} } });
});

test('an assistant, who may not reverse, saves the receipt; an empty one is no file', async ({
  page,
  world,
  signIn,
}) => {
  const tabs: { route: string; roles: unknown[] }[] = world.document('/tabs/configuration');
  // Lets the assistant see the reports tab but gives the role no permissions, which is why the
  // card has no button to reverse.
  for (const { route, roles } of tabs) if (route === 'reports') roles.push({ id: 'assistant', permissions: [] });
  // openCard signs in without naming an account, so the wrapper puts the assistant in.
  const { card } = await openCard(page, world, () => signIn('Asistente'), topUp);
  const download = card.getByRole('button', { name: 'Descargar recibo' });
  await expect(card.getByRole('button', { name: 'Reversar' })).toHaveCount(0);
  // The wait begins before the tap and is awaited after it. Awaited here, it would block the tap
  // that causes the download.
  const saved = page.waitForEvent('download');
  await download.click();
  const file = await saved;
  expect(file.suggestedFilename()).toMatch(/^report_\d{13}\.pdf$/);
  // Latin-1 turns each byte into one character, so binary parts can't spoil the text, and [^]
  // matches line breaks too.
  expect(readFileSync(await file.path(), 'latin1')).toMatch(/^%PDF-[^]*Recarga C\$50[^]*%%EOF\n$/);

  world.next('POST /reports/action', data({}, { status: 'ERROR', message: 'El recibo aún no está listo' }));
  await download.click();
  await expect(page.getByText('El recibo aún no está listo')).toBeVisible();
  // Names a file type but brings no file, so the general error must appear instead of a download.
  world.next('POST /reports/action', { status: 200, body: { response: { data: { type_file: 'application/pdf' } } } });
  await download.click();
  await expect(page.getByText('Ocurrió un error inesperado')).toBeVisible();
});

test('a contract opens where it is a web page, and its return leads to the reports', async ({
  page,
  world,
  signIn,
}) => {
  const contract = (value: string): Product => ({
    type: 'activation',
    phone: '88112233',
    name: 'Plan 40 GB',
    price: 799,
    moved: 0,
    details: { contract_url: { label: 'Contrato', value, show: false } },
  });
  // Recorded before the other contract and therefore the second card in the list. Its address is
  // no web page, so signing must end in an error and leave no pending action stored.
  recordSale(world, world.state.users[0], contract('javascript:alert(1)'));
  const { card } = await openCard(page, world, signIn, contract(`${world.outside}/contract/sign?reference=7`));
  const unsafe = page.locator('kv-activation-detail').nth(1);
  await unsafe.getByRole('button').first().click();
  await unsafe.getByRole('button', { name: 'Firmar contrato' }).click();
  await expect(page.locator('ion-toast.danger')).toBeVisible();
  // Capacitor's preferences live in the browser's local storage under this prefix; null means that
  // no action is waiting.
  const pending = () => page.evaluate(() => localStorage.getItem('CapacitorStorage.report_action'));
  expect(await pending()).toBeNull();

  await card.getByRole('button', { name: 'Firmar contrato' }).click();
  await page.getByRole('link', { name: 'Firmar' }).click();
  await expect(page).toHaveURL(/\/tabs\/reports$/);
  // The entry is cleared some time after the return to the reports, hence the polling.
  await expect.poll(pending).toBeNull();
});

test('a failed portability is sent again for its customer and is then under way, and a plan that is paid by now is active', async ({
  page,
  world,
  signIn,
}) => {
  const { card } = await openCard(page, world, signIn, {
    type: 'activation',
    status: 'pending',
    phone: '88112233',
    name: 'Plan 40 GB',
    price: 799,
    moved: 0,
  });
  // Three answers in turn: success without content gives the general error, an ERROR shows its own
  // message, and the third request is answered by the backend itself.
  world.next('POST /reports/action', data({}));
  await card.getByRole('button', { name: 'Validar pago' }).click();
  await expect(page.locator('ion-toast.danger')).toContainText('Ocurrió un error inesperado');
  world.next('POST /reports/action', data(null, { status: 'ERROR', message: 'El banco no responde' }));
  await card.getByRole('button', { name: 'Validar pago' }).click();
  await expect(page.getByText('El banco no responde')).toBeVisible();
  await card.getByRole('button', { name: 'Validar pago' }).click();
  await expect(page.locator('kv-success').getByText('8811-2233')).toBeVisible();
  await page.locator('kv-success').getByRole('button').first().click();
  await expect(page.locator('ion-modal')).toHaveCount(0);

  // The most recent portability among the past sales; the test relies on there being one.
  const { phone } = world.state.past.findLast(({ type }) => type === 'portability')!;
  const document = 'national_id/0012209880034P';
  // Plants a PIN that doesn't expire for this number, so the retry can go through without
  // requesting one. The 2468 typed below has to match it.
  portabilityPins(world).set(phone, { pin: '2468', document, operator: 'xolotel', expires: Infinity });
  const portability = page.locator('kv-activation-detail').filter({ hasText: 'Portabilidad' });
  await portability.getByRole('button').first().click();
  await portability.getByRole('button', { name: 'Reintentar' }).click();
  const field = (name: string) => openStep(page).getByRole('textbox', { name });
  // The number is carried over and shown in two halves, as 88112233 becomes 8811-2233.
  await expect(field('Número que trae')).toHaveValue(phone.replace(/^(\d{4})/, '$1-'));
  await expect(openStep(page)).toContainText('Xolotel');
  await field('PIN de portabilidad').fill('2468');
  await submit(page).click();
  await openStep(page).getByText('El cliente confirma').click();
  await openStep(page).getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' }).click();
  await openStep(page).getByText('VER MIS TRANSACCIONES').click();
  // Still a single portability card: the new attempt takes the place of the failed one, and while
  // it is pending it can't be retried.
  await expect(portability).toHaveCount(1);
  await expect(portability).toContainText('Pendiente');
  await expect(portability.getByRole('button', { name: 'Reintentar' })).toHaveCount(0);
});
