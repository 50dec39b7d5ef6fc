import { expect, type Page } from '@playwright/test';
import { openStep } from './journey';

/** The button of the open step's form. */
export const submit = (page: Page) =>
  openStep(page).locator('#btn-submitForm').getByRole('button').locator('visible=true');

/** The open step by the id of its screen, such as "otp_validation". */
export const isOpen = (page: Page, id: string) => expect(openStep(page)).toHaveAttribute('id', id);

/** Sends the same answers after a way back: within a second the form takes them for a double tap. */
export const submitAgain = (page: Page, next: string) =>
  expect(async () => {
    if ((await openStep(page).getAttribute('id')) === next) return;
    await submit(page).click({ timeout: 2000 });
    await expect(openStep(page)).toHaveAttribute('id', next, { timeout: 2000 });
  }).toPass();

export const typeCode = (page: Page, code: string) =>
  openStep(page).getByRole('textbox', { name: 'Código' }).fill(code);

/** Has a code sent to the customer's line and types it. */
export async function proveLine(page: Page, phone: string): Promise<void> {
  await openStep(page).getByRole('textbox', { name: 'Número del cliente' }).fill(phone);
  await submit(page).click();
  await isOpen(page, 'otp_validation');
  await typeCode(page, phone.slice(-6));
  await submit(page).click();
}

/** Both sides, read into the identity step. Needs `test.use(filmCamera())`. */
export async function photographDocument(page: Page): Promise<void> {
  await isOpen(page, 'ocr_document_validation');
  await openStep(page).getByRole('button', { name: 'Tomar foto' }).click();
  for (const side of ['Frente del documento', 'Reverso del documento']) {
    await expect(page.getByText(side)).toBeVisible();
    await page.locator('#btn-camare-preview').click();
  }
  await isOpen(page, 'activations_customer_identify');
}

/** With the finger, in the step that asks for it. */
export async function sign(page: Page): Promise<void> {
  // Waits until the step has come to rest.
  await page.locator('canvas').hover();
  const { x, y } = (await page.locator('canvas').boundingBox())!;
  await page.mouse.move(x + 20, y + 40);
  await page.mouse.down();
  await page.mouse.move(x + 200, y + 90, { steps: 20 });
  await page.mouse.up();
  await page.getByRole('button', { name: 'Terminar' }).click();
}
