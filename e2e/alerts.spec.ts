/*
 * Checks on the notices page how alerts, sheets, toasts and overlays close and how they treat
 * markup in their texts. Alerts and toasts show tags literally, while the sheet renders simple
 * formatting but drops event handlers.
 */
import { expect, test } from './fixtures';

test.use({ production: false });

test('an alert stays until a button closes it, and shows markup as it is written', async ({ page }) => {
  await page.goto('/kit/notices');
  await page.getByRole('button', { name: 'Alerta', exact: true }).click();
  const alert = page.locator('ion-modal.kv-alert');
  await expect(alert.getByText('Tienes un <b>cupón</b>')).toBeVisible();
  await alert.getByText('Nada').click();
  // A button that does nothing must not dismiss the alert, so it has to be still there before the
  // accepting one is tried.
  await expect(alert).toBeVisible();
  await alert.getByText('Aceptar').click();
  await expect(alert).toBeHidden();

  await page.getByRole('button', { name: 'Alerta con imagen' }).click();
  await alert.getByRole('button', { name: 'Cerrar' }).click();
  await expect(alert).toBeHidden();
});

test('a sheet has its buttons in reach, and formats its message without running it', async ({ page }) => {
  await page.goto('/kit/notices');
  await page.getByRole('button', { name: 'Hoja' }).click();
  const message = page.locator('kv-alart-sheet-modal h2');
  await expect(message.locator('b')).toHaveText('cupón');
  // The image itself stays in the message, only its handler is gone. The title check after it
  // would notice a script that ran anyway.
  await expect(message.locator('img')).not.toHaveAttribute('onerror');
  await expect(page).not.toHaveTitle('unsafe');
  // A ratio of 1 asks for the whole element, so a button cut off at the edge fails.
  await expect(page.locator('kv-alart-sheet-modal').getByText('Nada')).toBeInViewport({ ratio: 1 });
});

test('toasts and overlays show what the server wrote as text', async ({ page }) => {
  await page.goto('/kit/notices');
  await page.getByRole('button', { name: 'Aviso', exact: true }).click();
  await expect(page.getByText('Tienes un <b>cupón</b>')).toBeVisible();
  await page.getByRole('button', { name: 'Espera con texto' }).click();
  await expect(page.getByText('Estamos procesando tu activación')).toBeVisible();
});
