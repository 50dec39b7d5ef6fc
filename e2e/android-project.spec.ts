/*
 * Runs makeProject on a small checkout inside the test's output folder, then reads the generated
 * Android files as text and compares them by regular expressions. What the app's TypeScript
 * registers is held against the native plugins, references against resources, and the chosen
 * services against the settings. Nothing is compiled by Gradle or started on a device, so these
 * checks cover names and texts alone. The second test makes sure that an incomplete service
 * setting stops the work before an android folder exists.
 */
import { cpSync, existsSync, mkdirSync, readFileSync, readdirSync, symlinkSync, writeFileSync } from 'node:fs';
import { basename, dirname, join } from 'node:path';
import { expect, test } from '@playwright/test';
import { makeProject } from '../tools/android.mjs';
import { root, version } from '../tools/packages.mjs';

const read = (...path: string[]) => readFileSync(join(...path), 'utf8');

/**
 * Gives paths that start with the folder itself, ready for read. A folder that does not exist
 * throws, so a plugin package without android/src/main fails the test instead of adding nothing.
 */
const filesBelow = (folder: string, ending: RegExp): string[] =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).flatMap((name) =>
    ending.test(name) ? join(folder, name) : [],
  );

/** The groups of every match in the files, flat. */
const findAll = (files: string[], pattern: RegExp): string[] =>
  files.flatMap((file) => [...read(file).matchAll(pattern)].flatMap((match) => match.slice(1).filter(Boolean)));

/** A checkout with the built app, apart from the real one. */
function checkout(folder: string, settings: object): string {
  mkdirSync(join(folder, 'dist'), { recursive: true });
  for (const name of ['package.json', 'capacitor.config.json', 'dist/index.html'])
    cpSync(join(root, name), join(folder, name));
  // Linked, not copied, to save time: whatever is written below it lands in the real node_modules.
  symlinkSync(join(root, 'node_modules'), join(folder, 'node_modules'));
  writeFileSync(join(folder, 'dist/settings.js'), `window.kalvoraSettings = ${JSON.stringify(settings)};`);
  return folder;
}

test('the Android project is complete, also when it is made again', ({}, testInfo) => {
  // The apostrophe and the ampersand are there on purpose: an Android string resource needs both
  // escaped, which the check of services.xml at the end relies on.
  const folder = checkout(testInfo.outputPath('checkout'), {
    firebase: { appId: "1:2'3&4" },
    medallia: { apiKey: 'key', repository: 'https://surveys.example/android' },
  });
  makeProject(folder, join(folder, 'dist'));
  // The second run works on top of the first one's result, and everything below looks at what it
  // left behind.
  const app = join(makeProject(folder, join(folder, 'dist')), 'app');
  const main = join(app, 'src/main');
  const java = join(main, 'java/com/orvaneni/kalvora');

  // Whatever the app calls by name must be there to answer.
  const packages = findAll([join(main, 'assets/capacitor.plugins.json')], /"pkg": "([^"]+)"/g);
  const native = packages.flatMap((name) =>
    filesBelow(join(root, 'node_modules', name, 'android/src/main'), /\.(java|kt)$/),
  );
  const own = filesBelow(java, /Plugin\.java$/);
  // [^)] also matches line breaks, so an annotation spread over several lines is found, as long as
  // no closing parenthesis comes before the name.
  const named = findAll([...native, ...own], /@CapacitorPlugin\([^)]*?name = "(\w+)"/g);
  const core = filesBelow(join(root, 'src/app/core'), /\.ts$/);
  // Names that the core registers although no native class has to answer for them.
  const inTheWebView = ['Mixpanel', 'CodeScanner'];
  // arrayContaining asks for a superset: plugins that the app never registers are fine, a
  // registered name without a plugin is not.
  expect([...named, ...inTheWebView]).toEqual(expect.arrayContaining(findAll(core, /registerPlugin<\w+>\('(\w+)'/g)));
  expect([...packages, '@capacitor/core']).toEqual(expect.arrayContaining(findAll(core, /from '(@cap[^']+)'/g)));
  // Equal in both directions: a plugin file that MainActivity does not register fails here, and so
  // does a registration without its file.
  expect(findAll([join(java, 'MainActivity.java')], /registerPlugin\((\w+)/g).sort()).toEqual(
    own.map((file) => basename(file, '.java')).sort(),
  );

  const manifest = join(main, 'AndroidManifest.xml');
  expect(findAll([manifest], /android:scheme="([^"]+)"/g)).toEqual(['com.orvaneni.kalvora', 'kalvora']);
  const needed = ['CAMERA', 'USE_BIOMETRIC', 'POST_NOTIFICATIONS', 'FOREGROUND_SERVICE', 'READ_EXTERNAL_STORAGE'];
  expect(findAll([manifest], /permission\.(\w+)"/g)).toEqual(expect.arrayContaining(needed));
  // Each class the manifest names below io. must have a Java source in one of the plugins. The
  // name is passed as the message, so that a failure tells which one.
  for (const name of findAll([manifest], /android:name="io\.[\w.]+\.(\w+)"/g)) {
    expect(
      native.some((file) => basename(file) === `${name}.java`),
      name,
    ).toBe(true);
  }

  // Every resource that another one or the manifest refers to.
  const resources = filesBelow(join(main, 'res'), /\.(xml|png)$/);
  const texts = resources.filter((file) => file.endsWith('.xml'));
  // Brings files and XML entries into the form that references use: drawable-hdpi/icon.png becomes
  // drawable/icon, and a string entry called title becomes string/title.
  const defined = [
    ...resources.map((file) => `${basename(dirname(file)).split('-')[0]}/${basename(file).split('.')[0]}`),
    ...['string', 'color', 'style'].flatMap((kind) =>
      findAll(texts, new RegExp(`<${kind} name="([^"]+)"`, 'g')).map((name) => `${kind}/${name}`),
    ),
  ];
  expect(defined).toEqual(expect.arrayContaining(findAll([...texts, manifest], /["'>]@(\w+\/[\w.]+)/g)));
  expect(findAll([join(main, 'res/values/colors.xml')], /"colorPrimaryDark">(.*?)</g)).toEqual(['#00377D']);

  const build = read(app, 'build.gradle');
  expect(build).toContain('applicationId "com.orvaneni.kalvora"');
  expect(build).toContain(`versionName "${version}"`);
  // Exactly one, because a second run that added the line again would apply the services twice.
  expect(build.match(/services\.gradle/g)).toHaveLength(1);

  // The deployment's settings decide which services come along.
  expect(findAll([join(app, 'services.gradle')], /implementation "([\w.]+)/g)).toEqual([
    'com.medallia.digital.mobilesdk',
  ]);
  expect(read(main, 'res/values/services.xml')).toContain("1:2\\'3&amp;4");
  expect(existsSync(join(main, 'assets/public/settings.js'))).toBe(true);
});

test('a service that cannot be built names the setting that is missing', ({}, testInfo) => {
  const folder = checkout(testInfo.outputPath('checkout'), { medallia: { apiKey: 'key' } });
  expect(() => makeProject(folder, join(folder, 'dist'))).toThrow('medallia.repository');
  // The settings have to be checked before anything is written, or a half-made project would stay
  // behind.
  expect(existsSync(join(folder, 'android'))).toBe(false);
});
