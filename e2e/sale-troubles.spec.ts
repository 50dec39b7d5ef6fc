/*
 * Tests what a retailer sees when selling goes wrong: answers that come late, fail or contradict
 * themselves, taps at the wrong moment, and screens too small for their text. Most tests sign in,
 * bring a top-up to the checkout with `startTopUp`, disturb the backend or the page, and then
 * compare the screen with the sales the backend has booked. A held answer is the main tool:
 * `arrived` tells that the request is there, `release` lets it be answered. Queued answers must be
 * in place before the step that asks for them.
 */
import type { Page } from '@playwright/test';
import { refuse } from '../backend/answers';
import { expect, test } from './fixtures';
import { carousel, offers, offerSheet } from './pages/offers';
import { tab } from './pages/tab-bar';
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
const SALE = 'POST /sales/product';
const unknown = (page: Page) => page.locator('kv-product-purchase-in-progress');

/**
 * Fills in the number, opens the checkout of a C$50.00 top-up and waits until it can be confirmed,
 * but leaves the confirming to the test. `opened` runs between the opening and that wait, for a
 * checkout that needs help before its button becomes enabled.
 */
async function startTopUp(page: Page, opened = async () => {}): Promise<void> {
  await customerNumber(page).fill(customer);
  await bestTopUp(page, 'C$50.00').click();
  await opened();
  await expect(confirmSale(page)).toBeEnabled();
}

test('a sale whose answer does not come ends on what nobody knows, and its late answer opens nothing', async ({
  page,
  world,
  signIn,
}) => {
  await signIn();
  await startTopUp(page);
  // Also where its texts cannot be read.
  world.next('/sales/in-progress/configuration', { status: 500 });
  const sale = world.next(SALE, { hold: true });
  // The clock is taken over after the app has started but before the tap, so that the timers of
  // this sale can be run forward by hand.
  await page.clock.install();
  await confirmSale(page).click();
  await sale.arrived;
  // Lets 61 seconds of timers pass at once, enough for the app to stop waiting for the sale.
  await page.clock.runFor(61_000);
  await expect(unknown(page).getByRole('heading')).toHaveText('No sabemos si la venta se hizo');
  await expect(unknown(page)).toContainText('Revisa tus transacciones antes de venderla otra vez.');
  for (const text of ['8888-7777', 'Recarga C$50', 'C$50.00']) await expect(unknown(page)).toContainText(text);
  // Nobody knows whether the sale was booked, so offering a second try could sell it twice.
  await expect(page.getByText('VOLVER A INTENTAR')).toHaveCount(0);

  sale.release();
  // The backend books the sale on release, after the app has given up. The balance further down
  // must therefore show it, 4,850.50 − 50.00 = 4,800.50.
  await expect.poll(() => world.state.sales.length).toBe(1);
  await unknown(page).getByText('VOLVER A INICIO').click();
  // Gives the app's timers two more seconds, in which a screen opened by the late answer would
  // show up.
  await page.clock.runFor(2000);
  await expect(openScreens(page)).toHaveCount(0);
  await expect(balance(page)).toContainText('4,800.50');
  expect(world.calls(SALE)).toHaveLength(1);
});

test('a refusal that looks like an answer is no sale, and no missing text covers what is said of it', async ({
  page,
  world,
  signIn,
}) => {
  // A checkout without its configured actions must still be able to sell and to try again.
  world.document('/sales/product-detail/configuration').actions = null;
  // Nor does what the sales tab beneath still waits for.
  const banner = world.next('/loans/banner/configuration', { status: 500, hold: true });
  await signIn();
  await startTopUp(page);
  for (const document of ['product-purchase-error', 'product-confirmation']) {
    world.next(`/sales/${document}/configuration`, { status: 500 });
  }
  // The body says refused and even carries a price without a value, while the status set below
  // says 200. The spread comes first so that 200 replaces the 409; the app has to judge by the
  // body.
  const refusal = refuse(409, { message: 'El número no existe' });
  refusal.body.response.data = { price: { value: null } };
  world.next(SALE, { ...refusal, status: 200 });
  await confirmSale(page).click();
  await expect(page.getByText('El número no existe')).toBeVisible();
  await page.getByRole('button', { name: 'VOLVER A INTENTAR' }).click();
  await confirmSale(page).click();
  await expect(ticket(page).getByRole('heading')).toHaveText('Venta exitosa');
  // The banner has been waiting since the sign-in. Its failure is let loose now, while the ticket
  // is open, where a message about it would be out of place.
  await banner.arrived;
  banner.release();
  // A check for no toast would pass at once, before one had time to appear.
  await page.waitForTimeout(500);
  await expect(page.locator('ion-toast')).toHaveCount(0);
  // The refused try was not booked; the second one was.
  expect(world.state.sales).toHaveLength(1);
});

test('a connection that fails after the sale writes nothing over its ticket', async ({ page, world, signIn }) => {
  await signIn();
  await startTopUp(page);
  // With a new configuration the app asks for more than nobody has tapped for.
  world.raiseGeneration();
  // Held, so that the sale is through and its ticket open before the connection breaks.
  const tabs = world.next('/tabs/configuration', { hold: true });
  await confirmSale(page).click();
  await expect(ticket(page).getByRole('heading')).toBeVisible();
  await tabs.arrived;
  // Listening starts before the release, because the failing request can follow it immediately.
  const failed = page.waitForEvent('requestfailed');
  // The route catches requests sent from here on; the one already held at the backend still gets
  // its answer.
  await page.route(`${world.api}/**`, (route) => route.abort());
  tabs.release();
  await failed;
  await page.waitForTimeout(500);
  // `count()` looks a single time. An assertion that retries would also be content with a toast
  // that came and went.
  expect(await page.locator('ion-toast').count()).toBe(0);
});

test('an app that is closed during a sale shows the new balance when it starts after the booking', async ({
  page,
  world,
  signIn,
}) => {
  await signIn();
  await expect(balance(page)).toContainText('4,850.50');
  await startTopUp(page);
  const sale = world.next(SALE, { hold: true });
  await confirmSale(page).click();
  await sale.arrived;
  // Loading the page again stands for closing the app: whatever was waiting for the sale's answer
  // is gone.
  await page.goto('/');
  // The sale is still held and not yet booked, so the old balance is right at this point.
  await expect(balance(page)).toContainText('4,850.50');
  sale.release();
  await expect.poll(() => world.state.sales.length).toBe(1);
  await page.goto('/');
  await expect(balance(page)).toContainText('4,800.50');
  // Starting again must not send the interrupted sale a second time.
  expect(world.calls(SALE)).toHaveLength(1);
});

test('a checkout that closes sells nothing', async ({ page, world, signIn }) => {
  await signIn();
  await startTopUp(page);
  // Runs inside the page, because the tap has to fall 40 ms after the key, while the checkout is
  // closing. A click from the test could not be timed so closely and would first wait for the
  // button to be ready.
  await page.evaluate(() => {
    const confirm = document.querySelector<HTMLElement>('kv-product-detail .confirm')!;
    document.addEventListener('keydown', () => setTimeout(() => confirm.click(), 40), { once: true });
  });
  await page.keyboard.press('Escape');
  await expect(openScreens(page)).toHaveCount(0);
  expect(world.calls(SALE)).toHaveLength(0);
});

test('an offer that comes up under the finger is not sold unread', async ({ page, world, signIn }) => {
  const { actions } = world.document('/sales/nbo/configuration');
  // With `cancel_sheet` switched off, the offer comes up as soon as the number is filled in.
  actions.find(({ name }: { name: string }) => name === 'cancel_sheet').show = false;
  await signIn();
  await bestPackages(page).getByText('1.5 GB').click();
  // Imitates a finger that was already on its way: 100 ms after a dialog has been presented, the
  // offer's button is clicked. It has to be set up before the number brings the offer up.
  await page.evaluate(() => {
    const tap = () => document.querySelector<HTMLElement>('kv-nbooffertmodal ion-button')?.click();
    document.addEventListener('ionModalDidPresent', () => setTimeout(tap, 100), { once: true });
  });
  await receiver(page).fill('88451231');
  const sell = offerSheet(page).getByRole('button', { name: 'Vender esta oferta' });
  await expect(sell).toBeEnabled();
  // The button can be used by now, yet the early tap has sold nothing. The next click is a
  // deliberate one and must sell.
  expect(world.calls(SALE)).toHaveLength(0);
  await sell.click();
  await expect(ticket(page)).toBeVisible();
});

test('Escape changes neither what the number shows nor who is sold to', async ({ page, signIn }) => {
  await signIn();
  await customerNumber(page).pressSequentially('8888');
  await customerNumber(page).press('Escape');
  // The pattern fixes the four digits and leaves open what the field shows after them.
  await expect(customerNumber(page)).toHaveValue(/^8888/);
  await customerNumber(page).pressSequentially('7777');
  // The digits typed after Escape join the earlier ones, so field and customer have not drifted
  // apart.
  await expect(customerNumber(page)).toHaveValue('8888-7777');
  // Nothing more to type: the keyboard makes room.
  await expect(customerNumber(page)).not.toBeFocused();
});

test('the browser’s back does not leave for the sign-in, not in the middle of a sale either', async ({
  page,
  signInByHand,
}) => {
  await signInByHand();
  await startTopUp(page);
  // Going back twice shows that the first time does not use up the protection.
  for (let times = 0; times < 2; times++) {
    await page.evaluate(() => history.back());
    await expect(page).toHaveURL(/\/tabs\/sales$/);
    await expect(receiver(page)).toHaveValue('8888-7777');
  }
  await confirmSale(page).click();
  await expect(ticket(page)).toBeVisible();
});

test('what could not be loaded says so, and comes with the next try or visit', async ({ page, world, signIn }) => {
  // A status of 200 with an empty body: the request succeeds, but there is nothing to work with.
  // It has to count as a failure all the same.
  const failing = (document: string) => world.next(`/${document}/configuration`, { status: 200, body: null });
  const retries = page.locator('kv-load-failed').getByRole('button', { name: 'INTENTA DE NUEVO' });
  failing('sales');
  await signIn();
  // The document of the whole tab failed, so there is one retry and not one for each section.
  await expect(retries).toHaveCount(1);
  for (const document of ['phone-number', 'topup', 'packages', 'balance']) failing(`sales/${document}`);
  await retries.click();
  // Four documents fail but three retries appear, since the balance offers its own refresh button
  // instead.
  await expect(retries).toHaveCount(3);
  // By then the balance has failed too.
  await expect(balance(page).getByRole('button', { name: 'Actualizar saldo' })).toBeVisible();
  // Leaving the tab and coming back is enough to load what failed, without a tap on the retries.
  await tab(page, 'Reportes').click();
  await tab(page, 'Ventas').click();
  await expect(balance(page)).toContainText('4,850.50');
  await expect(retries).toHaveCount(0);

  failing('sales/product-detail');
  // The checkout's own document fails, so the retry is tapped in the `opened` step; the wait for
  // an enabled button comes after it.
  await startTopUp(page, () => retries.click());
  await confirmSale(page).click();
  await ticket(page).getByText('VOLVER A INICIO').click();

  failing('sales-all/packages');
  world.next('GET /products-category', { status: 200, body: null });
  await bestPackages(page).getByRole('button', { name: 'Ver todos' }).click();
  // Two things were made to fail, the document of the packages and the product categories, hence
  // two retries.
  await retries.click();
  await retries.click();
  await expect(catalog(page).locator('.package').first()).toBeVisible();
});

test('money is never cut, and what matters is in sight on a small phone with a large font', async ({
  page,
  world,
  signIn,
}) => {
  world.state.balance = 1234567.5;
  await page.setViewportSize({ width: 360, height: 640 });
  await signIn();
  // Polls until the last element with exactly this text lies within its `kv-fit`, and that within
  // the window. With a box from 20 to 340 on the 360 pixel screen, text from 19 to 341 still
  // passes, because one pixel of rounding is allowed on either side. Without a surrounding
  // `kv-fit` the answer is false and polling goes on.
  const isWhole = (text: string) =>
    expect
      .poll(() =>
        page
          .getByText(text, { exact: true })
          .last()
          .evaluate((line) => {
            const { left, right } = line.getBoundingClientRect();
            // While the checkout loads, the last one is that of a top-up.
            const place = line.closest('kv-fit')?.getBoundingClientRect();
            return !!place && left >= place.left - 1 && right <= place.right + 1 && place.right <= innerWidth;
          }),
      )
      .toBe(true);
  // Forces a font far larger than the layout expects; the amount must then shrink or adapt instead
  // of being cut.
  const enlarge = () => page.addStyleTag({ content: 'kv-fit { font-size: 45px !important }' });
  await isWhole('C$1,234,567.50');
  await customerNumber(page).fill('88451231');
  await expect(offers(page).first()).toBeInViewport({ ratio: 0.9 });
  await expect(carousel(page)).toBeInViewport();
  await enlarge();
  await isWhole('C$1,234,567.50');

  await bestTopUp(page, 'C$50.00').click();
  await isWhole('C$1,234,567.50');
  await isWhole('C$50.00');
  await confirmSale(page).click();
  await expect(ticket(page).getByText('C$50.00', { exact: true })).toBeInViewport({ ratio: 1 });
});

test('a warning about little balance covers neither balance nor number', async ({ page, world, signIn }) => {
  world.state.balance = 60;
  await signIn();
  await expect(page.locator('kv-toast')).toContainText('Tu saldo es menor a');
  // Measures several places together. `boundingBox` gives null for something not visible, so
  // callers need to know that the places are shown.
  const tops = async (...places: ReturnType<Page['locator']>[]) =>
    Promise.all(places.map(async (place) => (await place.boundingBox())!));
  const [warning, money, number] = await tops(page.locator('kv-toast .toast'), balance(page), customerNumber(page));
  // `y` grows downwards and `y + height` is the lower edge. A warning at 10 that is 50 high means
  // that the balance may start at 60 at the earliest.
  expect(money.y).toBeGreaterThanOrEqual(warning.y + warning.height);
  expect(number.y).toBeGreaterThan(money.y);

  // The price of 100 exceeds the balance of 60, which brings up the second warning, now above the
  // checkout.
  await bestTopUp(page, 'C$100.00').click();
  const shortage = page.locator('ion-toast .toast-wrapper');
  await expect(shortage).toContainText('Saldo insuficiente');
  const [toast, customer] = await tops(shortage, checkout(page).locator('kv-phone-number'));
  expect(toast.y).toBeGreaterThanOrEqual(customer.y + customer.height);
});

test('an amount that cannot be sold says which can', async ({ page, signIn }) => {
  await signIn();
  await bestPackages(page).getByRole('button', { name: 'Ver todos' }).click();
  await catalog(page).getByRole('tab', { name: 'Recargas' }).click();
  const amount = catalog(page).getByLabel('Otro monto');
  // 5 lies below the smallest amount of C$10.00 that the description names.
  await amount.fill('5');
  await catalog(page).getByRole('button', { name: 'Continuar' }).click();
  await expect(amount).toBeFocused();
  await expect(amount).toHaveAttribute('aria-invalid', 'true');
  // The lower limit is fixed and the upper one left open, so another maximum does not break the
  // test.
  await expect(amount).toHaveAccessibleDescription(/^Escribe un monto entre C\$10.00 y C\$[\d,]+.00\.$/);
  await amount.fill('60');
  // The mark goes as soon as the amount is right, before "Continuar" is tapped again.
  await expect(amount).toHaveAttribute('aria-invalid', 'false');
  await catalog(page).getByRole('button', { name: 'Continuar' }).click();
  await expect(checkout(page)).toContainText('C$60.00');
});
