/*
 * Walks through sales from the first digit to the ticket, and through the ways in which one can be
 * refused, doubled or left in doubt. The shop is signed in before the tests begin, so a test that
 * needs another starting state has to reload or refresh the app. `startTopUp` brings a top-up to
 * the checkout and leaves the confirming to the test. Success is checked twice, on the screen and
 * in what the backend received or booked, because a ticket alone would not reveal a second sale.
 */
import type { Page } from '@playwright/test';
import { expect, test } from './fixtures';
import {
  balance,
  bestPackages,
  bestTopUp,
  catalog,
  checkout,
  confirmSale,
  customerNumber,
  openScreens,
  receiver,
  ticket,
} from './pages/sale';

const customer = '88887777';

/**
 * Opens the checkout without waiting for it; the clicks and assertions that follow wait by
 * themselves. The price must be written as its button shows it.
 */
async function startTopUp(page: Page, price = 'C$50.00'): Promise<void> {
  await customerNumber(page).fill(customer);
  await bestTopUp(page, price).click();
}

test.beforeEach(async ({ signIn }) => signIn());

test('a best seller is sold once, for the customer whose number stands there', async ({ page, world }) => {
  await startTopUp(page);
  await confirmSale(page).click();

  await expect(ticket(page)).toContainText('8888-7777');
  await expect(ticket(page)).toContainText('C$50.00');
  const sales = world.calls('POST /sales/product');
  // Counts the requests and not just the bookings, so a repeated request would be noticed too.
  expect(sales).toHaveLength(1);
  expect(sales[0].headers['x-function']).toBe('recharge');
  // The backend gets the bare digits and the plain price "50" as text, not the "8888-7777" and
  // "C$50.00" seen on the screen.
  expect(sales[0].body).toMatchObject({ customer_receiver: customer, price: '50', type: 'recharge', quantity: 1 });

  await page.getByText('VOLVER A INICIO').click();
  await expect(openScreens(page)).toHaveCount(0);
  // The number is cleared after a sale, so that the next customer does not get what was meant for
  // this one.
  await expect(customerNumber(page)).toHaveValue('');
  await expect(balance(page)).toContainText('4,800.50');

  // The next sale to the same customer starts with a few digits, and shows its balance however soon it follows.
  await customerNumber(page).pressSequentially('888');
  await page.getByRole('button', { name: '8888-7777' }).click();
  await expect(customerNumber(page)).toHaveValue('8888-7777');
  await bestTopUp(page, 'C$50.00').click();
  await confirmSale(page).click();
  await page.getByText('VOLVER A INICIO').click();
  // Two sales of 50 have been paid by now: 4,850.50 − 100.00 = 4,750.50.
  await expect(balance(page)).toContainText('4,750.50');
});

test("television is sold for the customer's code, which is no phone number", async ({ page }) => {
  await bestPackages(page).getByRole('button', { name: 'Ver todos' }).click();
  await catalog(page).getByRole('button', { name: 'TV satelital', expanded: false }).click();
  await catalog(page).getByText('TV básica').click();
  // Takes the first run of digits from the field's own example, so the test needs no code of its
  // own. A placeholder without digits would make it fail here.
  const [example] = /\d+/.exec((await receiver(page).getAttribute('placeholder')) ?? '')!;
  await receiver(page).fill(example);
  await confirmSale(page).click();
  await expect(ticket(page)).toContainText(example);
});

test('a double tap sells once', async ({ page, world }) => {
  await startTopUp(page);
  // Holding the answer keeps the sale pending during both taps, which is when a second one could
  // get through.
  const sale = world.next('POST /sales/product', { hold: true });
  await confirmSale(page).dblclick();
  await sale.arrived;
  sale.release();
  await expect(ticket(page)).toBeVisible();
  expect(world.state.sales).toHaveLength(1);
});

test('without a number nothing is sold and the number is asked for', async ({ page, world }) => {
  await bestTopUp(page, 'C$50.00').click();
  // By key: so quick a tap, on the same place, counts as the second half of the one before.
  await confirmSale(page).press('Enter');
  await expect(page.getByText('Ingresa el número de teléfono del cliente.')).toBeVisible();
  // The focus matters for the next step too: the number is typed on the keyboard, into whatever
  // has the focus.
  await expect(receiver(page)).toBeFocused();
  expect(world.calls('POST /sales/product')).toHaveLength(0);

  await page.keyboard.type(customer);
  await expect(page.getByText('Ingresa el número de teléfono del cliente.')).toBeHidden();
  await confirmSale(page).click();
  await expect(ticket(page)).toBeVisible();
});

test('a price above the balance warns, and a refused sale can be tried again', async ({ page, world }) => {
  // Less than the 50 of the top-up. The app has already signed in and may have read the old
  // balance, so it is loaded again below.
  world.state.balance = 40;
  // The tab's own warning would lie over the refresh button.
  await page.reload();
  await page.locator('kv-toast').getByRole('button', { name: 'Cerrar' }).click();
  await page.getByRole('button', { name: 'Actualizar saldo' }).click();
  await expect(balance(page)).toContainText('40.00');
  await startTopUp(page);
  await expect(page.getByText('Saldo insuficiente para realizar la compra.')).toBeVisible();
  // The warning does not block the sale. The tap still reaches the backend, which refuses it.
  await confirmSale(page).click();
  await expect(page.getByText('No tienes saldo suficiente para esta venta.')).toBeVisible();

  // Raised at the backend alone: the second try must go through without a refresh in between.
  world.state.balance = 400;
  await page.getByText('VOLVER A INTENTAR').click();
  await expect(receiver(page)).toHaveValue('8888-7777');
  await confirmSale(page).click();
  await expect(ticket(page)).toBeVisible();
  expect(world.state.sales).toHaveLength(1);
});

test('a tap on a ticket that is still coming leads where it says', async ({ page }) => {
  await startTopUp(page);
  // Looks for the button once per animation frame and clicks it in the first one in which it has a
  // height, so while the ticket is still coming up. It is started before the sale, as the test
  // itself would be too slow to catch that moment.
  await page.evaluate(() => {
    const tap = () => {
      const buttons = [...document.querySelectorAll<HTMLElement>('kv-product-purchase-success ion-button')];
      const button = buttons.find(
        ({ textContent, offsetHeight }) => textContent.includes('TRANSACCIONES') && offsetHeight,
      );
      if (button) button.click();
      else requestAnimationFrame(tap);
    };
    tap();
  });
  await confirmSale(page).click();
  await expect(page).toHaveURL(/\/tabs\/reports/);
  await expect(openScreens(page)).toHaveCount(0);
  // The address is right at first in any case; half a second later it shows whether the ticket's
  // arrival has led the app elsewhere.
  await page.waitForTimeout(500);
  await expect(page).toHaveURL(/\/tabs\/reports/);
});

// Both states mean that the outcome is open. `withTicket` tells whether the screen also shows the
// customer's number.
for (const { status, withTicket } of [
  { status: 'PURCHASE_TIMEOUT', withTicket: true },
  { status: 'PURCHASE_IN_PROGRESS', withTicket: false },
]) {
  test(`${status} leads to the transactions`, async ({ page, world }) => {
    const message = 'Estamos procesando la venta';
    // The text travels as JSON inside a string, so it is encoded here and once more with the whole
    // body.
    const formattedValue = JSON.stringify({ message, description: 'Revisa tus transacciones en unos minutos.' });
    const result = { status, code: '202', result_message: { value: message, formattedValue } };
    world.next('POST /sales/product', { status: 409, body: { response: { result } } });
    await startTopUp(page);
    await confirmSale(page).click();

    const inProgress = page.locator('kv-product-purchase-in-progress');
    await expect(inProgress.getByRole('heading', { name: message })).toBeVisible();
    // With `visible` false this demands the opposite, that the number is not to be seen.
    await expect(inProgress.getByText('8888-7777')).toBeVisible({ visible: withTicket });
    await inProgress.getByText('VER MIS TRANSACCIONES').click();
    await expect(page).toHaveURL(/\/tabs\/reports/);
    await expect(openScreens(page)).toHaveCount(0);
  });
}

test('a connection that breaks during the sale offers no second try', async ({ page, world }) => {
  // The browser itself repeats a request for each kept connection that breaks.
  world.next('POST /sales/product', { drop: true, times: 20 });
  await startTopUp(page);
  await confirmSale(page).click();
  // After a broken connection the sale may or may not have been booked, so the app points to the
  // transactions instead of selling again.
  await expect(page.getByText('VER MIS TRANSACCIONES')).toBeVisible();
  await expect(page.getByText('VOLVER A INTENTAR')).toBeHidden();

  // Escape leads home, never back to a checkout that could sell again.
  await page.keyboard.press('Escape');
  await expect(openScreens(page)).toHaveCount(0);
  await expect(customerNumber(page)).toHaveValue('');
  expect(world.state.sales).toHaveLength(0);
});

test('a package is found by what it holds, and an own amount is sold from the catalogue', async ({ page, world }) => {
  await customerNumber(page).fill(customer);
  await bestPackages(page).getByRole('button', { name: 'Ver todos' }).click();
  await expect(catalog(page).getByRole('tab', { name: 'Paquetes' })).toHaveAttribute('aria-selected', 'true');
  await catalog(page).getByRole('searchbox').fill('roaming');
  // A list demands exactly these packages in this order, so anything else the search let through
  // would fail.
  await expect(catalog(page).locator('.package')).toHaveText([/Centroamérica 5/, /Centroamérica 10/]);

  await catalog(page).getByRole('tab', { name: 'Recargas' }).click();
  const amount = catalog(page).getByLabel('Otro monto');
  await amount.fill('5');
  await catalog(page).getByRole('button', { name: 'Continuar' }).click();
  await expect(page.getByText('El monto ingresado no es correcto.')).toBeVisible();
  // Selects the old "5", so that typing replaces it; otherwise the new digits would be added to
  // it.
  await amount.press('ControlOrMeta+A');
  await amount.pressSequentially('1250.00');
  await expect(page.getByText('El monto ingresado no es correcto.')).toBeHidden();
  await catalog(page).getByRole('button', { name: 'Continuar' }).click();
  await expect(checkout(page)).toContainText('C$1,250.00');
  await confirmSale(page).click();
  await expect(ticket(page)).toContainText('C$1,250.00');
  await page.getByText('VOLVER A INICIO').click();
  await expect(openScreens(page)).toHaveCount(0);
  // The list must match in length as well, so this also proves a single sale, with 1250.00 booked
  // as the number 1250.
  expect(world.state.sales).toMatchObject([{ phone: customer, price: 1250, type: 'recharge' }]);
});
