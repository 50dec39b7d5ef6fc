/*
 * Walks one activation in the browser from the SIM code through the pack to the detail, then goes
 * back twice: once to swap the pack for a top-up, once to go on without any. It is one long test,
 * so each part starts from the screen and the choice that the part before it left.
 */
import { analyticsEvents, analyticsSettings } from '../backend/outside/analytics';
import { expect, test } from './fixtures';
import { arrangeFlow, openStep, startActivation } from './pages/journey';

test('a pack goes with the line, can be replaced and left out', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['resource_eligibility', 'welcome_pack', 'confirmation']);
  world.settings = { mixpanel: analyticsSettings(world) };
  await signIn();
  await startActivation(page);
  await page.locator('#resource_code input').fill('12345678901234');
  await page.locator('#btn-submitResourceElegibility').click();

  // A locator is looked up anew on each use, so this one constant follows the flow from step to
  // step.
  const step = openStep(page);
  // The balance can be read, and only the way back leads away.
  await expect(step.locator('ion-header')).toContainText('4,850.50');
  await expect(step.locator('ion-header').getByRole('button')).toHaveCount(1);
  await step.getByText('Internet 1 GB').click();
  await expect(step).toHaveAttribute('id', 'activations_detail');
  await expect(step.getByText('Internet 1 GB')).toBeVisible();
  // What is paid is in sight next to the button, on the smallest phone too.
  await page.setViewportSize({ width: 360, height: 640 });
  await expect(step.locator('ion-footer').getByText('C$25.00')).toBeInViewport({ ratio: 1 });

  await step.getByRole('button', { name: 'Cambiar' }).click();
  await expect(step).toHaveAttribute('id', 'activations_welcome_pack');
  // The SIM before it is still there.
  await expect(page.locator('#activations_resource_eligibility')).toHaveCount(1);
  await step.getByRole('tab', { name: 'Recargas' }).click();
  await step.getByLabel('Otro monto').fill('7');
  await step.getByRole('button', { name: 'Continuar' }).click();
  await expect(page.getByText('El monto ingresado no es correcto.')).toBeVisible();
  // The text matches as a substring, so C$50 would also find C$500; first() keeps the click from
  // failing on several matches.
  await step.getByText('C$50').first().click();
  await expect(step.getByText('Recarga C$50')).toBeVisible();
  // The newest event of that name counts. Until one has come this is undefined, and the poll below
  // asks again.
  const reported = (name: string) => analyticsEvents(world).findLast(({ event }) => event === name)?.properties;
  await expect.poll(() => reported('Activation Details Loaded')).toMatchObject({ currency: 'C$', product_id: '2103' });
  expect(reported('Product List Viewed')).toMatchObject({ currency: 'NIO', product_variant: 'top ups' });
  expect(reported('Message Displayed')).toMatchObject({ journey: 'activation' });

  await step.getByRole('button', { name: 'Volver' }).click();
  await step.getByRole('button', { name: 'Sin paquete' }).click();
  await expect(step).toHaveAttribute('id', 'activations_detail');
  // toBeHidden also passes while nothing is drawn, so the id of the detail is checked first.
  await expect(step.getByText('Recarga C$50')).toBeHidden();
});
