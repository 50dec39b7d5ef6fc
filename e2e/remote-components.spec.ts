/*
 * Opens components that the backend's configuration describes and whose scripts are loaded at run
 * time. The tests change that configuration in place before signing in, then open a row under
 * /kit/components. They follow the component through reopening, session renewal, full screen and
 * failed loading, and check which scripts the page requests at all.
 */
import { version } from '../tools/packages.mjs';
import { expect, test } from './fixtures';

test.use({ production: false });

const configuration = '/components/configuration';
const script = 'GET /components/shop-guide.js';

test('a configured row opens its component, again and again', async ({ page, world, signIn }) => {
  const [{ components }] = world.document(configuration);
  // Adds a button to the component's own actions; tapping it sends the event that renews the
  // session.
  components[0].parameters.data.actions.push({ label: 'Renovar sesión', event: 'wcRefreshToken' });
  await signIn();
  await page.goto('/kit/components');
  const row = page.getByRole('button', { name: 'Guía de activaciones' });
  const guide = page.getByRole('heading', { name: 'Activa una línea en tres pasos' });

  await row.click();
  await expect(guide).toBeVisible();
  await expect(page.getByText(`Kalvora ${version} · web`)).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();
  await expect(guide).toBeHidden();

  await row.click();
  const renewals: string[] = [];
  // Listening starts at the second opening. One tap must then give exactly one line, although the
  // component has been opened twice.
  page.on('console', (message) => message.text().endsWith('wcRefreshToken') && renewals.push(message.text()));
  const token = await page.evaluate(() => localStorage.getItem('AccessToken'));
  await page.getByRole('button', { name: 'Renovar sesión' }).click();
  // The new token is stored some time after the tap, so it is polled for instead of read once.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('AccessToken'))).not.toBe(token);
  expect(renewals).toHaveLength(1);

  await page.getByRole('button', { name: 'Entendido' }).click();
  await expect(guide).toBeHidden();
  await expect(row).toBeVisible();
});

test('a lost session leaves the component too', async ({ page, world, signIn }) => {
  world.document(configuration)[0].components[0].parameters.data.actions = [
    { label: 'Renovar', event: 'wcRefreshToken' },
  ];
  await signIn();
  await page.goto('/kit/components');
  await page.getByRole('button', { name: 'Guía de activaciones' }).click();
  // Cut off only after the sign-in and the opening of the component, so that the renewal is what
  // fails.
  await page.route(/\/(oauth\/token|authorize)/, (route) => route.abort());
  await page.getByRole('button', { name: 'Renovar' }).click();
  await expect(page).not.toHaveURL(/kit/);
  await expect(page.locator('ion-modal')).toHaveCount(0);
});

test('a component takes the whole screen and gives it back', async ({ page, signIn }) => {
  await signIn();
  await page.goto('/kit/components');
  await page.getByRole('button', { name: 'Fila propia' }).click();
  await page.getByRole('button', { name: 'Ver en pantalla completa' }).click();
  await expect(page.getByText('Componentes')).toBeHidden();
  await page.getByRole('button', { name: 'Mostrar el menú' }).click();
  await expect(page.getByText('Componentes')).toBeVisible();
});

test('a script that failed once loads at the next opening', async ({ page, world, signIn }) => {
  // Without preloading, the script is requested when the row is opened, and the 503 set below
  // meets that very request.
  world.document(configuration)[0].components[0].preload = false;
  await signIn();
  await page.goto('/kit/components');
  world.next(script, { status: 503 });
  await page.getByRole('button', { name: 'Guía de activaciones' }).click();
  await expect.poll(() => world.calls(script).length).toBe(1);
  // A failed script leaves the loading sign, and the way back must still work from there.
  await expect(page.getByLabel('Cargando')).toBeVisible();
  await page.getByRole('button', { name: 'Volver' }).click();

  await page.getByRole('button', { name: 'Guía de activaciones' }).click();
  await expect(page.getByRole('heading', { name: 'Activa una línea en tres pasos' })).toBeVisible();
});

for (const [what, change] of [
  ['a script of another origin', { script_url: 'http://localhost:9/ajeno.js' }],
  ['a tag that is no custom element', { tag_html: 'img' }],
] as const) {
  test(`${what} never runs`, async ({ page, world, signIn }) => {
    const [component] = world.document(configuration)[0].components;
    // Each case spoils one property and leaves the other as configured. A custom element's name
    // needs a hyphen, which img lacks.
    Object.assign(component, change, { preload: false });
    const asked: string[] = [];
    // Registered before the sign-in, so a script requested at any point of the test is noticed.
    page.on('request', (request) => request.resourceType() === 'script' && asked.push(request.url()));
    await signIn();
    await page.goto('/kit/components');
    await page.getByRole('button', { name: 'Guía de activaciones' }).click();
    // The zero counts below would also hold on a page where nothing has opened yet, so the loading
    // sign is awaited first.
    await expect(page.getByLabel('Cargando')).toBeVisible();
    await expect(page.locator('.wc-wrapper')).toHaveCount(0);
    await expect(page.locator('[id^=wc-script]')).toHaveCount(0);
    expect(asked.filter((address) => address.endsWith('ajeno.js') || address.includes('shop-guide'))).toEqual([]);
  });
}
