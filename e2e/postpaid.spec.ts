/*
 * Takes a postpaid plan from the list of offers to the summary while single backend requests fail
 * or hang. Both tests shorten the journey to the offer and the confirmation, and script the
 * answers before the request that is to meet them.
 */
import { expect, test } from './fixtures';
import { arrangeFlow, openStep, startActivation } from './pages/journey';

test('a plan is chosen with its promotional price, also after a promotion that could not be read', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['activations_postpaid_offer', 'confirmation'], { journey: 'activation' });
  world.next('GET /offer', { status: 500 });
  await signIn();
  await startActivation(page);
  await openStep(page).getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
  const plan = page.locator('kv-plan-card').filter({ hasText: 'Plan 40 GB' });
  await expect(page.locator('kv-plan-card')).toHaveCount(3);

  // The failure is used up by opening the details, so the retry inside the card gets the real
  // promotion.
  world.next('GET /promotions', { status: 500 });
  await plan.getByRole('button', { name: 'Detalle del plan' }).click();
  await plan.getByText('INTENTA DE NUEVO').click();
  await expect(plan.getByText('Tres meses por C$599')).toBeVisible();

  // Choosing reads the promotion again. If that fails the plan isn't taken, and a second tap goes
  // on with the price of C$599.
  world.next('GET /promotions', { status: 500 });
  await plan.getByText('Elegir plan').click();
  await expect(page.getByText('No pudimos confirmar el precio')).toBeVisible();
  await plan.getByText('Elegir plan').click();
  await expect(openStep(page)).toHaveAttribute('id', 'activations_detail');
  await expect(openStep(page).getByText('Paga solo')).toBeVisible();
  await expect(openStep(page).getByText('C$599.00')).toBeVisible();
});

test('a plan waits ten seconds for its activation fee, and the summary takes up one that comes later', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['activations_postpaid_offer', 'confirmation'], { journey: 'activation' });
  const scoring = world.next('GET /offer-scoring', { hold: true });
  await signIn();
  await startActivation(page);
  await scoring.arrived;
  // The clock is replaced before the plan is tapped, so the wait starts on it and 10,000 ms pass
  // at once.
  await page.clock.install();
  await page.locator('kv-plan-card').filter({ hasText: 'Plan 40 GB' }).getByText('Elegir plan').click();
  await page.clock.runFor(10_000);
  await expect(openStep(page)).toHaveAttribute('id', 'activations_detail');
  const fee = openStep(page).getByText('Cuota de activación');
  // The plan is checked first, because a fee would also count as hidden on a summary not yet
  // drawn.
  await expect(openStep(page).getByText('Plan 40 GB')).toBeVisible();
  await expect(fee).toBeHidden();
  scoring.release();
  await expect(fee).toBeVisible();
});
