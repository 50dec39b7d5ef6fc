/*
 * Covers what the sales tab itself does before a sale: the order of its sections, the balance with
 * its refreshing, hiding and warnings, and the typing or pasting of a customer's number. The tests
 * change the backend's documents or balance, before or after the sign-in, and look at how the open
 * tab follows. Where the app must hold back, they count requests or warnings instead of looking
 * for a text.
 */
import type { MenuEntry } from '../src/app/core/config/configuration-document';
import { expect, test } from './fixtures';
import { balance, bestTopUp, checkout, confirmSale, customerNumber, openScreens } from './pages/sale';
import { sections } from './pages/sales-tab';

test('the backend orders the sections of the sales tab, also while it is open', async ({ page, world, signIn }) => {
  const menu: MenuEntry[] = world.document('/sales/configuration');
  // Sorts the served menu in place. A name that is not listed has index −1 and so comes before the
  // listed ones, which is why the cash-in button leads the first expected order although `put`
  // does not mention it.
  const put = (...names: string[]) =>
    menu.sort((left, right) => names.indexOf(left.menuName) - names.indexOf(right.menuName));
  put('sales_balance', 'sales_phone_number', 'sales_packages_best_seller', 'sales_topup_best_seller');
  await signIn();
  const [number, packages, topUps] = ['kv-phone-number', 'kv-best-selling-packages', 'kv-best-selling-recharges'];
  // Polled, because `sections` reads the tab as it is at that moment and the sections may still be
  // loading.
  await expect.poll(() => sections(page)).toEqual(['kv-cashin-btn', 'kv-balance', number, packages, topUps]);

  put('sales_balance', 'sales_topup_best_seller', 'sales_phone_number', 'sales_packages_best_seller');
  // Both cash-in entries are switched off, so that the button disappears from the tab.
  menu.find(({ menuName }) => menuName === 'sales_cashin')!.enabled = false;
  menu.find(({ menuName }) => menuName === 'sales_cashin_credit_loan')!.enabled = false;
  // Tells the app that its configuration is out of date. The refresh of the balance then gives it
  // a request to notice that by, without leaving the tab.
  world.raiseGeneration();
  await page.getByRole('button', { name: 'Actualizar saldo' }).click();
  await expect.poll(() => sections(page)).toEqual(['kv-balance', topUps, number, packages]);
});

test('the balance is refreshed when asked, but not twice in a row', async ({ page, world, signIn }) => {
  await signIn();
  await expect(balance(page)).toContainText('C$4,850.50');
  world.state.balance = 1200;
  const refresh = page.getByRole('button', { name: 'Actualizar saldo' });
  await refresh.click();
  await expect(balance(page)).toContainText('C$1,200.00');
  // Counted right after a successful refresh: the next tap comes too soon and must add no request.
  const asked = world.calls('/sales/balance').length;
  await refresh.click();
  await expect(balance(page)).toContainText('C$1,200.00');
  expect(world.calls('/sales/balance')).toHaveLength(asked);

  // Moves the page's clock a minute ahead, past the pause between two refreshes.
  await page.clock.install({ time: Date.now() + 60_000 });
  world.next('/sales/balance', { status: 500 });
  await refresh.click();
  await expect(balance(page)).toContainText('C$-----');
  // A failed refresh starts no pause, so the retailer can ask again straight away and the dashes
  // give way to the amount.
  await refresh.click();
  await expect(balance(page)).toContainText('C$1,200.00');
});

test('a hidden balance is hidden in every header', async ({ page, signIn }) => {
  await signIn();
  await page.getByRole('button', { name: 'Ocultar saldo' }).click();
  await expect(balance(page)).toContainText('C$••••••');
  await bestTopUp(page, 'C$50.00').click();
  await expect(checkout(page)).toContainText('C$••••••');
  // Hiding is shared between the headers: shown again in the checkout, the balance is also
  // readable on the tab after going back.
  await checkout(page).getByRole('button', { name: 'Mostrar saldo' }).click();
  await checkout(page).getByRole('button', { name: 'Volver' }).click();
  await expect(balance(page)).toContainText('C$4,850.50');
});

test('leaving an unfinished number says what is wrong, until typing goes on', async ({ page, signIn }) => {
  await signIn();
  // Five of eight digits. The warning waits for the field to be left, so that nobody is corrected
  // while still typing.
  await customerNumber(page).pressSequentially('88451');
  await customerNumber(page).blur();
  const warning = page.getByText('El número debe tener 8 dígitos.');
  await expect(warning).toBeVisible();
  // Puts the cursor behind the last digit, so that 88451 and 207 join to 8845-1207.
  await customerNumber(page).press('End');
  await customerNumber(page).pressSequentially('207');
  await expect(warning).toBeHidden();
  await expect(customerNumber(page)).toHaveValue('8845-1207');
});

test('a number pasted with its dialling prefix is still the same customer', async ({ page, context, signIn }) => {
  // Without this permission the page could not write the text that is pasted afterwards.
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await signIn();
  await customerNumber(page).click();
  const paste = async (text: string) => {
    await page.evaluate((copied) => navigator.clipboard.writeText(copied), text);
    await page.keyboard.press('ControlOrMeta+V');
  };
  // A number from another country is not cut down to eight digits that would belong to somebody
  // else; the field stays empty.
  await paste('+1 305 555 0123');
  await expect(customerNumber(page)).toHaveValue('');
  // Here +505 is dropped and the remaining eight digits are kept.
  await paste('+505 8845 1207');
  await expect(customerNumber(page)).toHaveValue('8845-1207');
});

test('a store that runs out of balance is led to buying more', async ({ page, world, signIn }) => {
  // One cent below the limit of C$500 named in the warning.
  world.state.balance = 499.99;
  await signIn();
  const warning = page.locator('kv-toast');
  await expect(warning).toContainText('Tu saldo es menor a C$500');
  await warning.getByRole('button', { name: 'Comprar saldo' }).click();
  await expect(page.locator('kv-cash-in')).toBeVisible();
  await expect(warning).toBeHidden();
});

test('a warning about the balance is never taken for another product', async ({ page, world, signIn }) => {
  const warning = page.getByText('Saldo insuficiente para realizar la compra.');
  world.state.balance = 60;
  // Held, so that both products are opened while the balance is still unknown.
  const late = world.next('GET /sales/balance', { hold: true });
  await signIn();
  await late.arrived;
  // The first product costs more than the balance of 60 and is closed again; the second can be
  // paid and stays open. When the balance arrives, a warning could only stem from the first.
  for (const price of ['C$100.00', 'C$50.00']) {
    await expect(openScreens(page)).toHaveCount(0);
    await bestTopUp(page, price).click();
    await expect(confirmSale(page)).toBeVisible();
    if (price === 'C$100.00') await page.keyboard.press('Escape');
  }
  late.release();
  await expect(checkout(page)).toContainText('C$60.00');
  await page.waitForTimeout(500);
  // Looks once, after half a second in which a wrong warning could have come up.
  expect(await warning.count()).toBe(0);

  await page.keyboard.press('Escape');
  await expect(openScreens(page)).toHaveCount(0);
  // The balance is known by now, so the same product that was closed before must warn.
  await bestTopUp(page, 'C$100.00').click();
  await expect(warning).toBeVisible();
  // The warning lies above the checkout, and goes with it.
  await page.keyboard.press('Escape');
  // The short limits see to it that checkout and warning go soon after the key; a warning that
  // lingered for longer would fail.
  await expect(openScreens(page)).toHaveCount(0, { timeout: 2000 });
  await expect(warning).toBeHidden({ timeout: 2000 });
});

test('the notification centre opens, says that there is nothing to read and closes', async ({ page, signIn }) => {
  await signIn();
  await page.getByRole('button', { name: 'Notificaciones' }).click();
  const center = page.locator('kv-notification-center');
  await expect(center.getByText('No tienes notificaciones')).toBeVisible();
  await center.getByRole('button', { name: 'Volver' }).click();
  await expect(center).toBeHidden();
});
