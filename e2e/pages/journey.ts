import { expect, type Page } from '@playwright/test';
import type { World } from '../../backend/world';
import { tab } from './tab-bar';

/**
 * Makes the given steps, by their names in the configuration, the flow of "Activar una línea". The last one lets the
 * step before it go on.
 */
export function arrangeFlow(world: World, steps: string[], characteristics: Record<string, string> = {}): void {
  // Straight to it, without the question which line it is to be.
  world.document('/activations-all/configuration')[0].enabled = false;
  const flows = world.document('/activations/main-menu/configuration').dataObjects.all_flows;
  const [entry] = flows.activation_prepaid;
  for (const [key, value] of Object.entries(characteristics)) {
    entry.characteristics = [
      ...entry.characteristics.filter((one: { key: string }) => one.key !== key),
      { key, value },
    ];
  }
  flows.activation_prepaid = [
    entry,
    ...steps.map((component_name, index) => ({
      component_name,
      enabled: true,
      parameters: [{ key: 'order', value: String(index + 2) }],
    })),
  ];
}

/** From the tab bar to what an entry of the activations menu opens first. */
export async function openMenuEntry(page: Page, entry = 'Activar una línea'): Promise<void> {
  await tab(page, 'Activaciones').click();
  await page.getByText(entry).click();
}

/** From the tab bar into the first step of an activation. The question which line it is to be keeps its usual answers. */
export async function startActivation(page: Page, entry?: string): Promise<void> {
  await openMenuEntry(page, entry);
  if (entry) return;
  const step = openStep(page);
  await expect(step).toBeVisible();
  if ((await step.getAttribute('id')) !== 'activation_portability_flow') return;
  await step.getByRole('button', { name: 'CONTINUAR' }).click();
  await expect(step).not.toHaveAttribute('id', 'activation_portability_flow');
}

/** The open step, which covers those before it. */
export const openStep = (page: Page) => page.locator('ion-modal:not(.kv-beneath):not(.overlay-hidden)').last();

/** Fills in the customer's identity and goes on. */
export async function identify(page: Page, number: string): Promise<void> {
  const step = openStep(page);
  await step.getByRole('textbox', { name: 'Nombres' }).fill('María José');
  await step.getByRole('textbox', { name: 'Apellidos' }).fill('Téllez Obando');
  await step.getByRole('textbox', { name: 'Fecha de nacimiento' }).fill('15/03/1990');
  const document = step.getByRole('textbox', { name: 'Número de cédula' });
  // The one that was checked before can't be changed here.
  if (await document.isEnabled()) await document.fill(number);
  await step.locator('#btn-submitForm').getByRole('button').click();
}
