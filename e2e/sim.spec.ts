import { expect, test } from './fixtures';
import { arrangeFlow, openStep, startActivation } from './pages/journey';

test('a SIM card is typed, refused with its reason, and replaced by another', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['resource_eligibility', 'confirmation']);
  await signIn();
  await startActivation(page);
  const code = page.locator('#resource_code input');
  const go = page.locator('#btn-submitResourceElegibility');
  await expect(page.getByText('¿Qué SIM le entregas?')).toBeVisible();

  await code.pressSequentially('12345678900000');
  // The button wakes while the field still has the focus.
  await expect(go).toBeEnabled();
  await go.click();
  await expect(page.getByText('Esta SIM está bloqueada')).toBeVisible();

  await code.fill('12345678901234');
  await go.click();
  await expect(openStep(page)).toHaveAttribute('id', 'activations_detail');
  const [, sent] = world.calls('POST /activation/resources/validate');
  expect(sent.body[0].parameters).toEqual([
    { name: 'icc', value: '8950512345678901234' },
    { name: 'journey', value: 'activation' },
  ]);
});
