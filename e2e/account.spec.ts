/*
 * Drives the account tab in a browser against a local backend: who sells, which accounts are
 * linked, how one is unlinked and how its PIN is changed. A test first shapes the world, by
 * changing its state or by arranging how a coming call goes, and then clicks through the app and
 * checks the page. Some also check the backend's state or the requests it logged. Order matters,
 * because an arrangement is used up by the next calls that match it, so it is made right before
 * the step it is meant for or before sign-in.
 */
import type { Page } from '@playwright/test';
import { data, refuse } from '../backend/answers';
import type { World } from '../backend/world';
import { expect, test } from './fixtures';
import { tab } from './pages/tab-bar';

const rows = (page: Page) => page.locator('kv-account kv-row');
const row = (page: Page, text: string) => rows(page).filter({ hasText: text });
/**
 * The owner comes first in the users that `createState` makes.
 */
const ownerOf = (world: World) => world.state.users[0].profile;

/** The owner also sells with a wallet. */
function linkWallet(world: World) {
  // The copy is deep, so the two accounts don't share their store and owner objects. Tests call
  // this before signing in, so the app finds both accounts from the start.
  const { backend_info } = ownerOf(world).user_metadata;
  backend_info.push({ ...structuredClone(backend_info[0]), connection: 'NI-MFS-Conn' });
}

async function openOptions(page: Page, account: string) {
  await tab(page, 'Cuenta').click();
  await row(page, account).click();
  // Waits until the options show the store's name, so that the caller's next click meets a filled
  // page.
  await expect(page.locator('kv-associated-accounts-options')).toContainText('Pulpería La Bendición');
}

async function unlink(page: Page) {
  await page.locator('kv-associated-accounts-options kv-row').filter({ hasText: 'Desvincular' }).click();
  // The row and the confirming button carry the same word, so each is looked up within its own
  // element.
  await page.locator('kv-alert-modal').getByRole('button', { name: 'Desvincular' }).click();
}

test('the account tab tells who sells, and leads to cash-in and credits', async ({ page, world, signIn }) => {
  // Holds for one call only: the first load fails, and the retry button gets the usual answer.
  world.next('GET /account/configuration', refuse(500, { message: 'No disponible' }));
  await signIn();
  await tab(page, 'Cuenta').click();
  await page.getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
  await expect(page.locator('#profile-name')).toHaveText('María Elena Gutiérrez');
  // The state holds this number as +50588451207; the page drops the country code and splits the
  // rest in two.
  await expect(page.locator('#profile-phone')).toHaveText('8845-1207');
  await expect(page.locator('#store-name')).toHaveText('Pulpería La Bendición');
  // A list of patterns fixes the number and order of the rows as well as their texts, so an extra
  // row fails the test.
  await expect(rows(page)).toHaveText([
    /Mi perfil/,
    /Punto de venta.*8845-1207/,
    /Asociar Kuvo Money/,
    /Usuarios y roles/,
    /Comprar saldo/,
    /Mis créditos/,
    /Cerrar sesión/,
  ]);
  // A double click must open the credits once: a second copy would still be there after the single
  // "Volver" below.
  await row(page, 'Mis créditos').dblclick();
  const credits = page.locator('kv-loans-history');
  await expect(credits).toContainText('3,000');
  await credits.getByRole('button', { name: 'Volver' }).click();
  await expect(credits).toHaveCount(0);
  await row(page, 'Comprar saldo').click();
  await expect(page.locator('kv-cash-in')).toBeVisible();
});

test('an assistant sees neither the linked accounts nor the users', async ({ page, signIn }) => {
  await signIn('Asistente');
  await tab(page, 'Cuenta').click();
  // The full list again, which is what proves that the other rows are absent.
  await expect(rows(page)).toHaveText([/Mi perfil/, /Cerrar sesión/]);
  await expect(page.locator('#store-name')).toHaveText('Pulpería La Bendición');
});

test('one of two accounts is unlinked, and then the last', async ({ page, world, signIn }) => {
  linkWallet(world);
  await signIn();
  await openOptions(page, 'Kuvo Money');
  // Fails the first attempt only. The options stay open after the error, so the second attempt
  // starts from the same place and reaches the real handler.
  world.next('DELETE /unlink-account', { status: 502, body: {} });
  await unlink(page);
  await expect(page.getByText('Ocurrió un error inesperado')).toBeVisible();
  await unlink(page);
  await expect(page.getByText('Desvinculaste tu cuenta Kuvo Money.')).toBeVisible();
  await expect(page).toHaveURL(/tabs\/account$/);
  await expect(row(page, 'Asociar Kuvo Money')).toBeVisible();
  await expect(row(page, 'Punto de venta')).toBeVisible();

  await openOptions(page, 'Punto de venta');
  const { profile, roles } = world.state.users[0];
  // Done, but the answer says nothing.
  world.next('DELETE /unlink-account', { status: 200, body: {} });
  // An arranged body takes the handler's place, so the backend wouldn't unlink anything by itself.
  // The test therefore makes the change by hand, before the click that asks for it.
  Object.assign(profile, { identities: [] });
  profile.user_metadata.backend_info = [];
  roles.length = 0;
  await unlink(page);
  // With no account left there is nothing to sell with, so the app leads to linking instead of
  // back to the tab.
  await expect(page).toHaveURL(/landing-associations$/);
  await expect(page.getByText('Asocia una cuenta para empezar a vender.')).toBeVisible();
  // The failed attempt is listed too, since a request is logged before its arrangement is looked
  // up: the wallet twice, then the point of sale.
  expect(world.calls('DELETE /unlink-account').map(({ query }) => query.connection)).toEqual([
    'NI-MFS-Conn',
    'NI-MFS-Conn',
    'NI-POS-Conn',
  ]);
});

test('an account that is gone stays gone, whatever fails after that', async ({ page, world, signIn }) => {
  linkWallet(world);
  await signIn();
  await openOptions(page, 'Kuvo Money');
  // Arranged only now, so that calls made during sign-in can't use it up. It hits the reading of
  // permissions that follows the unlinking.
  world.next('GET /roles/permissions', refuse(500, { message: 'No disponible' }));
  await unlink(page);
  await expect(page).toHaveURL(/tabs\/sales$/);
  await tab(page, 'Cuenta').click();
  await expect(row(page, 'Asociar Kuvo Money')).toBeVisible();
});

async function fillPins(page: Page, current: string, next: string, again: string) {
  await page.getByLabel('PIN actual').fill(current);
  // Labels match by substring unless told otherwise, and "Repite el PIN nuevo" contains this one
  // too.
  await page.getByLabel('PIN nuevo', { exact: true }).fill(next);
  await page.getByLabel('Repite el PIN nuevo').fill(again);
}

test('a refusal is told as one, though it comes with a status of success', async ({ page, world, signIn }) => {
  // The body names the error while no HTTP status is asked for, so the app has to look into the
  // body to notice the refusal.
  const refusal = (message: string) => data({}, { status: 'ERROR', message });
  linkWallet(world);
  // The reminder over the assistants has nothing to say, so it stays away.
  Object.assign(world.document('/remember/owner-device/configuration'), { form_objects: null, actions: null });
  await signIn();
  await tab(page, 'Cuenta').click();
  await row(page, 'Usuarios y roles').click();
  await page.getByRole('button', { name: 'Verificar ahora' }).click();
  const check = page.locator('kv-owner-validation');
  await check.getByRole('textbox', { name: 'Número de cédula' }).fill('0012509850008K');
  await check.getByRole('textbox', { name: 'Fecha de nacimiento' }).fill('25/09/1985');
  // Refuses one call, so the same button pressed again with the same data goes through.
  world.next('GET /owner/validate', refusal('No eres el propietario.'));
  await check.getByRole('button', { name: 'Verificar' }).click();
  await expect(page.getByText('No eres el propietario.')).toBeVisible();
  await check.getByRole('button', { name: 'Verificar' }).click();
  await expect(page).toHaveURL(/users-roles$/);

  await page.locator('#assistants kv-row').filter({ hasText: 'Rosa' }).click();
  world.next('DELETE /assistant/delete', refusal('No pudimos cancelarla.'));
  await page.getByText('Cancelar invitación').click();
  await page.getByRole('button', { name: 'Sí, continuar' }).click();
  await expect(page.getByText('No pudimos cancelarla.')).toBeVisible();
  // The app must stay with the assistant here, as nothing was cancelled.
  await expect(page).toHaveURL(/assistant$/);

  await openOptions(page, 'Kuvo Money');
  world.next('DELETE /unlink-account', refusal('Esta cuenta tiene ventas pendientes.'));
  await unlink(page);
  await expect(page.getByText('Esta cuenta tiene ventas pendientes.')).toBeVisible();
  await page.getByText('Cambiar PIN').click();
  await fillPins(page, '1234', '4321', '4321');
  world.next('PUT /pin-change', refusal('Ya usaste este PIN.'));
  await page.locator('kv-change-pin').getByRole('button', { name: 'Cambiar PIN' }).click();
  // Looked up within the form, because the refusal has to appear there and not just somewhere on
  // the page.
  await expect(page.locator('kv-form-only').getByText('Ya usaste este PIN.')).toBeVisible();
});

test('what was done is told as done, though the answer got lost', async ({ page, world, signInByHand }) => {
  linkWallet(world);
  // A due PIN change brings up the PIN form right after sign-in, which is why it can be filled
  // without opening an account first.
  world.state.pendingPins = { 'NI-POS-Conn': { action: null } };
  await signInByHand();
  // However often the browser sends it again.
  world.next('PUT /pin-change', { lose: true, times: 99 });
  // Nothing is due any more.
  world.next('GET /validate-pin-status', { ...data(null), times: 99 });
  await fillPins(page, '1234', '4321', '4321');
  await page.locator('kv-change-pin').getByRole('button', { name: 'Cambiar PIN' }).click();
  await expect(page.getByText('Tu PIN se cambió.')).toBeVisible();
  await expect(tab(page, 'Ventas')).toBeVisible();
  const changes = world.calls('PUT /pin-change').map(({ body }) => body);
  // How often the request is sent isn't fixed, so the ids are compared instead of counting calls.
  // A size of 1 shows that at least one came and that the repeats carried the same id.
  expect(new Set(changes.map(({ request_id }) => request_id)).size).toBe(1);
  // The backend did not say what becomes of the account: it stays.
  expect(changes[0].action).toBe('link');

  await openOptions(page, 'Kuvo Money');
  // Each of these calls does its work and then loses its answer, so the app has to find out in
  // another way that the account is gone.
  world.next('DELETE /unlink-account', { lose: true, times: 99 });
  await unlink(page);
  await expect(page.getByText('Desvinculaste tu cuenta Kuvo Money.')).toBeVisible();
  await expect(row(page, 'Asociar Kuvo Money')).toBeVisible();
});

test('the PIN of a linked account is changed', async ({ page, world, signIn }) => {
  await signIn();
  await openOptions(page, 'Punto de venta');
  await page.getByText('Cambiar PIN').click();
  const submit = page.locator('kv-change-pin').getByRole('button', { name: 'Cambiar PIN' });
  await fillPins(page, '9999', '4321', '4321');
  await submit.click();
  await expect(page.getByText('El PIN actual no es correcto.')).toBeVisible();
  // Only the current PIN was wrong; the new one must survive the refusal, and the test goes on
  // without typing it again.
  await expect(page.getByLabel('PIN nuevo', { exact: true })).toHaveValue('4321');
  await page.getByLabel('PIN actual').fill('1234');
  const lost = world.next('PUT /pin-change', { lose: true, times: 99 });
  await submit.click();
  await expect(page.getByText('Ocurrió un error inesperado')).toBeVisible();
  // The app reports an error, yet the backend has already made the change.
  expect(world.state.pin).toBe('4321');
  // Ends the arrangement with most of its 99 calls unused; from here on answers arrive again.
  lost.release();
  // A wrong number in between doesn't make it another change.
  await page.getByLabel('PIN actual').fill('1243');
  await submit.click();
  await expect(page.getByText('El PIN actual no es correcto.')).toBeVisible();
  // The stored PIN is 4321 by now, yet 1234 has to be accepted as the current one: the change must
  // be recognised as the one whose answer was lost.
  await page.getByLabel('PIN actual').fill('1234');
  await submit.dblclick();
  await expect(page.getByText('Tu PIN se cambió.')).toBeVisible();
  await expect(page).toHaveURL(/associated-accounts-options$/);

  // There and back again: the same change is another one by now.
  for (const [current, next] of [
    ['4321', '1234'],
    ['1234', '4321'],
  ]) {
    // The form of the previous change must be gone first, or the fields of the old one could be
    // filled.
    await expect(page.locator('kv-change-pin')).toHaveCount(0);
    await page.getByText('Cambiar PIN').click();
    await fillPins(page, current, next, next);
    await submit.click();
    await expect(page).toHaveURL(/associated-accounts-options$/);
    // The second round sends the same pair as the very first change, 1234 to 4321. Were it taken
    // for a repeat, it would get the old answer and the PIN would stay at 1234.
    expect(world.state.pin).toBe(next);
  }
});
