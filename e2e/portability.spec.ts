import type { Page } from '@playwright/test';

import type { World } from '../backend/world';
import { filmCamera } from './codes-film';
import { expect, test } from './fixtures';
import { FormPage } from './pages/form.page';
import { arrangeFlow, identify, openStep, startActivation } from './pages/journey';
import { tab } from './pages/tab-bar';

test.use(filmCamera());

const field = (page: Page, name: string) => openStep(page).getByRole('textbox', { name });
const go = (page: Page) => openStep(page).locator('#btn-submitForm').getByRole('button');
const button = (page: Page, name: string) => openStep(page).getByRole('button', { name });

async function chooseOperator(page: Page, name: string): Promise<void> {
  await openStep(page).locator('kv-select-form').filter({ hasText: 'Operador' }).locator('.field').click();
  await page.getByRole('option', { name, exact: true }).click();
}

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
  await expect(field(page, 'Número de cédula')).toHaveValue('001-150390-0012K');

  await field(page, 'Número que trae').fill('87654321');
  await go(page).click();
  await expect(page.getByText('PIN solicitado')).toBeVisible();
  for (const text of ['8765-4321', '001-150390-0012K', /\d\d?\/\d\d?\/\d\d/]) {
    await expect(openStep(page).getByText(text)).toBeVisible();
  }
  await button(page, 'LISTO').dblclick();
  await expect(page.locator('ion-modal')).toHaveCount(0);
  expect(world.calls('POST /activation/portability/code').at(-1)?.body).toEqual({
    id_type: 'national_id',
    id_number: '0011503900012K',
    operator_id: 'momotel',
    donor_msisdn: '87654321',
  });
});
