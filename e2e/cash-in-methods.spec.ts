import type { Page } from '@playwright/test';
import { cashIn } from '../backend/areas/cash-in';
import { expect, test } from './fixtures';

/** The way from the sales tab to a payment method's first screen. */
async function startPayment(page: Page, method: string, amount = 'C$1,000.00'): Promise<void> {
  await page.getByRole('button', { name: 'Comprar saldo' }).first().click();
  await page.locator('kv-cash-in').getByText(amount).click();
  await page.locator('kv-cash-in-menu-options').getByText(method).click();
}

async function fillCard(page: Page, number = '4111111111111111') {
  const form = page.locator('kv-cash-in-credit-card');
  await form.getByLabel('Número de tarjeta').pressSequentially(number);
  await form.getByLabel('Nombre en la tarjeta').fill('Rosa Amador');
  await form.getByLabel('Vence').pressSequentially('1239');
  await form.getByLabel('CVV').pressSequentially('321');
  return form;
}

test('a card pays once, and its number travels encrypted alone', async ({ page, world, signIn }) => {
  // The script's origin is on nobody's list.
  await signIn();
  await startPayment(page, 'Tarjeta');
  const form = page.locator('kv-cash-in-credit-card');
  const next = form.getByRole('button', { name: 'CONTINUAR' });
  await form.getByLabel('Número de tarjeta').pressSequentially('4111111111111112');
  await expect(form.getByText('hay un dígito equivocado')).toBeVisible();
  await expect(form.getByAltText('Visa')).toHaveCount(2);
  await form.getByLabel('Número de tarjeta').fill('');
  await form.getByLabel('Vence').pressSequentially('0120');
  await expect(form.getByText('ya venció')).toBeVisible();
  await form.getByLabel('Vence').fill('');
  await expect(next).toBeDisabled();
  await fillCard(page);
  await next.dblclick();
  const confirmation = page.locator('kv-cash-in-payment-confirm');
  await expect(confirmation).toHaveCount(1);
  await expect(confirmation).toContainText('**** 1111');
  await confirmation.getByRole('button', { name: 'PAGAR' }).dblclick();

  const receipt = page.locator('kv-cash-in-payment-success');
  await expect(receipt).toContainText('1,030.00');
  expect(cashIn(world).cards).toEqual([
    { cardNumber: '4111111111111111', expirationDate: '12/39', cardType: 'Visa', cvv: '321' },
  ]);
  expect(JSON.stringify(world.requests)).not.toContain('4111111111111111');
  await expect(page.locator('#fingerPrintCashin')).toHaveCount(0);
  // Back closes the whole road: nothing is left that could pay again.
  await page.keyboard.press('Escape');
  await expect(page.locator('ion-modal')).toHaveCount(0);
  expect(world.calls('POST /cashin/submit-order')).toHaveLength(1);
});
