import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { rolldown } from 'rolldown';

/** What a screen needs at once comes in one piece: each further script costs a slow phone some 5 ms. */
const pieces = {
  start: /^src\/app\/(shell\/tabs|sales\/sales-tab)\//,
};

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
  const led = scripts.map(({ fileName, code, modules, imports }) => ({
    fileName,
    code: code.replace(/import\(`\.\/([\w-]+\.js)`\)/g, (call, file) => calls.get(file) ?? call),
    modules,
    imports,
  }));
  return led.filter(({ fileName }) => !calls.has(fileName) || led.some(({ code }) => code.includes(`./${fileName}`)));
}

/**
 * Joins the many small scripts of a build and the lists that name them. Answers what the new ones contain and import,
 * as the build's statistics do.
 */
export async function joinScripts(dist, outputs) {
  const isMain = (file) => /^main-[\w-]+\.js$/.test(file);
  const main = Object.keys(outputs).find(isMain);
  const old = new Set([main]);
  const bundle = await rolldown({
    input: main,
    plugins: [
      {
        name: 'built-scripts',
        resolveId(source) {
          const file = source.replace(/^\.\//, '');
          return outputs[file] ? file : { id: source, external: true };
        },
        load(file) {
          old.add(file);
          return readFileSync(join(dist, file), 'utf8');
        },
      },
    ],
  });
  const groups = Object.entries(pieces).map(([name, places], at) => ({
    name,
    test: (file) => Object.keys(outputs[file].inputs).some((source) => places.test(source)),
    priority: 10 - at,
  }));
  const { output } = await bundle.generate({
    minify: { mangle: false, compress: false },
    entryFileNames: 'entry.js',
    chunkFileNames: ({ name }) => `${name === 'main' ? name : 'chunk'}-[hash].js`,
    codeSplitting: { groups: [{ name: 'main', test: isMain, priority: 20 }, ...groups] },
  });
  await bundle.close();

  // The entry only names the main script, as the page itself can do.
  const scripts = passBy(output.filter(({ isEntry }) => !isEntry));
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
    scripts.map(({ fileName, modules, imports }) => [
      fileName,
      {
        inputs: Object.assign({}, ...Object.keys(modules).map((file) => outputs[file]?.inputs)),
        imports: imports.map((path) => ({ path, kind: 'import-statement' })),
      },
    ]),
  );
}
