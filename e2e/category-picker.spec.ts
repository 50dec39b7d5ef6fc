import { expect, test } from './fixtures';
import { openStep, startActivation } from './pages/journey';

test('the answers choose the flow, and stay when the retailer comes back', async ({ page, world, signIn }) => {
  world.document('/activations-all/configuration')[0].enabled = true;
  await signIn();
  await startActivation(page);
  const answer = (name: string) => openStep(page).getByRole('button', { name });
  const confirm = answer('CONTINUAR');
  // The usual answers are given.
  await expect(answer('Número nuevo')).toHaveAttribute('aria-pressed', 'true');
  await expect(confirm).toBeEnabled();
  await expect(answer('Pospago')).toBeVisible();
  // Numbers from other operators come to prepaid lines only.
  await answer('Traer su número').click();
  await expect(answer('Pospago')).toBeHidden();
  await expect(answer('Prepago')).toHaveAttribute('aria-pressed', 'true');

  await confirm.dblclick();
  await expect(openStep(page)).toHaveAttribute('id', 'ocr_document_validation');
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await expect(answer('Traer su número')).toHaveAttribute('aria-pressed', 'true');
  await answer('Volver').click();
  await expect(page.getByText('Activar una línea')).toBeVisible();
});

test('a picker whose document does not come can be left or asked for again', async ({ page, world, signIn }) => {
  world.document('/activations-all/configuration')[0].enabled = true;
  world.next('GET /activations/types-menu/configuration', { status: 500 });
  await signIn();
  await startActivation(page);
  await openStep(page).getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
  await openStep(page).getByRole('button', { name: 'Número nuevo' }).click();
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('ion-modal')).toHaveCount(0);
});
