/*
 * Opens the commission programme and checks its sections against arranged answers: the month, the
 * ranking, the payments with their phases, and the history. The sections load independently, so a
 * test can let one fail or stay empty and still expect the others to be drawn. Answers are queued
 * before `openProgramme`, since opening the page sends the requests. A queued failure is used up
 * by one request, which is why a click on the retry then finds the usual data.
 */
import type { Page } from '@playwright/test';
import { refuse, wrapped } from '../backend/answers';
import { expect, test } from './fixtures';

/** As from a link: whoever types the address into a fresh app starts on the first tab. */
async function openProgramme(page: Page): Promise<void> {
  // `pushState` changes the address without firing an event. The `popstate` sent after it is what
  // lets the router notice the change, while the app stays loaded and signed in.
  await page.evaluate(() => {
    history.pushState({}, '', '/tabs/reports/commissions');
    dispatchEvent(new PopStateEvent('popstate'));
  });
}

const section = (page: Page, name: string) => page.locator(`kv-commissions ${name}`);

test('the commission programme tells what the store has earned, when it is paid and how it stands', async ({
  page,
  world,
  signIn,
}) => {
  await signIn();
  const sellers = Array.from({ length: 8 }, (_, place) => ({
    name: wrapped(`Tienda ${place + 1}`),
    order: wrapped(place + 1),
    highlight: wrapped(place === 1),
  }));
  world.next('/activation/rqv/month-status', {
    body: {
      response: {
        data: { month: wrapped('marzo'), position: wrapped(4), sales: wrapped(12), amount: wrapped(1250, '1,250.00') },
      },
    },
  });
  world.next('/activation/rqv/top-sellers', {
    body: { response: { data: { top_sellers: { attributes: sellers } } } },
  });
  world.next('/activation/rqv/historical-commissions', { status: 500 });
  world.next('/activation/commissions', { status: 500 });
  world.next('/commissions/transparency/configuration', { status: 500 });
  await openProgramme(page);

  const month = section(page, 'kv-commissions-month');
  await expect(month).toContainText('Ganado en marzo');
  await expect(month).toContainText('C$1,250.00');
  await expect(month).toContainText('Lugar 4 con 12 ventas');
  // Eight sellers were answered, but the list has six rows.
  await expect(section(page, 'kv-commissions-top li')).toHaveCount(6);
  const phases = section(page, 'kv-commissions-transparency');
  // One section that failed leaves the others alone, and can be asked for again.
  await section(page, 'main > kv-load-failed').getByText('INTENTA DE NUEVO').click();
  // The payments and the configuration of their phases were both refused, and one click on the
  // retry has to be enough for both.
  await expect(phases.locator('h3')).toHaveText(['Comisión confirmada', 'Comisión en revisión']);
  await expect(phases.first()).toHaveClass(/success/);

  const history = section(page, 'kv-historical-month-commissions');
  await history.getByText('INTENTA DE NUEVO').click();
  const months = history.getByRole('group').getByRole('button');
  await expect(months).toHaveCount(6);
  // Kept from before the range is shortened. Of six months the three newest must remain, so the
  // last button has the same label afterwards and the oldest ones drop out.
  const latest = await months.last().getAttribute('aria-label');
  await history.getByRole('combobox').click();
  await page.getByRole('option', { name: '3 meses' }).click();
  await expect(months).toHaveCount(3);
  await expect(months.last()).toHaveAttribute('aria-label', latest!);
  await history.getByText('Ver los montos').click();
  await expect(history.locator('dd')).toHaveCount(3);
  await months.first().click();
  // The label begins with five characters that the tooltip does not have, hence the cut before
  // comparing.
  await expect(history.locator('.tooltip')).toHaveText((await months.first().getAttribute('aria-label'))!.slice(5));

  await section(page, 'ion-toolbar').getByRole('button', { name: 'Volver' }).click();
  await expect(page).toHaveURL(/\/tabs\/reports$/);
});

test('the day leads to the programme, and back closes it', async ({ page, signIn }) => {
  await signIn();
  await page.locator('ion-tab-bar').getByText('Reportes').click();
  await page.getByRole('button', { name: 'Ver mis comisiones' }).click();
  // Drawn although the screen had no width when it began.
  await expect(section(page, 'svg .marker')).toHaveCount(6);
  await section(page, 'ion-toolbar').getByRole('button', { name: 'Volver' }).click();
  await expect(page.locator('kv-commissions')).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Ver mis comisiones' })).toBeVisible();
});

test('the programme shows the sections of its menu, without sellers no ranking, and survives a failure', async ({
  page,
  world,
  signIn,
}) => {
  const menu = world.document('/commissions/configuration');
  // Leaves a single section switched on. The change is made in the document itself, so the retry
  // reads it after the first request has been refused.
  for (const entry of menu) entry.enabled = entry.menuName === 'commissions_top_rqv';
  world.next('/commissions/configuration', refuse(500));
  world.next('/activation/rqv/top-sellers', { body: { response: { data: { top_sellers: { attributes: [] } } } } });
  await signIn();
  await openProgramme(page);
  await section(page, 'kv-load-failed').getByText('INTENTA DE NUEVO').click();
  await expect(section(page, 'ion-title')).toHaveText('Mis comisiones');
  await expect(section(page, 'main > *')).toHaveCount(0);
  // The page is empty in either case, so the requests make the difference: the ranking was asked
  // for and had no sellers, while the section that is switched off did not ask for its data at
  // all.
  expect(world.calls('/activation/rqv/top-sellers')).toHaveLength(1);
  expect(world.calls('/activation/commissions')).toHaveLength(0);
});

test('a store that is new in the programme reads where its months and payments will stand', async ({
  page,
  world,
  signIn,
}) => {
  // The answer has an amount but no month, position or sales. The amount must still show as
  // C$0.00, and the line with the position must be left out instead of showing gaps.
  world.next('/activation/rqv/month-status', { body: { response: { data: { amount: wrapped(0, '0.00') } } } });
  world.next('/activation/rqv/historical-commissions', {
    body: { response: { data: { historical_graph: { attributes: [] } } } },
  });
  world.next('/activation/commissions', { body: { response: { data: [] } } });
  await signIn();
  await openProgramme(page);
  await expect(section(page, 'kv-commissions-month')).toContainText('C$0.00');
  await expect(section(page, 'kv-commissions-month .position')).toHaveCount(0);
  await expect(section(page, 'kv-historical-month-commissions')).toContainText('Aquí verás lo que ganes cada mes');
  await expect(page.getByText('Todavía no tienes pagos por recibir')).toBeVisible();
});
