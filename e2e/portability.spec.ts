/*
 * Plays three ways of bringing a phone number over from another operator: the PIN is requested
 * from the menu, halfway through an activation, or for a customer with a passport. Small helpers
 * look up fields and buttons inside whichever step is open, so the same call serves one screen
 * after another. Through world the tests script the backend's answers and read back the requests
 * it received, which are compared with what was typed.
 */
import type { Page } from '@playwright/test';

import { filmCamera } from './codes-film';
import { expect, test } from './fixtures';
import { arrangeFlow, openMenuEntry, openStep, startActivation } from './pages/journey';
import { tab } from './pages/tab-bar';

test.use(filmCamera());

/**
 * The locator is resolved at each use, so after a change of step the same name finds the field of
 * the new one.
 */
const field = (page: Page, name: string) => openStep(page).getByRole('textbox', { name });
const go = (page: Page) => openStep(page).locator('#btn-submitForm').getByRole('button');
const button = (page: Page, name: string) => openStep(page).getByRole('button', { name });

async function choose(page: Page, list: string, name: string): Promise<void> {
  await openStep(page).locator('kv-select-form').filter({ hasText: list }).locator('.field').click();
  // The option is searched for on the whole page, not within the open step. The exact match keeps
  // a name that is part of a longer one from hitting both.
  await page.getByRole('option', { name, exact: true }).click();
}
const chooseOperator = (page: Page, name: string) => choose(page, 'Operador', name);

test('a PIN is asked for from the menu; a refusal says why and keeps what was typed', async ({
  page,
  world,
  signIn,
}) => {
  await signIn();
  await tab(page, 'Activaciones').click();
  await page.getByText('Pedir PIN de portabilidad').click();
  await field(page, 'Número de cédula').fill('0011503900012K');
  await chooseOperator(page, 'Momotel');
  await field(page, 'Número que trae').fill('84110000');
  await go(page).click();
  await expect(page.getByText('Este número ya es de nuestra red')).toBeVisible();
  // The field shows the typed 0011503900012K with hyphens, and the refusal must not have emptied
  // it.
  await expect(field(page, 'Número de cédula')).toHaveValue('001-150390-0012K');

  await field(page, 'Número que trae').fill('87654321');
  // The held answer is set up before the tap, so that Escape falls while the request is still
  // under way. The step must survive that and show the result once.
  const asked = world.next('POST /activation/portability/code', { hold: true });
  await go(page).click();
  await asked.arrived;
  await page.keyboard.press('Escape');
  asked.release();
  await expect(page.getByText('PIN solicitado')).toBeVisible();
  await expect(page.locator('#portability_request_pin')).toHaveCount(1);
  for (const text of ['8765-4321', '001-150390-0012K', /\d\d?\/\d\d?\/\d\d/]) {
    await expect(openStep(page).getByText(text)).toBeVisible();
  }
  await button(page, 'LISTO').dblclick();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  // The last call is taken because the refused number was sent before it. Hyphens are for the
  // screen only: 8765-4321 travels as 87654321.
  expect(world.calls('POST /activation/portability/code').at(-1)?.body).toEqual({
    id_type: 'national_id',
    id_number: '0011503900012K',
    operator_id: 'momotel',
    donor_msisdn: '87654321',
  });
});

test('a customer brings his number: the PIN is asked for on the way, and a wrong one says so', async ({
  page,
  world,
  signIn,
}) => {
  await signIn();
  await openMenuEntry(page);
  await button(page, 'Traer su número').click();
  await button(page, 'CONTINUAR').click();
  await button(page, 'Tomar foto').click();
  for (const side of ['Frente', 'Reverso']) {
    // Waiting for the caption of each side keeps the second shot from being taken while the front
    // is still asked for.
    await expect(page.getByText(`${side} del documento`)).toBeVisible();
    await page.locator('#btn-camare-preview').click();
  }
  await expect(field(page, 'Apellidos')).toHaveValue('Téllez Obando');
  await go(page).click();
  // The submit button has the same locator in both steps. Without this wait the next tap could
  // land on the step that is just closing.
  await expect(openStep(page)).toHaveAttribute('id', 'activations_customer_data');
  await go(page).click();
  await page.locator('#resource_code input').pressSequentially('12345678901234');
  await page.locator('#btn-submitResourceElegibility').click();

  // Another operator than the one that the customer has is chosen first.
  await field(page, 'Número que trae').fill('87654321');
  await chooseOperator(page, 'Xolotel');
  await field(page, 'PIN de portabilidad').fill('1111');
  await go(page).click();
  await expect(page.locator('ion-toast.highlight')).toContainText('Todavía no se ha pedido un PIN');

  // A double tap may open only one PIN request: a single Escape below has to uncover the form with
  // its 1111 still in place.
  await button(page, 'Pedir PIN').dblclick();
  await expect(field(page, 'Número de cédula')).toHaveValue('001-150390-0012K');
  await expect(field(page, 'Número de cédula')).toBeDisabled();
  await page.keyboard.press('Escape');
  await expect(field(page, 'PIN de portabilidad')).toHaveValue('1111');
  await button(page, 'Pedir PIN').click();
  await expect(field(page, 'Número que trae')).toHaveValue('8765-4321');
  await chooseOperator(page, 'Momotel');
  await field(page, 'Número que trae').fill('87654321');
  await go(page).click();
  await button(page, 'ESCRIBIR EL PIN').click();

  await expect(field(page, 'Número que trae')).toHaveValue('8765-4321');
  await expect(field(page, 'Número que trae')).toBeEnabled();
  // The same 1111 now gets another message than before, since a PIN has been requested in the
  // meantime and this one doesn't match it.
  await field(page, 'PIN de portabilidad').fill('1111');
  await go(page).click();
  await expect(page.locator('ion-toast.danger')).toContainText('El PIN no es correcto. Revísalo');
  await field(page, 'PIN de portabilidad').fill('4321');
  await go(page).click();

  await expect(openStep(page).getByText('8765-4321')).toBeVisible();
  await openStep(page).getByText('El cliente confirma').click();
  await button(page, 'CONFIRMAR ACTIVACIÓN').click();
  await expect(page.getByText('Activación en proceso')).toBeVisible();
  await expect(openStep(page).getByText('8765-4321')).toBeVisible();
  const checks = world.calls('GET /activation/portability/code');
  // Comparing entries instead of an object also checks the order of the parameters. The operator
  // is Momotel, picked in the PIN request, and no longer Xolotel, chosen first in the form.
  expect(Object.entries(checks.at(-1)!.query)).toEqual([
    ['customer_id_number', '0011503900012K'],
    ['customer_id_type', 'national_id'],
    ['nationality', 'NI'],
    ['customer_msisdn', '87654321'],
    ['operator_id', 'momotel'],
    ['operator_name', 'Momotel'],
    ['portability_pin', '4321'],
  ]);
  const [{ body }] = world.calls('POST /activation/order');
  const { parameters } = body.activation[0].resources[0];
  // Only the names and order of the first five parameters are fixed; later ones may follow.
  expect(parameters.slice(0, 5).map(({ name }: { name: string }) => name)).toEqual([
    'icc',
    'customer_msisdn',
    'operator_id',
    'operator_name',
    'portability_pin',
  ]);
});

test('a foreign customer brings a number with the passport', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['customer_identity', 'confirmation_request_pin', 'confirmation']);
  await signIn();
  await startActivation(page);
  await choose(page, 'Nacionalidad', 'Extranjera');
  await field(page, 'Número de pasaporte').fill('C01234567');
  await field(page, 'Nombres').fill('Ana');
  await field(page, 'Apellidos').fill('Solís Vega');
  await field(page, 'Fecha de nacimiento').fill('15/03/1990');
  await go(page).click();
  await button(page, 'Pedir PIN').click();
  // The passport number comes from the identity step and is locked, so the PIN is requested for
  // the same customer who is being activated.
  await expect(field(page, 'Número de pasaporte')).toHaveValue('C01234567');
  await expect(field(page, 'Número de pasaporte')).toBeDisabled();
  await chooseOperator(page, 'Momotel');
  await field(page, 'Número que trae').fill('87654321');
  await go(page).click();
  await expect(page.getByText('PIN solicitado')).toBeVisible();
  expect(world.calls('POST /activation/portability/code')[0].body).toMatchObject({
    id_type: 'passport',
    id_number: 'C01234567',
  });
});
