/*
 * Follows the app from its start to its tabs, through sign-in, kept configuration, change of user,
 * maintenance and lost connections. Tests steer the backend through `world`: they edit the
 * documents it serves, queue failures, or hold an answer and release it at a chosen moment.
 * `world.requests` records what the app asked for, and some tests empty it to count from a certain
 * point. Where time matters, the page's clock is installed before the app loads, so that its
 * timers can be moved on. Retries use the same button text across the different error screens.
 */
import type { World } from '../backend/world';
import { expect, test } from './fixtures';
import { bestTopUp, checkout, confirmSale, customerNumber, ticket } from './pages/sale';
import { tab, tabs } from './pages/tab-bar';

/**
 * Looks at the requests recorded since the list was last emptied, so the caller decides which
 * start is being measured.
 */
const configurations = (world: World) =>
  world.requests.map(({ path }) => path).filter((path) => path.endsWith('/configuration'));

test('a signed-out retailer lands on the welcome, signs in and stays signed in', async ({ page, world }) => {
  await page.goto('/tabs/reports');
  await expect(page.getByText('¡Bienvenido!')).toBeVisible();
  await expect(page).toHaveURL('/landing');
  await page.getByText('INICIAR SESIÓN').click();
  await page.getByRole('button', { name: 'Propietario' }).click();
  // The address asked for at first was the reports; after the sign-in the app opens the sales all
  // the same.
  await expect(page).toHaveURL('/tabs/sales');
  // The `type` parameter belongs to the identity of a call, so one path asked for two types is no
  // repetition. Where it is missing, `join` leaves a space at the end that `trim` removes.
  const calls = world.requests.map(({ method, path, query }) => [method, path, query['type']].join(' ').trim());
  // What remains are calls whose first occurrence lies further up the list, that is, repetitions.
  // The ping may be repeated; nothing else may.
  expect(calls.filter((call, index) => call !== 'OPTIONS /ping' && calls.indexOf(call) !== index)).toEqual([]);

  await page.reload();
  await expect(tab(page, 'Ventas')).toBeVisible();
});

test('a cancelled sign-in leads back to the welcome', async ({ page }) => {
  await page.goto('/');
  await page.getByText('INICIAR SESIÓN').click();
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(page.getByText('¡Bienvenido!')).toBeVisible();
});

test('the backend decides which tabs there are, in which order and for whom', async ({ page, world, signIn }) => {
  const configured = world.document('/tabs/configuration');
  // Order 0 moves the account to the front, which also makes it the tab that opens after the
  // sign-in.
  configured.find((entry: { route: string }) => entry.route === 'account').order = 0;
  configured.find((entry: { route: string }) => entry.route === 'activations').enabled = false;
  // A copy of the first entry with a route that the app does not know. Its order of -1 would put
  // it before the account, so if it were not left out, both the landing address and the list of
  // tabs would differ.
  configured.unshift({ ...configured[0], route: 'unknown', title: 'Desconocida', order: -1 });
  await signIn('Propietario');
  await expect(page).toHaveURL('/tabs/account');
  // Given a list, the check compares number and order of the tabs as well as their texts.
  await expect(tabs(page)).toHaveText(['Cuenta', 'Ventas', 'Reportes', 'Kuvo Money']);

  // Both sides have to forget the owner: the backend its sessions, the browser its stored ones.
  // Otherwise the app would come up signed in again.
  world.endSessions();
  await page.evaluate(() => localStorage.clear());
  await signIn('Asistente');
  await expect(tabs(page)).toHaveText(['Cuenta', 'Ventas']);
});

test('configuration is fetched again only when the backend names a newer generation', async ({
  page,
  world,
  signIn,
}) => {
  await signIn();
  // The last that a start fetches.
  const last = ['/components/shop-guide.js', '/sales/topup/configuration', '/sales/packages/configuration'];
  last.push('/loans/banner/configuration', '/working-capital/banner/configuration', '/presales/banner/configuration');
  // A request of this first start that came late would be counted among those of the next one.
  for (const path of last) await expect.poll(() => world.calls(path).length).toBeGreaterThan(0);
  // An answer that is still on its way is kept by no start.
  const isKept = () =>
    page.evaluate((path) => Object.keys(localStorage).some((key) => key.endsWith(path)), last.at(-2)!);
  await expect.poll(isKept).toBe(true);
  // Changed without a newer generation, so the old title has to stay on screen until one is named.
  world.document('/tabs/configuration')[0].title = 'Vender';
  // First the same generation, then one that is 1000 lower; neither may lead to a new fetch.
  for (const age of [0, 1000]) {
    world.requests.length = 0;
    world.raiseGeneration(world.generation - age);
    await page.reload();
    await expect(tab(page, 'Ventas')).toBeVisible();
    // The status request shows that this start has reached the backend. Only then does an empty
    // list of configurations say anything.
    await expect.poll(() => world.calls('/maintenance-mode/status').length).toBe(1);
    expect(configurations(world)).toEqual([]);
  }
  // The start shows what it has kept, until an answer brings the news.
  world.raiseGeneration(world.generation + 2000);
  await page.reload();
  await expect(tab(page, 'Vender')).toBeVisible();
});

test('a failing start says why, and its retry recovers', async ({ page, world }) => {
  // The failure carries its own message deep in the body, and the app has to show that text. Each
  // of the two failures is used up by the first start, which lets the retry succeed.
  world.next('/login/associate-account/configuration', {
    status: 500,
    body: { response: { result: { result_message: { formattedValue: 'Estamos con problemas' } } } },
  });
  world.next('/global/maintenance-mode/configuration', { status: 500 });
  await page.clock.install();
  await page.goto('/');
  await page.getByText('INICIAR SESIÓN').click();
  await page.getByRole('button', { name: 'Propietario' }).click();
  const toast = page.getByText('Estamos con problemas');
  await expect(toast).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Ocurrió un error inesperado' })).toBeVisible();
  // Moves the page's timers on by six seconds without waiting for them, which is long enough for
  // the message to go.
  await page.clock.runFor(6000);
  await expect(toast).toBeHidden();
  await page.getByText('INTENTA DE NUEVO').click();
  await expect(tab(page, 'Ventas')).toBeVisible();
});

test('after a lapsed session another user finds nothing of the last one', async ({ page, world, signIn }) => {
  await signIn('Propietario');
  // The number of tabs tells the users apart: five for the owner, three for the assistant.
  await expect(tabs(page)).toHaveCount(5);
  world.endSessions();
  // The access token is used up; the next start tries to renew it.
  await page.clock.setFixedTime(Date.now() + 2 * 3600_000);
  await page.goto('/');
  await expect(page.getByText('¡Bienvenido!')).toBeVisible();
  // Back to the present before the next sign-in, so that the new token is not judged by the later
  // hour.
  await page.clock.setFixedTime(Date.now());
  await signIn('Asistente');
  await expect(tabs(page)).toHaveCount(3);
  // Searches the whole storage, keys and values, for user names behind the common prefix. Repeated
  // names fall together in the set, so a single leftover of the owner would add a second entry.
  const people = await page.evaluate(() => JSON.stringify(localStorage).match(/kalvora\|[a-z.]+/g));
  expect([...new Set(people)]).toEqual(['kalvora|kevin.mairena']);
});

test('a tab of the browser follows when another one signs out, or someone else in', async ({
  page,
  world,
  signIn,
  context,
}) => {
  // Stops at the open checkout, so that the user can change while a sale waits for its
  // confirmation.
  const sell = async () => {
    await customerNumber(page).fill('88776655');
    await bestTopUp(page, '50').click();
    await expect(confirmSale(page)).toBeVisible();
  };
  await signIn('Propietario');
  await sell();
  // Pages of one context share their `localStorage`, which is how a change made in one reaches the
  // other.
  const other = await context.newPage();
  const signInThere = async (account: string) => {
    await other.goto('/');
    // Storage belongs to an origin, so the app has to be open before it can be cleared. The reload
    // then starts the app signed out.
    await other.evaluate(() => localStorage.clear());
    await other.reload();
    await other.getByText('INICIAR SESIÓN').click();
    await other.getByRole('button', { name: account }).click();
    await expect(tab(other, 'Ventas')).toBeVisible();
  };
  await signInThere('Asistente');
  // The sale was prepared by the owner, but the assistant is signed in by now. The press must not
  // sell: the tabs of the new user appear, the checkout goes, and no sale is sent.
  await confirmSale(page).click();
  await expect(tabs(page)).toHaveCount(3);
  await expect(checkout(page)).toHaveCount(0);
  expect(world.calls('POST /sales/product')).toEqual([]);

  await sell();
  // The second round takes the session away without a successor, so the same press has to end on
  // the landing page.
  await other.evaluate(() => localStorage.clear());
  await confirmSale(page).click();
  await expect(page).toHaveURL('/landing');
});

test('maintenance covers the whole app and ends by retry', async ({ page, world }) => {
  world.state.maintenance = true;
  await page.goto('/');
  await page.getByText('INICIAR SESIÓN').click();
  await page.getByRole('button', { name: 'Propietario' }).click();
  await expect(page.getByText('Estamos mejorando Kalvora')).toBeVisible();
  await page.getByText('INTENTA DE NUEVO').click();
  // The first retry comes while maintenance is still on and must change nothing; only the second
  // one may open the tabs.
  await expect(page.getByText('Estamos mejorando Kalvora')).toBeVisible();
  world.state.maintenance = false;
  await page.getByText('INTENTA DE NUEVO').click();
  await expect(tab(page, 'Ventas')).toBeVisible();
});

test('maintenance also covers a start that fails or would end outside the tabs', async ({ page, world }) => {
  world.state.maintenance = true;
  // Fails once. The first start meets this error, while the start after the reload runs through
  // and, with an account without a store, would end outside the tabs.
  world.next('/login/associate-account/configuration', { status: 503 });
  await page.goto('/');
  await page.getByText('INICIAR SESIÓN').click();
  await page.getByRole('button', { name: 'Sin tienda' }).click();
  // The name of the round is the message of the check, so a failure tells which start it was. Each
  // round ends with a reload, and the check after the loop covers the last of them.
  for (const start of ['failed', 'sound']) {
    await expect(page, start).toHaveURL('/maintenance-mode');
    await page.reload();
  }
  await expect(page).toHaveURL('/maintenance-mode');
  world.state.maintenance = false;
  await page.getByText('INTENTA DE NUEVO').click();
  await expect(page).toHaveURL('/landing-associations');
});

test('maintenance that comes over a sale waits behind its ticket, and a late answer ends it only once', async ({
  page,
  world,
  signIn,
}) => {
  await signIn();
  await customerNumber(page).fill('88776655');
  await bestTopUp(page, '50').click();
  await expect(confirmSale(page)).toBeVisible();
  world.state.maintenance = true;
  // Nothing is reloaded here: the app has to learn of the maintenance while it is selling, and the
  // newer generation gives it cause to look again.
  world.raiseGeneration(world.generation + 1000);
  await confirmSale(page).click();
  await expect(ticket(page)).toBeVisible();
  // The address has already changed while the ticket is still open above it, so the seller can
  // read the result first.
  await expect(page).toHaveURL('/maintenance-mode');
  // This button otherwise leads to the reports; during maintenance it may only close the ticket.
  await ticket(page).getByRole('button', { name: 'transacciones' }).click();
  await expect(ticket(page)).toBeHidden();
  await expect(page.getByText('Estamos mejorando Kalvora')).toBeVisible();

  world.state.maintenance = false;
  // With its cache on, the browser would hold back the second of two equal requests.
  await page.route('**/maintenance-mode/status', (route) => route.continue());
  // The first retry is held back while a second one is answered and ends the maintenance. The user
  // then moves on to the reports, and the late answer to the first must not pull them back to the
  // sales.
  const late = world.next('/maintenance-mode/status', { hold: true });
  await page.getByText('INTENTA DE NUEVO').click();
  await late.arrived;
  await page.getByText('INTENTA DE NUEVO').click();
  await tab(page, 'Reportes').click();
  await expect(page).toHaveURL('/tabs/reports');
  // The wait is set up before the release, since an answer that arrives earlier would be missed.
  const answered = page.waitForResponse(/maintenance-mode.status/);
  late.release();
  await (await answered).finished();
  // The timeout is the success here: for one second after the complete answer the address must not
  // turn to the sales.
  await expect(page.waitForURL('/tabs/sales', { timeout: 1000 })).rejects.toThrow();
});

test('a session that the backend refuses ends on the welcome', async ({ page, world, signIn }) => {
  await signIn();
  await expect(tab(page, 'Ventas')).toBeVisible();
  world.endSessions();
  await page.reload();
  await expect(page.getByText('¡Bienvenido!')).toBeVisible();
});

test('a tab in maintenance comes back by itself', async ({ page, world, signIn }) => {
  const sales = world.document('/tabs/configuration')[0];
  sales.maintenance_mode = true;
  // Installed before the sign-in, so that the timer which looks after the tab runs on this clock.
  await page.clock.install();
  await signIn();
  await expect(page).toHaveURL('/tabs/maintenance-sales');
  await expect(page.getByText('Esta sección está en mantenimiento')).toBeVisible();
  await expect(tab(page, 'Ventas')).toBeHidden();
  sales.maintenance_mode = false;
  // A minute passes without any press, and the app has to ask again and return to the sales by
  // itself.
  await page.clock.runFor(60_000);
  await expect(page).toHaveURL('/tabs/sales');
  await expect(tab(page, 'Ventas')).toBeVisible();
});

test('the end of a tab’s maintenance leads nobody away from another tab', async ({ page, world, signIn }) => {
  const sales = world.document('/tabs/configuration')[0];
  sales.maintenance_mode = true;
  await signIn();
  await expect(page).toHaveURL('/tabs/maintenance-sales');
  sales.maintenance_mode = false;
  // Holds the answer that would end the maintenance until the user has gone to another tab.
  // Released then, it may no longer change the address.
  const late = world.next('/tabs/configuration', { hold: true });
  await page.getByText('INTENTA DE NUEVO').click();
  await late.arrived;
  await tab(page, 'Reportes').click();
  await expect(page).toHaveURL('/tabs/reports');
  late.release();
  await expect(page.waitForURL('/tabs/sales', { timeout: 1000 })).rejects.toThrow();
});

test('without an answer from the backend the app explains what to check', async ({ page, world }) => {
  // The browser itself tries a broken connection again.
  const broken = world.next('OPTIONS /ping', { drop: true, times: 9 });
  await page.goto('/');
  const screen = page.locator('kv-no-conecction');
  await expect(screen.getByText('Problema de conexión')).toBeVisible();
  await expect(screen.locator('ion-accordion')).toHaveCount(3);
  await screen.getByText('Desactiva el modo avión').click();
  await expect(screen.getByText('Verifica en tu panel de notificaciones')).toBeVisible();

  // Ends the dropping even if some of the nine are left over; otherwise the retry would meet them.
  broken.release();
  world.requests.length = 0;
  const probe = world.next('OPTIONS /ping', { hold: true });
  await screen.getByText('INTENTA DE NUEVO', { exact: true }).dblclick();
  await probe.arrived;
  // Counted while the first probe is still waiting for its answer, the moment at which the second
  // click could have sent another.
  expect(world.calls('OPTIONS /ping')).toHaveLength(1);
  probe.release();
  await expect(screen).toBeHidden();
  // The welcome from before leaves as the new one comes.
  await expect(page.getByText('¡Bienvenido!')).toHaveCount(1);
});

test('a start whose answer got lost begins again with the connection', async ({ page, world }) => {
  await page.goto('/');
  await page.getByText('INICIAR SESIÓN').click();
  const owner = page.getByRole('button', { name: 'Propietario' });
  // The sign-in page has to be loaded before the connection breaks, or there would be no button to
  // press.
  await owner.waitFor();
  const broken = world.next('OPTIONS /ping', { drop: true, times: 9 });
  // This answer stays held to the end. The app cannot recover by waiting for it, so the retry has
  // to begin the start anew.
  world.next('/login/associate-account/configuration', { hold: true });
  await owner.click();
  await expect(page.getByText('Problema de conexión')).toBeVisible();
  broken.release();
  await page.getByText('INTENTA DE NUEVO', { exact: true }).click();
  await expect(tab(page, 'Ventas')).toBeVisible();
});

test('null in place of lists shuts no store out, and a profile that never comes ends in another try', async ({
  page,
  world,
}) => {
  const menu = world.document('/activations/main-menu/configuration');
  // One field is null itself, the other is a list with null inside; the menu has to survive both.
  Object.assign(menu, { formatting: null, form_objects: [null] });
  for (const action of menu.actions) action.characteristics = null;
  world.document('/sales/balance/configuration').dataObjects = null;
  await page.clock.install();
  await page.goto('/');
  await page.getByText('INICIAR SESIÓN').click();
  // The sign-in and the start each ask for it, together or one after the other.
  const lost = world.next('GET /user-profile', { hold: true, times: 9 });
  await page.getByRole('button', { name: 'Propietario' }).click();
  await lost.arrived;
  const retry = page.getByText('INTENTA DE NUEVO', { exact: true });
  // The two requests may run out of time one after the other, so a single jump might not be
  // enough. Each round moves the clock on by 61 seconds and looks for the retry, until it is
  // there.
  await expect(async () => {
    await page.clock.runFor(61_000);
    await expect(retry).toBeVisible({ timeout: 1000 });
  }).toPass();
  lost.release();
  await retry.click();
  await expect(tab(page, 'Ventas')).toBeVisible();
  await tab(page, 'Activaciones').click();
  await expect(page.getByText('Activar una línea')).toBeVisible();
});

test('a store is not taken for one without accounts because the list of them is missing', async ({ page, world }) => {
  const accounts = world.document('/login/associate-account/configuration');
  // The list is set aside before it is replaced by null, so that the same accounts can be put back
  // for the retry.
  const { dataObjects } = accounts;
  accounts.dataObjects = null;
  await page.goto('/');
  await page.getByText('INICIAR SESIÓN').click();
  await page.getByRole('button', { name: 'Propietario' }).click();
  const retry = page.getByText('INTENTA DE NUEVO', { exact: true });
  // A missing list has to count as a failure that can be tried again, not as an empty list, which
  // would mean a store without accounts.
  await expect(retry).toBeVisible();
  accounts.dataObjects = dataObjects;
  await retry.click();
  await expect(tab(page, 'Ventas')).toBeVisible();
});
