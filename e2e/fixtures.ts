import { rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { expect, test as base, type Page } from '@playwright/test';
import { startWorld, type World } from '../backend/world';

export { expect };

export type Account = 'Propietario' | 'Asistente' | 'Sin tienda';

interface Fixtures {
  /** False opens the pages that only development builds have, such as "/kit". */
  production: boolean;
  /** True takes the sample shop exactly as a retailer finds it: a test of a whole journey. */
  untouched: boolean;
  /** This test's own backend; addresses such as "/" lead to the app that it serves. */
  world: World;
  /**
   * Opens the app with the account signed in. The first time in a test it takes up a stored session, as on a phone
   * that is opened again; whoever signs in after that does so by hand.
   */
  signIn: (account?: Account) => Promise<void>;
  /** Signs in through the landing and waits until the app has let the account in: for tests of the sign-in. */
  signInByHand: (account?: Account) => Promise<void>;
  /** Fails a test in which an error was left uncaught or a call found nothing to answer it. */
  nothingUnnoticed: void;
}

interface WorkerFixtures {
  /** What a browser has stored of an account's session, for the world given. */
  storedSession: (account: Account, world: World) => Promise<Record<string, string>>;
}

const sessionMinutes = 30;
/** All worlds of a process sign with one key: a session of one is good in every other. */
const keyFile = join(tmpdir(), `kalvora-tests-${process.pid}`, 'key.pem');

async function signInThroughLanding(page: Page, account: Account): Promise<void> {
  await page.goto('/');
  await page.getByText('INICIAR SESIÓN').click();
  await page.getByRole('button', { name: account }).click();
  await page.waitForURL(/\/(tabs\/|landing-associations)/);
}

export const test = base.extend<Fixtures, WorkerFixtures>({
  storedSession: [
    async ({ browser }, use) => {
      const kept = new Map<Account, { from: number; world: World; entries: Record<string, string> }>();
      const record = async (account: Account) => {
        const world = await startWorld({ keyFile });
        const page = await browser.newPage({ baseURL: world.app, serviceWorkers: 'block' });
        await signInThroughLanding(page, account);
        const entries = await page.evaluate(() =>
          Object.fromEntries(Object.entries(localStorage).filter(([key]) => key.startsWith('@@auth0spajs@@'))),
        );
        await page.close();
        await world.close();
        return { from: Date.now(), world, entries };
      };
      await use(async (account, world) => {
        let session = kept.get(account);
        if (!session || session.from < Date.now() - sessionMinutes * 60_000) {
          session = await record(account);
          kept.set(account, session);
        }
        const moved = JSON.stringify(session.entries).replaceAll(session.world.outside, world.outside);
        return JSON.parse(moved) as Record<string, string>;
      });
      rmSync(dirname(keyFile), { recursive: true, force: true });
    },
    { scope: 'worker' },
  ],

  production: [true, { option: true }],

  untouched: [false, { option: true }],

  world: async ({ production, untouched }, use) => {
    const world = await startWorld({ production, keyFile });
    // The one-time suggestion to link another account would cover the first screen.
    if (!untouched) world.document('/account/associated-suggest/configuration').dataObjects = [];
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

  signInByHand: ({ page }, use) => use((account = 'Propietario') => signInThroughLanding(page, account)),

  signIn: async ({ page, world, storedSession, signInByHand }, use) => {
    let isFirst = true;
    await use(async (account = 'Propietario') => {
      if (!isFirst) return signInByHand(account);
      isFirst = false;
      const session = await storedSession(account, world);
      // A file of the app's origin that starts nothing.
      await page.goto('/settings.js');
      await page.evaluate((entries) => {
        Object.assign(localStorage, entries);
        location.replace('/');
      }, session);
      await page.waitForURL(/\/(tabs\/|landing-associations)/);
    });
  },
});
