/*
 * Opens wallet accounts in two ways, from the wallet's own tab and after a line activation, and
 * checks the orders sent, what a refusal keeps and which ways out are offered. Tests shape the
 * journey by editing the backend's documents, mostly before `signIn`, since the flows listed there
 * decide which steps appear. Helpers such as `toConfirmation`, `activate` and `openForm` bring the
 * page to the point of interest, and each needs the previous journey to be closed. Bodies recorded
 * by `world` then show what was really ordered.
 */
import type { Page } from '@playwright/test';

import { refuse } from '../backend/answers';
import { walletAccountsOf } from '../backend/areas/wallet-accounts';
import type { World } from '../backend/world';
import { expect, test } from './fixtures';
import { isOpen, submit } from './pages/identity';
import { arrangeFlow, identify, openStep, startActivation } from './pages/journey';
import { tab, tabs } from './pages/tab-bar';

/**
 * Holds both the flows with their steps and the actions that offer them; tests edit either part.
 */
const menu = '/activations/main-menu-mfs/configuration';
const anyModal = (page: Page) => page.locator('ion-modal');
const entry = (page: Page) => page.getByText('Abrir o validar una cuenta');
const confirm = (page: Page) => openStep(page).getByRole('button', { name: 'CONFIRMAR CUENTA' });
/**
 * Clicks at once and returns the promise, whereas `confirm` and `optIn` return a locator to act on
 * or check.
 */
const agree = (page: Page) => openStep(page).getByText('El cliente confirma').click();
const optIn = (page: Page) => openStep(page).getByRole('checkbox', { name: 'También quiere recibir' });

/**
 * Reads only the first resource of the first activation, and throws if either list is empty.
 */
const parametersOf = (body: {
  activation: { resources: { parameters: { name: string; value: unknown }[] }[] }[];
}): { name: string; value: unknown }[] => body.activation[0].resources[0].parameters;

/**
 * Keeps repeated names, which the checks for duplicates rely on.
 */
function namesOf(body: Parameters<typeof parametersOf>[0]): string[] {
  return parametersOf(body).map(({ name }) => name);
}

test.describe('an account from the wallet’s tab', () => {
  const post = 'POST /activation/customer/create-client-zq';

  /** The steps that photograph and prove have tests of their own. */
  function shorten(world: World): void {
    const flows = world.document(menu).dataObjects.all_flows;
    const kept = ['component_default', 'prevalidation_customer_identity', 'customer_identity', 'confirmation_mfs'];
    // Filtering keeps the document's own order of steps. The change is made in the backend's
    // document, so it must come before the app reads it.
    flows.create_validate_account = flows.create_validate_account.filter(
      ({ component_name }: { component_name: string }) => kept.includes(component_name),
    );
  }

  // Must start on the wallet's tab with nothing open. The same document number is given twice, in
  // the first step and in the identity step.
  async function toConfirmation(page: Page, phone: string, document: string): Promise<void> {
    await entry(page).click();
    await openStep(page).getByRole('textbox', { name: 'Número de la línea' }).fill(phone);
    await openStep(page).getByRole('textbox', { name: 'Número de cédula' }).fill(document);
    await submit(page).click();
    await isOpen(page, 'activations_customer_identify');
    await identify(page, document);
    await isOpen(page, 'confirmation_mfs');
  }

  // The flow is shortened before the sign-in, so the app never sees the long one.
  test.beforeEach(async ({ page, world, signIn }) => {
    shorten(world);
    await signIn();
    await tab(page, 'Kuvo Money').click();
  });

  test('is checked, refused, tried again and opened; the next customer starts empty', async ({ page, world }) => {
    await toConfirmation(page, '88451209', '0011503900012K');
    // Names are masked, while numbers are shown whole and grouped: 88451209 becomes 8845-1209, and
    // 0011503900012K becomes 001-150390-0012K.
    for (const text of ['Marí****', 'Téll****', '8845-1209', '001-150390-0012K']) {
      await expect(openStep(page).getByText(text)).toBeVisible();
    }
    await expect(confirm(page)).toBeDisabled();
    await agree(page);
    await optIn(page).click();
    // Refuses one order only; the next confirmation gets the backend's usual answer.
    world.next(post, refuse(409, { message: 'La línea está suspendida' }));
    await confirm(page).click();
    await expect(page.getByText('La línea está suspendida')).toBeVisible();
    // Stricter than being visible: the summary must lie within the screen while the error is
    // shown, not somewhere that needs scrolling.
    await expect(openStep(page).getByText('001-150390-0012K')).toBeInViewport();
    await page.getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
    await expect(optIn(page)).toBeChecked();
    // Two quick clicks must send one order; the empty `more` below proves it.
    await confirm(page).dblclick();

    await expect(page.getByText('W-310200')).toBeVisible();
    // With the opt-in the transactions are the only way on.
    await expect(page.getByRole('button', { name: 'VOLVER A INICIO' })).toHaveCount(0);
    await page.getByRole('button', { name: 'VER MIS TRANSACCIONES' }).click();
    await expect(page).toHaveURL('/tabs/reports');
    await expect(page.locator('kv-activation-detail').first()).toContainText('8845-1209Cuenta Kuvo Money');
    await expect(anyModal(page)).toHaveCount(0);
    // Skips the refused order, takes the accepted one and collects anything after it, so exactly
    // two orders may exist.
    const [, { body, headers }, ...more] = world.calls(post);
    expect(more).toEqual([]);
    expect(headers['x-function']).toBe('mfs');
    expect(body.order).toMatchObject({ action: 'mfs', journey: 'mfs', reference_number: 'PV-88451209' });
    expect(body.customer.phone_number).toBe('88451209');
    // The ticked opt-in reaches the order as this parameter.
    expect(parametersOf(body)).toContainEqual({ name: 'financial_registration', value: true });
    // Compares the names with their distinct set: a, b, a would shrink to a, b and fail.
    expect(namesOf(body)).toEqual([...new Set(namesOf(body))]);

    await tab(page, 'Kuvo Money').click();
    await toConfirmation(page, '88451207', '0012208950007T');
    await expect(openStep(page).getByText('8845-1209')).toHaveCount(0);
    await agree(page);
    // Confirmed without the opt-in this time, which is why the button back to the start is offered
    // below.
    await confirm(page).click();
    await expect(page.getByText('W-310201')).toBeVisible();
    const second = world.calls(post).at(-1)?.body;
    // Searching the whole serialized body finds a leftover of the first customer in any field.
    expect(JSON.stringify(second)).not.toMatch(/88451209|0011503900012K/);
    await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
    await expect(entry(page)).toBeVisible();
    await expect(anyModal(page)).toHaveCount(0);
  });

  test('that nobody answers is not called failed, and can be left without any document', async ({ page, world }) => {
    // The error screen's own configuration fails too, so the message expected below has to appear
    // without it.
    world.next('/activations/error-mfs/configuration', refuse(500));
    await toConfirmation(page, '88451209', '0011503900012K');
    await agree(page);
    world.next(post, refuse(409));
    await confirm(page).click();
    await expect(page.getByText('No se pudo abrir la cuenta')).toBeVisible();
    // The back key gives up nothing that was typed.
    await page.keyboard.press('Escape');
    // Twenty dropped requests leave repeated attempts without an answer as well. The outcome is
    // then unknown, which must read differently from the refusal above.
    world.next(post, { drop: true, times: 20 });
    await confirm(page).click();
    await expect(page.getByText('No sabemos si la cuenta quedó abierta')).toBeVisible();
    // After the refusal this key led back to the confirmation; here it has to end the journey and
    // close everything.
    await page.keyboard.press('Escape');
    await expect(anyModal(page)).toHaveCount(0);
    await expect(entry(page)).toBeVisible();
  });
});

test('an order that asks for a tick does not go without one, not even where no box shows', async ({
  page,
  world,
  signIn,
}) => {
  const flows = world.document(menu).dataObjects.all_flows;
  const [first] = flows.create_validate_account;
  // Only the first and the last step remain, so the journey opens directly on the confirmation.
  flows.create_validate_account = [first, flows.create_validate_account.at(-1)];
  const { form_objects } = world.document('/activations/detail-mfs/configuration');
  // The tick's object stays in the document and only loses its `show`, so the box disappears while
  // its demand stands.
  delete form_objects.find(({ name }: { name: string }) => name === 'chk_confirm_activation').show;
  await signIn();
  await tab(page, 'Kuvo Money').click();
  await entry(page).click();
  await expect(confirm(page)).toBeDisabled();
  await expect(openStep(page).getByText('El cliente confirma')).toHaveCount(0);
});

test('without the entry the operator’s component fills the tab, takes the screen and starts the same journey', async ({
  page,
  world,
  signIn,
}) => {
  const [action] = world.document(menu).actions;
  // `Object.assign` copies undefined values too, so `access` is really cleared and cannot bring
  // the entry back.
  Object.assign(action, { show: false, access: undefined });
  await signIn();
  await tab(page, 'Kuvo Money').click();
  await page.getByRole('button', { name: 'Ver en pantalla completa' }).click();
  await expect(tabs(page).first()).toBeHidden();
  await expect(page.locator('kv-kuvo-money kv-title-header')).toHaveCount(0);
  await page.getByRole('button', { name: 'Mostrar el menú' }).click();
  await expect(tabs(page).first()).toBeVisible();
  await page.getByRole('button', { name: 'Crear o validar una cuenta' }).click();
  await isOpen(page, 'otp_request');
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await expect(anyModal(page)).toHaveCount(0);

  // Whoever is led away gets the tab bar back.
  await page.getByRole('button', { name: 'Ver en pantalla completa' }).click();
  await expect(tabs(page).first()).toBeHidden();
  // The tab is left while the component still fills the screen, so nobody has pressed the button
  // that restores the menu.
  await page.goBack();
  await expect(tabs(page).first()).toBeVisible();

  // What the component asks for from behind another tab comes too late.
  await tab(page, 'Kuvo Money').click();
  // The component must have loaded before the tab is left, or there would be nothing to send
  // events from.
  await expect(page.getByRole('button', { name: 'Ver en pantalla completa' })).toBeVisible();
  await tab(page, 'Ventas').click();
  await expect(page.locator('kv-kuvo-money')).toBeHidden();
  // Sends the component's own events by hand, one about the tab bar and one that asks for a
  // journey, while its tab is hidden.
  await page.locator('kv-kuvo-money .wc-wrapper').evaluate((component) => {
    const send = (type: string, detail: object) => component.dispatchEvent(new CustomEvent(type, { detail }));
    send('wcToggleHome', { status: false });
    send('wcCallFeature', { name: 'create_validate_account' });
  });
  // This tap needs a visible tab bar, so it already shows that the first event had no effect.
  await tab(page, 'Activaciones').click();
  await expect(page.getByText('Activar una línea')).toBeVisible();
  await expect(anyModal(page)).toHaveCount(0);
});

test('in maintenance the tab says so and comes back by itself', async ({ page, world, signIn }) => {
  // Keeps a reference into the backend's document, so the later changes to `maintenance_mode`
  // alter what it answers.
  const wallet = world.document('/tabs/configuration').find(({ route }: { route: string }) => route === 'kuvo-money');
  // The clock is replaced before the app starts, so that the timers it sets can be run forward.
  await page.clock.install();
  await signIn();
  await tab(page, 'Kuvo Money').click();
  await expect(entry(page)).toBeVisible();
  wallet.maintenance_mode = true;
  world.raiseGeneration();
  // The next answer tells the app.
  await entry(page).click();
  await openStep(page).getByRole('button', { name: 'Volver' }).click();
  await expect(page.getByText('Esta sección está en mantenimiento')).toBeVisible();
  // No generation is raised this time: the app must find out by its own timer.
  wallet.maintenance_mode = false;
  // Runs a minute of timers (60,000 ms) without waiting for it.
  await page.clock.runFor(60_000);
  await expect(entry(page)).toBeVisible();
});

test.describe('an account for the customer of a new line', () => {
  const post = 'POST /activation/mfs/order';

  // Activates a line with the wish for an account ticked, and ends on the line's result, where the
  // account is offered.
  async function activate(page: Page, world: World): Promise<void> {
    arrangeFlow(world, ['customer_identity', 'activations_customer_data', 'confirmation']);
    await startActivation(page);
    await identify(page, '0011503900012K');
    await isOpen(page, 'activations_customer_data');
    await submit(page).click();
    await page.getByText('También quiere abrir su cuenta').click();
    await agree(page);
    await openStep(page).getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' }).click();
    await expect(page.getByText('¡Línea activada!')).toBeVisible();
  }

  async function openForm(page: Page, world: World): Promise<void> {
    await activate(page, world);
    // With the account asked for, this retailer gets no way home from the line's result. The
    // assistant's test calls `activate` directly because there that button has to be offered.
    await expect(page.getByRole('button', { name: 'VOLVER A INICIO' })).toHaveCount(0);
    await page.getByRole('button', { name: 'ABRIR CUENTA KUVO MONEY' }).click();
  }

  test('holds back no assistant, who has no reports to leave for', async ({ page, world, signIn }) => {
    await signIn('Asistente');
    await activate(page, world);
    await page.getByRole('button', { name: 'ABRIR CUENTA KUVO MONEY' }).click();
    // `exact` matters because names match by substring regardless of case, so Volver would also
    // find VOLVER A INICIO.
    await openStep(page).getByRole('button', { name: 'Volver', exact: true }).click();
    await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
    await expect(anyModal(page)).toHaveCount(0);
    await expect(page).toHaveURL('/tabs/activations');
  });

  test('opens with what is known, keeps what was typed and ends everything', async ({ page, world, signIn }) => {
    const { form_objects: objects } = world.document('/activations/mfs-customer-validation/configuration');
    // Empties the configured text, so the general message expected after the refusal cannot come
    // from here.
    objects.find(({ name }: { name: string }) => name === 'error_message').label = '';
    await signIn();
    await openForm(page, world);
    const field = (name: string) => openStep(page).getByRole('textbox', { name });
    // Nobody typed these values in the form; they come from the customer of the line just
    // activated.
    await expect(field('Departamento')).toHaveValue('Managua');
    await expect(field('Fecha de nacimiento')).toHaveValue('15/03/1990');
    await field('Municipio').fill('Tipitapa');
    world.next(post, refuse(409, { message: 'El documento no coincide' }));
    await submit(page).click();
    await expect(page.getByText('El documento no coincide')).toBeVisible();
    await expect(page.getByText('No se pudo abrir la cuenta')).toBeVisible();
    await page.getByRole('button', { name: 'INTENTA DE NUEVO' }).click();
    await expect(field('Municipio')).toHaveValue('Tipitapa');
    await field('Dirección exacta').fill('Del parque 1 c. al sur');
    await submit(page).click();

    await expect(page.getByText('La cuenta Kuvo Money está abierta')).toBeVisible();
    for (const text of ['8411-0200', '001-150390-0012K']) await expect(openStep(page).getByText(text)).toBeVisible();
    // Looks the account up by document number. The `!` only quiets the compiler: with no account,
    // reading `order` throws and the test fails.
    const { order } = walletAccountsOf(world).get('0011503900012K')!;
    // Joins both sources: the state was filled in beforehand, the city was typed and survived the
    // refusal.
    expect(order.customer.address).toMatchObject({ state: 'Managua', city: 'Tipitapa', country: 'Nicaragua' });
    expect(namesOf(order).filter((name) => name === 'msisdn')).toHaveLength(1);
    await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
    await expect(anyModal(page)).toHaveCount(0);
    await page.getByText('Activar una línea').click();
    // A new activation must not inherit the document number of the customer just served.
    await expect(openStep(page).getByRole('textbox', { name: 'Número de cédula' })).toHaveValue('');
  });

  test('can be left to the line’s own result, and shows no e-mail that there isn’t', async ({
    page,
    world,
    signIn,
  }) => {
    await signIn();
    await openForm(page, world);
    const city = openStep(page).getByRole('textbox', { name: 'Municipio' });
    await city.fill('Tipitapa');
    await openStep(page).getByRole('button', { name: 'Volver' }).click();
    await expect(page.getByText('¡Línea activada!')).toBeVisible();
    await page.getByRole('button', { name: 'ABRIR CUENTA KUVO MONEY' }).click();
    await expect(city).toHaveValue('Tipitapa');
    // A success whose customer is empty, so there is no e-mail to show and its row has to be
    // absent.
    world.next(post, { body: { response: { data: { customer: {} }, result: { status: 'SUCCESS' } } } });
    await submit(page).click();
    await expect(page.getByText('La cuenta Kuvo Money está abierta')).toBeVisible();
    await expect(openStep(page).getByText('Correo')).toHaveCount(0);
    await openStep(page).getByRole('button', { name: 'VER MIS TRANSACCIONES' }).click();
    await expect(page).toHaveURL('/tabs/reports');
    await expect(anyModal(page)).toHaveCount(0);
  });
});
