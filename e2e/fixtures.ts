import { expect, test as base } from '@playwright/test';
import { startWorld, type World } from '../backend/world';

export { expect };

export type Account = 'Propietario' | 'Asistente' | 'Sin tienda';

interface Fixtures {
  /** False opens the pages that only development builds have, such as "/kit". */
  production: boolean;
  /** This test's own backend; addresses such as "/" lead to the app that it serves. */
  world: World;
  /** Signs in through the landing and waits until the app has let the account in. */
  signIn: (account?: Account) => Promise<void>;
  /** Fails a test in which an error was left uncaught or a call found nothing to answer it. */
  nothingUnnoticed: void;
}

export const test = base.extend<Fixtures>({
  production: [true, { option: true }],

  world: async ({ production }, use) => {
    const world = await startWorld({ production });
    // The one-time suggestion to link another account would cover the first screen of every test.
    world.document('/account/associated-suggest/configuration').dataObjects = [];
    await use(world);
    await world.close();
  },

  baseURL: ({ world }, use) => use(world.app),

  nothingUnnoticed: [
    async ({ context, world }, use) => {
      const errors: string[] = [];
      context.on('weberror', (error) => errors.push(String(error.error().stack ?? error.error())));
      // The framework catches what the app left uncaught and writes it to the console under this word.
      context.on('console', (message) => {
        if (message.type() === 'error' && message.text().startsWith('ERROR')) errors.push(message.text());
      });
      await use();
      expect(errors, 'errors that nobody caught').toEqual([]);
      expect(world.unknown, 'calls that the local backend does not know').toEqual([]);
    },
    { auto: true },
  ],

  signIn: ({ page }, use) =>
    use(async (account = 'Propietario') => {
      await page.goto('/');
      await page.getByText('INICIAR SESIÓN').click();
      await page.getByRole('button', { name: account }).click();
      await page.waitForURL(/\/(tabs\/|landing-associations)/);
    }),
});
