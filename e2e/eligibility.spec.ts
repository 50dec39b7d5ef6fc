import type { Page } from '@playwright/test';

import type { World } from '../backend/world';
import { filmCamera } from './codes-film';
import { expect, test } from './fixtures';
import { arrangeFlow, openStep, startActivation } from './pages/journey';

test.use(filmCamera());

const submit = (page: Page) => openStep(page).locator('#btn-submitForm').getByRole('button').locator('visible=true');
const isOpen = (page: Page, id: string) => expect(openStep(page)).toHaveAttribute('id', id);
const part = (world: World, document: string, name: string) =>
  world
    .document(`/activations/${document}/configuration`)
    .form_objects.find((one: { name: string }) => one.name === name);

async function proveLine(page: Page, phone: string): Promise<void> {
  await openStep(page).getByRole('textbox', { name: 'Número del cliente' }).fill(phone);
  await submit(page).click();
  await isOpen(page, 'otp_validation');
  await openStep(page).getByRole('textbox', { name: 'Código' }).fill(phone.slice(-6));
  await submit(page).click();
}

test('a prepaid line is proved by its code and skips the questions about it', async ({ page, world, signIn }) => {
  await signIn();
  await startActivation(page, 'Registrar una línea');
  await openStep(page).getByRole('textbox', { name: 'Número del cliente' }).fill('88451207');
  await submit(page).click();
  await expect(openStep(page).getByText('8845-1207')).toBeVisible();
  await openStep(page).getByRole('textbox', { name: 'Código' }).fill('000000');
  await submit(page).click();
  await expect(page.getByText('El código no es correcto o ya venció')).toBeVisible();
  await openStep(page).getByRole('textbox', { name: 'Código' }).fill('451207');
  await submit(page).click();
  await isOpen(page, 'ocr_document_validation');
  await openStep(page).locator('#btn-back, [aria-label="Volver"]').first().click();
  await isOpen(page, 'otp_validation');
});
