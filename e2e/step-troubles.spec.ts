/*
 * Holds back the answer to a resource check, leaves that step, starts a second activation and only
 * then lets the answer arrive, which must not move the second one on. The page's clock is faked,
 * so more than a minute of waiting passes at once.
 */
import { expect, test } from './fixtures';
import { arrangeFlow, openStep, startActivation } from './pages/journey';

test('a check that nobody answers can be left, and its late answer is not the next customer’s', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['resource_eligibility', 'confirmation']);
  await signIn();
  await startActivation(page);
  await page.clock.install();
  const check = world.next('POST /activation/resources/validate', { hold: true });
  await page.locator('#resource_code input').fill('12345678901234');
  await page.locator('#btn-submitResourceElegibility').click();
  await check.arrived;
  await expect(page.locator('ion-loading')).toBeVisible();
  await page.clock.runFor(72_000);
  await expect(page.getByText('Esto tarda más de lo normal')).toBeVisible();
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await page.clock.runFor(1000);
  await expect(page.locator('ion-modal')).toHaveCount(0);

  await page.getByText('Activar una línea').click();
  await expect(page.locator('#resource_code input')).toHaveValue('');
  // Listening starts before the release, since a response that came earlier would be missed.
  const answered = page.waitForResponse(/resources.validate/);
  check.release();
  await (await answered).finished();
  await page.clock.runFor(1000);
  // Still one modal: the late answer opened no further step.
  await expect(page.locator('ion-modal')).toHaveCount(1);
});
