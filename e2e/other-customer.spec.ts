/*
 * Walks back through an activation, changes an answer and checks which data survives into later
 * steps and into the order. The flow is arranged before signing in, and each step is recognised by
 * the id of the topmost modal. The rule throughout is that a correction replaces what depended on
 * it, while independent entries and a proved line stay.
 */
import type { Page } from '@playwright/test';

import { ordersOf } from '../backend/areas/activations';
import { expect, test } from './fixtures';
import { isOpen, submit } from './pages/identity';
import { arrangeFlow, identify, openStep, startActivation } from './pages/journey';

/**
 * Bound to the open step, because the steps beneath stay in the page and may have buttons and
 * fields of the same name.
 */
const back = (page: Page) => openStep(page).getByRole('button', { name: 'Volver' }).click();
const field = (page: Page, name: string) => openStep(page).getByRole('textbox', { name });

test("whoever corrects the prevalidation to another customer sends nothing of the first one's", async ({
  page,
  world,
  signIn,
}) => {
  const rule = world
    .document('/activations/customer-prevalidation/configuration')
    .form_objects.find(({ name }: { name: string }) => name === 'validate_success_error_response_MFS');
  // Changes the configuration in place: a prevalidation answered with PartiallyCompleted now skips
  // the identity step. The second customer below takes that path, so no new identity overwrites
  // the first one's.
  Object.assign(rule, {
    show: true,
    attributes: [
      {
        name: 'validate_success_response',
        show: true,
        label: 'PartiallyCompleted',
        attributes: [{ name: 'skip_component_in_flow', label: 'customer_identity' }],
      },
    ],
  });
  arrangeFlow(world, ['prevalidation_customer_identity', 'customer_identity', 'confirmation']);
  await signIn();
  await startActivation(page);
  await field(page, 'Número de la línea').fill('88451209');
  await field(page, 'Número de cédula').fill('0011503900012K');
  await submit(page).click();
  await identify(page, '0011503900012K');
  await isOpen(page, 'activations_detail');
  await back(page);
  await isOpen(page, 'activations_customer_identify');
  await back(page);
  await isOpen(page, 'prevalidation_customer_identity');

  // From here the second customer goes straight to the detail, while the first had to pass the
  // identity step.
  await field(page, 'Número de cédula').fill('0012208990004B');
  await submit(page).click();
  await isOpen(page, 'activations_detail');
  await openStep(page).getByText('El cliente confirma').click();
  await openStep(page).getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' }).click();
  // The click returns before the request is out, so the call is waited for.
  await expect.poll(() => world.calls('POST /activation/order')).toHaveLength(1);
  // The number and the surname that identify() typed for the first customer; either would show
  // that old answers leaked into the order.
  expect(JSON.stringify(world.calls('POST /activation/order')[0].body)).not.toMatch(/0011503900012K|Téllez/);
  // None accepted is fine too; the test only rules out a second one.
  expect(ordersOf(world).accepted.length).toBeLessThan(2);
});

test('a name corrected in the identity wins over the registration, where what was typed stays', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['customer_identity', 'activations_customer_data', 'confirmation']);
  await signIn();
  await startActivation(page);
  await identify(page, '0012208990004B');
  await expect(field(page, 'Nombres')).toHaveValue('María José');
  await field(page, 'Dirección').fill('Del parque 1 c. al sur');
  // Leaving the field completes the entry before the step is left.
  await field(page, 'Dirección').blur();
  await back(page);
  await isOpen(page, 'activations_customer_identify');
  await field(page, 'Nombres').fill('Ana Lucía');
  await submit(page).click();
  // The registration had taken over "María José"; the corrected name must replace it, though the
  // address typed there stays.
  await expect(field(page, 'Nombres')).toHaveValue('Ana Lucía');
  await expect(field(page, 'Dirección')).toHaveValue('Del parque 1 c. al sur');
});

test('a line that was proved by its code stays the one that is activated', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['otp_request', 'otp_validation', 'prevalidation_customer_identity', 'confirmation']);
  await signIn();
  await startActivation(page);
  await field(page, 'Número del cliente').fill('88451209');
  await submit(page).click();
  // The code is the last six digits of the line, 88451209.
  await field(page, 'Código').fill('451209');
  await submit(page).click();
  // Filled in from the proved line, grouped as 8845-1209, and locked so that no other line can
  // take its place.
  await expect(field(page, 'Número de la línea')).toHaveValue('8845-1209');
  await expect(field(page, 'Número de la línea')).toBeDisabled();
});
