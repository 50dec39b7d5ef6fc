/*
 * Drives top-ups, package sales and balance refreshes against a scripted backend, and checks when
 * the wallet login comes up and what is sold after it. Each test edits the configuration documents
 * in `world` before `signIn`, acts on the page, and then reads the recorded calls or sales. An
 * answer set with `world.next` must be in place before the step that triggers its request. The
 * login's state lives in the browser's storage under `CapacitorStorage.auth-mfs` keys, which
 * several tests write directly to stage a valid, ended or differently started login.
 */
import type { Page } from '@playwright/test';
import { data, refuse } from '../backend/answers';
import type { World } from '../backend/world';
import { FakeDevice } from './fake-device';
import { expect, test } from './fixtures';
import { bestPackages, catalog, checkout, confirmSale, customerNumber, ticket } from './pages/sale';
import { tab } from './pages/tab-bar';

/** The retailer pays from the mobile wallet; a price up to the maximum needs no new login. */
function payFromWallet(world: World, maximum = '0'): void {
  // Replaces the whole parameter list, so nothing else the document held there survives. With the
  // default of '0' the C$20.00 top-up has to pass through the login.
  world.document('/sales/product-detail/configuration').dataObjects.frontend.parameters = [
    { key: 'login_type', value: 'mfs' },
    { key: 'max_price_without_login', value: maximum },
  ];
}

/**
 * Stops at the tap without waiting for an outcome, because callers expect different ones: the
 * login page, the success screen, or an address opened on the phone.
 */
async function confirmTopUp(page: Page): Promise<void> {
  await page.getByLabel('Número del cliente').fill('88123456');
  await page.getByText('C$20.00').click();
  await page.getByRole('button', { name: 'Confirmar venta' }).click();
}

/**
 * Asks only that the tab bar is in the DOM, not that it can be seen. It returns a promise, so
 * callers must await it.
 */
const backAtShop = (page: Page) => expect(page.locator('ion-tab-bar')).toBeAttached();

test('a confirmed sale is made once after the wallet login', async ({ page, world, signIn }) => {
  // The limit equals the top-up's price, so the second sale tests the edge: 20 against a maximum
  // of 20 still passes.
  payFromWallet(world, '20');
  await signIn();
  await confirmTopUp(page);
  await page.getByRole('link', { name: 'Ingresar' }).click();
  await expect(page.locator('kv-product-purchase-success')).toBeVisible();
  // An array given to `toMatchObject` must also agree in length, so this proves exactly one sale.
  expect(world.state.sales).toMatchObject([{ phone: '88123456', price: 20 }]);

  // The login still counts, and the price is within the limit.
  await page.reload();
  await backAtShop(page);
  await confirmTopUp(page);
  await expect(page.locator('kv-product-purchase-success')).toBeVisible();
  expect(world.state.sales).toHaveLength(2);
  // One passage through the login accounts for both calls, as in the refused balance test below,
  // so the second sale added none.
  expect(world.calls('GET /mfs/process-login')).toHaveLength(2);
});

test('a television package is sold to its code after the wallet login', async ({ page, world, signIn }) => {
  payFromWallet(world);
  await signIn();
  await bestPackages(page).getByRole('button', { name: 'Ver todos' }).click();
  await catalog(page).getByPlaceholder('Buscar un paquete').fill('TV básica');
  await catalog(page).getByRole('button', { name: 'TV básica' }).click();
  await checkout(page).getByLabel('Código del cliente de TV').fill('1045882312');
  await confirmSale(page).click();
  await page.getByRole('link', { name: 'Ingresar' }).click();
  await expect(ticket(page)).toBeVisible();
  // The TV customer's code travels in the same `phone` field that holds the number of a top-up.
  expect(world.state.sales).toMatchObject([{ phone: '1045882312', price: 280 }]);
  await ticket(page).getByRole('button', { name: 'VOLVER A INICIO' }).click();
  await expect(customerNumber(page)).toHaveValue('');
});

// Each row's `leave` starts on the open login page and ends the login in its own way; the shared
// body then checks that no sale was posted.
for (const { ending, leave } of [
  { ending: 'cancelled', leave: (page: Page) => page.getByRole('link', { name: 'Cancelar' }).click() },
  {
    ending: 'refused',
    leave: async (page: Page, world: World) => {
      world.next('GET /mfs/process-login', refuse(400, { message: 'No pudimos validar tu ingreso' }));
      await page.getByRole('link', { name: 'Ingresar' }).click();
    },
  },
  {
    ending: 'refused with a status of success',
    leave: async (page: Page, world: World) => {
      // Here the refusal stands in the answer's own status and not in an error code, so the app
      // has to read the body to notice it.
      world.next('GET /mfs/process-login', data({}, { status: 'ERROR', message: 'No pudimos validar tu ingreso' }));
      await page.getByRole('link', { name: 'Ingresar' }).click();
      await expect(page.getByText('No pudimos validar tu ingreso')).toBeVisible();
    },
  },
  { ending: 'abandoned', leave: (page: Page) => page.goto('/') },
]) {
  test(`a wallet login that is ${ending} sells nothing, now or later`, async ({ page, world, signIn }) => {
    payFromWallet(world);
    await signIn();
    await confirmTopUp(page);
    // Without this wait the abandoned case could navigate away before the login had begun, and
    // would prove nothing.
    await page.getByRole('link', { name: 'Ingresar' }).waitFor();
    await leave(page, world);
    await backAtShop(page);
    // Abandoning loads the app afresh, so no sale is open there. The other endings return to the
    // open sale, which has to be closed before another amount can be tapped.
    if (ending !== 'abandoned') {
      // The sale stands as it was, for another try.
      await expect(page.getByRole('button', { name: 'Confirmar venta' })).toBeVisible();
      await page.locator('kv-product-detail').getByRole('button', { name: 'Volver' }).click();
    }
    // This second sale is opened but never confirmed, so a POST counted below could only come from
    // the earlier confirmation.
    await page.getByText('C$50.00').click();
    await expect(page.getByRole('button', { name: 'Confirmar venta' })).toBeVisible();
    expect(world.calls('POST /sales/product')).toHaveLength(0);
  });
}

test('a confirmed sale whose checkout could not open is not made by the next one', async ({ page, world, signIn }) => {
  payFromWallet(world);
  await signIn();
  await confirmTopUp(page);
  await page.getByRole('link', { name: 'Ingresar' }).waitFor();
  world.raiseGeneration();
  // Queued before the tap, since it is the return from the login that runs into this refusal.
  world.next('GET /sales/product-detail/configuration', refuse(500, { message: 'Intenta de nuevo' }));
  await page.getByRole('link', { name: 'Ingresar' }).click();
  // Hides the imported `checkout` helper for the rest of this test.
  const checkout = page.locator('kv-product-detail');
  // Without `exact` the text would match by substring and regardless of case, and so also find a
  // button labelled INTENTA DE NUEVO.
  await expect(page.getByText('Intenta de nuevo', { exact: true })).toBeVisible();
  await checkout.getByRole('button', { name: 'Volver' }).click();
  await expect(checkout).toHaveCount(0);

  await page.getByLabel('Número del cliente').fill('77123456');
  await page.getByText('C$20.00').click();
  await expect(page.getByRole('button', { name: 'Confirmar venta' })).toBeVisible();
  // A call that must not happen cannot be waited for, so half a second is allowed for a late one
  // to show up.
  await page.waitForTimeout(500);
  expect(world.calls('POST /sales/product')).toHaveLength(0);
});

test('a refused balance leads to one wallet login, not to a loop', async ({ page, world, signIn }) => {
  const { form_objects } = world.document('/sales/balance/configuration');
  // Sets the login type on the balance itself; the sale's configuration stays as it is.
  form_objects.find(({ name }: { name: string }) => name === 'balance').parameters = [
    { key: 'login_type', value: 'mfs' },
  ];
  await signIn();
  await expect(page.getByText('-----')).toBeVisible();

  // Five refusals are queued, so a repeated request would be refused again and a loop would show
  // in the counts below.
  world.next('GET /sales/balance', { ...refuse(403, { message: 'Ingresa a Kuvo Money' }), times: 5 });
  await page.getByRole('button', { name: /actualizar/i }).click();
  await page.getByRole('link', { name: 'Ingresar' }).click();
  await backAtShop(page);
  // Polled because the tab bar can be there before the request is.
  await expect.poll(() => world.calls('GET /sales/balance').length).toBe(1);
  await expect(page.getByText('-----')).toBeVisible();
  expect(world.calls('GET /mfs/process-login')).toHaveLength(2);
});

test('a number that is typed while the balance is refreshed is not lost to the wallet login', async ({
  page,
  world,
  signIn,
}) => {
  const { form_objects } = world.document('/sales/balance/configuration');
  form_objects.find(({ name }: { name: string }) => name === 'balance').parameters = [
    { key: 'login_type', value: 'mfs' },
  ];
  await signIn();
  await expect(page.getByText('-----')).toBeVisible();
  // Puts the end of the login one hour ahead (3,600,000 ms), so the app starts from a login that
  // still counts when the refusal comes.
  await page.evaluate(() => localStorage.setItem('CapacitorStorage.auth-mfs.ttl', String(Date.now() + 3_600_000)));
  const refused = world.next('GET /sales/balance', { ...refuse(403, { message: 'Ingresa' }), hold: true });
  await page.getByRole('button', { name: /actualizar/i }).click();
  // Once the request has arrived and its answer is held, the typing is sure to fall between the
  // two.
  await refused.arrived;
  await page.getByLabel('Número del cliente').fill('881');
  refused.release();
  await expect(page.getByText('-----')).toBeVisible();
  await page.waitForTimeout(500);
  await expect(page.getByLabel('Número del cliente')).toHaveValue('881');
  expect(world.calls('GET /mfs/process-login')).toHaveLength(0);
});

test('a wallet login that nobody tapped for takes no sale away', async ({ page, world, signIn }) => {
  const { form_objects } = world.document('/sales/balance/configuration');
  form_objects.find(({ name }: { name: string }) => name === 'balance').parameters = [
    { key: 'login_type', value: 'mfs' },
  ];
  const reports = world.document('/report/configuration');
  reports.find(({ menuName }: { menuName: string }) => menuName === 'reports_login_mfs').enabled = true;
  const logins = () => world.calls('GET /mfs/process-login').length;
  await signIn();
  // The end time is passed as an argument because the function runs in the browser and cannot see
  // this scope. Storage holds only strings, hence the conversion.
  const setLogin = (end: number) =>
    page.evaluate((ttl) => localStorage.setItem('CapacitorStorage.auth-mfs.ttl', String(ttl)), end);
  await setLogin(Date.now() + 3_600_000);
  const late = world.next('GET /sales/balance', { ...refuse(403, { message: 'Ingresa' }), hold: true, times: 9 });
  // The reload makes the app ask for the balance by itself, so its refusal answers no tap.
  await page.reload();
  await late.arrived;
  await page.getByLabel('Número del cliente').fill('88123456');
  await page.getByText('C$50.00').click();
  const sale = world.next('POST /sales/product', { hold: true });
  await page.getByRole('button', { name: 'Confirmar venta' }).click();
  await sale.arrived;
  // The balance is refused while the sale is still unanswered; releasing the sale first would miss
  // the moment under test.
  late.release();
  await page.waitForTimeout(500);
  sale.release();
  const ticket = page.locator('kv-product-purchase-success');
  await expect(ticket).toBeVisible();
  expect(logins()).toBe(0);
  await ticket
    .getByRole('button', { name: /volver/i })
    .first()
    .click();

  // The reports' configuration comes when the next sale is open.
  await setLogin(0);
  const settings = world.next('GET /report/configuration', { hold: true });
  await tab(page, 'Reportes').click();
  await settings.arrived;
  // The reports are left before their configuration arrives, so its login would interrupt a sale
  // that is being typed.
  await tab(page, 'Ventas').click();
  await page.getByLabel('Número del cliente').fill('88123456');
  settings.release();
  await page.waitForTimeout(500);
  expect(logins()).toBe(0);
  // From here the retailer asks for it: the retry opens the login, and after a cancel a tap on the
  // tab is enough to bring it up again.
  await tab(page, 'Reportes').click();
  await page.getByText('INTENTA DE NUEVO').click();
  await page.getByRole('link', { name: 'Cancelar' }).click();
  await tab(page, 'Reportes').click();
  await expect(page.getByRole('link', { name: 'Ingresar' })).toBeVisible();
});

for (const { origin, arrive } of [
  { origin: 'fromReports', arrive: (page: Page) => expect(page).toHaveURL(/\/tabs\/reports$/) },
  {
    origin: 'fromUsersRoles',
    arrive: async (page: Page) => {
      await page.getByLabel('Número de cédula').pressSequentially('0012509850008k');
      await page.getByLabel('Fecha de nacimiento').pressSequentially('25091985');
      await page.getByRole('button', { name: 'Verificar' }).click();
      await expect(page.locator('kv-owner-validation')).toHaveCount(0);
      await expect(page).toHaveURL(/\/tabs\/account$/);
    },
  },
]) {
  test(`a wallet login ${origin} goes on there, unless it was cancelled`, async ({ page, world, signIn }) => {
    payFromWallet(world);
    await signIn();
    // The cancelled round comes first and must end on the sales tab, where the next `confirmTopUp`
    // starts.
    for (const answer of ['Cancelar', 'Ingresar']) {
      await confirmTopUp(page);
      await page.getByRole('link', { name: answer }).waitFor();
      const provider = page.url();
      // As if the login had begun on that screen.
      await page.goto(`${world.app}/settings.js`);
      await page.evaluate((name) => {
        localStorage.removeItem('CapacitorStorage.auth-mfs.isFromSalePwa');
        localStorage.setItem(`CapacitorStorage.auth-mfs.${name}`, 'true');
      }, origin);
      // Returns to the very login that was interrupted, now with the other origin stored.
      await page.goto(provider);
      await page.getByRole('link', { name: answer }).click();
      if (answer === 'Cancelar') await expect(page).toHaveURL(/\/tabs\/sales$/);
    }
    await arrive(page);
  });
}

test('on a phone the login buys what was confirmed, not what stands there by then', async ({ page, world, signIn }) => {
  payFromWallet(world);
  await signIn();
  await page.evaluate(() => localStorage.setItem('CapacitorStorage.biometric_displayed', 'true'));
  // The app is left before the device is faked, so the load of `/` below is the first to meet it.
  await page.goto('about:blank');
  const opened: string[] = [];
  // `Browser.open` only records the address, which lets the test decide when each login returns.
  // `void` drops the new length that `push` gives back.
  const device = await FakeDevice.in(page, {
    AppUpdate: { getAppUpdateInfo: () => ({ updateAvailability: 1 }) },
    Browser: { open: ({ url }: { url: string }) => void opened.push(url), close: () => undefined },
    ForegroundService: {
      requestPermissions: () => ({ display: 'granted' }),
      startForegroundService: () => undefined,
      stopForegroundService: () => undefined,
    },
    SplashScreen: { hide: () => undefined },
  });
  /** The address by which the wallet's page comes back to the app. */
  const returnOf = (address: string) => {
    // From `...?redirect_uri=X&code=Y` this makes `X?code=Y`.
    const { searchParams } = new URL(address);
    return `${searchParams.get('redirect_uri')}?code=${searchParams.get('code')}`;
  };
  await page.goto('/');
  await confirmTopUp(page);
  await expect.poll(() => opened.length).toBe(1);

  const number = page.locator('kv-product-detail').getByLabel('Número del cliente');
  // Changes the number after the confirmation: 88123456 was confirmed, 77123456 stands there when
  // the login returns.
  await number.fill('77123456');
  // Listens before the return is triggered, as a response that came earlier would be missed.
  const last = page.waitForResponse(/process\/login\/configuration/);
  await device.openUrl(returnOf(opened[0]));
  await (await last).finished();
  // The cover of the login that ends takes a tap that comes with it.
  await expect(page.locator('ion-loading')).toHaveCount(0);
  await page.getByRole('button', { name: 'Confirmar venta' }).click();
  // The first login bought nothing, because the sale had changed; the new confirmation needs a
  // login of its own.
  await expect.poll(() => opened.length).toBe(2);
  expect(world.calls('POST /sales/product')).toHaveLength(0);

  await device.openUrl(returnOf(opened[1]));
  await expect(page.locator('kv-product-purchase-success')).toBeVisible();
  expect(world.state.sales).toMatchObject([{ phone: '77123456' }]);
});
