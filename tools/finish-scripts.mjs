import { createHash } from 'node:crypto';
import { readFileSync, readdirSync, renameSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { contains } from './offline.mjs';

/** The app's own screens, and the identity provider's client. The other services' clients may wait. */
const ours = /^(node_modules\/@auth0|src\/app)\//;

/** How the scripts name a piece that many of them need: with its hash in them, each release would rename nearly all. */
const nameOf = (piece) => `kalvora/${piece}`;
/** The browser then compiles all of the script at once, beside the page's work, instead of each function when it runs. */
const COMPILE_WHOLE = '//# allFunctionsCalledOnLoad\n';

const hashOf = (text, algorithm = 'sha256') => createHash(algorithm).update(text).digest('hex');
const reference = /(["'`])\.\/([\w-]+\.js)\1/g;

/** All that a script leads to, itself included. */
function reachable(start, references) {
  const found = new Set([start]);
  for (const file of found) references.get(file).forEach((next) => found.add(next));
  return found;
}

/**
 * After the build: names each script by what it and those that it leads to contain, so that an update fetches only
 * what has changed, and has the browser prepare those of the start sooner.
 */
export function finishScripts(dist, outputs) {
  const files = readdirSync(dist).filter((file) => /^(main|chunk)-[\w-]+\.js$/.test(file));
  const pieces = files.filter((file) => outputs[file].piece);
  const texts = new Map(
    files.map((file) => {
      const text = pieces.reduce(
        (text, piece) => text.replaceAll(`./${piece}`, nameOf(outputs[piece].piece)),
        readFileSync(join(dist, file), 'utf8'),
      );
      return [file, contains(outputs[file], ours) ? COMPILE_WHOLE + text : text];
    }),
  );
  const references = new Map(
    files.map((file) => [
      file,
      [...texts.get(file).matchAll(reference)].map(([, , name]) => name).filter((name) => texts.has(name)),
    ]),
  );

  const own = new Map(files.map((file) => [file, hashOf(texts.get(file).replace(reference, ''))]));
  const names = new Map(
    files.map((file) => {
      const content = [...reachable(file, references)].map((one) => own.get(one)).sort();
      const place = references.get(file).map((one) => own.get(one));
      return [file, `${file.split('-')[0]}-${hashOf([own.get(file), ...place, ...content].join()).slice(0, 8)}.js`];
    }),
  );
  const renamed = (text) => text.replace(/(?:main|chunk)-[\w-]{8}\.js/g, (name) => names.get(name) ?? name);
  for (const file of files) {
    writeFileSync(join(dist, file), renamed(texts.get(file)));
    renameSync(join(dist, file), join(dist, names.get(file)));
  }

  const page = join(dist, 'index.html');
  const addresses = pieces.map((piece) => [nameOf(outputs[piece].piece), `./${names.get(piece)}`]);
  const imports = JSON.stringify({ imports: Object.fromEntries(addresses.sort()) });
  const html = renamed(readFileSync(page, 'utf8')).replace(
    '<script src="settings.js"',
    () => `<script type="importmap">${imports}</script>\n    <script src="settings.js"`,
  );
  writeFileSync(page, html);

  const list = join(dist, 'ngsw.json');
  const worker = JSON.parse(renamed(readFileSync(list, 'utf8')));
  for (const file of ['index.html', ...names.values()]) {
    worker.hashTable[`/${file}`] = hashOf(readFileSync(join(dist, file)), 'sha1');
  }
  writeFileSync(list, JSON.stringify(worker));
}
