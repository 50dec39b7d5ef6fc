/*
 * Tests the step where a retailer's answers decide which activation flow comes next: answers
 * depend on one another, outlast a return from the next step, and can be fetched again when their
 * configuration fails. The tests reach the step either from the menu or in the middle of a started
 * activation. An answer counts as given when its button has `aria-pressed`, and a step is known by
 * the id of the open page. Failures and arranged flows are set up before the sign-in, so that the
 * app meets them on its first request.
 */
import { expect, test } from './fixtures';
import { isOpen, submit } from './pages/identity';
import { arrangeFlow, identify, openMenuEntry, openStep, startActivation } from './pages/journey';

test('the answers choose the flow, and stay when the retailer comes back', async ({ page, signIn }) => {
  await signIn();
  await openMenuEntry(page);
  const answer = (name: string) => openStep(page).getByRole('button', { name });
  const confirm = answer('CONTINUAR');
  const device = answer('Solo la SIM');
  // The usual answers are given.
  await expect(answer('Número nuevo')).toHaveAttribute('aria-pressed', 'true');
  await expect(confirm).toBeEnabled();
  // A prepaid line has no more questions; a postpaid one brings the next with its usual answer.
  await expect(device).toBeHidden();
  await answer('Pospago').click();
  await expect(device).toHaveAttribute('aria-pressed', 'true');
  await expect(confirm).toBeEnabled();
  // Numbers from other operators come to prepaid lines only.
  await answer('Traer su número').click();
  await expect(answer('Pospago')).toBeHidden();
  await expect(answer('Prepago')).toHaveAttribute('aria-pressed', 'true');

  // Two quick clicks may open the next step once only. If the second click opened another one on
  // top, the single Volver below would not land on the picker again.
  await confirm.dblclick();
  await expect(openStep(page)).toHaveAttribute('id', 'ocr_document_validation');
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await expect(answer('Traer su número')).toHaveAttribute('aria-pressed', 'true');
  await answer('Volver').click();
  await expect(page.getByText('Activar una línea')).toBeVisible();
});

test('a picker whose document does not come can be left or asked for again', async ({ page, world, signIn }) => {
  // This failure answers one request. The retry below therefore gets the usual document, and its
  // answers appear.
  world.next('GET /activations/types-menu/configuration', { status: 500 });
  await signIn();
  await openMenuEntry(page);
  await openStep(page).getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
  await openStep(page).getByRole('button', { name: 'Número nuevo' }).click();
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('the steps before the picker keep their own flow when the retailer goes back over it', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['customer_identity', 'activation_portability']);
  await signIn();
  await startActivation(page);
  await identify(page, '0011503900012K');
  await openStep(page).getByRole('button', { name: 'Traer su número' }).click();
  await openStep(page).getByRole('button', { name: 'CONTINUAR' }).click();
  for (const id of ['ocr_document_validation', 'activation_portability_flow']) {
    await isOpen(page, id);
    await openStep(page).getByRole('button', { name: 'Volver' }).click();
  }
  // Two steps back, the choice made in the picker no longer counts: submitting must lead to the
  // picker again, as arranged, and not straight to the photo of the flow that was chosen there.
  await isOpen(page, 'activations_customer_identify');
  await submit(page).click();
  await isOpen(page, 'activation_portability_flow');
});
