/*
 * Compares the reports page and its transaction lists with the sales the test backend holds in
 * world.state.past. A list is opened from the pending row or through the filter, then searched,
 * scrolled, cancelled from or left. Recorded calls tell whether the app asked the backend again or
 * worked with what it had. Expected counts are taken from the stored sales at the start, and some
 * tests then change those sales while the page is open.
 */
import { isoDay } from '../backend/answers';
import { transactionOf } from '../backend/transactions';
import { expect, test } from './fixtures';
import { tab } from './pages/tab-bar';
import { cards, confirm, filter, list, openFilter, openReports, sellOften } from './pages/transactions';

test('what is pending is counted, listed day by day, searched, and counted anew after a refresh', async ({
  page,
  world,
  signIn,
}) => {
  // filter makes its own array, so pending.length keeps the count from the start even after one of
  // these sales has changed its status.
  const pending = world.state.past.filter(({ status }) => status === 'pending');
  await signIn();
  await openReports(page);
  const row = page.getByRole('button', { name: 'Transacciones pendientes' });
  await expect(row).toContainText(String(pending.length));
  await row.click();
  await expect(list(page).locator('h2').first()).toBeVisible();
  // At most 12 cards are drawn at first: 30 pending sales give 12, 5 give 5.
  await expect(cards(page)).toHaveCount(Math.min(12, pending.length));

  await list(page).getByRole('searchbox').fill(pending[0].id);
  await expect(cards(page)).toHaveCount(1);
  await list(page).getByRole('searchbox').fill('nadie');
  await expect(list(page).locator('kv-empty-state')).toBeVisible();
  // Two searches have been typed by now, and a search that asked the backend would raise this
  // number.
  expect(world.calls('/reports/filtered-transactions')).toHaveLength(2);

  const support = pending.find(({ type }) => type === 'technical-support')!;
  await list(page).getByRole('searchbox').fill(support.id);
  await expect(cards(page)).toHaveCount(1);
  await cards(page).click();
  await list(page).getByRole('button', { name: 'Cancelar orden' }).click();
  // The search still holds the id of the cancelled order, so once that order is no longer pending
  // nothing matches.
  await expect(list(page).locator('kv-empty-state')).toBeVisible();
  await list(page).getByRole('button', { name: 'Volver' }).click();
  await expect(list(page)).toHaveCount(0);
  await expect(row).toContainText(String(pending.length - 1));
});

test('a list that has been left cancels no order, and what it cancelled before counts', async ({
  page,
  world,
  signIn,
}) => {
  const pending = world.state.past.filter(({ status }) => status === 'pending');
  const support = pending.find(({ type }) => type === 'technical-support')!;
  const cancel = list(page).getByRole('button', { name: 'Cancelar orden' });
  await signIn();
  await openReports(page);
  await page.locator('#select-date').getByRole('combobox').click();
  await page.getByRole('option', { name: 'Últimos 7 días' }).click();
  const row = page.getByRole('button', { name: 'Transacciones pendientes' });
  // Searching by id narrows the list to one card, which keeps the cancel locator down to a single
  // button.
  const openOrder = async () => {
    await row.click();
    await list(page).getByRole('searchbox').fill(support.id);
    await expect(cards(page)).toHaveCount(1);
  };
  await openOrder();
  // A tap while the list fades.
  await cancel.evaluate((button: HTMLElement) =>
    document
      .querySelector('#transactions')!
      .addEventListener('ionModalWillDismiss', () => setTimeout(() => button.click())),
  );
  // Escape starts the dismissal, and the listener then clicks from a timer, when the list is
  // already leaving but its button still exists. The DOM click skips Playwright's own checks,
  // which could wait for a button that is going away.
  await page.keyboard.press('Escape');
  await expect(list(page)).toHaveCount(0);
  expect(world.calls('/reports/action')).toEqual([]);

  await openOrder();
  // Queued before the cancel and held, so the list is left while its refresh is still under way.
  // The row has to lose the order all the same.
  const refresh = world.next('/reports/filtered-transactions', { hold: true });
  await cancel.click();
  await refresh.arrived;
  await list(page).getByRole('button', { name: 'Volver' }).click();
  refresh.release();
  await expect(row).toContainText(String(pending.length - 1));

  // What has ended meanwhile no longer counts, neither after the list nor for a retailer who comes back.
  const [one, other] = pending.filter((sale) => sale !== support);
  // The sales in pending are the backend's own objects, so this changes its next answer. The count
  // is then two lower, for the cancelled order and this sale, and three lower once the other has
  // ended as well.
  one.status = 'success';
  await row.click();
  // Waiting for a card makes sure the list has loaded before it is left; otherwise the row would
  // have nothing new to count.
  await expect(cards(page).first()).toBeVisible();
  await list(page).getByRole('button', { name: 'Volver' }).click();
  await expect(row).toContainText(String(pending.length - 2));
  await tab(page, 'Ventas').click();
  other.status = 'success';
  await tab(page, 'Reportes').click();
  await expect(row).toContainText(String(pending.length - 3));
});

test('a filter shows the transactions that match it, and they are searched without asking again', async ({
  page,
  world,
  signIn,
}) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await signIn();
  await openReports(page);
  await openFilter(page);
  // More kinds than a small phone has room for: the rest scrolls, the button stays.
  await filter(page).getByText('Reversadas').scrollIntoViewIfNeeded();
  // A ratio of 1 asks for the whole element. Both have to fit at once, so scrolling to the last
  // kind must not push the button out.
  for (const part of [confirm(page), filter(page).getByText('Reversadas')]) {
    await expect(part).toBeInViewport({ ratio: 1 });
  }
  await filter(page).getByRole('button', { name: 'Cancelar' }).click();
  await expect(filter(page)).toHaveCount(0);
  await expect(list(page)).toHaveCount(0);

  await openFilter(page);
  const end = filter(page).getByRole('button', { name: /^Hasta/ });
  await filter(page)
    .getByRole('button', { name: /^Desde/ })
    .click();
  const calendar = filter(page).locator('ion-datetime');
  await expect(calendar).toBeInViewport();
  await calendar.locator('button.calendar-day-today').click();
  // Choosing a start leaves the end open, although today would do for both, and the filter cannot
  // be confirmed until the end is picked too.
  await expect(end).toHaveText('Fin');
  await expect(confirm(page)).toBeDisabled();
  await end.click();
  await calendar.locator('button.calendar-day-today').click();
  await expect(confirm(page)).toBeEnabled();

  const box = (name: string) => filter(page).getByRole('checkbox', { name });
  await box('Recargas').check();
  await expect(box('Todo tipo')).not.toBeChecked();
  // With the status for everything unchecked and no other chosen, nothing could match, so
  // confirming is blocked until one is checked.
  await box('Todo estado').uncheck();
  await expect(confirm(page)).toBeDisabled();
  await box('Exitosas').check();
  await confirm(page).click();

  await expect(list(page).getByRole('list', { name: 'Filtros' }).getByRole('listitem')).toHaveText([
    'Recargas',
    'Exitosas',
  ]);
  const today = isoDay();
  // toEqual allows nothing beyond the two dates: the chosen type and status are not part of the
  // query, yet the list has to respect them.
  expect(world.calls('/reports/filtered-transactions').at(-1)?.query).toEqual({ start_date: today, end_date: today });
  const wanted = world.state.past.filter(
    ({ type, status, date }) => type === 'recharge' && status === 'success' && isoDay(date) === today,
  );
  await expect(cards(page)).toHaveCount(wanted.length);

  const asked = world.calls('/reports/filtered-transactions').length;
  await list(page).getByRole('searchbox').fill(wanted[0].id);
  await expect(cards(page)).toHaveCount(1);
  await list(page).getByRole('searchbox').fill('');
  await expect(cards(page)).toHaveCount(wanted.length);
  expect(world.calls('/reports/filtered-transactions')).toHaveLength(asked);
});

test('a list that failed can be asked for again, and left', async ({ page, world, signIn }) => {
  await signIn();
  await openReports(page);
  const row = page.getByRole('button', { name: 'Transacciones pendientes' });
  await expect(row).toBeVisible();
  // Queued once the row is visible, so that loading the reports page does not use up a failure
  // meant for the list. Each stands for one answer, and the retry gets the regular ones.
  world.next('/reports/filtered-transactions', { status: 500 });
  world.next('/pending/transactions/configuration', { status: 500 });
  await row.click();
  await list(page).getByText('INTENTA DE NUEVO').click();
  await expect(cards(page).first()).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(list(page)).toHaveCount(0);
});

test('among 1000 transactions the rest follows as the retailer scrolls, and every one is found', async ({
  page,
  world,
  signIn,
}) => {
  sellOften(world, 1000);
  await signIn();
  await openReports(page);
  await openFilter(page);
  await confirm(page).click();
  // Cards come in batches of 12: the first 12, then 24 once the last of them is scrolled into
  // view.
  await expect(cards(page)).toHaveCount(12);
  const newest = await cards(page).first().textContent();
  await cards(page).last().scrollIntoViewIfNeeded();
  await expect(cards(page)).toHaveCount(24);

  // However far that is: what has gone out of sight neither holds up the search nor is lost.
  const content = list(page).locator('ion-content');
  // The differing start values let the loop run at least once. It ends when a scroll adds no
  // height and 50,000 pixels are reached; the second condition keeps a batch that comes late from
  // being taken for the end. A list that stayed shorter would run into the test's timeout.
  let [height, former] = [0, -1];
  while (height !== former || height < 50_000) {
    former = height;
    // The pause gives the next cards time to be drawn before the height is read.
    height = await content.evaluate(
      async (element: HTMLElement & Record<'scrollToBottom' | 'getScrollElement', () => Promise<HTMLElement>>) => {
        await element.scrollToBottom();
        await new Promise((resolve) => setTimeout(resolve, 150));
        return (await element.getScrollElement()).scrollHeight;
      },
    );
  }
  // Of 1000 transactions fewer than 100 cards are in the page, so those scrolled past have been
  // taken out again.
  expect(await cards(page).count()).toBeLessThan(100);
  for (const { id } of world.state.past.slice(0, 3)) {
    await list(page).getByRole('searchbox').fill(id);
    await expect(cards(page)).toHaveCount(1);
  }
  await list(page).getByRole('searchbox').fill('');
  await expect(cards(page).first()).toHaveText(newest!);
});

test('every kind of transaction can be chosen in the filter', ({ world }) => {
  const { transaction_types } = world.document('/report/filters/configuration').dataObjects.frontend;
  const chosen = transaction_types.map(({ value }: { value: string }) => value);
  // Lower case on this side makes the formatted names comparable with the values of the filter.
  const kinds = world.state.past.map((sale) => transactionOf(world.state, sale).subtype.formattedValue.toLowerCase());
  // Guards the next check, which would pass just as well if the stored sales had few kinds or
  // none.
  expect(new Set(kinds).size).toBeGreaterThan(8);
  // The filter may offer more kinds than have been sold, but none that was sold may be missing.
  expect(chosen).toEqual(expect.arrayContaining([...new Set(kinds)]));
});

test('a large screen is filled, and leads to the rest', async ({ page, world, signIn }) => {
  sellOften(world, 100);
  for (const sale of world.state.past) Object.assign(sale, { type: 'recharge', status: 'failed' });
  await page.setViewportSize({ width: 1920, height: 1400 });
  await signIn();
  await openReports(page);
  await openFilter(page);
  await confirm(page).click();
  await expect(cards(page).first()).toBeVisible();
  // How many cards fill the screen depends on its height, so the number is read instead of being
  // fixed.
  const first = await cards(page).count();
  // The wheel acts on what lies under the pointer, which therefore has to be over the list first.
  await cards(page).last().hover();
  await page.mouse.wheel(0, 2000);
  await expect.poll(() => cards(page).count()).toBeGreaterThan(first);
});
