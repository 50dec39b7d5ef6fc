/*
 * Checks that money and orders move once at most: after a late tap, a lost answer, a contract left
 * unsigned, a loan of unknown outcome or a wallet payment revisited. The tests act through the
 * screens and then read the world's recorded requests and state, since a screen alone can't show
 * that nothing was sent twice. What the world is to answer differently is registered before the
 * step that asks for it.
 */
import type { Locator, Page } from '@playwright/test';
import { createLoans, lend } from '../backend/areas/loans';
import { expect, test } from './fixtures';
import { arrangeFlow, startActivation } from './pages/journey';
import { bestTopUp, checkout, confirmSale, customerNumber } from './pages/sale';

/** A finger that was on its way to the button when the back key was pressed. */
async function tapAfterBack(page: Page, button: Locator): Promise<void> {
  // A disabled button would swallow the tap and the test would pass without proving anything.
  await expect(button).toBeEnabled();
  // What has just appeared takes no tap yet.
  await page.waitForTimeout(500);
  // The place is read while the button is still there. Tapping by coordinates goes through whether
  // or not the button survives, where a tap on the locator would first wait for it. A button at x
  // 20 and 320 wide is tapped at 180.
  const { x, y, width, height } = (await button.boundingBox())!;
  await page.keyboard.press('Escape');
  await page.touchscreen.tap(x + width / 2, y + height / 2);
  await expect(button).toHaveCount(0);
}

test('a screen that has been left sends nothing', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['confirmation']);
  await signIn();
  await customerNumber(page).fill('88887777');
  await bestTopUp(page, 'C$50.00').click();
  await tapAfterBack(page, confirmSale(page));
  await expect(checkout(page)).toHaveCount(0);

  await page.getByRole('button', { name: 'Pedir préstamo' }).click();
  await page.locator('kv-cash-in-credit-loan').getByRole('button', { name: 'C$500.00' }).click();
  await tapAfterBack(page, page.locator('kv-cash-in-payment-confirm').getByRole('button', { name: 'Confirmar' }));
  // The helper's Escape closed just the confirmation; this one closes the loan screen beneath it.
  await page.keyboard.press('Escape');
  await expect(page.locator('ion-modal')).toHaveCount(0);

  await startActivation(page);
  await page.locator('kv-confirmation').getByText('El cliente confirma').click();
  await tapAfterBack(page, page.getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' }));
  // Covers all three attempts: top-ups post to /sales/product, loans to /cashin/submit-order and
  // activations to /activation/order. Comparing with an empty list shows the offending requests
  // when it fails.
  const orders = world.requests.filter(({ path, method }) => method === 'POST' && /order|product/.test(path));
  expect(orders).toEqual([]);
});

test('an order whose answer got lost is booked once, however often it is sent', async ({ page, world, signIn }) => {
  await signIn();
  await customerNumber(page).fill('88887777');
  await bestTopUp(page, 'C$50.00').click();
  // Read before the sale, as the state's balance changes with it.
  const { balance } = world.state;
  // The browser itself sends it again where a kept connection breaks.
  world.next('POST /sales/product', { lose: true });
  await confirmSale(page).click();
  // Either ending will do, since the test is about the booking and not about which screen reports
  // it.
  await expect(page.locator('kv-product-purchase-success, kv-product-purchase-in-progress')).toBeVisible();
  // Without a second sending, the balance below would prove nothing about repeated orders.
  expect(world.calls('POST /sales/product').length).toBeGreaterThan(1);
  // Two bookings would have taken 100.
  expect(world.state.balance).toBe(balance - 50);
});

test('a contract that cannot be signed now invites to no second order, and its customer is forgotten', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['confirmation']);
  // With this setting the confirmation's button reads FIRMAR Y CONFIRMAR, which order() below
  // looks for.
  world.document('/activations/detail/configuration').formatting.push({ key: 'sign_contract', value: 'true' });
  await signIn();
  const order = async () => {
    await startActivation(page);
    await page.locator('kv-confirmation').getByText('El cliente confirma').click();
    await page.getByRole('button', { name: 'FIRMAR Y CONFIRMAR' }).click();
  };
  // Counts the stored keys that mention the signing service; 0 means that nothing of the customer
  // is kept under such a name.
  const customer = () =>
    page.evaluate(() => Object.keys(localStorage).filter((key) => key.includes('viafirma')).length);

  // The return address without an order.
  await page.goto('/activations/callback-viafirma');
  await expect(page).toHaveURL(/tabs\/activations$/);
  await expect(page.getByText('Activar una línea')).toBeVisible();
  await expect(page.locator('ion-modal')).toHaveCount(0);

  await order();
  await expect(page.getByText('Firma tu contrato')).toBeVisible();
  await page.goBack();
  await expect(page.getByText('Activaciones')).toBeVisible();
  // Polled, because the storage may be cleared a moment after the page is back.
  await expect.poll(customer).toBe(0);

  // The signing page's address is held back, so the order stays in process for as long as the test
  // needs.
  const signingPage = world.next('GET /activation/contract/cosign', { hold: true });
  // Installed before the second order, so that the timers its screens start can be moved on by
  // hand.
  await page.clock.install();
  await order();
  await signingPage.arrived;
  await expect(page.getByRole('heading', { name: /en proceso/ })).toBeVisible();
  // Sixteen seconds pass at once, after which the way home is offered.
  await page.clock.runFor(16_000);
  await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
  await page.clock.runFor(1000);
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // Released only after the screens are closed: the late answer must not carry the user off to
  // sign, so the menu still has to be there a second later.
  signingPage.release();
  await page.clock.runFor(1000);
  await expect(page.getByText('Activar una línea')).toBeVisible();
  // One for each call of order(); neither the return nor the late answer may add a third.
  expect(world.calls('POST /activation/order')).toHaveLength(2);
});

test('what was borrowed or paid is not offered again', async ({ page, world, signIn }) => {
  // The test keeps this object and changes it in place, and the app is expected to show the
  // changes at its next reading.
  const loans = world.keep(createLoans);
  loans.available_credit = { value: 150000, formatValue: '150,000.00' };
  await signIn();
  const banner = page.locator('kv-loans-banner');
  await expect(banner).toContainText('150,000.00');
  const confirmation = page.locator('kv-cash-in-payment-confirm');
  const borrow = async () => {
    await page.getByRole('button', { name: 'Pedir préstamo' }).click();
    await page.locator('kv-cash-in-credit-loan').getByRole('button', { name: 'C$1,000.00' }).click();
    await confirmation.getByRole('button', { name: 'Confirmar' }).click();
  };
  await borrow();
  await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
  // 150,000 less the 1,000 just borrowed.
  await expect(banner).toContainText('149,000.00');

  // A loan that nobody knows of speaks of a loan.
  world.next('POST /cashin/submit-order', { status: 504 });
  await borrow();
  await expect(page.getByText('Tu préstamo está por confirmarse')).toBeVisible();
  await expect(page.getByText('antes de pedir otro')).toBeVisible();
  await page.getByRole('button', { name: 'VER MIS TRANSACCIONES' }).click();
  await expect(page).toHaveURL(/tabs\/reports/);

  // Paid from elsewhere since the banner was read.
  lend(world, 1500, '01/01/2025', { value: 'VENCIDO', formatValue: 'Vencido' });
  // Loading the app anew makes the banner read the loans again, now with the overdue one.
  await page.goto('/');
  await expect(banner).toContainText('1,500');
  // The status changes after the banner was read, so the history is right only if it asks again
  // instead of reusing the banner's data.
  Object.assign(loans.credits.attributes.at(-1), { status: { value: 'PAGADO', formatValue: 'Pagado' } });
  await banner.getByRole('button').click();
  await expect(page.locator('kv-loans-history').getByText('Vencido')).toHaveCount(0);
  await expect(page.locator('kv-loans-history').getByText('Pagado').first()).toBeVisible();
});

test('a wallet payment whose receipt was left is not prepared again', async ({ page, world, signIn }) => {
  await signIn();
  await page.getByRole('button', { name: 'Comprar saldo' }).first().click();
  await page.locator('kv-cash-in').getByText('C$1,000.00').click();
  await page.locator('kv-cash-in-menu-options').getByText('Kuvo Money').click();
  await page.getByRole('link', { name: 'Ingresar' }).click();
  const code = page.locator('kv-cash-in-otp');
  await code.getByLabel('Código').fill('123456');
  // Taken before the code is sent, because the address is needed later to return to a step that is
  // already used up.
  const back = page.url();
  await code.getByRole('button', { name: 'CONTINUAR' }).click();
  await page.locator('kv-cash-in-payment-confirm').getByRole('button', { name: 'PAGAR' }).click();
  await expect(page.locator('kv-cash-in-payment-success')).toBeVisible();
  // Where the step's address is not the callback itself, a written-out callback takes its place,
  // so the return is tried in both cases.
  await page.goto(back.includes('callback') ? back : '/cash-in/callback-mfs?requestId=1&username=88451207&wallet_id=7');
  await expect(page.locator('kv-cash-in').getByText('C$1,000.00')).toBeVisible();
  await expect(code).toHaveCount(0);
  // Counted over both visits: the payment itself prepared one order and coming back must not
  // prepare another.
  expect(world.calls('POST /cashin/prepare-order')).toHaveLength(1);
});
