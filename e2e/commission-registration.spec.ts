/*
 * Walks the registration of a sale from the commission page: an IMEI is given, a summary shown,
 * the sale sent and a ticket drawn from the answer. `begin` and `giveImei` cover the way to the
 * summary, and `register` presses its button. The backend judges reward and coupon apart from each
 * other, so the tests combine success, failure and pending and compare the ticket with the bodies
 * that were sent. Changes to the configuration documents come before the sign-in, because the app
 * reads them on its way.
 */
import type { Page } from '@playwright/test';

import { data, refuse, wrapped } from '../backend/answers';
import { expect, test } from './fixtures';
import { isOpen, submit } from './pages/identity';
import { openStep } from './pages/journey';
import { tab } from './pages/tab-bar';

/**
 * The first IMEI brings a coupon of C$50.00 and the second brings none. The tests rely on this
 * difference both on the page and in the request.
 */
const [withCoupon, without] = ['356938035643817', '356938035643825'];
const register = (page: Page) => openStep(page).getByRole('button', { name: 'REGISTRAR LA VENTA' });

/** From the commission page to the IMEI step. */
async function begin(page: Page): Promise<void> {
  await tab(page, 'Reportes').click();
  await page.locator('#btn-open').getByRole('button').click();
  await page.getByText('Registrar una venta').click();
  await isOpen(page, 'activations_imei_scan');
}

async function giveImei(page: Page, imei: string): Promise<void> {
  await openStep(page).getByRole('textbox', { name: 'IMEI' }).fill(imei);
  await submit(page).click();
}

test('an owner registers one sale after the other', async ({ page, world, signIn }) => {
  await signIn();
  await begin(page);
  await giveImei(page, without);
  await isOpen(page, 'register_commissions_detail_page');
  // The summary shows the IMEI in groups of 2, 6, 6 and 1 digits, so 356938035643825 reads as 35
  // 693803 564382 5.
  for (const text of ['35 693803 564382 5', 'María Elena', 'Recompensa']) {
    await expect(openStep(page).getByText(text)).toBeVisible();
  }
  world.next('POST /activations/manual-registration', refuse(409, { message: 'El programa está cerrado' }));
  await register(page).click();
  await expect(page.getByText('El programa está cerrado')).toBeVisible();
  await expect(page.locator('ion-toast')).toHaveCount(1);
  // The refusal has left the summary open, so the same sale can be sent again. The double click
  // must send it once, which the list of bodies further down proves.
  await register(page).dblclick();
  await expect(page.getByText('¡Venta registrada!')).toBeVisible();

  await page.getByRole('button', { name: 'REGISTRAR OTRA VENTA' }).click();
  await isOpen(page, 'activations_imei_scan');
  await giveImei(page, withCoupon);
  await expect(openStep(page).getByText('C$50.00')).toBeVisible();
  const status = (value: string) => ({ attributes: { status: wrapped(value) } });
  const judged = data({ kuvo_reward: status('Success'), coupon: status('Failed') });
  // One answer accepts the reward and refuses the coupon. The ticket has to tell the two apart,
  // and must not show the code of a coupon that was not redeemed.
  world.next('POST /activations/manual-registration', judged);
  await register(page).click();
  await expect(page.getByText('Venta registrada, pero sin el cupón')).toBeVisible();
  await expect(page.getByText('No se pudo canjear')).toBeVisible();
  await expect(page.getByText('CUPON-50')).toHaveCount(0);
  const bodies = world.calls('POST /activations/manual-registration').map(({ body }) => body);
  // An array in `toMatchObject` has to match in length too, so this also counts the requests: the
  // refused one, a single one for the double click, and the one with the coupon. The empty object
  // accepts any body.
  expect(bodies).toMatchObject([
    {},
    { rqv_resources: { id_type: 'imei', id: without } },
    { rqv_resources: { id: withCoupon }, coupon_resources: { id: 'CUPON-50', amount: '50' } },
  ]);
  // `toMatchObject` passes over extra properties, so the absence of a coupon needs a check of its
  // own.
  expect(bodies[1].coupon_resources).toBeUndefined();

  // Taken, but not judged yet.
  await page.getByRole('button', { name: 'REGISTRAR OTRA VENTA' }).click();
  await giveImei(page, '356938035643833');
  world.next('POST /activations/manual-registration', data({ kuvo_reward: status('Pending') }));
  await register(page).click();
  await expect(openStep(page).getByRole('heading', { name: 'Venta registrada' })).toBeVisible();
  await expect(openStep(page).getByRole('status').locator('img')).toHaveCount(0);

  await page.getByRole('button', { name: 'VOLVER A COMISIONES' }).click();
  await isOpen(page, 'comissions-page');
  await expect(page.getByText('Registrar una venta')).toBeVisible();
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('kv-hour-rows .head').first()).toContainText('Registro de venta');
});

test('a coupon that the summary leaves out is not registered, and not on the ticket', async ({
  page,
  world,
  signIn,
}) => {
  const { form_objects: objects } = world.document('/activations/rqv-record-detail/configuration');
  // The IMEI below still has its coupon, and the first test sees C$50.00 for it. Here the amount
  // must be gone because of this switch alone.
  objects.find(({ name }: { name: string }) => name === 'coupon_id').show = false;
  await signIn();
  await begin(page);
  await giveImei(page, withCoupon);
  await register(page).click();
  await expect(page.getByText('¡Venta registrada!')).toBeVisible();
  await expect(openStep(page).getByText('Con tu próxima comisión')).toBeVisible();
  await expect(openStep(page).getByText('C$50.00')).toHaveCount(0);
});

test('who has no right to the reward registers coupons alone', async ({ page, world, signIn }) => {
  const { form_objects: objects } = world.document('/activations/imei-scan/configuration');
  // An empty list is for nobody.
  objects.find(({ name }: { name: string }) => name === 'validate_kuvo_reward_with_permission').access = [];
  const [steps] = Object.values<{ component_name: string }[]>(
    world.document('/options/rqv/configuration').dataObjects.all_flows,
  );
  // Puts a copy of the second step right behind it under another name. The flow then asks for the
  // IMEI on two pages, which is why it is given twice further down.
  steps.splice(2, 0, { ...steps[1], component_name: 'imei_detail' });
  const details = world.document('/activations/imei-detail/configuration').form_objects;
  details.find(({ name }: { name: string }) => name === 'validate_white_black_list').apply_to_flows = [];
  await signIn();
  await begin(page);
  await giveImei(page, without);
  await expect(page.getByText('Esta venta no se puede registrar')).toBeVisible();
  // The refusal offers two ways out, and both are tried: this one closes the registration, the
  // other keeps it open for another IMEI.
  await page.getByRole('button', { name: 'SALIR DEL REGISTRO' }).click();
  await isOpen(page, 'comissions-page');
  await page.getByText('Registrar una venta').click();
  await giveImei(page, without);
  await page.getByRole('button', { name: 'CAMBIAR EL IMEI' }).click();
  await giveImei(page, withCoupon);
  await isOpen(page, 'imei_detail');
  await giveImei(page, withCoupon);
  await expect(openStep(page).getByText('C$50.00')).toBeVisible();
  await expect(openStep(page).getByText('Recompensa')).toHaveCount(0);
  await register(page).click();
  await expect(page.getByText('¡Cupón canjeado!')).toBeVisible();
  await page.getByRole('button', { name: 'VOLVER A COMISIONES' }).click();
  await isOpen(page, 'comissions-page');
  // The commission page is a modal itself, so one is right. A second would be left over from the
  // registration, which was opened twice here.
  await expect(page.locator('ion-modal')).toHaveCount(1);
});
