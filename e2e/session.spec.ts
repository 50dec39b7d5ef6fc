/*
 * Drives the app in a browser against the scripted backend `world` to check how a session begins,
 * ends and guards navigation. A test bends the backend first, through `world.next` for coming
 * answers or `world.document` for the configuration it serves, then acts on the page and reads
 * address, screen or recorded calls. Arrangements come before the step that triggers the request,
 * as a later one would miss it. Checks that something is absent follow a visible sign that the app
 * has got that far.
 */
import { expect, test } from './fixtures';
import { bestTopUp, checkout, confirmSale, customerNumber, ticket } from './pages/sale';
import { tab } from './pages/tab-bar';

for (const { who, arrange } of [
  {
    who: 'whose profile is refused',
    // `void` drops what `next` returns, so that `arrange` yields nothing. With 99 refusals a
    // repeated request for the profile cannot slip through to a good answer.
    arrange: (world: import('../backend/world').World) => void world.next('/user-profile', { status: 403, times: 99 }),
  },
  {
    who: 'who may see no tab',
    arrange: (world: import('../backend/world').World) => {
      // A role that the signed-in user lacks is demanded for each tab, which leaves the app no tab
      // to open.
      for (const entry of world.document('/tabs/configuration')) entry.roles = [{ id: 'nobody', permissions: [] }];
    },
  },
]) {
  test(`a user ${who} can leave the error page by signing out`, async ({ page, world }) => {
    arrange(world);
    await page.goto('/');
    await page.getByText('INICIAR SESIÓN').click();
    await page.getByRole('button', { name: 'Asistente' }).click();
    await expect(page).toHaveURL('/global-error');
    await page.getByRole('button', { name: 'Cerrar sesión' }).click();
    // Page and dialog both have a button of this name, so the search is limited to the dialog.
    await page.locator('kv-confirmation-modal').getByRole('button', { name: 'Cerrar sesión' }).click();
    await expect(page.getByText('¡Bienvenido!')).toBeVisible();
    expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain('refresh_token');
  });
}

test('a sign-out waits for nothing that the backend owes', async ({ page, world, signIn }) => {
  await signIn();
  await tab(page, 'Cuenta').click();
  // Set only after the sign-in, which needs the profile itself. The held answers are not released,
  // so the sign-out has to finish without them.
  world.next('/user-profile', { hold: true, times: 99 });
  await page.getByRole('button', { name: 'Cerrar sesión' }).click();
  await page.locator('kv-confirmation-modal').getByRole('button', { name: 'Cerrar sesión' }).click();
  await expect(page.getByText('¡Bienvenido!')).toBeVisible();
});

test('no button and no address leads to a tab that the user may not see', async ({ page, world, signIn }) => {
  const reports = world.document('/tabs/configuration').find(({ route }: { route: string }) => route === 'reports');
  reports.roles = [{ id: 'nobody', permissions: [] }];
  await signIn();
  await customerNumber(page).fill('88776655');
  await bestTopUp(page, '50').click();
  await confirmSale(page).click();
  const home = ticket(page).getByRole('button', { name: 'VOLVER A INICIO' });
  await expect(home).toBeVisible();
  // A count of zero also holds for a ticket that is not drawn yet; the wait for the other button
  // rules that out.
  await expect(ticket(page).getByRole('button', { name: 'transacciones' })).toHaveCount(0);
  await home.click();
  await expect(ticket(page)).toBeHidden();
  await page.evaluate(() => {
    // `pushState` changes the address without loading the page and fires no event, so `popstate`
    // is sent by hand to make the router look.
    history.pushState({}, '', '/tabs/reports');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await expect(page).toHaveURL('/tabs/sales');
  await expect(tab(page, 'Ventas')).toBeVisible();
});

test('a wallet login that nobody began here is not completed', async ({ page, world, signIn }) => {
  await signIn();
  await page.goto('/auth/callback-mfs?code=of-somebody-else');
  await expect(page).toHaveURL('/tabs/sales');
  await expect(tab(page, 'Ventas')).toBeVisible();
  expect(world.calls('GET /mfs/process-login')).toEqual([]);
});

test('the code of a sign-in is out of the address before it is used', async ({ page, world }) => {
  await page.goto('/');
  await page.getByText('INICIAR SESIÓN').click();
  const exchange = world.next('POST /oauth/token', { hold: true });
  await page.getByRole('button', { name: 'Propietario' }).click();
  // While the exchange is held, the address can be read at the very moment the code is in use;
  // after the release it would be too late.
  await exchange.arrived;
  expect(page.url()).not.toContain('code');
  exchange.release();
  await expect(tab(page, 'Ventas')).toBeVisible();
});

test('a step back after the sign-in leaves neither the app nor a sale', async ({ page, signInByHand }) => {
  await signInByHand();
  await expect(tab(page, 'Ventas')).toBeVisible();
  await page.goBack();
  await customerNumber(page).fill('88776655');
  await bestTopUp(page, '50').click();
  await expect(confirmSale(page)).toBeVisible();
  // Two rounds, because an app that withstands one step back might still give way at the second.
  for (let steps = 0; steps < 2; steps++) {
    await page.goBack();
    await expect(checkout(page)).toContainText('50');
    await expect(page).toHaveURL('/tabs/sales');
  }
  await confirmSale(page).click();
  await expect(ticket(page)).toBeVisible();
});
