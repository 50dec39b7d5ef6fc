/*
 * Walks complete journeys, from the menu to the result, with the configuration left as it comes.
 * `journeys` lists for each menu entry who signs in, the steps in their order and the text that
 * must appear at the end, and a test is made from every row. `walk` waits for each step to open
 * and then does what `steps` says for it, unless the row brings its own way of doing it. A
 * missing, added or moved step therefore fails at the point where it differs.
 */
import type { Page } from '@playwright/test';

import { filmCamera } from './codes-film';
import { expect, test, type Account } from './fixtures';
import { isOpen, photographDocument, proveLine, sign, submit } from './pages/identity';
import { identify, openStep } from './pages/journey';
import { balance, bestTopUp, confirmSale, customerNumber, ticket } from './pages/sale';
import { tab } from './pages/tab-bar';

// Nothing is switched off and no answer preset: what a retailer meets on the way, these tests meet too.
test.use({ ...filmCamera(), untouched: true, viewport: { width: 360, height: 640 } });

/**
 * Shared by the steps, so a journey speaks of one customer throughout; the result '8845-1209' in
 * the table is this phone with its mask.
 */
const [phone, document] = ['88451209', '0011503900012K'];

const field = (page: Page, name: string) => openStep(page).getByRole('textbox', { name });
const button = (page: Page, name: string | RegExp) => openStep(page).getByRole('button', { name });
const goOn = (page: Page) => submit(page).click();

/**
 * The combobox is sought in the step but the option in the whole page, so it is found even when
 * the list opens outside the step. The exact match keeps an option from being mistaken for a
 * longer one.
 */
async function choose(page: Page, label: string, option: string): Promise<void> {
  await openStep(page).getByRole('combobox', { name: label }).click();
  await page.getByRole('option', { name: option, exact: true }).click();
}

async function giveSim(page: Page): Promise<void> {
  await page.locator('#resource_code input').fill('12345678901234');
  await page.locator('#btn-submitResourceElegibility').click();
}

async function photographDevice(page: Page): Promise<void> {
  await button(page, 'Tomar foto').click();
  // Both photos use the same button, so the text of each side is awaited before it is pressed.
  for (const side of ['El equipo por delante', 'Dale vuelta al equipo']) {
    await expect(page.getByText(side)).toBeVisible();
    await page.locator('#btn-camare-preview').click();
  }
}

async function confirm(page: Page): Promise<void> {
  await openStep(page).getByRole('checkbox', { name: 'El cliente' }).click();
  // The pattern covers the wordings of the different confirmation steps, such as CONFIRMAR
  // ACTIVACIÓN or one that begins with CAMBIAR, so one function serves all of them.
  await button(page, /^(CONFIRMAR|CAMBIAR)/).click();
}

/** What the retailer does on each step, by the id of its screen. */
const steps = {
  // Goes through the code as well: in the ways below the step after this one is already the next
  // form, with no separate entry for the code.
  otp_request: (page: Page) => proveLine(page, phone),
  prevalidation_customer_identity: async (page: Page) => {
    await field(page, 'Número de cédula').fill(document);
    await goOn(page);
  },
  ocr_document_validation: photographDocument,
  activations_customer_identify: goOn,
  activations_customer_data: goOn,
  activations_resource_eligibility: giveSim,
  // Several plans may be on offer and any will do, so the first is taken.
  activations_postpaid_offer: (page: Page) => page.getByText('Elegir plan').first().click(),
  dinamic_signature: sign,
  activations_imei_scan: async (page: Page) => {
    await field(page, 'IMEI').fill('356938035643809');
    await goOn(page);
  },
  imei_detail: goOn,
  ocr_device_scan: photographDevice,
  technical_support_device: async (page: Page) => {
    await choose(page, 'Tipo de falla', 'No carga');
    // Exact, because a looser match would also hit 'No carga', chosen just before.
    await openStep(page).getByText('No', { exact: true }).click();
    await goOn(page);
  },
  portability_confirm_request_pin: async (page: Page) => {
    await field(page, 'Número que trae').fill('87654321');
    await choose(page, 'Operador', 'Momotel');
    await field(page, 'PIN de portabilidad').fill('4321');
    await goOn(page);
  },
  activations_detail: confirm,
  change_recovery_sim_confirmation: confirm,
  // Has no checkbox to tick, unlike the steps handled by `confirm`.
  technical_support_confirmation: (page: Page) => button(page, 'CONFIRMAR REPARACIÓN').click(),
  confirmation_mfs: confirm,
};
/**
 * Taken from the keys above, so a misspelled step in a journey doesn't compile, and a new step
 * needs its action there before a journey can name it.
 */
type Step = keyof typeof steps;
type Own = Partial<Record<Step, (page: Page) => Promise<void>>>;

/** The customer's papers are typed where no photo is asked for. */
const typed: Own = { activations_customer_identify: (page) => identify(page, document) };

/**
 * The last member replaces the usual action for some steps of that row only; steps it doesn't name
 * keep the one from `steps`.
 */
const journeys: [entry: string, Account, Step[], result: string, own?: Own][] = [
  [
    'Pasar de prepago a pospago',
    'Propietario',
    [
      'otp_request',
      'prevalidation_customer_identity',
      'ocr_document_validation',
      'activations_customer_identify',
      'activations_postpaid_offer',
      'dinamic_signature',
      'activations_detail',
    ],
    '¡Ya es pospago!',
  ],
  [
    'Registrar una línea',
    'Asistente',
    [
      'otp_request',
      'ocr_document_validation',
      'activations_customer_identify',
      'activations_customer_data',
      'activations_detail',
    ],
    '8845-1209',
  ],
  [
    'Cambiar o recuperar un SIM',
    'Asistente',
    [
      'otp_request',
      'prevalidation_customer_identity',
      'activations_resource_eligibility',
      'change_recovery_sim_confirmation',
    ],
    '¡SIM cambiada!',
    {
      // This journey also asks why the SIM is changed, which the usual action for the step doesn't
      // answer.
      prevalidation_customer_identity: async (page) => {
        await field(page, 'Número de cédula').fill(document);
        await choose(page, '¿Por qué cambia la SIM?', 'Se le perdió');
        await goOn(page);
      },
    },
  ],
  [
    'Registrar un equipo',
    'Propietario',
    [
      'otp_request',
      'activations_customer_identify',
      'activations_imei_scan',
      'imei_detail',
      'ocr_device_scan',
      'activations_detail',
    ],
    '¡Equipo registrado!',
    typed,
  ],
  [
    'Soporte técnico',
    'Asistente',
    [
      'activations_customer_identify',
      'activations_imei_scan',
      'imei_detail',
      'technical_support_device',
      'ocr_device_scan',
      'technical_support_confirmation',
    ],
    '¡Equipo recibido!',
    {
      // No line is proved in this journey, so the contact number is typed here.
      activations_customer_identify: async (page) => {
        await field(page, 'Teléfono de contacto').fill(phone);
        await identify(page, document);
      },
    },
  ],
  [
    'Abrir o validar una cuenta',
    'Propietario',
    [
      'otp_request',
      'prevalidation_customer_identity',
      'ocr_document_validation',
      'activations_customer_identify',
      'activations_customer_data',
      'confirmation_mfs',
    ],
    '¡Cuenta lista!',
  ],
];

/** The owner is first asked whether to link another account. */
async function enter(page: Page, account: Account, name: string): Promise<void> {
  // The question has to be declined before the tabs are used. Assistants don't get it, and waiting
  // for it would hang their tests.
  if (account === 'Propietario') await page.getByText('Ahora no').click();
  await tab(page, name).click();
}

async function walk(page: Page, way: Step[], own?: Own): Promise<void> {
  for (const step of way) {
    // Checked before acting, so a wrong step is reported by its id and not as a field that can't
    // be found.
    await isOpen(page, step);
    await (own?.[step] ?? steps[step])(page);
  }
}

// Runs while the tests are being collected and makes one test per row. The entry is part of the
// title, and Playwright refuses two equal titles in a file, so entries must differ.
for (const [entry, account, way, result, own] of journeys) {
  test(`from the menu to the ticket: ${entry}`, async ({ page, signIn }) => {
    await signIn(account);
    // Only 'Abrir o validar una cuenta' contains the word and starts from Kuvo Money; the rest
    // start from Activaciones. A new entry with 'cuenta' in its name would change tabs too.
    await enter(page, account, entry.includes('cuenta') ? 'Kuvo Money' : 'Activaciones');
    await page.getByText(entry).click();
    await walk(page, way, own);
    await expect(openStep(page).getByText(result)).toBeVisible();
    // Assistants have no tab that shows them.
    await expect(button(page, 'VER MIS TRANSACCIONES')).toHaveCount(account === 'Asistente' ? 0 : 1);
  });
}

test('a customer asks for the PIN of his number and then brings it', async ({ page, signIn }) => {
  await signIn('Asistente');
  await enter(page, 'Asistente', 'Activaciones');
  await page.getByText('Pedir PIN de portabilidad').click();
  await field(page, 'Número de cédula').fill(document);
  await choose(page, 'Operador', 'Momotel');
  await field(page, 'Número que trae').fill('87654321');
  await goOn(page);
  await button(page, 'LISTO').click();

  await page.getByText('Activar una línea').click();
  await button(page, 'Traer su número').click();
  await button(page, 'CONTINUAR').click();
  // The number brought along is typed in portability_confirm_request_pin with the same digits and
  // operator as in the request for the PIN, so those must be changed together.
  await walk(page, [
    'ocr_document_validation',
    'activations_customer_identify',
    'activations_customer_data',
    'activations_resource_eligibility',
    'portability_confirm_request_pin',
    'activations_detail',
  ]);
  await expect(page.getByText('Activación en proceso')).toBeVisible();
  // The ticket must show the number that was brought, 87654321 with its mask, and not `phone`.
  await expect(openStep(page).getByText('8765-4321')).toBeVisible();
});

test('a sale and a purchase of balance, by who signs in for the first time', async ({ page, signInByHand }) => {
  await signInByHand();
  await enter(page, 'Propietario', 'Ventas');
  await customerNumber(page).fill(phone);
  await bestTopUp(page, 'C$50.00').click();
  await confirmSale(page).click();
  await expect(ticket(page)).toContainText('C$50.00');
  await page.getByText('VOLVER A INICIO').click();
  // Taken after the sale of C$50.00, this is the starting point for the sum checked at the end.
  await expect(balance(page)).toContainText('4,800.50');

  await page.getByRole('button', { name: 'Comprar saldo' }).first().click();
  await button(page, 'C$500.00').click();
  await button(page, /^Tarjeta/).click();
  // Typed key by key and not filled in at once, so that the field reacts to each digit as it would
  // for a person; the expiry and the CVV are entered in the same way.
  await openStep(page).getByLabel('Número de tarjeta').pressSequentially('4111111111111111');
  await openStep(page).getByLabel('Nombre en la tarjeta').fill('Rosa Amador');
  await openStep(page).getByLabel('Vence').pressSequentially('1239');
  await openStep(page).getByLabel('CVV').pressSequentially('321');
  await button(page, 'CONTINUAR').click();
  await button(page, 'PAGAR').click();
  await expect(openStep(page).getByText('C$500.00')).toBeVisible();
  await button(page, 'VOLVER A INICIO').click();
  // The purchase of C$500.00 adds 515.00: 4,800.50 becomes 5,315.50, so the balance grows by 15.00
  // more than was bought.
  await expect(balance(page)).toContainText('5,315.50');
});
