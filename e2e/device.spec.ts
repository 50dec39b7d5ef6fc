/*
 * Runs the app in a browser page whose native plugins are answered by an object inside the test,
 * and checks sign-in, the fingerprint lock, the back key, links and store updates. All tests but
 * the first sign in, leave the page, put the plugins in place and only then load the app, so that
 * it starts as it would on a phone. The phone object is shared by test and plugins: a changed
 * field changes the next answer, even after a reload. The recorded plugin calls tell what the app
 * asked the phone, and the world object tells what reached the backend.
 */
import type { Page } from '@playwright/test';
import { createCatalog } from '../backend/areas/products';
import { data } from '../backend/answers';
import { version } from '../tools/packages.mjs';
import { FakeDevice } from './fake-device';
import { expect, test } from './fixtures';
import { arrangeFlow, startActivation } from './pages/journey';
import { bestTopUp, confirmSale, customerNumber, ticket } from './pages/sale';
import { tab } from './pages/tab-bar';

const failedUnlock = (page: Page) => page.getByText('Kalvora está bloqueada');
const offer = (page: Page) => page.getByText('Entra más rápido y seguro');
const checkout = (page: Page) => page.locator('kv-product-detail');

/** A phone with a fingerprint reader and an app store. */
class Phone {
  /**
   * Read at each identity check, so a test can flip it between two attempts without installing the
   * plugins again.
   */
  fingerprintFits = true;
  version = version;
  store = { updateAvailability: 1 };
  /** What the retailer answers to the store's dialogs: 0 accepts, 1 cancels. */
  answers: number[] = [];

  /**
   * The arrow functions keep hold of this phone, so the answers follow later changes of its
   * fields, even when the plugins are spread into another object.
   */
  readonly plugins = {
    App: { getInfo: () => ({ name: 'Kalvora', version: this.version }) },
    NativeBiometric: {
      isAvailable: () => ({ isAvailable: true, deviceIsSecure: true, biometryType: 3 }),
      // A finger that fits is a plain return without a value, and one that does not is a thrown
      // error.
      verifyIdentity: () => {
        if (!this.fingerprintFits) throw new Error('Too many failed attempts');
      },
    },
    AppUpdate: {
      getAppUpdateInfo: () => this.store,
      // Takes one prepared answer off the list per dialog. Once the list is empty, the code is
      // undefined.
      performImmediateUpdate: () => ({ code: this.answers.shift() }),
      startFlexibleUpdate: () => ({ code: this.answers.shift() }),
    },
    SplashScreen: { hide: () => undefined },
  };
}

/** The retailer has signed in before; the app now starts on a phone. */
async function pickUpPhone(page: Page, signIn: () => Promise<void>, { offered = true } = {}) {
  await signIn();
  // The tab shows that the sign-in is complete; leaving the page sooner could cut it short.
  await expect(tab(page, 'Ventas')).toBeVisible();
  // Has to happen while the app's page is open, because localStorage belongs to its origin and is
  // out of reach from about:blank. Tests that pass offered: false get to see the unlock offer.
  if (offered) await page.evaluate(() => localStorage.setItem('CapacitorStorage.biometric_displayed', 'true'));
  // Ends the running app, so that its next load finds the plugins from the beginning.
  await page.goto('about:blank');
  const phone = new Phone();
  const device = await FakeDevice.in(page, phone.plugins);
  // Handed back instead of called, so a test can still set the clock, the phone or a launch link.
  // Calling it again reloads the app with the same storage and the same phone.
  return { phone, device, start: () => page.goto('/') };
}

test('the sign-in page opens over the app by itself, with a notice until its return', async ({ page, world }) => {
  let address = '';
  const device = await FakeDevice.in(page, {
    ...new Phone().plugins,
    Browser: { open: ({ url }: { url: string }) => void (address = url) },
    ForegroundService: {
      requestPermissions: () => ({ display: 'granted' }),
      startForegroundService: () => undefined,
      stopForegroundService: () => undefined,
    },
  });
  await page.goto('/');
  await expect.poll(() => address).toContain('/authorize?');
  expect(device.callsOf('ForegroundService')).toEqual(['requestPermissions', 'startForegroundService']);
  const account = world.state.users[0].profile.user_id;
  // Without following the redirect, the response keeps its location header, which is the link that
  // brings the retailer back to the app.
  const answer = await page.request.post(address, { form: { account }, maxRedirects: 0 });
  await device.openUrl(answer.headers()['location']);
  await expect(tab(page, 'Ventas')).toBeVisible();
  await expect(offer(page)).toBeVisible();
  await page.getByRole('button', { name: 'Ahora no' }).click();
  await expect(offer(page)).toBeHidden();
  expect(device.callsOf('ForegroundService').at(-1)).toBe('stopForegroundService');
});

test('the offered unlock locks the next start and the idle app; a failed one leaves two ways', async ({
  page,
  world,
  signIn,
}) => {
  const { phone, device, start } = await pickUpPhone(page, signIn, { offered: false });
  await start();
  await expect(offer(page)).toBeVisible();
  await page.getByRole('button', { name: 'Activar' }).click();
  await expect(page.getByText('Datos biométricos activados')).toBeVisible();
  await expect(offer(page)).toBeHidden();
  await expect.poll(() => world.calls('POST /activate-biometrics').at(-1)?.body.biometrics).toBe(true);

  phone.fingerprintFits = false;
  // Installed before the load, so that the app sets its timers on the clock that runFor moves
  // further down.
  await page.clock.install();
  await start();
  await expect(failedUnlock(page)).toBeVisible();
  // Neither a tap beside the lock nor Escape may close it: the retry button clicked next must
  // still be there.
  await page.mouse.click(5, 5);
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Intentar de nuevo' }).click();
  // The count runs on across page loads: one check to activate the unlock, one at the locked start
  // and one for the retry.
  await expect.poll(() => device.callsOf('NativeBiometric').filter((name) => name === 'verifyIdentity').length).toBe(3);
  await expect(failedUnlock(page)).toBeVisible();
  phone.fingerprintFits = true;
  await page.getByRole('button', { name: 'Intentar de nuevo' }).click();
  await expect(failedUnlock(page)).toBeHidden();
  await expect(tab(page, 'Ventas')).toBeVisible();
  await expect(offer(page)).toBeHidden();

  phone.fingerprintFits = false;
  await page.clock.runFor(250_000);
  await tab(page, 'Reportes').click();
  // The carousel there goes on moving; nobody touches it.
  await tab(page, 'Ventas').click();
  // Of the 500 seconds so far, only 250 have passed since the last tap, so the app stays open.
  // Another 60 make 310 idle seconds, and the lock appears.
  await page.clock.runFor(250_000);
  await expect(failedUnlock(page)).toBeHidden();
  await page.clock.runFor(60_000);
  await expect(failedUnlock(page)).toBeVisible();
  await page.getByRole('button', { name: 'Cerrar sesión' }).click();
  await expect(page.getByText('¡Bienvenido!')).toBeVisible();
  await expect(failedUnlock(page)).toBeHidden();
});

test('the account tab turns the lock of this phone off and on', async ({ page, world, signIn }) => {
  const { phone, device, start } = await pickUpPhone(page, signIn);
  const checks = () => device.callsOf('NativeBiometric').filter((name) => name === 'verifyIdentity').length;
  await start();
  await tab(page, 'Cuenta').click();
  await page.locator('kv-account').getByText('Datos biométricos').click();
  const lock = page.getByRole('switch');
  // Looks at the newest request only, and is undefined until one has been sent, which is why it is
  // polled.
  const told = () => world.calls('POST /activate-biometrics').at(-1)?.body.biometrics;
  await expect(lock).not.toBeChecked();
  await lock.click();
  await expect(page.getByText('Datos biométricos activados')).toBeVisible();
  await expect.poll(told).toBe(true);
  await page.keyboard.press('Escape');
  await expect(lock).toBeChecked();

  phone.fingerprintFits = false;
  const before = checks();
  await lock.click();
  // The switch is on both before and after this tap, so its state alone would not show that the
  // tap was handled. One more identity check does.
  await expect.poll(checks).toBeGreaterThan(before);
  // The phone says no, and the retailer reads it.
  await page.waitForTimeout(500);
  await expect(lock).toBeChecked();
  phone.fingerprintFits = true;
  await lock.click();
  await expect(page.getByText('Datos biométricos desactivados')).toBeVisible();
  await expect(lock).not.toBeChecked();
  await expect.poll(told).toBe(false);
});

test('the lock keeps the back key from a sale beneath, and opens also when nothing answers', async ({
  page,
  world,
  signIn,
}) => {
  const { phone, start } = await pickUpPhone(page, signIn, { offered: false });
  await page.clock.install();
  await start();
  await page.getByRole('button', { name: 'Activar' }).click();
  await expect(page.getByText('Datos biométricos activados')).toBeVisible();
  await page.clock.runFor(6000);
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await customerNumber(page).fill('88776655');
  await bestTopUp(page, '50').click();
  // The sale's answer drops what was kept of the lock's texts.
  world.raiseGeneration(world.generation + 1000);
  await confirmSale(page).click();
  await expect(ticket(page)).toBeVisible();
  // These requests are held and never released in this test, so the lock has to appear and work
  // without its configuration.
  world.next('/global/biometrics/configuration', { hold: true, times: 9 });

  phone.fingerprintFits = false;
  await page.clock.runFor(302_000);
  await expect(failedUnlock(page)).toBeVisible();
  // Sent while the lock is up. The ticket still showing after the unlock proves that the sale
  // beneath did not react.
  await page.evaluate(() => document.dispatchEvent(new Event('backbutton')));
  phone.fingerprintFits = true;
  await page.getByRole('button', { name: 'Intentar de nuevo' }).click();
  await expect(failedUnlock(page)).toBeHidden();
  await expect(ticket(page)).toBeVisible();
});

test('the back key leaves the page alone beneath a screen that asks for an answer', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['activations_postpaid_offer', 'confirmation']);
  // An empty offer brings up the screen with the single way out that this test needs.
  world.next('GET /offer', data([]));
  const { start } = await pickUpPhone(page, signIn);
  await start();
  await startActivation(page);
  await expect(page.getByText('No encontramos planes para este cliente')).toBeVisible();
  await page.evaluate(() => document.dispatchEvent(new Event('backbutton')));
  await page.getByRole('button', { name: 'IR AL INICIO' }).click();
  await expect(page.getByText('Activar una línea')).toBeVisible();
});

test('links open tabs, the catalogue and products, also as the app starts', async ({ page, signIn }) => {
  const { device, start } = await pickUpPhone(page, signIn);
  // Set before the start, the link is what launches the app; openUrl further down reaches an app
  // that is already running.
  await device.launchBy('com.orvaneni.kalvora://reports');
  await start();
  await expect(page).toHaveURL('/tabs/reports');
  await expect(tab(page, 'Reportes')).toBeVisible();

  await device.openUrl('kalvora://sales/topups/50');
  await expect(checkout(page)).toContainText('50');
  // The product opens over the sales tab, so the address is the tab's and not the path of the
  // link.
  await expect(page).toHaveURL('/tabs/sales');
  const [{ id, name }] = createCatalog().packages;
  await device.openUrl(`kalvora://sales/packages/${id.value}`);
  await expect(checkout(page)).toContainText(name.formattedValue);
  // A second product link replaces the open detail instead of stacking another on it.
  await expect(checkout(page)).toHaveCount(1);
  await device.openUrl('kalvora://account');
  await expect(page).toHaveURL('/tabs/account');
  await expect(checkout(page)).toHaveCount(0);
  await device.openUrl('kalvora://sales/packages');
  await expect(page.locator('kv-catalog')).toBeVisible();
});

test('a bad link opens nothing, and a start by one ends on the home tab', async ({ page, signIn }) => {
  const { device, start } = await pickUpPhone(page, signIn);
  // Even a bad link ends in a SplashScreen call. A grown count therefore tells that the link was
  // dealt with; looking for a missing product any sooner would prove nothing.
  const ended = () => device.callsOf('SplashScreen').length;
  await device.launchBy('kalvora://sales/packages/none');
  await start();
  await expect(tab(page, 'Ventas')).toBeVisible();
  await expect(page).toHaveURL('/tabs/sales');
  // A negative amount, one with a query behind it, zero, a word and nothing at all. The second
  // must not pass as 50.
  for (const amount of ['-50', '50?x=1', '0', 'mil', '']) {
    const before = ended();
    await device.openUrl(`kalvora://sales/topups/${amount}`);
    await expect.poll(ended).toBeGreaterThan(before);
  }
  await expect(checkout(page)).toHaveCount(0);
});

test('a link waits behind the lock, and goes with a sign-out', async ({ page, signIn }) => {
  const { phone, device, start } = await pickUpPhone(page, signIn, { offered: false });
  await page.clock.install();
  await start();
  await page.getByRole('button', { name: 'Activar' }).click();
  await expect(offer(page)).toBeHidden();
  phone.fingerprintFits = false;
  await device.launchBy('kalvora://sales/topups/50');
  await start();
  await expect(failedUnlock(page)).toBeVisible();
  // The link is kept while the lock is up, and opens its product only after the unlock below.
  await expect(checkout(page)).toHaveCount(0);
  phone.fingerprintFits = true;
  await page.getByRole('button', { name: 'Intentar de nuevo' }).click();
  await expect(checkout(page)).toContainText('50');

  // The phone slept, and its timers with it.
  phone.fingerprintFits = false;
  // Moves the time an hour ahead without firing any timers, so the lock cannot depend on an idle
  // timer having run.
  await page.clock.setSystemTime(Date.now() + 3_600_000);
  await device.openUrl('kalvora://reports');
  await expect(failedUnlock(page)).toBeVisible();
  await expect(page).toHaveURL('/tabs/sales');

  await device.launchBy('kalvora://reports');
  await start();
  await expect(failedUnlock(page)).toBeVisible();
  const ended = () => device.callsOf('SplashScreen').length;
  const before = ended();
  await page.getByRole('button', { name: 'Cerrar sesión' }).click();
  await expect(page.getByText('¡Bienvenido!')).toBeVisible();
  // Waits until the start is over, so that an error caused by the dropped link would have had its
  // chance to show.
  await expect.poll(ended).toBeGreaterThan(before);
  await expect(page.getByText('Ocurrió un error inesperado')).toBeHidden();
});

test('an old version must be updated, a recent one may', async ({ page, world, signIn }) => {
  const { phone, device, start } = await pickUpPhone(page, signIn);
  const asked = () => device.callsOf('AppUpdate').filter((name) => name !== 'getAppUpdateInfo');
  const versions = world.document('/app/versions/configuration').dataObjects.frontend;
  // Changes the backend's document in place before the app loads it. Versions must be compared
  // number by number: 3.9.0 is below 3.10.0, though as text it would sort after it.
  Object.assign(versions, { minVersion: '3.10.0', suggestedVersion: '3.11.0' });

  phone.version = '3.9.0';
  await start();
  await expect(tab(page, 'Ventas')).toBeVisible();
  expect(asked()).toEqual([]);

  // With 1 no dialog opened, even for a version below the minimum; with 2 the dialogs begin.
  phone.store.updateAvailability = 2;
  // Each of the two cancels is met with the same dialog again, which makes three calls.
  phone.answers = [1, 1, 2];
  await start();
  await expect.poll(asked).toEqual(Array(3).fill('performImmediateUpdate'));

  // Exactly the minimum is enough to go on, but it is still below the suggested 3.11.0, so this
  // update can be declined.
  phone.version = '3.10.0';
  phone.answers = [1];
  // Drops the calls of the earlier starts, so that the counts below begin at zero.
  device.calls.length = 0;
  for (let starts = 0; starts < 2; starts++) {
    await start();
    await expect(tab(page, 'Ventas')).toBeVisible();
    await expect
      .poll(() => device.callsOf('AppUpdate').filter((name) => name === 'getAppUpdateInfo').length)
      .toBe(starts + 1);
    // The answer is kept before the app is left.
    await expect
      .poll(() => page.evaluate(() => localStorage.getItem('CapacitorStorage.updater-maybe-case.timeout')))
      .toBeTruthy();
  }
  // Both starts asked the store, yet only the first opened a dialog: the cancel is remembered
  // across the reload.
  expect(asked()).toEqual(['startFlexibleUpdate']);
});
