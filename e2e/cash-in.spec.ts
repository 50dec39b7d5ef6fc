/*
 * Follows the cash-in up to the choice of a method, and the wallet's return to the app. The tests
 * shape the backend's world first, such as the methods on offer or the answer about whether the
 * store may buy, then walk through the amounts screen. Several of them check the opposite of a
 * payment: an address or a link opened without an order that waits for it must not prepare or
 * submit anything. The counts of requests in the world are the proof.
 */
import type { Page } from '@playwright/test';
import { data, wrapped } from '../backend/answers';
import { cashIn } from '../backend/areas/cash-in';
import type { World } from '../backend/world';
import { FakeDevice } from './fake-device';
import { expect, test } from './fixtures';

/** With one method alone there is no menu. */
function payOnlyBy(world: World, method: string): void {
  // Changes the world's document in place, so call it before signing in. A name that fits no
  // action would hide all methods.
  for (const action of world.document('/cashin/payment-methods/configuration').actions) {
    action.show = action.name === method;
  }
}

async function openAmounts(page: Page) {
  await page.getByRole('button', { name: 'Comprar saldo' }).first().click();
  return page.locator('kv-cash-in');
}

test('any amount up to the maximum can be bought, by every method on offer', async ({ page, signIn }) => {
  await signIn();
  const amounts = await openAmounts(page);
  const next = amounts.getByRole('button', { name: 'CONTINUAR' });
  // One above the maximum is refused and the maximum itself accepted: the limit is inclusive.
  await amounts.getByLabel('Otro monto').fill('5001');
  await expect(amounts.getByRole('alert')).toContainText('5000');
  await expect(next).toBeDisabled();
  await amounts.getByLabel('Otro monto').fill('5000');
  await next.dblclick();
  const menu = page.locator('kv-cash-in-menu-options');
  // A list of patterns must match the rows one to one: four methods in this order and no others.
  await expect(menu.locator('kv-row')).toHaveText([/Depósito/, /Tarjeta/, /Kuvo Money/, /QR/]);
  await menu.getByRole('button', { name: 'Volver' }).click();
  // One step back leaves no menu at all, so the double click had opened only one.
  await expect(menu).toHaveCount(0);
});

test('a store that may not buy is told so, and one method needs no menu', async ({ page, world, signIn }) => {
  payOnlyBy(world, 'pay_with_bank_transfer');
  const { form_objects } = world.document('/cashin/catalog/configuration');
  form_objects.find(({ name }: { name: string }) => name === 'topup_textbox').parameters[0].value = 'true';
  const check = 'GET /cashin/validate-balance-purchase';
  // Answers the next check only; the one that allows buying is set further down.
  world.next(check, data({ can_purchase_balance: wrapped(false) }));
  await signIn();
  const amounts = await openAmounts(page);
  const warning = page.getByText('Ya compraste todo el saldo');
  await expect(warning).toHaveCount(1);
  await amounts.getByText('C$500.00').click();
  // Told once on opening and again on choosing an amount. The amounts stay the only open screen.
  await expect(warning).toHaveCount(2);
  await expect(page.locator('ion-modal')).toHaveCount(1);
  await amounts.getByRole('button', { name: 'Volver' }).click();
  await expect(amounts).toHaveCount(0);

  // The limit of 3000 comes with the permission, and the amounts have to be opened anew to ask for
  // it.
  world.next(check, data({ can_purchase_balance: wrapped(true), max_funds_to_add: wrapped(3000) }));
  await openAmounts(page);
  // What the backend allows decides, and only amounts below it are offered.
  await expect(amounts.locator('.kv-amounts button')).toHaveCount(4);
  await amounts.getByText('C$500.00').click();
  await expect(page.locator('kv-cash-in-bank-deposit-select')).toBeVisible();
  await expect(page.locator('kv-cash-in-menu-options')).toHaveCount(0);
});

const walletReturn = '/cash-in/callback-mfs?requestId=1&username=88451207&wallet_id=7';

test('the wallet sends a payment back, and only one that waits for it', async ({ page, world, signIn }) => {
  payOnlyBy(world, 'pay_with_kuvo_money');
  await signIn();
  // Opened before any order exists. The count of prepared orders below would be two if this visit
  // had prepared one.
  await page.goto(walletReturn);
  // No extra balance is given.
  await page.route('**/cashin/create-order?*', async (route) => {
    // Lets the backend answer as usual and changes one value in it, so the order itself really
    // exists.
    const response = await route.fetch();
    const json = await response.json();
    json.response.data.discount = null;
    await route.fulfill({ response, json });
  });
  const amounts = page.locator('kv-cash-in');
  await amounts.getByText('C$1,000.00').click();
  await page.getByRole('link', { name: 'Ingresar' }).click();
  await expect(page.locator('kv-cash-in-otp')).toBeVisible();
  const [order] = cashIn(world).orders;
  // This wallet is not the 7 of walletReturn: the order was prepared by the wallet's own way back,
  // not by the address opened above.
  expect(order).toMatchObject({ amount: 1000, method: 'kuvo_money', wallet: '505884512070001' });
  expect(world.calls('POST /cashin/prepare-order')).toHaveLength(1);

  // With the sessions over, the same address leads to the login and prepares no second order.
  world.endSessions();
  await page.goto(walletReturn);
  await expect(page.getByText('INICIAR SESIÓN')).toBeVisible();
  expect(world.calls('POST /cashin/prepare-order')).toHaveLength(1);
});

test('on a phone the wallet comes back by a link', async ({ page, world, signIn }) => {
  payOnlyBy(world, 'pay_with_kuvo_money');
  await signIn();
  await page.evaluate(() => localStorage.setItem('CapacitorStorage.biometric_displayed', 'true'));
  await page.goto('about:blank');
  const opened: string[] = [];
  // The wallet's page is not loaded: its address is only noted down, and the test plays the
  // wallet's part by opening the link.
  const device = await FakeDevice.in(page, {
    AppUpdate: { getAppUpdateInfo: () => ({ updateAvailability: 1 }) },
    Browser: { open: ({ url }: { url: string }) => void opened.push(url), close: () => undefined },
    ForegroundService: { stopForegroundService: () => undefined },
    SplashScreen: { hide: () => undefined },
  });
  const link = `com.orvaneni.kalvora:/${walletReturn}`;
  await page.goto('/');
  const amounts = await openAmounts(page);
  // Comes while the amounts are open and no order waits, so it must have no effect.
  await device.openUrl(link);
  await amounts.getByText('C$500.00').click();
  await expect.poll(() => opened).toEqual([expect.stringContaining(`order=${cashIn(world).orders[0]?.id}`)]);
  expect(world.calls('POST /cashin/prepare-order')).toHaveLength(0);
  await device.openUrl(link);
  await expect(page.locator('kv-cash-in-otp')).toBeVisible();
  // The wallet is the wallet_id of the link, now that an order was waiting for it.
  expect(cashIn(world).orders).toMatchObject([{ wallet: '7' }]);
  // Sent back twice, it asks for one code.
  await device.openUrl(link);
  await page.locator('kv-cash-in-otp').getByLabel('Código').fill('123456');
  await page.locator('kv-cash-in-otp').getByRole('button', { name: 'CONTINUAR' }).click();
  await expect(page.locator('kv-cash-in-payment-confirm')).toBeVisible();
  await expect(page.locator('kv-cash-in-otp')).toHaveCount(1);
  // Two links arrived after the order was made, and only the first of them prepared it.
  expect(world.calls('POST /cashin/prepare-order')).toHaveLength(1);
});

test('no address of the cash-in pays or pretends a payment', async ({ page, world, signIn }) => {
  await signIn();
  // These addresses do show the button, but without an order behind it a click must not submit
  // anything.
  for (const address of ['cash-in-pay-confirm', 'cash-in-payment-confirm']) {
    await page.goto(`/cash-in/${address}`);
    await page.getByRole('button', { name: 'PAGAR' }).click();
  }
  // A receipt opened by its address has to say that there is no payment, rather than show an empty
  // success.
  for (const address of ['cash-in-pay-resume', 'cash-in-payment-success']) {
    await page.goto(`/cash-in/${address}`);
    await expect(page.getByText('No hay ningún pago que mostrar')).toBeVisible();
  }
  await page.goto('/cash-in/cash-in-pay-fail');
  await expect(page.getByText('No pudimos completar tu pago')).toBeVisible();
  await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
  await expect(page).toHaveURL(/\/tabs\/sales$/);
  // Counted at the very end, so that it covers all five addresses and the clicks on them.
  expect(world.calls('POST /cashin/submit-order')).toHaveLength(0);
});
