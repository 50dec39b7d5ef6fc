/*
 * Takes each payment method of the cash-in from the sales tab to its receipt: card, wallet, bank
 * deposit and QR code. startPayment opens the method and the tests go on from its first screen.
 * They compare what the user sees with what the backend's world recorded, mainly how many orders
 * were submitted and what they held. Many buttons are clicked twice on purpose, because a double
 * tap must neither open a screen twice nor pay twice. Changes to the world are made before the app
 * asks for the data concerned.
 */
import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { refuse } from '../backend/answers';
import { cashIn } from '../backend/areas/cash-in';
import { FakeDevice } from './fake-device';
import { expect, test } from './fixtures';

/** The way from the sales tab to a payment method's first screen. */
async function startPayment(page: Page, method: string, amount = 'C$1,000.00'): Promise<void> {
  // The amount is found by its text, so it must be written as the screen shows it, with currency,
  // comma and decimals.
  await page.getByRole('button', { name: 'Comprar saldo' }).first().click();
  await page.locator('kv-cash-in').getByText(amount).click();
  await page.locator('kv-cash-in-menu-options').getByText(method).click();
}

/**
 * Types key by key where the field formats its input: 1239 ends up as the date 12/39. The default
 * number has a valid check digit.
 */
async function fillCard(page: Page, number = '4111111111111111') {
  const form = page.locator('kv-cash-in-credit-card');
  await form.getByLabel('Número de tarjeta').pressSequentially(number);
  await form.getByLabel('Nombre en la tarjeta').fill('Rosa Amador');
  await form.getByLabel('Vence').pressSequentially('1239');
  await form.getByLabel('CVV').pressSequentially('321');
  return form;
}

test('a card pays once, and its number travels encrypted alone', async ({ page, world, signIn }) => {
  // The script's origin is on nobody's list.
  await signIn();
  await startPayment(page, 'Tarjeta');
  const form = page.locator('kv-cash-in-credit-card');
  const next = form.getByRole('button', { name: 'CONTINUAR' });
  // The last digit is off by one. With every second digit doubled, the digits of the number ending
  // in 1 add up to 30, a multiple of ten; here they make 31.
  await form.getByLabel('Número de tarjeta').pressSequentially('4111111111111112');
  await expect(form.getByText('hay un dígito equivocado')).toBeVisible();
  // The brand is recognised from the number's beginning, even while its check digit is wrong.
  await expect(form.getByRole('img', { name: 'Visa' })).toHaveCount(2);
  await form.getByLabel('Número de tarjeta').fill('');
  // January 2020, a month that is well formed but over.
  await form.getByLabel('Vence').pressSequentially('0120');
  await expect(form.getByText('ya venció')).toBeVisible();
  await form.getByLabel('Vence').fill('');
  await expect(next).toBeDisabled();
  await fillCard(page);
  // The second tap falls on what has just come: it must not pay.
  await next.dblclick({ delay: 120 });
  const confirmation = page.locator('kv-cash-in-payment-confirm');
  await expect(confirmation).toHaveCount(1);
  await expect(confirmation).toContainText(/\*\*\*\* 1111.*C\$1,000\.00/);
  // Opening the confirmation must not submit anything; only PAGAR does.
  expect(world.calls('POST /cashin/submit-order')).toHaveLength(0);
  await confirmation.getByRole('button', { name: 'PAGAR' }).dblclick();

  const receipt = page.locator('kv-cash-in-payment-success');
  // The 1,000.00 that were bought and 30.00 of extra balance.
  await expect(receipt).toContainText('1,030.00');
  // The backend ends up with the full number, while the next check finds it in none of the
  // recorded requests. Together they show that it was encrypted on the way.
  expect(cashIn(world).cards).toEqual([
    { cardNumber: '4111111111111111', expirationDate: '12/39', cardType: 'Visa', cvv: '321' },
  ]);
  expect(JSON.stringify(world.requests)).not.toContain('4111111111111111');
  // The settings allow no origin here, so the script must not be added. The next test allows one
  // and finds it.
  await expect(page.locator('#fingerPrintCashin')).toHaveCount(0);
  // Back closes the whole road: nothing is left that could pay again.
  await page.keyboard.press('Escape');
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // Still one, after the double click on PAGAR and after going back.
  expect(world.calls('POST /cashin/submit-order')).toHaveLength(1);
});

test('a wallet pays with its code, and a card after it shows a card receipt', async ({ page, world, signIn }) => {
  // Set before signing in, so that the app starts with this origin allowed. It matters for the
  // card payment in the second half.
  world.settings.fingerprintScriptOrigins = [world.outside];
  await signIn();
  await startPayment(page, 'Kuvo Money');
  await page.getByRole('link', { name: 'Ingresar' }).click();
  const code = page.locator('kv-cash-in-otp');
  // What follows is typed on the keyboard and goes wherever the focus is, so the field must have
  // it first.
  await expect(code.getByLabel('Código')).toBeFocused();
  await page.keyboard.type('12345');
  // Five digits are one too few; the sixth enables the button.
  await expect(code.getByRole('button', { name: 'CONTINUAR' })).toBeDisabled();
  await page.keyboard.type('6');
  await code.getByRole('button', { name: 'CONTINUAR' }).dblclick();
  const confirmation = page.locator('kv-cash-in-payment-confirm');
  await expect(confirmation).toHaveCount(1);
  // The wallet's number, then the amount, the extra and the total: 1,000.00 + 30.00 = 1,030.00.
  await expect(confirmation).toContainText(/88451207.*C\$1,000\.00.*C\$30\.00.*C\$1,030\.00/);
  await confirmation.getByRole('button', { name: 'PAGAR' }).click();
  const receipt = page.locator('kv-cash-in-payment-success');
  await expect(receipt).toContainText('Referencia');
  await receipt.getByRole('button', { name: 'VOLVER A INICIO' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);

  // Paid without a reload in between, so anything kept from the wallet payment would show up in
  // the card's receipt.
  await startPayment(page, 'Tarjeta');
  const form = await fillCard(page);
  // The script is there while the card screen is in use and has to be gone once the payment is
  // closed.
  await expect(page.locator('#fingerPrintCashin')).toHaveCount(1);
  await form.getByRole('button', { name: 'CONTINUAR' }).click();
  await confirmation.getByRole('button', { name: 'PAGAR' }).click();
  await expect(receipt).toContainText(/Autorización.*Saldo recibido/);
  await receipt.getByRole('button', { name: 'VOLVER A INICIO' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await expect(page.locator('#fingerPrintCashin')).toHaveCount(0);
  expect(cashIn(world).orders.map(({ submitted }) => submitted)).toEqual([true, true]);
});

test('a receipt that has no texts can be left all the same', async ({ page, world, signIn }) => {
  await signIn();
  await startPayment(page, 'Tarjeta');
  const form = await fillCard(page);
  await form.getByRole('button', { name: 'CONTINUAR' }).click();
  // Refused nine times, so that asking again does not help either. It is set only now, as the
  // receipt needs these texts after PAGAR.
  world.next('GET /cashin/transaction-success/configuration', { ...refuse(500), times: 9 });
  await page.locator('kv-cash-in-payment-confirm').getByRole('button', { name: 'PAGAR' }).click();
  await page.locator('kv-cash-in-payment-success').getByRole('button', { name: 'VOLVER A INICIO' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // Failing to load the receipt's texts must not make the app submit the paid order again.
  expect(world.calls('POST /cashin/submit-order')).toHaveLength(1);
});

/**
 * Read relative to the working directory, so the tests have to run from the root of the project.
 */
const photo = async () => ({
  name: 'comprobante.png',
  mimeType: 'image/png',
  buffer: await readFile('src/assets/icons/icon-512x512.png'),
});

/** The last day of that number, at that hour: tokens that were given out since then are still good. */
function lastDay(day: number, hour: number): Date {
  const date = new Date();
  // Counts the days back to the wanted weekday. On a Wednesday (3), Sunday (0) gives (3 - 0 + 7) %
  // 7 = 3 days. On the weekday itself the remainder is 0 and becomes 7, so the result is never
  // today and never in the future.
  date.setDate(date.getDate() - ((date.getDay() - day + 7) % 7 || 7));
  date.setHours(hour, 0, 0, 0);
  return date;
}

test('a deposit names its bank, its contact and where each part goes', async ({ page, context, world, signIn }) => {
  // Two whole deposits in one test; this triples the timeout.
  test.slow();
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  // Two accounts that have the same number.
  const { frontend } = world.document('/cashin/deposit-bank/configuration').dataObjects;
  // An account can no longer be told by its number alone. The deposit recorded below must still
  // name the bank that was chosen.
  frontend[2].value.number_account = frontend[0].value.number_account;
  await signIn();
  await startPayment(page, 'Depósito');
  const accounts = page.locator('kv-cash-in-bank-deposit-select');
  await accounts.getByRole('combobox').click();
  await expect(accounts.getByRole('option')).toHaveText(['Banco destino', 'Banco Xolotlán', 'Banco del Istmo']);
  // Closes the open list without choosing anything.
  await page.keyboard.press('Tab');
  // The other kind of payment has its own banks: Momotombo was not among the options above.
  await accounts.getByRole('button', { name: 'Depósito', exact: true }).click();
  await accounts.getByRole('combobox').click();
  await accounts.getByRole('option', { name: 'Momotombo' }).click();
  await accounts.getByRole('button', { name: 'Copiar' }).click();
  await expect(page.getByText('Número de cuenta copiado')).toBeVisible();
  // Reads the real clipboard, which is why the context was given both permissions.
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('1002 4471 8830');
  await accounts.getByRole('button', { name: 'SUBIR COMPROBANTE' }).dblclick();

  const voucher = page.locator('kv-cash-in-attach-file');
  await expect(voucher).toHaveCount(1);
  const file = voucher.locator('input[type=file]');
  // Nothing makes a picture of this, or makes it smaller.
  await file.setInputFiles({ name: 'a.png', mimeType: 'image/png', buffer: Buffer.alloc(800_000) });
  await expect(page.getByText('No pudimos usar esa foto')).toBeVisible();
  await expect(voucher.getByRole('button', { name: 'CONTINUAR' })).toBeDisabled();
  await file.setInputFiles(await photo());
  await voucher.getByRole('button', { name: 'Dividir' }).click();

  const split = page.locator('kv-cash-in-split-deposit');
  const next = split.getByRole('button', { name: 'CONTINUAR' });
  await split.getByLabel('Para tu saldo', { exact: true }).pressSequentially('333.33');
  await split.getByLabel('Para tu Kuvo Money', { exact: true }).pressSequentially('333.33');
  // 1,000.00 - 333.33 - 333.33 = 333.34. The remainder has to be exact to the cent, without traces
  // of binary fractions.
  await expect(split).toContainText('Te falta repartir C$ 333.34');
  await split.getByLabel('Para pagar tus créditos', { exact: true }).pressSequentially('333.35');
  // 333.33 + 333.33 + 333.35 = 1,000.01. A single cent too much must block the button just as a
  // remainder does.
  await expect(split).toContainText('Te pasaste por C$ 0.01');
  await expect(next).toBeDisabled();
  await split.getByRole('button', { name: 'Borrar: Para pagar tus créditos' }).click();
  await split.getByLabel('Para pagar tus créditos', { exact: true }).pressSequentially('333.34');
  await next.click();

  const contact = page.locator('kv-alert-form-modal');
  // Filled in beforehand and shown with a hyphen; the recorded deposit has the digits alone.
  await expect(contact.getByRole('textbox', { name: 'Teléfono' })).toHaveValue('8845-1207');
  await contact.getByRole('button', { name: 'CONTINUAR' }).click();
  const confirmation = page.locator('kv-cash-in-payment-confirm');
  // A Sunday at ten, when the office is closed. The clock is moved only after the contact is
  // given, right before the voucher is sent, since the receipt's text depends on it.
  await page.clock.setFixedTime(lastDay(0, 10));
  await confirmation.getByRole('button', { name: 'ENVIAR COMPROBANTE' }).click();
  await expect(page.locator('kv-cash-in-payment-success')).toContainText('Nuestra oficina está cerrada');
  // The three parts arrive as the texts that were typed, and add up to the 1,000.00 of the
  // deposit.
  expect(cashIn(world).deposits).toEqual([
    expect.objectContaining({
      transactionType: 'deposit',
      infoClient: { contactMethod: 'phone', contactNumber: '88451207' },
      infoBank: expect.objectContaining({ bankName: 'Financiera Momotombo' }),
      paymentDetails: { voltAnza: '333.33', kuvoMoney: '333.33', credit: '333.34' },
      resources: [{ image_type: 'png', image: expect.stringMatching(/^data:image\/png;base64,/) }],
    }),
  ]);

  // The reports show it, though the balance waits for the operator.
  expect(world.state.sales).toMatchObject([{ type: 'cash-in', status: 'pending', price: 1000, moved: 0 }]);

  // The contact is known from now on.
  await page.reload();
  // This time no contact form comes up: the way leads from the voucher straight to the
  // confirmation.
  await startPayment(page, 'Depósito');
  await accounts.getByRole('combobox').click();
  await accounts.getByRole('option', { name: 'Istmo' }).click();
  await accounts.getByRole('button', { name: 'SUBIR COMPROBANTE' }).click();
  await file.setInputFiles(await photo());
  await voucher.getByRole('button', { name: 'CONTINUAR' }).click();
  // A Tuesday at ten, within office hours, so the receipt promises a time instead.
  await page.clock.setFixedTime(lastDay(2, 10));
  await confirmation.getByRole('button', { name: 'ENVIAR COMPROBANTE' }).click();
  await expect(page.locator('kv-cash-in-payment-success')).toContainText('en menos de 2 horas');
  // Without a split everything goes to the balance, written with its thousands separator, and the
  // other parts are zero rather than absent.
  expect(cashIn(world).deposits[1].paymentDetails).toEqual({ voltAnza: '1,000.00', kuvoMoney: '0', credit: '0' });
});

test('each QR payment has a code of its own, which can be kept', async ({ page, world, signIn }) => {
  await signIn();
  await startPayment(page, 'QR');
  const screen = page.locator('kv-cash-in-pay-qr');
  await expect(screen.getByAltText('QR', { exact: true })).toBeVisible();
  // Waiting begins before the click, or a quick download could be over before anyone listens.
  const saved = page.waitForEvent('download');
  await screen.getByRole('button', { name: 'Descargar' }).click();
  const download = await saved;
  expect(download.suggestedFilename()).toMatch(/^cash_in_qr_\d{13}\.png$/);
  // A PNG file carries these three letters in its bytes 1 to 3, so this proves a picture was saved
  // and not an error page.
  expect((await readFile(await download.path())).subarray(1, 4).toString()).toBe('PNG');
  await expect(screen.getByText('Compartir')).toHaveCount(0);
  await screen.getByRole('button', { name: 'Volver', exact: true }).click();
  await expect(screen).toHaveCount(0);

  // The next order alone is refused. Opening the method again must ask for a new code and not fall
  // back on the one shown before.
  world.next('POST /cashin/submit-order', refuse(422, { message: 'No pudimos generar tu código QR' }));
  await page.locator('kv-cash-in-menu-options').getByText('QR').click();
  await expect(page.getByText('No pudimos generar tu código QR')).toBeVisible();
  await expect(screen.getByRole('button', { name: 'Descargar' })).toBeDisabled();
  await screen.getByRole('button', { name: 'VOLVER A INICIO' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // Each opening of the screen submitted an order, and only the accepted one made a code.
  expect(world.calls('POST /cashin/submit-order')).toHaveLength(2);
  expect(cashIn(world).qrCodes).toMatchObject([{ amount: 1000 }]);
});

test('a phone keeps and shares the QR code, and takes the photo of a voucher', async ({ page, signIn }) => {
  await signIn();
  // Stored under the prefix that Capacitor's Preferences uses in the browser. It has to happen
  // while a page of the app is open, because about:blank has no access to the app's storage.
  await page.evaluate(() => localStorage.setItem('CapacitorStorage.biometric_displayed', 'true'));
  // Leaves the app before the device is set up, so that the next load finds the plugins from its
  // first script on.
  await page.goto('about:blank');
  const image = `data:image/png;base64,${(await photo()).buffer.toString('base64')}`;
  const granted = () => ({ publicStorage: 'granted' });
  const device = await FakeDevice.in(page, {
    AppUpdate: { getAppUpdateInfo: () => ({ updateAvailability: 1 }) },
    Camera: { getPhoto: () => ({ dataUrl: image, format: 'png' }) },
    Filesystem: {
      checkPermissions: granted,
      requestPermissions: granted,
      // Answers with an address made from the path, as sharing needs a file to point to.
      writeFile: ({ path }: { path: string }) => ({ uri: `file:///${path}` }),
    },
    ForegroundService: { stopForegroundService: () => undefined },
    Share: { share: () => ({}) },
    SplashScreen: { hide: () => undefined },
  });
  await page.goto('/');
  await startPayment(page, 'QR');
  const screen = page.locator('kv-cash-in-pay-qr');
  await screen.getByRole('button', { name: 'Descargar' }).click();
  await expect(page.getByText('Guardamos el código en tus documentos')).toBeVisible();
  await screen.getByRole('button', { name: 'Compartir' }).click();
  await expect.poll(() => device.callsOf('Share')).toEqual(['share']);
  // Keeping the code writes it to the documents; sharing writes a copy of its own to the cache.
  const written = device.calls.filter(({ name }) => name === 'Filesystem.writeFile');
  expect(written.map(({ options }) => options)).toMatchObject([{ directory: 'DOCUMENTS' }, { directory: 'CACHE' }]);

  await screen.getByRole('button', { name: 'Volver', exact: true }).click();
  await page.locator('kv-cash-in-menu-options').getByText('Depósito').click();
  const accounts = page.locator('kv-cash-in-bank-deposit-select');
  await accounts.getByRole('combobox').click();
  await accounts.getByRole('option', { name: 'Istmo' }).click();
  await accounts.getByRole('button', { name: 'SUBIR COMPROBANTE' }).click();
  const voucher = page.locator('kv-cash-in-attach-file');
  await voucher.getByRole('button', { name: 'Sube la foto' }).click();
  // The photo from the camera is named after the chosen bank, with hyphens for spaces, followed by
  // fourteen digits.
  const taken = voucher.getByRole('img', { name: /Comprobante-Banco-del-Istmo-\d{14}\.png/ });
  await expect(taken).toHaveAttribute('src', /^data:image/);
});
