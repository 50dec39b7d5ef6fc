// Measures how soon the app can be used on a slow phone, and how soon it answers taps and typing:
// `node tools/measure.mjs [BUILD…]`, dist/ without any.
// Several builds take turns, so that what else the machine does falls on all of them. Ratios count, not milliseconds.
import { chromium } from '@playwright/test';
import { register } from 'tsx/esm/api';
import { findChromium } from './chromium.mjs';

register();
const { startWorld } = await import('../backend/world.ts');
const { createCatalog, manyPackages } = await import('../backend/areas/products.ts');
const { bestPackages, bestTopUp, catalog, checkout, confirmSale, customerNumber, openScreens, ticket } =
  await import('../e2e/pages/sale.ts');
const { openStep } = await import('../e2e/pages/journey.ts');
const { tab } = await import('../e2e/pages/tab-bar.ts');
const { cards, confirm, list, openFilter, openReports, sellOften } = await import('../e2e/pages/transactions.ts');

const rounds = Number(process.env.ROUNDS ?? 7);
const builds = process.argv.length > 2 ? process.argv.slice(2) : ['dist'];
/** How many times slower than this machine the phone is. */
const slowness = 4;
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
  await phone.send('Emulation.setCPUThrottlingRate', { rate: slowness });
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

/** How many milliseconds the page works from a finger's touch to the next picture: the processor's time, no waiting. */
function workToPicture(events) {
  const dispatched = (type) => events.find(({ name, args }) => name === 'EventDispatch' && args.data?.type === type);
  const touch = dispatched('pointerdown');
  const click = dispatched('click');
  const onPage = events.filter(({ pid, tid }) => pid === touch.pid && tid === touch.tid);
  const pictures = onPage.filter(({ name, ts }) => name === 'Layerize' && ts > click.ts + click.dur);
  const picture = Math.min(...pictures.map(({ ts }) => ts));
  return onPage
    .filter(({ name, ts, dur = 0 }) => name.endsWith('RunTask') && ts + dur > touch.ts && ts < picture)
    .reduce((sum, { tdur }) => sum + tdur / 1000, 0);
}

/** Every tap of a sale and into an activation. */
async function tapThrough(page, note) {
  const tap = async (name, target) => {
    await target.scrollIntoViewIfNeeded();
    // Like a retailer, who looks before the next tap.
    await page.waitForTimeout(500);
    const { x, y, width, height } = await target.boundingBox();
    await browser.startTracing(page, { categories: ['devtools.timeline', 'toplevel'] });
    await page.touchscreen.tap(x + width / 2, y + height / 2);
    await page.waitForTimeout(500);
    const { traceEvents } = JSON.parse(String(await browser.stopTracing()));
    note(name, workToPicture(traceEvents));
  };
  const closed = () => openScreens(page).first().waitFor({ state: 'detached' });

  await customerNumber(page).fill('88887777');
  await tap('best seller', bestTopUp(page, 'C$50.00'));
  await tap('confirm', confirmSale(page));
  await tap('home', ticket(page).getByText('VOLVER A INICIO'));
  await closed();
  await tap('catalogue', bestPackages(page).getByRole('button', { name: 'Ver todos' }));
  await tap('category', catalog(page).getByRole('button', { name: 'Redes sociales', expanded: false }));
  await tap('package', catalog(page).locator('.package').first());
  await checkout(page).getByRole('button', { name: 'Volver' }).click();
  await catalog(page).getByRole('button', { name: 'Volver' }).click();
  await closed();
  await tap('activations', tab(page, 'Activaciones'));
  await tap('first step', page.getByText('Activar una línea'));
  await openStep(page).waitFor();
}

/** A letter in the search among many transactions, with the list that follows it. */
async function search(page, note) {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  const worked = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return 1000 * metrics.find(({ name }) => name === 'TaskDuration').value;
  };
  await openReports(page);
  await openFilter(page);
  await confirm(page).click();
  await cards(page).first().waitFor();
  await list(page).getByRole('searchbox').click();
  await page.waitForTimeout(1000);
  for (const letter of '56789') {
    const before = await worked();
    await page.keyboard.press(letter);
    await page.waitForTimeout(200);
    note('letter', (await worked()) - before);
  }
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
  runs.push({ appDir, world, known, cold: [], daily: [], answers: {} });
}
for (let round = 0; round < rounds; round++) {
  for (const { world, known, cold, daily } of runs) {
    const fresh = await browser.newContext(device);
    cold.push(await start(fresh, world.app, starts.cold));
    await fresh.close();
    daily.push(await start(known, world.app, starts.daily));
  }
}
// A shop with much to sell and much sold. It signs in anew, as the app keeps its catalogue.
for (const run of runs) {
  run.world.keep(createCatalog).packages = manyPackages(300);
  run.world.state.balance = 1_000_000;
  sellOften(run.world, 1000);
  run.busy = await browser.newContext(device);
  await signIn(run.busy, run.world.app);
}
for (let round = 0; round < rounds; round++) {
  for (const { world, busy, answers } of runs) {
    const note = (name, work) => (answers[name] ??= []).push(slowness * work);
    for (const use of [tapThrough, search]) {
      const page = await busy.newPage();
      await page.goto(world.app);
      await page.locator(starts.daily).waitFor();
      await use(page, note);
      await page.close();
    }
  }
}
for (const { appDir, world, answers, ...times } of runs) {
  console.log(appDir);
  for (const name of Object.keys(starts)) {
    const [picture, usable] = ['picture', 'usable'].map((what) =>
      Math.round(median(times[name].map((one) => one[what]))),
    );
    console.log(`  ${name.padEnd(5)}  first picture ${picture} ms, usable after ${usable} ms`);
  }
  for (const [name, work] of Object.entries(answers)) {
    console.log(`  ${name.padEnd(11)}  ${String(Math.round(median(work))).padStart(4)} ms of work`);
  }
  await world.close();
}
await browser.close();
