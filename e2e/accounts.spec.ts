/*
 * Browser tests of linking accounts, joining as an assistant, changing a PIN, signing out and
 * picking up changed roles. They prepare the backend through `world`, drive the app through
 * `page`, and then check the screen, the address or the calls that `world` recorded. Order
 * matters: documents and pending PINs are set before the sign-in that reads them, and later
 * changes to a user are followed by a reload. Answers queued with `world.next` must be in place
 * before the click or reload that triggers the request.
 */
import type { Page } from '@playwright/test';
import { toBuffer } from 'qrcode';
import { refuse } from '../backend/answers';
import type { ShopUser } from '../backend/state';
import { FakeDevice } from './fake-device';
import { expect, test } from './fixtures';
import { bestTopUp, confirmSale, customerNumber, ticket } from './pages/sale';
import { tab } from './pages/tab-bar';

const pointOfSale = 'Punto de venta';

test('a user without a store links one and starts to sell', async ({ page, world, signIn }) => {
  await signIn('Sin tienda');
  await page.getByRole('button', { name: 'Kuvo Money' }).click();
  await page.getByRole('link', { name: 'Cancelar' }).click();
  await expect(page.getByRole('heading', { name: /^¡Bienvenido .*6630!$/ })).toBeVisible();

  // Only the next POST is refused, so the same two clicks further down succeed without more setup.
  // The refused attempt is recorded as well, which is why two calls are expected at the end.
  world.next('POST /linkAccount', refuse(409, { message: 'Esta cuenta ya está asociada a otra persona' }));
  await page.getByRole('button', { name: pointOfSale }).click();
  await page.getByRole('button', { name: 'El Buen Precio' }).click();
  await expect(page.getByText('Esta cuenta ya está asociada a otra persona')).toBeVisible();

  await page.getByRole('button', { name: pointOfSale }).click();
  await page.getByRole('button', { name: 'El Buen Precio' }).click();
  await expect(page).toHaveURL(/\/tabs\/sales$/);
  expect(world.calls('POST /linkAccount')).toHaveLength(2);
});

test('linking the own account posts nothing and says so', async ({ page, world, signIn }) => {
  const own = world.state.users.find(({ account }) => account === 'Sin tienda')!;
  const identities = [{ connection: 'NI-POS-Conn', user_id: 'rosa' }];
  // The copy has another label but keeps the rest of the profile, so it is the same person offered
  // as a linkable account. Spreading into new objects leaves the identities of the original user
  // as they were.
  world.state.linkable.push({ ...own, account: 'La misma', profile: { ...own.profile, identities } });
  await signIn('Sin tienda');
  await page.getByRole('button', { name: pointOfSale }).click();
  await page.getByRole('button', { name: 'La misma' }).click();
  await expect(page.getByText('Esa es la cuenta con la que ya ingresaste')).toBeVisible();
  // The message alone could also come from a refusal by the backend. Zero calls prove that the app
  // noticed the match by itself.
  expect(world.calls('POST /linkAccount')).toHaveLength(0);
});

/**
 * Turns the text into a QR image and hands it to the gallery picker, so a caller can try a valid
 * or an invalid invitation just by its text. It expects the screen with the assistant button and
 * doesn't wait for the result, which the caller checks.
 */
async function uploadInvitation(page: Page, text: string): Promise<void> {
  await page.getByRole('button', { name: 'Soy asistente' }).click();
  // Waiting starts before the click, because a chooser that opened earlier than the listener would
  // be missed. The promise is awaited only when the image is ready.
  const choosing = page.waitForEvent('filechooser');
  await page.getByText('Subir desde la galería').click();
  const buffer = await toBuffer(text, { width: 400 });
  await (await choosing).setFiles({ name: 'invitacion.png', mimeType: 'image/png', buffer });
}

test('an assistant who was removed finds the way to a new invitation', async ({ page, world, signIn }) => {
  // The removal goes straight to the API with a signed token, not through the app. It has to
  // succeed before the sign-in, so that the app meets an assistant who has already lost the store.
  const token = world.tokens.sign({ sub: 'kalvora|maria.gutierrez', use: 'access', session: Date.now() }, 60);
  const removed = await page.request.delete(`${world.api}/assistant/delete?invitation_id=7d1b0c52-kalvora`, {
    headers: { authorization: `Bearer ${token}` },
  });
  expect(removed.ok()).toBe(true);
  await signIn('Asistente');
  await uploadInvitation(page, 'a1f4c2d8-kalvora');
  await page.getByText('Empezar a vender').click();
  await expect(tab(page, 'Ventas')).toBeVisible();
});

test('an assistant joins by an invitation from the gallery and is welcomed once', async ({ page, signIn }) => {
  await signIn('Sin tienda');
  await uploadInvitation(page, 'otra-cosa');
  await expect(page.getByText('Esta invitación ya no es válida')).toBeVisible();
  // The refused code must leave the screen usable: the second upload starts from the same button
  // without a reload.
  await uploadInvitation(page, 'a1f4c2d8-kalvora');
  await expect(page.getByText('Desde ahora puedes vender en Pulpería La Bendición.')).toBeVisible();
  await page.getByText('Empezar a vender').click();
  await expect(page).toHaveURL(/\/tabs\//);
  await page.reload();
  // A hidden text is also what a page that is still loading shows. Waiting for the tab bar first
  // makes the next check mean something.
  await expect(page.locator('ion-tab-bar')).toBeVisible();
  await expect(page.getByText('Desde ahora puedes vender')).toBeHidden();
});

test('the suggestion to link another account comes once', async ({ page, world, signIn }) => {
  const suggestions = world.document('/login/associate-account/configuration').dataObjects;
  // The suggestion gets the same data objects as the linking screen. This must happen before the
  // sign-in, since the app asks for the suggestion afterwards.
  world.document('/account/associated-suggest/configuration').dataObjects = suggestions;
  await signIn();
  await expect(page.getByText('¿También vendes con Kuvo Money?')).toBeVisible();
  await page.getByText('Ahora no').click();
  await expect(page.getByText('¿También vendes con Kuvo Money?')).toBeHidden();
  await page.reload();
  await expect(page.locator('ion-tab-bar')).toBeVisible();
  await expect(page.getByText('¿También vendes con Kuvo Money?')).toBeHidden();
});

test('a pending PIN change leaves only the account tab until it is made', async ({ page, world, signInByHand }) => {
  world.state.pendingPins = { 'NI-POS-Conn': { action: 'link' } };
  await signInByHand();
  const tabs = page.getByRole('tab');
  await expect(page).toHaveURL(/change-pin$/);
  await expect(tabs).toHaveCount(1);

  const fill = async (current: string, next: string, again: string) => {
    await page.getByLabel('PIN actual').fill(current);
    // Names match by substring, so without `exact` this label would also find "Repite el PIN
    // nuevo", and filling two fields at once is an error.
    await page.getByLabel('PIN nuevo', { exact: true }).fill(next);
    await page.getByLabel('Repite el PIN nuevo').fill(again);
  };
  const submit = page.getByRole('button', { name: 'Cambiar PIN' });
  await fill('9999', '4321', '4322');
  await expect(page.getByText('No coincide con el PIN nuevo')).toBeVisible();
  await expect(submit).toBeDisabled();
  // With 4321 and 4322 the form stops the user itself. Now both new PINs agree and only the
  // current one, 9999, is wrong, so the attempt reaches the backend.
  await fill('9999', '4321', '4321');
  world.raiseGeneration();
  await submit.click();
  await expect(page.getByText('El PIN actual no es correcto.')).toBeVisible();
  // The answer brought a newer configuration, which builds the bar anew.
  await expect.poll(() => world.calls('GET /tabs/configuration').length).toBeGreaterThan(1);
  // The rebuilt bar must still hold back the other tabs, because the PIN change is still due after
  // the refused attempt.
  await expect(tabs).toHaveCount(1);
  await fill('1234', '4321', '4321');
  await submit.click();
  await expect(page).toHaveURL(/\/tabs\/account$/);
  await expect(tabs).not.toHaveCount(1);
  // The attempt with 9999 was recorded too, so the last call is the one to compare. The request id
  // differs from run to run, and only its type is checked.
  expect(world.calls('PUT /pin-change').at(-1)?.body).toEqual({
    pin: '1234',
    newPin: '4321',
    connection: 'NI-POS-Conn',
    action: 'link',
    request_id: expect.any(String),
  });
});

test('a pending PIN is changed also by a role without the account tab', async ({ page, world, signIn }) => {
  const account = world.document('/tabs/configuration').find(({ route }: { route: string }) => route === 'account');
  // `find` returns the entry of the document itself, so this assignment changes what the app will
  // receive: the account tab is now reserved for a role that the signed-in user doesn't have.
  account.roles = [{ id: 'nobody', permissions: [] }];
  world.state.pendingPins = { 'NI-POS-Conn': { action: 'link' } };
  await signIn();
  // The activations ask whether a change is due.
  await page.getByRole('tab', { name: 'Activaciones' }).click();
  await page.getByLabel('PIN actual').fill('1234');
  await page.getByLabel('PIN nuevo', { exact: true }).fill('4321');
  await page.getByLabel('Repite el PIN nuevo').fill('4321');
  await page.getByRole('button', { name: 'Cambiar PIN' }).click();
  // Without an account tab the change can't end there as in the test above, so it ends at the
  // sales.
  await expect(page).toHaveURL(/\/tabs\/sales$/);
});

test('signing out asks first and leaves nothing behind', async ({ page, signIn }) => {
  await signIn();
  await page.getByRole('tab', { name: 'Cuenta' }).click();
  const signOut = page.getByRole('button', { name: 'Cerrar sesión' });
  await signOut.click();
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await expect(page.getByText('¿Estás seguro de cerrar sesión?')).toBeHidden();
  await signOut.click();
  // While the question is open, two buttons carry this name. Searching inside the modal picks the
  // one that confirms.
  await page.locator('kv-confirmation-modal').getByRole('button', { name: 'Cerrar sesión' }).click();
  await expect(page.getByText('INICIAR SESIÓN')).toBeVisible();
  const kept = await page.evaluate(() => Object.keys(localStorage));
  // Keys that end in "cache-date" or start with one of the three listed prefixes may stay. A key
  // such as "mp_x" passes, while anything else, for example a stored draft, makes the list
  // non-empty and fails the test.
  expect(kept.filter((key) => !key.endsWith('cache-date') && !/^(_capuid|mp_|__mp)/.test(key))).toEqual([]);
});

test('who signs in next on the same phone finds nothing of the last user', async ({ page, world }) => {
  // The fake browser plugin writes the sign-in address here instead of opening it, and `enter`
  // picks it up.
  let address = '';
  const device = await FakeDevice.in(page, {
    Browser: { open: ({ url }: { url: string }) => void (address = url) },
    ForegroundService: {
      requestPermissions: () => undefined,
      startForegroundService: () => undefined,
      stopForegroundService: () => undefined,
    },
    FirebaseAnalytics: {
      logEvent: () => undefined,
      setUserId: () => undefined,
      setCurrentScreen: () => undefined,
      resetAnalyticsData: () => undefined,
    },
    Telephony: { getInfo: () => ({}), getNetworkType: () => ({}) },
  });
  // Gives the parameters of the first recorded device call with this event name, or undefined
  // while there is none, so it can be polled.
  const reported = (name: string) =>
    device.calls.map(({ options }) => options as { name?: string; params?: object }).find((one) => one?.name === name)
      ?.params;
  // Plays the part of the external sign-in page: it posts the chosen user to the address that the
  // app opened and passes the redirect target back to the app as an opened link. At the end it
  // declines the offer that follows a sign-in.
  const enter = async (account: string) => {
    await expect.poll(() => address).toContain('/authorize?');
    const { profile } = world.state.users.find((user) => user.account === account)!;
    // With no redirects followed, the answer keeps its `location` header, which the app needs to
    // receive as a link.
    const answer = await page.request.post(address, { form: { account: profile.user_id }, maxRedirects: 0 });
    await device.openUrl(answer.headers()['location']);
    await page.getByRole('button', { name: 'Ahora no' }).click();
  };
  await page.goto('/');
  await enter('Propietario');
  await page.getByLabel('Número del cliente').fill('88123456');
  await tab(page, 'Cuenta').click();
  await page.getByRole('button', { name: 'Cerrar sesión' }).click();
  await page.locator('kv-confirmation-modal').getByRole('button', { name: 'Cerrar sesión' }).click();
  await expect(page.getByText('INICIAR SESIÓN')).toBeVisible();
  for (const event of ['logout_attempted', 'logout_succeeded']) {
    // Even the event sent after a successful sign-out must still name the user who left, so role
    // and store have to be read before they are cleared.
    await expect.poll(() => reported(event)).toMatchObject({ role: 'OWNER', pos_code: '4501882' });
  }
  await page.getByText('INICIAR SESIÓN').click();
  await expect(page.locator('ion-toast')).toHaveCount(0);
  await enter('Asistente');
  // The owner typed 88123456 before leaving. A draft that survived the sign-out would show up
  // here.
  await expect(page.getByLabel('Número del cliente')).toHaveValue('');
  await expect(tab(page, 'Reportes')).toBeHidden();
});

test('a PIN that was changed elsewhere ends the sale among the accounts', async ({ page, world, signIn }) => {
  await signIn();
  const message = 'Cambiaron el PIN de tu tienda. Ingresa de nuevo.';
  world.next('POST /sales/product', refuse(409, { status: 'PIN_RESET', message }));
  await page.getByLabel('Número del cliente').fill('88123456');
  await page.getByText('C$20.00').click();
  await page.getByRole('button', { name: 'Confirmar venta' }).click();
  await expect(page).toHaveURL(/landing-associations$/);
  await expect(page.getByText(message)).toBeVisible();
  // The sale was open in a modal when the refusal came, and it must not stay on top of the
  // accounts page.
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

// Both cases run through the same test. `call` is the request whose answer is held back, `change`
// alters the users in the backend, and `arrive` checks that the change shows once the sale is
// finished.
for (const { what, call, change, arrive } of [
  {
    what: 'roles',
    call: 'GET /roles/permissions',
    // The clone keeps the two users from sharing one roles array. The order of the users matters,
    // as the first is taken for the owner and the second for the assistant.
    change: ([owner, assistant]: ShopUser[]) => (owner.roles = structuredClone(assistant.roles)),
    arrive: (page: Page) => expect(tab(page, 'Reportes')).toBeHidden(),
  },
  {
    what: 'accounts',
    call: 'GET /user-profile',
    change: ([{ profile }]: ShopUser[]) => {
      profile.identities = [];
      profile.user_metadata.backend_info = [];
    },
    arrive: (page: Page) => expect(page.getByText('Tu perfil cambió.')).toBeVisible(),
  },
]) {
  test(`changed ${what} and a suggestion that come late leave a sale on the screen`, async ({
    page,
    world,
    signIn,
  }) => {
    const suggestions = world.document('/login/associate-account/configuration').dataObjects;
    world.document('/account/associated-suggest/configuration').dataObjects = suggestions;
    // The suggestion is held from the start and for up to nine requests, since the sign-in and the
    // reload can both ask for it.
    const late = [world.next('GET /account/associated-suggest/configuration', { hold: true, times: 9 })];
    await signIn();
    await expect(tab(page, 'Reportes')).toBeVisible();
    change(world.state.users);
    await page.clock.setFixedTime(Date.now() + 60_000);
    late.push(world.next(call, { hold: true }));
    await page.reload();
    await customerNumber(page).fill('88123456');
    await bestTopUp(page, 'C$50.00').click();
    // Both requests are certain to be under way before the sale is confirmed, so their answers
    // really do fall into the open sale.
    await Promise.all(late.map(({ arrived }) => arrived));
    await confirmSale(page).click();
    await expect(ticket(page)).toBeVisible();
    late.forEach(({ release }) => release());
    // A modal that wrongly covers the ticket gives no signal to wait for, so the late answers get
    // a second to do their harm before the check.
    await page.waitForTimeout(1000);
    await expect(page.locator('ion-modal').last().locator('kv-product-purchase-success')).toBeVisible();
    await ticket(page).getByRole('button', { name: 'VOLVER A INICIO' }).click();
    // The change was only put off, not dropped: it takes effect after the ticket is closed.
    await arrive(page);
  });
}

test('changed roles rebuild the tabs, changed accounts start with an empty store', async ({ page, world, signIn }) => {
  await signIn();
  await expect(tab(page, 'Reportes')).toBeVisible();
  const [owner, assistant] = world.state.users;
  owner.roles = structuredClone(assistant.roles);
  // What was fetched less than half a minute ago isn't compared.
  await page.clock.setFixedTime(Date.now() + 60_000);
  await page.reload();
  await expect(tab(page, 'Ventas')).toBeVisible();
  await expect(tab(page, 'Reportes')).toBeHidden();

  owner.profile.identities = [];
  owner.profile.user_metadata.backend_info = [];
  // `Date.now()` runs in the test process and isn't moved by the page's fixed clock. Adding 120
  // seconds therefore puts the page about a minute after its previous time, again beyond the half
  // minute.
  await page.clock.setFixedTime(Date.now() + 120_000);
  await page.reload();
  await expect(page).toHaveURL(/landing-associations$/);
  await expect(page.getByText('Tu perfil cambió.')).toBeVisible();
});
