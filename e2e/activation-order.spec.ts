/*
 * Browser tests of the last part of an activation, from the summary to the result of the order.
 * `arrangeFlow` decides which steps a flow has, the sign-in and `startActivation` follow, and the
 * small locators below find the summary and its controls. The backend is told which status or
 * failure the next order gets, and the tests compare the screen with the orders that were posted.
 * The nested groups share their preparation: the contract tests first undo and then replace what
 * the outer one opened.
 */
import type { Page } from '@playwright/test';
import { refuse } from '../backend/answers';
import { ordersOf } from '../backend/areas/activations';
import { analyticsEvents, analyticsSettings } from '../backend/outside/analytics';
import type { World } from '../backend/world';
import { expect, test } from './fixtures';
import { arrangeFlow, identify, openStep, startActivation } from './pages/journey';

const confirmation = (page: Page) => page.locator('kv-confirmation');
const confirm = (page: Page) => confirmation(page).getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' });
const tick = (page: Page) => confirmation(page).getByText('El cliente confirma');
const anyModal = (page: Page) => page.locator('ion-modal');
const posted = (world: World) => world.calls('POST /activation/order');

/**
 * Looks only at the first resource of the first activation, and fails with an error if the order
 * has none.
 */
const parameters = (order: { activation: { resources: { parameters: { name: string; value: unknown }[] }[] }[] }) =>
  order.activation[0].resources[0].parameters;

test('the summary shows who the customer is, and the next one starts with nothing of it', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['customer_identity', 'resource_eligibility', 'confirmation']);
  await signIn();
  await startActivation(page);
  await identify(page, '0011503900012K');
  const sim = page.locator('#resource_code input');
  await sim.pressSequentially('12345678901234');
  await page.locator('#btn-submitResourceElegibility').click();
  // The summary formats what was entered: 0011503900012K is grouped as 001-150390-0012K, the names
  // keep four letters before the asterisks, and the 14 typed digits of the chip appear behind
  // 89505.
  for (const text of ['001-150390-0012K', 'Marí****', 'Téll****', '8950512345678901234']) {
    await expect(confirmation(page).getByText(text)).toBeVisible();
  }
  // Back and forth again, nothing is lost.
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await expect(sim).toHaveValue(/1234/);
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await expect(openStep(page).getByRole('textbox', { name: 'Nombres' })).toHaveValue('María José');
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  // Three steps back, from the summary over the chip to the identity, lead out of the flow.
  // Leaving is what ends this customer's data, while going back within the flow keeps it.
  await expect(anyModal(page)).toHaveCount(0);

  await page.getByText('Activar una línea').click();
  await expect(openStep(page).getByRole('textbox', { name: 'Nombres' })).toHaveValue('');
});

test.describe('the order', () => {
  test.beforeEach(async ({ page, world, signIn }) => {
    // With the summary as the only step, each test below starts right at the tick and the confirm
    // button.
    arrangeFlow(world, ['confirmation']);
    await signIn();
    await startActivation(page);
  });

  test('confirm wakes with the tick, and two taps send one order', async ({ page, world }) => {
    await expect(confirmation(page).getByText('Activación prepago')).toBeVisible();
    await expect(confirm(page)).toBeDisabled();
    await tick(page).click();
    // The second tap comes before the answer can have closed the screen, so the button itself must
    // ignore it.
    await confirm(page).dblclick();
    await expect(page.getByText('¡Línea activada!')).toBeVisible();
    await expect(page.getByText('8411-0200')).toBeVisible();
    expect(posted(world)).toHaveLength(1);
    const [{ body, headers }] = posted(world);
    expect(headers['x-function']).toBe('activation');
    expect(body.order).toMatchObject({ action: 'activation', journey: 'activation' });
    // Exactly one id belongs to an order. `filter` is used because a search for the first match
    // wouldn't notice a duplicate.
    expect(parameters(body).filter(({ name }) => name === 'request_id')).toHaveLength(1);
    expect(parameters(body)).toContainEqual({ name: 'financial_registration', value: false });

    await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
    await expect(anyModal(page)).toHaveCount(0);

    // The next customer's order is another one.
    await page.getByText('Activar una línea').click();
    await tick(page).click();
    await confirm(page).click();
    await expect(page.getByText('8411-0201')).toBeVisible();
    const ids = posted(world).map((call) => parameters(call.body).find(({ name }) => name === 'request_id')?.value);
    // A set drops equal values, so a size of 2 means that both orders carry their own id. A reused
    // one would leave a size of 1.
    expect(new Set(ids).size).toBe(2);
  });

  test('a refusal says why, and the second try finds everything as it was', async ({ page, world }) => {
    world.next('POST /activation/order', refuse(409, { message: 'Este chip ya está activo' }));
    await tick(page).click();
    await confirm(page).click();
    await expect(page.getByText('Este chip ya está activo')).toBeVisible();
    await page.getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
    // The tick isn't set again: the button is enabled only if the summary kept it through the
    // refusal.
    await confirm(page).click();
    await expect(page.getByText('¡Línea activada!')).toBeVisible();
    const names = parameters(ordersOf(world).accepted[0].order).map(({ name }) => name);
    // The retry must not append its parameters to those of the first try. Names like a, b, a would
    // shrink to a, b in the set and differ from the list.
    expect(names).toEqual([...new Set(names)]);
  });

  test('an order that got no answer is not called failed, and nobody is invited to repeat it', async ({
    page,
    world,
  }) => {
    // Dropping up to twenty requests leaves room for repeated attempts by the app, so none of them
    // gets an answer by chance.
    world.next('POST /activation/order', { drop: true, times: 20 });
    await tick(page).click();
    await confirm(page).click();
    await expect(page.getByText('No sabemos si la línea quedó activada')).toBeVisible();
    // The order may have reached the backend although no answer came back, and a repeat could
    // activate a second line.
    await expect(page.getByRole('button', { name: 'INTENTA DE NUEVO' })).toHaveCount(0);
    await page.keyboard.press('Escape');
    await expect(anyModal(page)).toHaveCount(0);
  });

  test('an order that is under way shows the processing screen, also without its document', async ({ page, world }) => {
    ordersOf(world).nextStatus = 'IN_PROGRESS';
    // The screen's texts can't be loaded, so it has to show its title without them.
    world.next('GET /activation/in-process/configuration', refuse(500));
    await tick(page).click();
    await confirm(page).click();
    await expect(page.getByText('Activación en proceso')).toBeVisible();
    await page.getByRole('button', { name: 'VER MIS TRANSACCIONES' }).click();
    await expect(page).toHaveURL(/tabs\/reports/);
    await expect(anyModal(page)).toHaveCount(0);
  });

  test('a payment in advance shows its two steps and a code that opens and closes', async ({ page, world }) => {
    ordersOf(world).nextStatus = 'PAYMENT_ADVANCE';
    await tick(page).click();
    await confirm(page).click();
    await expect(page.getByText('El número 8411-0200 ya puede llamar')).toBeVisible();
    await page.getByRole('button', { name: 'Ver detalle' }).click();
    await expect(page.getByText('700100')).toBeVisible();
    // The customer pays before anything else: it is the main button.
    await page.locator('kv-digital-cash ion-footer ion-button').first().dblclick();
    await expect(page.getByRole('img', { name: 'Código QR' })).toBeVisible();
    await page.getByRole('button', { name: 'Volver' }).last().click();
    // One step back must be enough although the button was tapped twice. A second code opened by
    // the second tap would still be visible.
    await expect(page.getByRole('img', { name: 'Código QR' })).toHaveCount(0);
    await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
    await expect(anyModal(page)).toHaveCount(0);
  });

  test.describe('with a contract to sign', () => {
    const viafirmaKeys = (page: Page) =>
      page.evaluate(() => Object.keys(localStorage).filter((key) => key.includes('viafirma')));

    // The outer preparation has already opened an activation with the old settings, so this one
    // leaves it first. The new flow, the contract flag and the analytics settings reach the app
    // through the raised generation and the reload, and only then is the activation started again.
    test.beforeEach(async ({ page, world }) => {
      await openStep(page).getByRole('button', { name: 'Volver' }).click();
      world.document('/activations/detail/configuration').formatting.push({ key: 'sign_contract', value: 'true' });
      const { all_flows } = world.document('/activations/main-menu/configuration').dataObjects;
      // The migration reuses the steps of the prepaid activation, here just the summary.
      all_flows.prepaid_to_pospaid = all_flows.activation_prepaid;
      world.settings['mixpanel'] = analyticsSettings(world);
      world.raiseGeneration();
      await page.reload();
      // A report's page that never came back.
      await page.evaluate(() => localStorage.setItem('CapacitorStorage.report_action', '{"name":"old"}'));
      await startActivation(page, 'Pasar de prepago a pospago');
      await tick(page).click();
      await confirmation(page).getByRole('button', { name: 'FIRMAR Y CONFIRMAR' }).click();
      await expect(page.getByText('Firma tu contrato')).toBeVisible();
    });

    test('the return shows the activation and leaves nothing of the customer behind', async ({ page, world }) => {
      await page.getByText('Firmar', { exact: true }).click();
      await expect(page.getByText('¡Ya es pospago!')).toBeVisible();
      await expect(page.getByText('8411-0200')).toBeVisible();
      // Signing leaves the summary behind, so its title has to be kept somewhere until the return
      // and shown again with the result.
      await expect(page.getByText('Activación prepago')).toBeVisible();
      expect(await viafirmaKeys(page)).toEqual([]);
      await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
      await expect(page.getByText('Activar una línea')).toBeVisible();
      // Undefined until the event has arrived, which lets the poll below try again.
      const reported = () => analyticsEvents(world).find(({ event }) => event === 'Migration Succeeded')?.properties;
      await expect
        .poll(reported)
        .toMatchObject({ journey: 'prepaid to postpaid', plan_type: 'prepaid', product_category: 'sim' });
    });

    test('a return without a session lands on the start', async ({ page, world }) => {
      // The session ends while the contract is still open, so the return finds nobody signed in.
      // The keys kept for the signing must go in this case too.
      world.endSessions();
      await page.getByText('Firmar', { exact: true }).click();
      await expect(page.getByText('INICIAR SESIÓN')).toBeVisible();
      expect(await viafirmaKeys(page)).toEqual([]);
    });
  });
});
