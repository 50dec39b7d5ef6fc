// Builds the app for production and holds the first screen to its transfer budget.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, renameSync, rmSync } from 'node:fs';
import { dirname, extname, join, relative } from 'node:path';
import { pathToFileURL } from 'node:url';
import { gzipSync } from 'node:zlib';
import { keepEveryDay } from './offline.mjs';
import { joinScripts } from './join-scripts.mjs';
import { commands, installPackages, root } from './packages.mjs';
import { finishScripts } from './finish-scripts.mjs';

const budget = 260_000;
const licences = '3rdpartylicenses.txt';

/** Every file that the browser fetches before the first screen's own code: index.html and all that it pulls in. */
function firstFiles(dist) {
  const files = new Set([join(dist, 'index.html')]);
  for (const file of files) {
    const text = ['.html', '.js', '.css'].includes(extname(file)) ? readFileSync(file, 'utf8') : '';
    for (const reference of references(extname(file), text)) {
      const found = join(dirname(file), reference);
      if (existsSync(found)) files.add(found);
    }
  }
  return [...files];
}

function references(type, text) {
  if (type === '.html') {
    return [...text.matchAll(/<(?:script|link)\b[^>]*?\b(?:src|href)="([^":]+\.(?:js|css))"/g)].map(
      (match) => match[1],
    );
  }
  if (type === '.js') return [...text.matchAll(/(?:\bfrom|\bimport)\s*"(\.\/[^"]+\.js)"/g)].map((match) => match[1]);
  // The typeface comes after the start.
  return [];
}

/**
 * @param {string} [place] takes the build in place of dist/
 * @returns {Promise<string>} the folder with index.html; ends the process when the build fails
 */
export async function buildApp(place) {
  installPackages();
  const { status } = spawnSync(
    process.execPath,
    [commands.ng, 'build', '--stats-json', ...(place ? [`--output-path=${place}`] : [])],
    { cwd: root, stdio: ['ignore', 'inherit', 'inherit'] },
  );
  if (status !== 0) process.exit(status ?? 1);
  // Given by name, the place holds the pages in a folder of their own.
  const dist = place ? join(place, 'browser') : join(root, 'dist');
  if (place) renameSync(join(place, licences), join(dist, licences));
  const statistics = join(place ?? dist, 'stats.json');
  const { outputs: built } = JSON.parse(readFileSync(statistics, 'utf8'));
  rmSync(statistics);
  const outputs = await joinScripts(dist, built);
  keepEveryDay(dist, outputs);
  finishScripts(dist, outputs);
  return dist;
}

function holdToBudget(dist) {
  const sizes = firstFiles(dist)
    .map((file) => ({ file: relative(dist, file), size: gzipSync(readFileSync(file)).length }))
    .sort((one, other) => other.size - one.size);
  const total = sizes.reduce((sum, { size }) => sum + size, 0);
  console.log(`First screen: ${Math.round(total / 1000)} kB of ${budget / 1000} kB (gzip, ${sizes.length} files)`);
  if (total <= budget) return;
  for (const { file, size } of sizes.slice(0, 12))
    console.error(`  ${(size / 1000).toFixed(1).padStart(6)} kB  ${file}`);
  console.error('The first screen is too heavy: load what it does not show later, through import().');
  process.exit(1);
}

if (import.meta.url === pathToFileURL(process.argv[1]).href) holdToBudget(await buildApp());
