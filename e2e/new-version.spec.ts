/*
 * Checks how an app that is already open or installed lives through a new release, a lost
 * connection and the late start of its service worker. A release is played in two ways: publish
 * rewrites a copy of the built app, which the worker then finds, while release only makes the
 * script chunks answer 404 until the next navigation. The 20 seconds before the worker starts are
 * passed with a simulated clock, which has to be installed before the app is opened. Waiting until
 * nothing more is fetched ahead decides whether a later step still needs a script that is gone, so
 * the order of these calls is what each scenario consists of.
 */
import { createHash } from 'node:crypto';
import { cpSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Locator, Page } from '@playwright/test';
import { marketing } from '../backend/outside/marketing';
import { startWorld } from '../backend/world';
import { expect, test } from './fixtures';
import { arrangeFlow, identify, openStep, startActivation } from './pages/journey';
import { bestTopUp, confirmSale, customerNumber, ticket } from './pages/sale';
import { tab } from './pages/tab-bar';

test.use({ serviceWorkers: 'allow' });

/** The same app, published anew with another title. */
function publish(folder: string, title: string): void {
  const index = join(folder, 'index.html');
  const list = join(folder, 'ngsw.json');
  const page = readFileSync(index, 'utf8').replace(/<title>.*?<\/title>/, `<title>${title}</title>`);
  const manifest = JSON.parse(readFileSync(list, 'utf8'));
  // The Angular service worker compares a file with the hash in its list, so a page with a new
  // title but the old hash would be refused. The hash is taken from the same text that is written
  // below.
  manifest.hashTable['/index.html'] = createHash('sha1').update(page).digest('hex');
  manifest.timestamp++;
  // The page is written before the list that announces it, so a worker that reads the new list
  // also finds the page that belongs to it.
  writeFileSync(index, page);
  writeFileSync(list, JSON.stringify(manifest));
}

/** The worker comes 20 seconds after the start, and has everything once it controls the page. */
async function keepOffline(page: Page): Promise<void> {
  // Needs page.clock.install before the start of the app. Running 21 seconds steps over the 20
  // second mark without waiting for it in real time.
  await page.clock.runFor(21_000);
  await page.evaluate(() => navigator.serviceWorker.ready);
  await page.reload();
  // An active worker does not yet mean that it serves this page. Only with a controller do the
  // requests of the page go through it, which the offline start and the update rely on.
  await expect.poll(() => page.evaluate(() => !!navigator.serviceWorker.controller)).toBe(true);
}

/** The scripts that the open page knows are gone, until it has started anew. */
async function release(page: Page): Promise<void> {
  const gone = '**/chunk-*.js';
  await page.route(gone, (route) => route.fulfill({ status: 404 }));
  // The route must not outlive the old page, or the restarted app would miss its scripts as well.
  // The first navigation request therefore lifts it, and the listener removes itself so that later
  // navigations are left alone.
  page.on('request', function started(request) {
    if (!request.isNavigationRequest()) return;
    page.off('request', started);
    void page.unroute(gone);
  });
}

/** What comes while the retailer does nothing is there. */
async function fetchedAhead(page: Page): Promise<void> {
  let count = 0;
  // Tells how many resources were added since the last look. With 40, then 46, then 46 entries it
  // gives 40, 6 and 0, and the poll ends there: 1.5 seconds have passed without anything new.
  const grownBy = async () => {
    const before = count;
    count = await page.evaluate(() => performance.getEntriesByType('resource').length);
    return count - before;
  };
  await expect.poll(grownBy, { intervals: [1500] }).toBe(0);
}

/** A whole sale, whose ticket the notice keeps off. */
async function sellBeside(page: Page, notice: Locator): Promise<void> {
  await customerNumber(page).fill('88776655');
  await bestTopUp(page, '50').click();
  await confirmSale(page).click();
  await expect(ticket(page).getByRole('button', { name: 'VOLVER A INICIO' })).toBeVisible();
  // Checked while the ticket is still open. That the notice comes back after it is left to the
  // caller.
  await expect(notice).toBeHidden();
  await ticket(page).getByRole('button', { name: 'VOLVER A INICIO' }).click();
}

test('a new version is offered, keeps off a ticket and is installed', async ({ page }) => {
  // publish changes files in place, so the test works on its own copy of dist and serves it from
  // its own world; the other tests keep the build as it is.
  const appDir = mkdtempSync(join(tmpdir(), 'kalvora-'));
  cpSync('dist', appDir, { recursive: true });
  const world = await startWorld({ appDir });
  world.document('/account/associated-suggest/configuration').dataObjects = [];
  try {
    await page.clock.install();
    await page.goto(world.app);
    await page.getByText('INICIAR SESIÓN').click();
    await page.getByRole('button', { name: 'Propietario' }).click();
    await expect(tab(page, 'Ventas')).toBeVisible();
    await keepOffline(page);

    // After this reload the title is still the old one, because the worker serves the version it
    // has and only offers the new one. The new title may appear only after the tap on Instalar.
    publish(appDir, 'Kalvora nueva');
    await page.reload();
    const update = page.getByText('Hay una actualización disponible');
    await expect(update).toBeVisible();
    await expect(page).toHaveTitle('Kalvora');
    await sellBeside(page, update);
    await expect(update).toBeVisible();
    await page.getByText('Instalar').click();
    await expect(page).toHaveTitle('Kalvora nueva');
  } finally {
    // In finally, so that a failed expectation leaves neither server nor folder behind. The server
    // is closed first, as it serves from that folder.
    await world.close();
    rmSync(appDir, { recursive: true });
  }
});

test('an installed app without a connection says so, with its pictures and nothing over it', async ({
  page,
  world,
  context,
  signIn,
}) => {
  await page.clock.install();
  await signIn();
  await keepOffline(page);
  await context.setOffline(true);
  await page.reload();
  const notice = page.locator('kv-no-conecction');
  await expect(notice.getByText('Problema de conexión')).toBeVisible();
  const logo = notice.locator('img.logo');
  // A broken image can be visible too. A natural width above zero shows that the picture was
  // really loaded, here without any connection.
  await expect.poll(() => logo.evaluate((image: HTMLImageElement) => image.naturalWidth)).toBeGreaterThan(0);
  await expect(notice.locator('kv-icon > svg').first()).toBeVisible();
  await expect(page.locator('ion-toast')).toHaveCount(0);
  await context.setOffline(false);
  await notice.getByText('INTENTA DE NUEVO', { exact: true }).click();
  await expect(page.getByText('Ventas').first()).toBeVisible();
  expect(world.unknown).toEqual([]);
});

test('an app that has been open since before a release starts anew for a script that is gone', async ({
  page,
  signIn,
}) => {
  await signIn();
  const openAccount = () => page.getByRole('tab', { name: 'Cuenta' }).click();
  const store = page.locator('kv-account').getByText('Tienda 8845-1207');
  await openAccount();
  await expect(store).toBeVisible();
  // By then the start has fetched what it fetches ahead.
  await expect(page.locator('html')).toHaveClass(/kv-typeface/);
  await expect.poll(() => page.evaluate(() => !!customElements.get('ion-toast'))).toBe(true);
  await release(page);
  // The wait for the load event is set up together with the click, since a load that comes first
  // would be missed. The tap itself is lost to the restart, which is why the account is opened and
  // tapped again afterwards.
  await Promise.all([page.waitForEvent('load'), store.click()]);
  await openAccount();
  await store.click();
  await expect(page).toHaveURL('/tabs/account/associated-accounts-options');
});

test('a page that a phone without a connection cannot fetch is no release', async ({ page, signIn }) => {
  await signIn();
  const store = page.locator('kv-account').getByText('Tienda 8845-1207');
  await tab(page, 'Cuenta').click();
  await expect(store).toBeVisible();
  // Once this has settled, the abort below hits what the tap asks for and not something that was
  // still being fetched ahead.
  await fetchedAhead(page);
  // As behind a router that has lost its line: the phone itself takes it for a connection.
  await page.route('**/*', (route) => route.abort());
  await store.click();
  const failure = page.getByText('Ocurrió un error inesperado');
  await expect(failure).toBeVisible();
  await expect(store).toBeVisible();
  // With the line back, the same tap must work without a restart, and the message of the failure
  // must go soon after.
  await page.unroute('**/*');
  await page.waitForTimeout(1000);
  await store.click();
  await expect(page).toHaveURL('/tabs/account/associated-accounts-options');
  await expect(failure).toHaveCount(0, { timeout: 2000 });
});

test('a release stops no activation, neither the next one nor the one at the counter', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['customer_identity', 'resource_eligibility', 'confirmation']);
  await signIn();
  const update = page.getByText('Hay una actualización disponible');
  // The menu is held back so that the scripts are already gone when it appears. Released earlier,
  // it could let the app fetch the activation before the release takes place, and the tap would
  // then need no restart.
  const menu = world.next('GET /activations/main-menu/configuration', { hold: true });
  await tab(page, 'Activaciones').click();
  await menu.arrived;
  await release(page);
  menu.release();
  await Promise.all([page.waitForEvent('load'), page.getByText('Activar una línea').click()]);

  await startActivation(page);
  // Now the activation is already open and its scripts are fetched before they vanish. It has to
  // run to the confirmation on what it has, and without a notice over it.
  await fetchedAhead(page);
  await release(page);
  await identify(page, '0011503900012K');
  await page.locator('#resource_code input').fill('12345678901234');
  await page.locator('#btn-submitResourceElegibility').click();
  await expect(page.locator('kv-confirmation').getByText('001-150390-0012K')).toBeVisible();
  await expect(update).toHaveCount(0);

  // The reload is a navigation, so it also lifts the missing scripts of the second release. The
  // third one then comes between the menu and the start of an activation: the step still opens,
  // and this time the notice is shown.
  await page.reload();
  await tab(page, 'Activaciones').click();
  await fetchedAhead(page);
  await release(page);
  await startActivation(page);
  await expect(update).toBeVisible();
  await expect(openStep(page).getByRole('textbox', { name: 'Nombres' })).toBeVisible();

  // Told once, it keeps off the next customer's ticket like any other notice.
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await tab(page, 'Ventas').click();
  await sellBeside(page, update);
  // Installing loads the page anew. The activation started after it shows no notice any more,
  // since the app is then up to date.
  await Promise.all([page.waitForEvent('load'), page.getByText('Instalar').click()]);
  await startActivation(page);
  await expect(update).toHaveCount(0);
});

test('the permission for messages is asked for once the worker that brings them is there', async ({
  page,
  world,
  signIn,
}) => {
  world.settings = { braze: marketing(world) };
  const asked: boolean[] = [];
  // Gives the page a way to report into the asked list of the test. It is set up, like the script
  // below, before signIn, because both must be there when the app starts.
  await page.exposeFunction('report', (hasWorker: boolean) => void asked.push(hasWorker));
  await page.addInitScript(() => {
    // The value default means that nobody has been asked yet, so the app has a reason to ask. The
    // replaced request notes whether a worker is active at that very moment and answers by itself,
    // without a dialog of the browser.
    Object.defineProperty(Notification, 'permission', { value: 'default' });
    Notification.requestPermission = async () => {
      const worker = await navigator.serviceWorker.getRegistration();
      (window as unknown as { report(hasWorker: boolean): void }).report(!!worker?.active);
      return 'denied';
    };
  });
  await page.clock.install();
  await signIn();
  await expect(tab(page, 'Ventas')).toBeVisible();
  await page.clock.runFor(21_000);
  // A request before the worker is there would have put false first in the list, and a second
  // request would have made it longer; exactly one true excludes both.
  await expect.poll(() => asked).toEqual([true]);
});
