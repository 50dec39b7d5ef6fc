/*
 * Lets configuration documents come back with nothing in them and checks that the app offers
 * another try, or does without them, and can still sell. `empty` queues one such answer per
 * document, `retryUntil` presses the retry button until the wanted content shows, and `sell`
 * proves at the end that the app works. The answers must be queued before the screen that reads
 * them opens, and a document that the app has stored must first be removed with `forget`.
 */
import type { Locator, Page } from '@playwright/test';
import { refuse } from '../backend/answers';
import { ordersOf } from '../backend/areas/activations';
import type { World } from '../backend/world';
import { filmCamera } from './codes-film';
import { expect, test } from './fixtures';
import { arrangeFlow, openStep } from './pages/journey';
import { bestPackages, bestTopUp, catalog, checkout, confirmSale, customerNumber, ticket } from './pages/sale';
import { tab } from './pages/tab-bar';

test.use(filmCamera());

/** What a gateway answers in place of a document. */
const nothings = [{ status: 200 }, { body: null }, { body: { response: { config: {} } } }];
/**
 * Shared by all tests that run in the same worker, so the shape that a document gets depends on
 * how many were emptied before it.
 */
let turn = 0;

/** The next reading of each document gets one of the nothings, in turn. */
function empty(world: World, ...documents: string[]) {
  // Starting from turn 0, three documents get the bare status, the null body and the empty config,
  // and a fourth starts over. The 3 is the length of `nothings`: a shape added there is never used
  // unless this number grows too. Each result carries the name beside what world.next returns,
  // such as `arrived`.
  return documents.map((name) => ({ name, ...world.next(`/${name}/configuration`, nothings[turn++ % 3]) }));
}

/** As if the app had not read them yet. */
const forget = (page: Page, documents = '') =>
  page.evaluate((start) => {
    // Object.keys gives a finished list, so removing entries inside the loop skips none. The
    // default empty start matches every key with the './' prefix; keys without that prefix stay.
    for (const key of Object.keys(localStorage)) {
      if (key.startsWith(`CapacitorStorage./${start}`)) localStorage.removeItem(key);
    }
  }, documents);

/**
 * Several screens may show this button at the same time, and a click needs a single match, so the
 * last one in the page is taken.
 */
const retry = (page: Page) => page.getByRole('button', { name: 'INTENTA DE NUEVO' }).last();

/** A screen with several documents may ask for one after the other. */
async function retryUntil(page: Page, content: Locator): Promise<void> {
  // A retry button must already be showing or on its way, since the first thing done is to press
  // it. isVisible doesn't wait, hence the wait before it for either the content or another button;
  // first() is needed because both may be there together. Nothing but the test's timeout ends the
  // repetition.
  await retry(page).click();
  await expect(content.or(retry(page)).first()).toBeVisible();
  if (!(await content.isVisible())) await retryUntil(page, content);
}

async function sell(page: Page): Promise<void> {
  // Loads the app anew, so the sale doesn't lean on whatever screen the test left open.
  await page.goto('/');
  await customerNumber(page).fill('88887777');
  await bestTopUp(page, 'C$50.00').click();
  await confirmSale(page).click();
  await expect(ticket(page)).toBeVisible();
}

test('a start that reads nothing offers another, and a restart sells', async ({ page, world, signIn }) => {
  await signIn();
  // Waits until the sales screen has been read once, so that `forget` has the stored documents to
  // remove and no late reading uses up an empty answer.
  await expect(bestTopUp(page, 'C$50.00')).toBeVisible();
  await forget(page);
  const start = ['tabs', 'login/associate-account', 'global/biometrics', 'components', 'cashin/button', 'sales'];
  const sections = ['balance', 'phone-number', 'topup', 'packages', 'promotions', 'nbo'].map((one) => `sales/${one}`);
  const banners = ['loans', 'presales', 'working-capital'].map((one) => `${one}/banner`);
  const documents = empty(world, ...start, ...sections, ...banners);
  await page.reload();
  await retryUntil(page, page.locator('kv-sales'));
  await retryUntil(page, customerNumber(page));
  // Waits until each of the 12 documents other than the banners has been asked for, which proves
  // that its empty answer was really used. One that nobody reads would hold the test here until it
  // times out.
  for (const { arrived } of documents.filter(({ name }) => !name.includes('banner'))) await arrived;
  await sell(page);
});

test('the screens of a sale and of a balance purchase', async ({ page, world, signIn }) => {
  test.slow();
  await signIn();
  await customerNumber(page).fill('88887777');

  empty(world, 'sales/product-detail', 'sales-detail');
  await bestTopUp(page, 'C$50.00').click();
  await retryUntil(page, confirmSale(page));

  // No retry is pressed for these two: the refusal has to show its message, and the sale its
  // ticket, even without the documents.
  empty(world, 'sales/product-purchase-error', 'sales/product-confirmation');
  // Refuses one sale only, so the second confirmation goes through.
  world.next('POST /sales/product', refuse(409, { message: 'Saldo insuficiente' }));
  await confirmSale(page).click();
  await expect(page.getByText('Saldo insuficiente')).toBeVisible();
  await page.getByRole('button', { name: 'VOLVER A INTENTAR' }).click();
  await confirmSale(page).click();
  await expect(ticket(page)).toContainText('8888-7777');
  await ticket(page).getByRole('button', { name: 'VOLVER A INICIO' }).click();
  await expect(checkout(page)).toHaveCount(0);

  empty(world, 'sales-all', 'sales-all/packages', 'sales-all/recharges');
  await bestPackages(page).getByRole('button', { name: 'Ver todos' }).click();
  await retryUntil(page, catalog(page).locator('.package').first());
  await catalog(page).getByRole('button', { name: 'Volver' }).click();

  empty(world, 'cashin/catalog', 'cashin/payment-methods');
  await page.getByRole('button', { name: 'Comprar saldo' }).first().click();
  await retryUntil(page, page.locator('kv-cash-in').getByText('C$500.00'));
  await sell(page);
});

/** The documents of each step's screen. */
const steps: Record<string, string[]> = {
  activation_portability: ['activations/types-menu'],
  customer_identity: ['activations/customer-validation'],
  activations_customer_data: ['activations/customer-registration-form'],
  activations_customer_contact_info: ['activations/customer-contact-info'],
  module_activations_customer_documents_form: ['activations/customer-documents-form'],
  ocr_document_scan: ['activations/ocr-document-scan'],
  activations_ocr_profile_picture: ['activations/ocr-profile-pic'],
  ocr_device_scan: ['activations/ocr-device-scan'],
  dinamic_signature: ['activations/ocr-customer-signature'],
  resource_eligibility: ['activations/resources-validation', 'activation/resources'],
  confirmation: ['activations/detail'],
};

test('the steps of an activation', async ({ page, world, signIn }) => {
  test.slow();
  const begin = page.getByText('Activar una línea');
  // The stored menu is forgotten because the flow has changed since it was read, and the tab is
  // left and entered again so that the menu is asked for once more.
  const open = async (step: string) => {
    arrangeFlow(world, [step]);
    await forget(page, 'activations/main-menu');
    await tab(page, 'Ventas').click();
    await tab(page, 'Activaciones').click();
    await begin.click();
  };
  const failed = openStep(page).locator('kv-load-failed');
  arrangeFlow(world, Object.keys(steps));
  await signIn();
  empty(world, 'activations/main-menu', 'activations-all', 'sales-activations');
  await tab(page, 'Activaciones').click();
  await retryUntil(page, begin);

  for (const [step, documents] of Object.entries(steps)) {
    await test.step(step, async () => {
      empty(world, ...documents);
      await open(step);
      // One press for each document: resource_eligibility needs two, the other steps one. A screen
      // that asked for fewer would leave this waiting for a button that never comes.
      for (const _ of documents) await failed.getByRole('button').click();
      await expect(failed).toHaveCount(0);
      await page.keyboard.press('Escape');
      // The modal has to be gone before the next round, which clicks on the tabs.
      await expect(page.locator('ion-modal')).toHaveCount(0);
    });
  }

  await sell(page);
});

test('the plans and the results of an activation', async ({ page, world, signIn }) => {
  test.slow();
  const begin = page.getByText('Activar una línea');
  const modals = page.locator('ion-modal');
  arrangeFlow(world, ['activations_postpaid_offer', 'confirmation']);
  empty(world, 'activations/postpaid-offer');
  await signIn();
  await tab(page, 'Activaciones').click();
  await begin.click();
  await retryUntil(page, page.locator('kv-plan-card').first());
  // undefined leaves the status of the order as it is by default, while 'refused' isn't a status
  // but stands for an order that is turned down.
  for (const [status, document] of [
    ['IN_PROGRESS', 'activation/in-process'],
    ['PAYMENT_ADVANCE', 'activations/customer-payment'],
    [undefined, 'activation/confirmation'],
    ['refused', 'activations/error'],
  ] as const) {
    await test.step(document, async () => {
      empty(world, document);
      if (status === 'refused') world.next('POST /activation/order', refuse(409));
      else if (status) ordersOf(world).nextStatus = status;
      // In the first round the activation is still open from above; later rounds find no modal and
      // begin again. count() doesn't wait, so this relies on the round before having ended with
      // none left.
      if (!(await modals.count())) await begin.click();
      await page.locator('kv-plan-card').first().getByText('Elegir plan').click();
      await page.getByRole('checkbox', { name: 'El cliente' }).click();
      await page.getByRole('button', { name: 'CONFIRMAR ACTIVACIÓN' }).click();
      // A heading must appear although the document of the result came back empty; no retry is
      // pressed here.
      await expect(page.locator('kv-result').getByRole('heading').first()).toBeVisible();
      if (status === 'refused') await page.getByRole('button', { name: 'VOLVER A INICIO' }).click();
      else await page.keyboard.press('Escape');
      await expect(modals).toHaveCount(0);
    });
  }
});
