// Measures how soon the app can be used on a slow phone: `node tools/measure.mjs [BUILD…]`, dist/ without any.
// Several builds take turns, so that what else the machine does falls on all of them. Ratios count, not milliseconds.
import { chromium } from '@playwright/test';
import { register } from 'tsx/esm/api';
import { findChromium } from './chromium.mjs';

register();
const { startWorld } = await import('../backend/world.ts');

const rounds = Number(process.env.ROUNDS ?? 7);
const builds = process.argv.length > 2 ? process.argv.slice(2) : ['dist'];
const starts = {
  cold: 'kv-landing ion-button',
  daily: 'kv-sales kv-phone-number input',
};

/** Tells when the given element can first be seen. Nothing is asked of the page until then. */
function watch(selector) {
  const look = () => {
    const found = document.querySelector(selector);
    if (found?.checkVisibility({ visibilityProperty: true, opacityProperty: true }))
      globalThis.usable(performance.now());
    else requestAnimationFrame(look);
  };
  look();
}

async function start(context, address, selector) {
  const page = await context.newPage();
  const phone = await context.newCDPSession(page);
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await phone.send('Network.enable');
  await phone.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: 200_000,
    uploadThroughput: 100_000,
  });
  let tell;
  const usable = new Promise((resolve) => (tell = resolve));
  await page.exposeFunction('usable', tell);
  await page.addInitScript(watch, selector);
  await page.goto(address, { waitUntil: 'commit' });
  const times = { usable: await usable };
  times.picture = await page.evaluate(() => performance.getEntriesByName('first-contentful-paint')[0]?.startTime);
  await page.close();
  return times;
}

async function signIn(context, address) {
  const page = await context.newPage();
  await page.goto(address);
  await page.getByText('INICIAR SESIÓN').click();
  await page.getByRole('button', { name: 'Propietario' }).click();
  await page.locator(starts.daily).waitFor({ timeout: 120_000 });
  // What is fetched after the start is there the next day.
  await page.waitForTimeout(10_000);
  await page.close();
}

const median = (values) => values.sort((one, other) => one - other)[Math.floor(values.length / 2)];

const browser = await chromium.launch({ executablePath: findChromium() });
const device = { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true, serviceWorkers: 'block' };
const runs = [];
for (const appDir of builds) {
  const world = await startWorld({ appDir });
  world.document('/account/associated-suggest/configuration').dataObjects = [];
  const known = await browser.newContext(device);
  await signIn(known, world.app);
  runs.push({ appDir, world, known, cold: [], daily: [] });
}
for (let round = 0; round < rounds; round++) {
  for (const { world, known, cold, daily } of runs) {
    const fresh = await browser.newContext(device);
    cold.push(await start(fresh, world.app, starts.cold));
    await fresh.close();
    daily.push(await start(known, world.app, starts.daily));
  }
}
for (const { appDir, world, ...times } of runs) {
  console.log(appDir);
  for (const name of Object.keys(starts)) {
    const [picture, usable] = ['picture', 'usable'].map((what) =>
      Math.round(median(times[name].map((one) => one[what]))),
    );
    console.log(`  ${name.padEnd(5)}  first picture ${picture} ms, usable after ${usable} ms`);
  }
  await world.close();
}
await browser.close();
