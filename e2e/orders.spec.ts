import type { Locator, Page } from '@playwright/test';
import { expect, test } from './fixtures';
import { arrangeFlow, startActivation } from './pages/journey';
import { bestTopUp, checkout, confirmSale, customerNumber } from './pages/sale';

/** A finger that was on its way to the button when the back key was pressed. */
async function tapAfterBack(page: Page, button: Locator): Promise<void> {
  await expect(button).toBeEnabled();
  // What has just appeared takes no tap yet.
  await page.waitForTimeout(500);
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
  await page.keyboard.press('Escape');
  await expect(page.locator('ion-modal')).toHaveCount(0);

  await startActivation(page);
  await page.locator('kv-confirmation').getByText('El cliente confirma').click();
  await tapAfterBack(page, page.getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' }));
  const orders = world.requests.filter(({ path, method }) => method === 'POST' && /order|product/.test(path));
  expect(orders).toEqual([]);
});

test('an order whose answer got lost is booked once, however often it is sent', async ({ page, world, signIn }) => {
  await signIn();
  await customerNumber(page).fill('88887777');
  await bestTopUp(page, 'C$50.00').click();
  const { balance } = world.state;
  // The browser itself sends it again where a kept connection breaks.
  world.next('POST /sales/product', { lose: true });
  await confirmSale(page).click();
  await expect(page.locator('kv-product-purchase-success, kv-product-purchase-in-progress')).toBeVisible();
  expect(world.calls('POST /sales/product').length).toBeGreaterThan(1);
  expect(world.state.balance).toBe(balance - 50);
});
