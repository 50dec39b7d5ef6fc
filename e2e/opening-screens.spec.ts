/*
 * Opens modal screens at awkward moments: while their script is blocked or held back, while their
 * data is still on the way, or just as a delayed message falls due. Each test arranges the flow or
 * the answers in the shared world and then signs in, so the app meets the prepared state from its
 * start. Held routes, held answers and a wrapped timer replace chance with a fixed order of
 * events.
 */
import type { Page } from '@playwright/test';
import { data } from '../backend/answers';
import { expect, test } from './fixtures';
import { arrangeFlow, openStep, startActivation } from './pages/journey';
import { tab } from './pages/tab-bar';

const begin = (page: Page) => page.getByText('Activar una línea');
const cover = (page: Page) => page.locator('ion-loading');
const anyModal = (page: Page) => page.locator('ion-modal');

test('a screen whose code is slow is waited for beneath the cover, and one that cannot be had says so', async ({
  page,
  world,
  signIn,
}) => {
  arrangeFlow(world, ['customer_identity']);
  await signIn();
  // The modal element must be defined before chunks are aborted below, so that only the screen's
  // own code can be missing.
  await expect.poll(() => page.evaluate(() => !!customElements.get('ion-modal'))).toBe(true);
  // On a phone that always has something to do, nothing more is fetched ahead.
  await page.evaluate(() => (window.requestIdleCallback = () => 0));
  await tab(page, 'Activaciones').click();
  await expect(begin(page)).toBeVisible();
  const scripts = /\/chunk-[^/]+\.js$/;
  await page.route(scripts, (route) => route.abort());
  await begin(page).click();
  await expect(page.getByText('Ocurrió un error inesperado')).toBeVisible();
  await expect(anyModal(page)).toHaveCount(0);
  await page.unroute(scripts);

  // The promise runs its callback at once, so this is set before anything calls it; the compiler
  // can't see that, hence the mark.
  let arrive!: () => void;
  const arrived = new Promise<void>((resolve) => (arrive = resolve));
  // Requests hang here until arrive() is called, which leaves time to see the cover.
  await page.route(scripts, async (route) => {
    await arrived;
    await route.continue();
  });
  await begin(page).click();
  await expect(cover(page)).toBeVisible();
  arrive();
  await expect(openStep(page).getByRole('textbox', { name: 'Nombres' })).toBeVisible();
  await expect(cover(page)).toHaveCount(0);
  // Exactly one modal: the failed attempt before must not have left one behind.
  await expect(anyModal(page)).toHaveCount(1);
});

test.describe('the choice of a plan, left early,', () => {
  test.beforeEach(({ world }) => arrangeFlow(world, ['activations_postpaid_offer']));

  test('asks for no plans any more', async ({ page, world, signIn }) => {
    const document = world.next('/activations/postpaid-offer/configuration', { hold: true });
    await signIn();
    await startActivation(page);
    await document.arrived;
    await expect(openStep(page)).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(anyModal(page)).toHaveCount(0);
    // Listening starts before the release, or the answer could pass unnoticed.
    const answered = page.waitForResponse(/postpaid-offer.configuration/);
    document.release();
    await (await answered).finished();
    await begin(page).click();
    await expect(page.locator('kv-plan-card').first()).toBeVisible();
    // The one call belongs to the second opening. Had the abandoned screen gone on after its
    // configuration came, there would be two.
    expect(world.calls('GET /offer')).toHaveLength(1);
  });

  test('lays no message over the next screen', async ({ page, world, signIn }) => {
    world.next('GET /offer', data([]));
    await signIn();
    // The retailer goes just before the message is due.
    await page.evaluate(() => {
      const { setTimeout } = window;
      const leaveFirst = (due: () => void) => () => {
        document.querySelector<HTMLElement & { dismiss(): void }>('ion-modal')?.dismiss();
        setTimeout(due, 50);
      };
      // Just a delay of exactly 500 is wrapped: the modal is dismissed at 500 ms and the message's
      // callback runs at about 550. The inner call uses the saved timer, so it isn't wrapped
      // again.
      window.setTimeout = ((due: () => void, delay?: number, ...rest: unknown[]) =>
        setTimeout(delay === 500 ? leaveFirst(due) : due, delay, ...rest)) as typeof window.setTimeout;
    });
    await startActivation(page);
    await expect(page.locator('kv-postpaid-offer .empty')).toBeVisible();
    await expect(anyModal(page)).toHaveCount(0);
    await expect(begin(page)).toBeVisible();
  });
});
