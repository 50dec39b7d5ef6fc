/*
 * Drives the store credit from the sales tab in the browser and then looks into the simulated
 * backend, the world, to see what was really booked. The tests arrange limits and credits in the
 * world before signIn, so that the app finds them at its start. Then they go through the loan
 * screen or the loan history, which the small locator functions find anew at each use. Screen
 * texts alone prove little here, so a test that moves money ends on the balance, orders, deposits
 * or credit in use that the world holds.
 */
import type { Page } from '@playwright/test';
import { formatMoney } from '../backend/answers';
import { cashIn } from '../backend/areas/cash-in';
import { createLoans, dateIn, lend } from '../backend/areas/loans';
import { analyticsEvents, analyticsSettings } from '../backend/outside/analytics';
import type { World } from '../backend/world';
import { expect, test } from './fixtures';
import { carousel } from './pages/offers';

const loanScreen = (page: Page) => page.locator('kv-cash-in-credit-loan');
const loansHistory = (page: Page) => page.locator('kv-loans-history');
const banner = (page: Page) => carousel(page).locator('kv-loans-banner').getByRole('button');

/**
 * Sets the limit as a number and as its formatted text together, since the app gets both and they
 * must agree. Call it before signIn: the banner shows the limit right after the start.
 */
function allowLoansUpTo(world: World, value: number): void {
  world.keep(createLoans).available_credit = { value, formatValue: formatMoney(value) };
}

test('the store borrows no more than it may, and its balance rises by the loan', async ({ page, world, signIn }) => {
  allowLoansUpTo(world, 3000);
  // Taken before the loan as a plain number, so the later change of world.state.balance does not
  // reach it and the two can be compared.
  const { balance } = world.state;
  await signIn();
  await expect(banner(page)).toContainText('C$3,000.00');
  await banner(page).click();
  const amount = (text: string) => loanScreen(page).getByRole('button', { name: text });
  await expect(amount('C$3,000.00')).toBeEnabled();
  await expect(amount('C$5,000.00')).toBeDisabled();
  const other = loanScreen(page).getByLabel('Otro monto');
  // One more than the limit of 3000, thus the smallest whole amount that must be refused. The
  // message has to name the limit, and the button must stay disabled.
  await other.fill('3001');
  await expect(loanScreen(page).getByRole('alert')).toContainText('C$3000');
  await expect(amount('CONTINUAR')).toBeDisabled();

  // Two quick clicks on purpose: they may open only one confirmation, and the single order at the
  // end shows that only one loan was made.
  await amount('C$1,000.00').dblclick();
  const confirmation = page.locator('kv-cash-in-payment-confirm');
  await expect(confirmation).toHaveCount(1);
  await expect(confirmation.locator('ion-title')).toHaveText('Préstamo');
  await expect(confirmation).toContainText(`Fecha de pago ${dateIn(7)}`);
  await expect(confirmation).toContainText('Al confirmar aceptas los');
  await confirmation.getByRole('button', { name: 'Confirmar' }).click();
  await expect(page.locator('kv-cash-in-payment-success')).toContainText('C$1,000.00');
  // The booking as the world sees it: the balance has grown by exactly the 1000 borrowed, and the
  // credit in use, which has to start at zero for this, is 1000 as well.
  expect(world.state.balance).toBe(balance + 1000);
  expect(world.keep(createLoans).credit_in_use.value).toBe(1000);
  expect(cashIn(world).orders).toHaveLength(1);
});

test('a store that may not borrow is told so until it closes the message', async ({ page, world, signIn }) => {
  allowLoansUpTo(world, 0);
  await signIn();
  await page.getByRole('button', { name: 'Pedir préstamo' }).click();
  const message = page.getByText('Por ahora no puedes pedir un préstamo');
  await expect(message).toBeVisible();
  await page.getByRole('button', { name: 'Entendido' }).click();
  await expect(message).toHaveCount(0);
  // Choosing an amount brings the message back although it was closed before. Leaving the loan
  // screen has to take it away too, not only the button in the message.
  await loanScreen(page).getByRole('button', { name: 'C$500.00' }).click();
  await expect(message).toBeVisible();
  await loanScreen(page).getByRole('button', { name: 'Volver' }).click();
  await expect(message).toHaveCount(0);
  // Neither the banner nor the amount may have got as far as asking for an order.
  expect(world.calls('GET /cashin/create-order')).toHaveLength(0);
});

test('chosen credits are paid by a deposit of their sum', async ({ page, world, signIn }) => {
  world.settings['mixpanel'] = analyticsSettings(world);
  // Three credits of 1500, 2000 and 700, which make the 4,200.00 that the history shows. The first
  // two are overdue and due today, the third is due in five days. They are lent before signIn so
  // that the history has them from the start.
  lend(world, 1500, dateIn(-2), { value: 'VENCIDO', formatValue: 'Vencido' });
  lend(world, 2000, dateIn(0), { value: 'VENCE HOY', formatValue: 'Vence hoy' });
  lend(world, 700, dateIn(5));
  await signIn();
  await banner(page).click();
  await expect(loansHistory(page).getByText('C$ 4,200.00')).toHaveCSS('color', 'rgb(192, 31, 31)');
  await expect(loansHistory(page).locator('kv-badge')).toHaveText(['Vencido', 'Vence hoy', 'Pagado']);
  const pay = loansHistory(page).getByRole('button', { name: 'PAGAR CRÉDITOS' });
  const credits = loansHistory(page).locator('ion-checkbox');
  // Choosing a credit and taking the choice back shows that the button follows the present
  // selection, and leaves nothing chosen before the two that are meant to be paid.
  await credits.nth(2).click();
  await expect(pay).toBeEnabled();
  await credits.nth(2).click();
  await expect(pay).toBeDisabled();
  await credits.nth(0).click();
  await credits.nth(1).click();
  await pay.click();
  const accounts = page.locator('kv-cash-in-bank-deposit-select');
  await accounts.getByRole('combobox').click();
  await accounts.getByRole('option', { name: 'Istmo' }).click();
  // Gives the properties of the first event with that name, or undefined while there is none. The
  // first expectation therefore polls; the second reads once, so the split must have been reported
  // by the time the payment info is.
  const reported = (name: string) => analyticsEvents(world).find(({ event }) => event === name)?.properties;
  await expect.poll(() => reported('Payment Info Selected')).toMatchObject({ product_price: 3500 });
  expect(reported('Credit Payment Split')).toMatchObject({ amounts: [{ amount: 1500 }, { amount: 2000 }] });

  await accounts.getByRole('button', { name: 'SUBIR COMPROBANTE' }).click();
  const voucher = page.locator('kv-cash-in-attach-file');
  await voucher.locator('input[type=file]').setInputFiles('src/assets/icons/icon-128x128.png');
  const next = voucher.getByRole('button', { name: 'CONTINUAR' });
  await expect(next).toBeEnabled();
  // All of it goes to the credits.
  await expect(voucher.getByRole('button', { name: 'Dividir' })).toHaveCount(0);
  await next.click();
  const contact = page.locator('kv-alert-form-modal');
  await contact.getByRole('textbox').pressSequentially('88451207');
  await contact.getByRole('button', { name: 'CONTINUAR' }).click();
  await page.getByRole('button', { name: 'ENVIAR COMPROBANTE' }).click();
  await expect(page.locator('kv-cash-in-payment-success')).toBeVisible();
  // The sum 1500 + 2000 arrives as the text '3,500' and goes wholly to credit, with zero for the
  // other two purposes. Extra fields are ignored by the match, but the lengths of the lists count:
  // one deposit, two credits.
  expect(cashIn(world).deposits).toMatchObject([
    {
      amountTransferred: '3,500',
      paymentDetails: { credit: '3,500', voltAnza: '0', kuvoMoney: '0' },
      creditsToPayment: [{ amount: { value: 1500 } }, { amount: { value: 2000 } }],
    },
  ]);
  // Of the 4200 lent, 3500 are paid, which leaves the 700 of the credit that was not chosen.
  expect(world.keep(createLoans).credit_in_use.value).toBe(700);
});

test('a store without credits is led to its first one', async ({ page, world, signIn }) => {
  world.keep(createLoans).credits.attributes = [];
  await signIn();
  // As by the browser's own buttons: a start of the app ends on a tab.
  await page.evaluate(() => {
    // pushState changes the address without telling anyone, so the popstate event is sent by hand
    // to make the router go there. Opening the address with a page load would not do, as the start
    // leads to a tab.
    history.pushState({}, '', '/tabs/sales/loans-history');
    dispatchEvent(new PopStateEvent('popstate', { state: {} }));
  });
  await loansHistory(page).getByRole('button', { name: 'PEDIR UN PRÉSTAMO' }).click();
  await loanScreen(page).getByRole('button', { name: 'Volver' }).click();
  // Each tap on the back button undoes one step: first the loan screen goes, then the history. The
  // end of the pattern matters, because the address of the history begins with /tabs/sales too.
  await expect(loanScreen(page)).toHaveCount(0);
  await loansHistory(page).getByRole('button', { name: 'Volver' }).click();
  await expect(page).toHaveURL(/\/tabs\/sales$/);
});
