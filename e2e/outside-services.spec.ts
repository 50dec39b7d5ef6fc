import { analyticsEvents, analyticsSettings } from '../backend/outside/analytics';
import { version } from '../tools/packages.mjs';
import { expect, test } from './fixtures';
import { tab } from './pages/tab-bar';

test('product analytics learn who looks at what, but no secret', async ({ page, world, signInByHand }) => {
  world.settings = { mixpanel: analyticsSettings(world) };
  await signInByHand();
  await tab(page, 'Ventas').waitFor();
  // Fetched once and read again at each poll, so this has to be the list that fills up as events
  // arrive.
  const events = analyticsEvents(world);
  const find = (name: string) => events.find(({ event }) => event === name)?.properties;
  await expect
    .poll(() => find('Viewed Ventas'), { timeout: 20_000 })
    .toMatchObject({
      role: 'OWNER',
      pos_msisdn: '50588451207',
      page_name: 'Ventas',
      version,
      connection_type: expect.any(String),
    });
  expect(find('Login Succeeded')).toMatchObject({ journey: 'Login' });

  await page.getByLabel('Número del cliente').fill('88123456');
  await tab(page, 'Reportes').click();
  // Waits for a later event, so the search below covers more than the sign-in.
  await expect.poll(() => find('Main Menu Loaded')).toBeTruthy();
  const text = JSON.stringify(events);
  // Encoded JSON that begins with a brace and a quote starts with these letters, as the parts of a
  // JSON Web Token do.
  expect(text).not.toContain('eyJ');
  // A code in an address may appear only masked: "code=*" passes, "code=ab1" fails.
  expect(text).not.toMatch(/[?&]code=(?!\*)/);
});

test('the app works as ever with every outside service blocked', async ({ page, world, signIn }) => {
  world.settings = {
    mixpanel: { key: 'blocked', server: 'https://analytics.example' },
    medallia: { script: 'https://surveys.example/onsite.js' },
    braze: { apiKeyWeb: '00000000-0000-0000-0000-000000000000', apiEndpointWeb: 'marketing.example' },
    firebase: { apiKey: 'blocked', projectId: 'blocked', appId: '1:1:web:1', measurementId: 'G-1' },
  };
  await signIn();
  await expect(page.getByText('C$4,850.50')).toBeVisible();
  await tab(page, 'Cuenta').click();
  await expect(page).toHaveURL(/\/tabs\/account$/);
});
