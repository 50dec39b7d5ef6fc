import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** What a retailer needs every day, also on a day without a connection. */
const everyDay =
  /^src\/app\/(shell|session|sales)\/|^node_modules\/(@auth0\/|@ionic\/core\/components\/ion-(modal|toast|loading)\.js)/;

/** Whether a script contains sources of these places. */
export const contains = ({ inputs }, places) => Object.keys(inputs).some((source) => places.test(source));

/** These scripts, and all that they need at once. */
export function withNeeded(outputs, files) {
  const scripts = new Set(files);
  for (const file of scripts) {
    for (const { path, kind } of outputs[file].imports)
      if (kind === 'import-statement' && outputs[path]) scripts.add(path);
  }
  return scripts;
}

/**
 * The service worker fetches ahead only the scripts of the start and of the sale. It keeps the others from their first
 * use on: most phones never need most of them, and each release renames nearly all.
 */
export function keepEveryDay(dist, outputs) {
  const scripts = Object.keys(outputs).filter((file) => file.endsWith('.js'));
  const ahead = withNeeded(
    outputs,
    scripts.filter((file) => contains(outputs[file], everyDay)),
  );

  const list = join(dist, 'ngsw.json');
  const worker = JSON.parse(readFileSync(list, 'utf8'));
  const app = worker.assetGroups.find(({ name }) => name === 'app');
  const later = new Set(scripts.filter((file) => !ahead.has(file)).map((file) => `/${file}`));
  worker.assetGroups.push({
    ...app,
    name: 'later',
    installMode: 'lazy',
    updateMode: 'lazy',
    urls: app.urls.filter((url) => later.has(url)),
  });
  app.urls = app.urls.filter((url) => !later.has(url));
  writeFileSync(list, JSON.stringify(worker));
}
