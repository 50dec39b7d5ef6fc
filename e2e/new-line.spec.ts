/*
 * Activates a line as a retailer would, from the menu to the ticket, once prepaid and once
 * postpaid. Both tests share the way from the photographed document to the registered customer and
 * the entry of the SIM; the postpaid one adds a further picture, a plan and a signature between
 * these. The steps follow each other on one page, so the helpers wait for a step to show itself
 * before they act on it. At the end the order that reached the world is compared with what was
 * chosen on the screen.
 */
import type { Page } from '@playwright/test';
import { filmCamera } from './codes-film';
import { expect, test } from './fixtures';
import { sign } from './pages/identity';
import { openMenuEntry, openStep, startActivation } from './pages/journey';

test.use({ ...filmCamera(), untouched: true });

/**
 * Found within whichever step is open at the time of the click, so the same function serves one
 * step after another.
 */
const next = (page: Page) => openStep(page).locator('#btn-submitForm').getByRole('button');
const shutter = (page: Page) => page.locator('#btn-camare-preview');

/** From the photographed document to the registered customer. */
async function register(page: Page): Promise<void> {
  await openStep(page).getByRole('button', { name: 'Tomar foto' }).click();
  // The label tells which side the camera expects. Waiting for it keeps the second press of the
  // shutter from coming while the front is still being taken.
  for (const side of ['Frente', 'Reverso']) {
    await expect(page.getByText(`${side} del documento`)).toBeVisible();
    await shutter(page).click();
  }
  // The next step has the same button, so without waiting for the new id the second click could
  // hit the button of the step that is just leaving.
  await expect(openStep(page)).toHaveAttribute('id', 'activations_customer_identify');
  await next(page).click();
  await expect(openStep(page)).toHaveAttribute('id', 'activations_customer_data');
  await next(page).click();
}

async function giveSim(page: Page): Promise<void> {
  // Only the last 14 digits are typed. The summary of the prepaid line shows the whole number,
  // 89505 followed by these 14.
  await page.locator('#resource_code input').fill('12345678901234');
  await page.locator('#btn-submitResourceElegibility').click();
}

test('a prepaid line goes from the menu to the ticket', async ({ page, world, signIn }) => {
  await signIn();
  await page.getByText('Ahora no').click();
  await startActivation(page);
  await register(page);
  await giveSim(page);
  await openStep(page).getByText('Internet 1 GB').click();

  const summary = openStep(page);
  for (const text of ['001-150390-0012K', '8950512345678901234', 'Internet 1 GB']) {
    await expect(summary.getByText(text)).toBeVisible();
  }
  await summary.getByText('El cliente confirma').click();
  await summary.getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' }).click();
  await expect(page.getByText('¡Línea activada!')).toBeVisible();
  // Taking the first call apart from the others and expecting no others proves that one
  // confirmation sent one order. The identification travels without the dashes that the summary
  // shows.
  const [{ body }, ...others] = world.calls('POST /activation/order');
  expect(others).toEqual([]);
  expect(body.customer).toMatchObject({ identification: '0011503900012K', surname: 'Téllez' });
  expect(body.activation[0].offer.name).toBe('Internet 1 GB');
});

test('a postpaid line has a plan, a signature and a signed contract', async ({ page, world, signIn }) => {
  // Added before signIn, so that the configuration the app fetches already asks for a signed
  // contract.
  world.document('/activations/detail/configuration').formatting.push({ key: 'sign_contract', value: 'true' });
  await signIn();
  await page.getByText('Ahora no').click();
  await openMenuEntry(page);
  await openStep(page).getByRole('button', { name: 'Pospago' }).click();
  await openStep(page).getByRole('button', { name: 'CONTINUAR' }).click();
  await register(page);
  // One picture more than in the prepaid flow, taken after the registration and before the SIM.
  await openStep(page).getByRole('button', { name: 'Tomar foto' }).click();
  await shutter(page).click();
  await giveSim(page);
  await page.locator('kv-plan-card').filter({ hasText: 'Plan 40 GB' }).getByText('Elegir plan').click();

  await expect(page.getByText('Firma aquí con el dedo')).toBeVisible();
  await sign(page);

  const summary = openStep(page);
  await expect(summary.getByText('Plan 40 GB')).toBeVisible();
  await summary.getByRole('checkbox', { name: 'El cliente' }).click();
  await summary.getByRole('button', { name: 'FIRMAR Y CONFIRMAR' }).click();
  // Without exact, the text would also match the button FIRMAR Y CONFIRMAR, since the search
  // ignores case and accepts parts of a text.
  await page.getByText('Firmar', { exact: true }).click();
  await expect(page.getByText('¡Línea activada!')).toBeVisible();
  await expect(page.getByText('Plan 40 GB')).toBeVisible();
  // The price may stand in a hidden element as well, so only visible ones count. It is the
  // promotion price of 599, while the order below carries the regular 799 too.
  await expect(page.getByText('C$599').locator('visible=true')).toBeVisible();
  const [{ body }] = world.calls('POST /activation/order');
  expect(body.activation[0].offer).toEqual({ id: 'PP-40', name: 'Plan 40 GB', price: '799', promotionPrice: '599' });
});
