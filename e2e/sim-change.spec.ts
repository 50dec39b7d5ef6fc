/*
 * Walks through replacing a SIM, from the menu to the order, and checks what is shown and what is
 * sent. `changeSim` brings either test to the summary; from there they part, one through a refusal
 * to success, the other into an answer that leaves the result open. `confirm` is looked up anew at
 * each use, so it still fits after a retry or in a second flow. The order's answer is scripted
 * only once the summary is open, just before the button is pressed.
 */
import type { Page } from '@playwright/test';

import { refuse } from '../backend/answers';
import { expect, test } from './fixtures';
import { isOpen, proveLine, submit } from './pages/identity';
import { openStep, startActivation } from './pages/journey';

const confirm = (page: Page) => openStep(page).getByRole('button', { name: 'CAMBIAR LA SIM' });

/** From the menu to the summary. */
async function changeSim(page: Page, phone: string, icc: string): Promise<void> {
  // The steps build on one another: the line has to be proved before the identity step opens, and
  // that form has to be submitted before there is a field for the SIM. Waiting for the
  // confirmation step at the end lets callers use the summary at once.
  await startActivation(page, 'Cambiar o recuperar un SIM');
  await proveLine(page, phone);
  await isOpen(page, 'prevalidation_customer_identity');
  await openStep(page).getByRole('textbox', { name: 'Número de cédula' }).fill('0011503900012K');
  await openStep(page).getByText('¿Por qué cambia la SIM?').click();
  // The reason is looked up in the whole page, so it is found even if the list opens outside the
  // step.
  await page.getByText('Se le perdió').click();
  await submit(page).click();
  await page.locator('#resource_code input').fill(icc);
  await page.locator('#btn-submitResourceElegibility').click();
  await isOpen(page, 'change_recovery_sim_confirmation');
}

test('a lost SIM is replaced: refused once, then changed with one order', async ({ page, world, signIn }) => {
  // Changed before the sign-in, so that the app reads the configuration with this object shown.
  const { form_objects: objects } = world.document('/activations/simcard-change-confirmation/configuration');
  objects.find(({ name }: { name: string }) => name === 'send_all_customer').show = true;
  await signIn();
  await changeSim(page, '88451209', '12345678901234');
  // The summary formats what was entered: 88451209 becomes 8845-1209, and the 14 digits
  // 12345678901234 get 89505 in front, which makes the 19 digits 8950512345678901234.
  for (const text of ['Cambio de SIM', '8845-1209', '001-150390-0012K', '8950512345678901234']) {
    await expect(openStep(page).getByText(text, { exact: true }).first()).toBeVisible();
  }
  await expect(confirm(page)).toBeDisabled();
  await openStep(page).getByText('El cliente confirma').click();

  world.next('POST /sims/order', refuse(409, { message: 'La línea está suspendida' }));
  await confirm(page).click();
  await expect(page.getByText('La línea está suspendida')).toBeVisible();
  await page.getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
  // Two quick presses may send one order only. Together with the refused one that makes the two
  // calls counted below.
  await confirm(page).dblclick();
  await expect(page.getByText('¡SIM cambiada!')).toBeVisible();
  const [sale] = world.state.sales.slice(-1);
  await expect(page.getByText(sale.id)).toBeVisible();

  const orders = world.calls('POST /sims/order');
  expect(orders).toHaveLength(2);
  expect(orders[1].body.customer).toMatchObject({
    identification: '0011503900012K',
    identification_type: 'national_id',
  });
  // Further properties are allowed, but the lists must have just these lengths. `request_id` has
  // to be there, whatever its value.
  expect(orders[1].body.resources).toMatchObject([
    {
      name: 'old_simcard',
      parameters: [
        { name: 'msisdn', value: '88451209' },
        { name: 'reason', value: 'lost' },
      ],
    },
    { name: 'new_simcard', parameters: [{ name: 'iccid', value: '8950512345678901234' }, { name: 'request_id' }] },
  ]);
  await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
  // The next flow opens a modal of its own, so the last one has to be gone before `openStep` is
  // used again.
  await expect(page.locator('ion-modal')).toHaveCount(0);

  // The next customer's flow has nothing of this one.
  await startActivation(page, 'Cambiar o recuperar un SIM');
  await expect(openStep(page).getByRole('textbox', { name: 'Número del cliente' })).toHaveValue('');
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await changeSim(page, '57700331', '12345678901235');
  await expect(openStep(page).getByText('5770-0331')).toBeVisible();
  // Checked after the new number is visible; on an empty summary it would prove nothing.
  await expect(page.getByText('8845-1209')).toHaveCount(0);
});

test('a SIM change without an answer is looked up in the reports, not sent again', async ({ page, world, signIn }) => {
  await signIn();
  await changeSim(page, '88451209', '12345678901234');
  await openStep(page).getByText('El cliente confirma').click();
  // A success without content names no order, so the app can claim neither that the SIM was
  // changed nor that it was not.
  world.next('POST /sims/order', { status: 200, body: {} });
  await confirm(page).click();
  await expect(page.getByText('No sabemos si la SIM quedó cambiada')).toBeVisible();
  await page.getByRole('button', { name: 'VER MIS TRANSACCIONES' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  await expect(page).toHaveURL(/\/tabs\/reports/);
});
