/*
 * Moves backwards through activation journeys, by the browser's history and by the steps' own
 * button, and checks that the right step shows and typed values are still there. Each test sets
 * its list of steps with `arrangeFlow` before signing in, then starts the activation and passes
 * the identity step. One test covers an error message instead, which must clear the header and be
 * gone after the next try.
 */
import type { Page } from '@playwright/test';

import { expect, test } from './fixtures';
import { isOpen, submit } from './pages/identity';
import { arrangeFlow, identify, openStep, startActivation } from './pages/journey';

/**
 * Uses the button inside the open step; `page.goBack()` is the browser's own and is tested apart.
 */
const back = (page: Page) => openStep(page).getByRole('button', { name: 'Volver' }).click();

test("the browser's step back changes neither the open step nor the tab beneath", async ({ page, world, signIn }) => {
  arrangeFlow(world, ['customer_identity', 'resource_eligibility', 'confirmation']);
  await signIn();
  await startActivation(page);
  await identify(page, '0011503900012K');
  await isOpen(page, 'activations_resource_eligibility');
  // Twice, because a journey that absorbed only a single step back would pass the first round.
  for (let steps = 0; steps < 2; steps++) {
    await page.goBack();
    await isOpen(page, 'activations_resource_eligibility');
    await expect(page).toHaveURL('/tabs/activations');
  }
});

test('a SIM and a number from another operator wait for the retailer who goes back two steps', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['customer_identity', 'resource_eligibility', 'confirmation_request_pin', 'confirmation']);
  await signIn();
  await startActivation(page);
  await identify(page, '0011503900012K');
  const sim = page.locator('#resource_code input');
  await sim.fill('12345678901234');
  await page.locator('#btn-submitResourceElegibility').click();
  const number = openStep(page)
    .getByRole('textbox', { name: /[Nn]úmero/ })
    .first();
  await expect(openStep(page).getByRole('textbox', { name: 'PIN de portabilidad' })).toBeVisible();
  await number.fill('77126630');
  // Leaves the field before the step closes, so that whatever the app does on blur has happened.
  await number.blur();
  await back(page);
  await isOpen(page, 'activations_resource_eligibility');
  await back(page);
  await isOpen(page, 'activations_customer_identify');
  // Nothing is typed again: the identity step kept its values too, so submitting is enough.
  await submit(page).click();
  // The digits return in groups of four: 12345678901234 reads 1234 5678 9012 34.
  await expect(sim).toHaveValue('1234 5678 9012 34');
  await page.locator('#btn-submitResourceElegibility').click();
  await expect(number).toHaveValue('7712-6630');
});

test('an error goes away with the next try', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['customer_identity', 'confirmation']);
  await signIn();
  await startActivation(page);
  await identify(page, '0010512850003M');
  const error = page.getByText('Este documento está reportado como perdido');
  await expect(error).toBeVisible();
  // Repeated until it holds, as the message may still be moving. Both boxes are measured together;
  // a missing one throws and counts as a failed try. With a header from 0 to 56, the message must
  // start at 56 or lower down.
  await expect(async () => {
    const [toast, header] = await Promise.all([
      error.boundingBox(),
      openStep(page).locator('ion-toolbar').boundingBox(),
    ]);
    expect(toast!.y).toBeGreaterThanOrEqual(header!.y + header!.height);
  }).toPass();
  await page.waitForTimeout(1000);
  await identify(page, '0011503900012K');
  await isOpen(page, 'activations_detail');
  await expect(error).toHaveCount(0);
});

test('a number whose PIN was asked for on the way waits too, and a quick way back shows the step before', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['customer_identity', 'confirmation_request_pin', 'confirmation']);
  await signIn();
  await startActivation(page);
  await identify(page, '0011503900012K');
  await openStep(page).getByRole('button', { name: 'Pedir PIN' }).click();
  await isOpen(page, 'portability_request_pin');
  // A locator is looked up anew at each use, so this one finds the number in the request step and
  // later in the step that follows.
  const number = openStep(page).getByRole('textbox', { name: 'Número que trae' });
  await expect(openStep(page).getByRole('textbox', { name: 'Número de cédula' })).toBeDisabled();
  await openStep(page).locator('kv-select-form').filter({ hasText: 'Operador' }).locator('.field').click();
  await page.getByRole('option', { name: 'Momotel' }).click();
  await number.fill('87654321');
  await submit(page).click();
  await openStep(page).getByRole('button', { name: 'CONTINUAR' }).click();
  await expect(number).toHaveValue('8765-4321');
  // Leads straight to the identity step: the PIN request was opened by a button and is not in the
  // arranged list.
  await back(page);
  await isOpen(page, 'activations_customer_identify');
  await submit(page).click();
  await expect(number).toHaveValue('8765-4321');
});
