import { createHash } from 'node:crypto';
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { rolldown } from 'rolldown';
import { contains, withNeeded } from './offline.mjs';

/**
 * What a screen needs at once comes in one piece: each further script costs a slow phone some 5 ms.
 * A piece leaves out what those above it have.
 */
const pieces = {
  services: /^src\/app\/(session\/wallet-login\/auth-mfs|ui-kit\/web-components\/web-component)\.service\.ts$/,
  toast: /^node_modules\/@ionic\/core\/components\/ion-toast\.js$/,
  overlays: /^node_modules\/@ionic\/core\/components\/ion-(loading|modal|popover)\.js$/,
  masks: /^src\/app\/core\/format\/masks\.ts$/,
  start: /^src\/app\/(shell\/tabs|sales\/sales-tab)\//,
  tabs: /^src\/app\/(account\/account|activations\/activations|reports\/reports|wallet\/wallet)-tab\//,
  forms: /^src\/app\/(journey\/step-frame\.|ui-kit\/form\/form\.)/,
};

/** What the interface kit asks for after every start, one small script at a time. */
function kitHelpers(outputs, first) {
  const helpers = new Set();
  const asked = [...first].flatMap((file) => outputs[file].imports.filter(({ kind }) => kind === 'dynamic-import'));
  for (const { path } of asked) {
    const needed = [...withNeeded(outputs, [path])].filter((file) => !first.has(file));
    const sources = needed.flatMap((file) => Object.keys(outputs[file].inputs));
    if (sources.every((source) => /^node_modules\/@ionic\/core\/components\/p-/.test(source))) {
      needed.forEach((file) => helpers.add(file));
    }
  }
  return helpers;
}

/** The bundler's own helper is a script that all others would wait for. It is so small that each can have it. */
function withHelper(scripts) {
  const helper = scripts.find(({ code }) => code.startsWith('var __defProp='));
  if (!helper) return scripts;
  const [body] = helper.code.split('export{');
  const use = new RegExp(`import\\{t as (\\w+)\\}from"\\./${helper.fileName}";`);
  return scripts
    .filter((script) => script !== helper)
    .map((script) => ({ ...script, code: script.code.replace(use, `var $1=(()=>{${body}return __exportAll})();`) }));
}

/** A script that only hands on what another one contains. */
const handingOn = /^(?:import"[^"]+";)*import\{([^}]+)\}from"([^"]+)";(?:import"[^"]+";)*export\{([^}]+)\};?\s*$/;
const pairs = (list) => list.split(',').map((part) => part.split(' as '));

/** Leads the calls of scripts that only hand on to the scripts behind them: one request less for each. */
function passBy(scripts) {
  const calls = new Map();
  for (const { fileName, code } of scripts) {
    const [, taken, source, given] = handingOn.exec(code) ?? [];
    if (!source) continue;
    const names = new Map(pairs(taken).map(([there, here = there]) => [here, there]));
    const parts = pairs(given).map(([here, name = here]) => `${name}:e.${names.get(here)}`);
    calls.set(fileName, `import(\`${source}\`).then(e=>({${parts}}))`);
  }
  const led = scripts.map(({ name, fileName, code, modules, imports }) => ({
    name,
    fileName,
    code: code.replace(/import\(`\.\/([\w-]+\.js)`\)/g, (call, file) => calls.get(file) ?? call),
    modules,
    imports,
  }));
  return led.filter(({ fileName }) => !calls.has(fileName) || led.some(({ code }) => code.includes(`./${fileName}`)));
}

/**
 * The scripts by names that stay from release to release. The bundler sorts by them: else a small change would shuffle
 * what the pieces export, and with it every script that imports some of that.
 */
function steadyNames(outputs) {
  const files = new Map();
  for (const [file, { entryPoint, inputs, exports = [] }] of Object.entries(outputs)) {
    const content = [entryPoint, ...Object.keys(inputs), ...exports].join();
    let name = `${createHash('sha256').update(content).digest('hex').slice(0, 8)}.js`;
    while (files.has(name)) name = `s${name}`;
    files.set(name, file);
  }
  return files;
}

/**
 * Joins the many small scripts of a build and the lists that name them. Answers what the new ones contain and import,
 * as the build's statistics do, and which piece each is.
 */
export async function joinScripts(dist, outputs) {
  const isMain = (file) => /^main-[\w-]+\.js$/.test(file);
  const main = Object.keys(outputs).find(isMain);
  const first = withNeeded(outputs, [main]);
  const helpers = kitHelpers(outputs, first);
  const files = steadyNames(outputs);
  const names = new Map([...files].map(([name, file]) => [file, name]));
  const old = new Set([main]);
  const bundle = await rolldown({
    input: names.get(main),
    plugins: [
      {
        name: 'built-scripts',
        resolveId(source) {
          const name = files.has(source) ? source : names.get(source.replace(/^\.\//, ''));
          return name ?? { id: source, external: true };
        },
        load(name) {
          const file = files.get(name);
          old.add(file);
          return readFileSync(join(dist, file), 'utf8');
        },
      },
    ],
  });
  const groups = [
    { name: 'main', test: (file) => first.has(file) },
    { name: 'kit', test: (file) => helpers.has(file) },
    ...Object.entries(pieces).map(([name, places]) => ({ name, test: (file) => contains(outputs[file], places) })),
  ];
  const { output } = await bundle.generate({
    minify: { mangle: false, compress: false },
    entryFileNames: 'entry.js',
    chunkFileNames: ({ name }) => `${name === 'main' ? name : 'chunk'}-[hash].js`,
    codeSplitting: {
      groups: groups.map(({ name, test }, at) => ({
        name,
        test: (script) => test(files.get(script)),
        priority: groups.length - at,
      })),
    },
  });
  await bundle.close();

  // The entry only names the main script, as the page itself can do.
  const scripts = withHelper(passBy(output.filter(({ isEntry }) => !isEntry)));
  old.forEach((file) => rmSync(join(dist, file)));
  scripts.forEach(({ fileName, code }) => writeFileSync(join(dist, fileName), code));

  const page = join(dist, 'index.html');
  const html = readFileSync(page, 'utf8').replace(/<link rel="modulepreload"[^>]*>/g, '');
  writeFileSync(page, html.replace(main, scripts.find(({ fileName }) => isMain(fileName)).fileName));

  const list = join(dist, 'ngsw.json');
  const worker = JSON.parse(readFileSync(list, 'utf8'));
  const app = worker.assetGroups.find(({ name }) => name === 'app');
  app.urls = [
    ...scripts.map(({ fileName }) => `/${fileName}`),
    ...app.urls.filter((address) => !old.has(address.slice(1))),
  ];
  for (const file of old) delete worker.hashTable[`/${file}`];
  writeFileSync(list, JSON.stringify(worker));

  return Object.fromEntries(
    scripts.map(({ name, fileName, modules, imports }) => [
      fileName,
      {
        piece: groups.find((group) => group.name === name)?.name,
        inputs: Object.assign({}, ...Object.keys(modules).map((script) => outputs[files.get(script)]?.inputs)),
        imports: imports.map((path) => ({ path, kind: 'import-statement' })),
      },
    ]),
  );
}
