/*
 * Takes the owner of a shop through the management of assistants: proving ownership, having the
 * phone recorded, inviting, unlinking and cancelling. An unknown phone has to pass the owner check
 * first, while trustDevice writes the browser's id into the backend's state so that a test can
 * begin at the list. Failures are queued with world.next right before the action that meets them.
 * The recorded calls then show which request ids were repeated and which were new.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { data, refuse } from '../backend/answers';
import { ordersOf } from '../backend/areas/activations';
import type { World } from '../backend/world';
import { filmCamera } from './codes-film';
import { expect, test } from './fixtures';
import { arrangeFlow, openStep, startActivation } from './pages/journey';
import { readQr } from './pages/qr';
import { tab } from './pages/tab-bar';

test.use(filmCamera());

const assistants = (page: Page) => page.locator('#assistants kv-row');
/**
 * Part of the name is enough, so names used here must not be contained in the text of another row.
 */
const assistant = (page: Page, name: string) => assistants(page).filter({ hasText: name });
const reminder = (page: Page) => page.locator('kv-modal-verification-owner');
const alert = (page: Page) => page.locator('kv-alert-modal');

async function openUsers(page: Page): Promise<void> {
  await tab(page, 'Cuenta').click();
  await page.locator('kv-account kv-row').filter({ hasText: 'Usuarios y roles' }).click();
}

/**
 * The default date is the one the backend accepts; a test passes another to be refused.
 */
async function proveOwner(page: Page, birthDate = '25/09/1985'): Promise<void> {
  const form = page.locator('kv-owner-validation');
  await form.getByRole('textbox', { name: 'Número de cédula' }).fill('0012509850008K');
  await form.getByRole('textbox', { name: 'Fecha de nacimiento' }).fill(birthDate);
  await form.getByRole('button', { name: 'Verificar' }).click();
}

/** This browser is one of the owner's devices. */
async function trustDevice(page: Page, world: World): Promise<void> {
  // Needs a signed-in page, because storage belongs to the app's origin and the id has to be there
  // already. A missing id becomes an empty string and stops the test at the next line instead of
  // being recorded as a device.
  const device_id = await page.evaluate(() => localStorage.getItem('_capuid') ?? '');
  expect(device_id).not.toBe('');
  // Has to happen before the users page is opened, since that is when an unknown device would be
  // asked for proof.
  world.state.users[0].profile.user_metadata.owner_device.push({ device_id });
}

/**
 * Ends at the choice of access; picking a role and sending is left to the caller.
 */
async function invite(page: Page, name: string, phone: string): Promise<void> {
  await page.getByRole('button', { name: 'Invitar a un asistente' }).click();
  await page.getByRole('textbox', { name: 'Nombre' }).fill(name);
  await page.getByRole('textbox', { name: 'Número de teléfono' }).fill(phone);
  await page.getByRole('button', { name: 'Continuar' }).click();
}

test('an unknown phone opens the assistants only to who proves to be the owner', async ({ page, world, signIn }) => {
  await signIn();
  await expect(tab(page, 'Cuenta')).toBeVisible();
  // Changes the route inside the running app, without a reload. pushState fires no popstate by
  // itself, so the event is sent by hand for the router to notice. Ownership is not proven yet,
  // and the app has to end up at the account tab.
  await page.evaluate(() => {
    history.pushState({}, '', '/tabs/account/users-roles/assistant');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await expect(page).toHaveURL(/tabs\/account$/);
  await openUsers(page);
  await alert(page).getByRole('button', { name: 'Verificar ahora' }).click();
  // A successful status with an empty body must count as an error and not as proof of ownership.
  world.next('GET /owner/validate', { status: 200, body: {} });
  await proveOwner(page);
  await expect(page.getByText('Ocurrió un error inesperado')).toBeVisible();
  await proveOwner(page, '26/09/1985');
  await expect(page.getByText('Los datos no son los del propietario.')).toBeVisible();
  await proveOwner(page);
  await expect(page).toHaveURL(/users-roles$/);
  await expect(reminder(page)).toBeVisible();
  await reminder(page).getByRole('button', { name: 'En otro momento' }).click();
  // An array makes toHaveText check the number of rows and their order as well as their texts.
  await expect(assistants(page)).toHaveText([
    /Kevin Mairena.*Vendedor y activador/,
    /Rosa Obando.*Invitación hasta el/,
    /Luis Téllez.*Venció el/,
  ]);

  await assistant(page, 'Luis').click();
  await expect(page.getByText('Luis Téllez / 8551-7034')).toBeVisible();
  // This invitation has already expired, so there is nothing left to cancel.
  await expect(page.getByText('Cancelar invitación')).toHaveCount(0);
  await page.locator('kv-assistant').getByRole('button', { name: 'Volver' }).click();
  // Putting the reminder off does not last: coming back from an assistant brings it up again while
  // the phone is not recorded.
  await expect(reminder(page)).toBeVisible();
});

test('the owner has the phone recorded by photos of the own document', async ({ page, world, signIn }) => {
  await signIn();
  await openUsers(page);
  await alert(page).getByRole('button', { name: 'Verificar ahora' }).click();
  await proveOwner(page);
  // Expects the reminder to be open. Waiting for the text of a side before the shot keeps the
  // second click from falling on the first side.
  const verify = async () => {
    await reminder(page).getByRole('button', { name: 'Verificar ahora' }).click();
    await openStep(page).getByRole('button', { name: 'Tomar foto' }).click();
    for (const side of ['Frente del documento', 'Reverso del documento']) {
      await expect(page.getByText(side)).toBeVisible();
      await page.locator('#btn-camare-preview').click();
    }
  };
  // The photos are taken in full and the failure comes at the very end, when the result is
  // recorded.
  world.next('POST /validation/users', { status: 502, body: {} });
  await verify();
  await expect(page.getByText('Ocurrió un error inesperado')).toBeVisible();
  await expect(page.locator('ion-modal')).toHaveCount(0);

  // Opening an assistant and coming back is what makes the reminder appear again for the second
  // attempt.
  await assistant(page, 'Rosa').click();
  await page.locator('kv-assistant').getByRole('button', { name: 'Volver' }).click();
  await verify();
  await expect(page.getByText('Tu identidad se autentico exitosamente')).toBeVisible();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  const [first, second] = world.calls('POST /validation/users').map(({ body }) => body);
  // toEqual admits no further fields. The device is the same in both attempts, while the request
  // id has to be a new one each time.
  expect(second).toEqual({
    requestId: expect.stringMatching(/.{36}/),
    userType: 'owner',
    verifiedType: 'OCR',
    ownerDevice: first.ownerDevice,
  });
  expect(second.requestId).not.toBe(first.requestId);

  // The same detour as before, now without a reminder at its end. The rows are awaited first,
  // because its absence would prove nothing while the page is still changing.
  await assistant(page, 'Rosa').click();
  await page.locator('kv-assistant').getByRole('button', { name: 'Volver' }).click();
  await expect(assistants(page)).toHaveCount(3);
  await expect(reminder(page)).toHaveCount(0);
});

test('an assistant is invited, joins by the code and is sent away', async ({ page, world, signIn }) => {
  await signIn();
  await trustDevice(page, world);
  await openUsers(page);
  // The tags in the name have to be shown as typed and not turned into bold text.
  await invite(page, 'Ana <b>Mora</b>', '88776655');
  await expect(page.getByText('Elige el acceso de Ana <b>Mora</b>.')).toBeVisible();
  const send = page.getByRole('button', { name: 'Crear invitación' });
  await expect(send).toBeDisabled();
  await page.getByRole('radio', { name: 'Vendedor y activador' }).check();
  // After a refusal the chosen role stays checked, so the owner can send again without starting
  // over.
  world.next('POST /owner/assistant/invitation', refuse(409, { message: 'Tienes demasiadas invitaciones.' }));
  await send.click();
  await expect(page.getByText('Tienes demasiadas invitaciones.')).toBeVisible();
  await expect(page.getByRole('radio', { name: 'Vendedor y activador' })).toBeChecked();
  // The answer gets lost, not the invitation: the backend knows the number afterwards, as the
  // refusal of another role shows. The high count covers repeated requests, until release ends the
  // loss.
  const lost = world.next('POST /owner/assistant/invitation', { lose: true, times: 99 });
  await send.click();
  await expect(page.getByText('Ocurrió un error inesperado')).toBeVisible();
  lost.release();
  // Whoever looks at the number first finds the same invitation.
  await page.locator('kv-access-type').getByRole('button', { name: 'Volver' }).click();
  await page.getByRole('button', { name: 'Continuar' }).click();
  await page.getByRole('radio', { name: 'Vendedor Vende' }).check();
  await send.click();
  await expect(page.getByText('Ya invitaste a este número.')).toBeVisible();
  await page.getByRole('radio', { name: 'Vendedor y activador' }).check();
  await send.dblclick();
  await expect(page.getByText('8877')).toBeVisible();
  const sent = world.calls('POST /owner/assistant/invitation').map(({ body }) => body.client_request_id);
  // Two were refused, and what lies between the lost one and the last changes nothing.
  expect(new Set(sent).size).toBe(3);
  // Call the ids A for the refused one, B for the lost one and C for the one with the other role.
  // The last send has the name, number and role of the lost one again and must carry B, so that it
  // finds the invitation already made instead of being refused like C.
  expect(sent.at(-1)).toBe(sent[1]);

  const invitation = await readQr(page);
  // Waiting starts before the click, or a quick download could be missed.
  const downloading = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Descargar' }).click();
  const file = await downloading;
  expect(file.suggestedFilename()).toMatch(/^qr_\d{13}\.png$/);
  // Bytes 1 to 3 of a PNG file spell its name; byte 0 is not a letter and is left out.
  expect((await readFile(await file.path())).subarray(1, 4).toString()).toBe('PNG');
  // One step back leaves the code and the invitation form together, so a finished invitation
  // cannot be returned to.
  await page.goBack();
  await expect(page).toHaveURL(/tabs\/account$/);
  await expect(page.locator('kv-share-qr, kv-invite-assistant')).toHaveCount(0);

  // The invited person is played by a direct request with a token signed for another user. The id
  // comes out of the displayed code, which proves that the code itself can be used to join.
  const joined = await page.request.get(`${world.api}/qr/validate?invitation_id=${invitation}`, {
    headers: {
      authorization: `Bearer ${world.tokens.sign({ sub: 'kalvora|rosa.obando', use: 'access', session: Date.now() }, 60)}`,
    },
  });
  expect(joined.ok()).toBe(true);
  await openUsers(page);
  await assistant(page, 'Ana').click();
  await page.getByText('Desvincular usuario').click();
  // Declining must change nothing, and the question can be asked again right after.
  await alert(page).getByRole('button', { name: 'No, volver' }).click();
  await page.getByText('Desvincular usuario').click();
  await alert(page).getByRole('button', { name: 'Sí, continuar' }).click();
  await expect(page.getByText('Usuario desvinculado con éxito.')).toBeVisible();
  await expect(assistants(page)).toHaveCount(3);
  // Looks at the backend's state as well, since a row missing from the list would not show that
  // the link is gone.
  expect(world.state.users[2].profile.user_metadata.backend_info).toEqual([]);

  // Invited once more, the same person gets an invitation of its own.
  await invite(page, 'Ana <b>Mora</b>', '88776655');
  await page.getByRole('radio', { name: 'Vendedor y activador' }).check();
  await send.click();
  await expect(page.getByText('8877')).toBeVisible();
  await page.goBack();
  // A list of null has to read as no assistants instead of an error. It holds for one answer, so
  // opening the page again brings the real list with the new invitation.
  world.next('GET /assistant/list', data(null));
  await openUsers(page);
  await expect(page.getByText('Todavía no tienes asistentes')).toBeVisible();
  await page.locator('kv-users-roles').getByRole('button', { name: 'Volver' }).click();
  await openUsers(page);
  await assistant(page, 'Ana').click();
  await page.getByText('Cancelar invitación').click();
  await alert(page).getByRole('button', { name: 'Sí, continuar' }).click();
  await expect(assistants(page)).toHaveCount(3);

  await assistant(page, 'Rosa').click();
  // The failed deletion leaves the assistant open, and the same button has to work on the second
  // try.
  world.next('DELETE /assistant/delete', refuse(500, { message: 'No pudimos cancelarla.' }));
  await page.getByText('Cancelar invitación').click();
  await alert(page).getByRole('button', { name: 'Sí, continuar' }).click();
  await expect(page.getByText('No pudimos cancelarla.')).toBeVisible();
  await page.getByText('Cancelar invitación').click();
  await alert(page).getByRole('button', { name: 'Sí, continuar' }).click();
  await expect(page.getByText('Invitación cancelada con éxito.')).toBeVisible();
  await expect(assistants(page)).toHaveText([/Kevin/, /Luis/]);
});

test('a single role is chosen already', async ({ page, world, signIn }) => {
  await signIn();
  await trustDevice(page, world);
  // Replaces the roles with a single one. Nobody picks it in this test, so the send button can be
  // enabled only if the app has checked it.
  const role = { id: { value: 7 }, name: { formattedValue: 'Vendedor' } };
  world.next('GET /assistant/roles', { status: 200, body: { response: { data: [role] } } });
  await openUsers(page);
  await invite(page, 'Ana Mora', '88776655');
  await expect(page.getByRole('radio', { name: 'Vendedor' })).toBeChecked();
  await expect(page.getByRole('button', { name: 'Crear invitación' })).toBeEnabled();
});

test('the code for a customer who pays in advance invites nobody', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['confirmation']);
  // Makes the activation below end in a payment in advance, which shows a code on the same kind of
  // page as an invitation.
  ordersOf(world).nextStatus = 'PAYMENT_ADVANCE';
  await signIn();
  await trustDevice(page, world);
  await openUsers(page);
  await invite(page, 'Ana Mora', '88776655');
  await page.getByRole('radio', { name: 'Vendedor y activador' }).check();
  await page.getByRole('button', { name: 'Crear invitación' }).click();
  // The invitation's code has been shown and closed by now; what it left behind must not turn up
  // with the customer's code.
  await page.getByRole('button', { name: 'Listo' }).click();

  await startActivation(page);
  await page.getByText('El cliente confirma').click();
  await page.getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' }).click();
  await page.getByRole('button', { name: 'Mostrar código QR', exact: true }).click();
  // Checks the content of the code and, in the next line, the text around it, as either could
  // still come from the invitation.
  expect(await readQr(page)).toBe('Prueba');
  await expect(page.getByText('88776655')).toHaveCount(0);
  await page.getByRole('button', { name: 'Listo' }).click();
  // Closing the code uncovers the payment it was opened from instead of leading to the account
  // tab.
  await expect(page.locator('kv-share-qr')).toHaveCount(0);
  await expect(page.locator('kv-digital-cash')).toBeVisible();
});

test('a wallet owner logs in first and finds the check over the account tab', async ({ page, world, signIn }) => {
  // Set before signIn, so the app cannot have read the other login type. With this one a link to
  // log in comes between the alert and the owner form.
  world.document('/user-role/management-owner-validation/configuration').dataObjects.frontend.login_type = 'mfs';
  await signIn();
  await openUsers(page);
  await alert(page).getByRole('button', { name: 'Verificar ahora' }).click();
  await page.getByRole('link', { name: 'Ingresar' }).click();
  await proveOwner(page);
  await expect(page.locator('kv-owner-validation')).toHaveCount(0);
  await expect(page).toHaveURL(/tabs\/account$/);
});
