/*
 * Checks that starting an activation opens the step listed first in the arranged flow, and that
 * going back from there shows the menu again.
 */
import { expect, test } from './fixtures';
import { arrangeFlow, openStep, startActivation } from './pages/journey';

test('the menu opens the second step of a flow, and back leads to the menu', async ({ page, world, signIn }) => {
  arrangeFlow(world, ['resource_eligibility', 'confirmation']);
  await signIn();
  await startActivation(page);
  await expect(openStep(page)).toHaveAttribute('id', 'activations_resource_eligibility');
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await expect(page.getByText('Activar una línea')).toBeVisible();
});
