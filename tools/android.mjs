// Makes the Android project in android/, or refreshes it. Android's own tools build the package from there.
import { spawnSync } from 'node:child_process';
import { cpSync, existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { runInNewContext } from 'node:vm';
import { buildApp } from './build.mjs';
import { root, version } from './packages.mjs';

const sources = join(root, 'tools/android');
const javaFolder = 'java/com/orvaneni/kalvora';

/** Outside services that bring their own native client. One without its key stays out of the project. */
const services = [
  {
    plugin: 'MarketingPlugin',
    key: (settings) => settings.braze?.apiKey,
    dependency: 'com.braze:android-sdk-ui:43.2.0',
    values: ({ braze }) => ({ com_braze_api_key: braze.apiKey, com_braze_custom_endpoint: braze.apiEndpoint }),
  },
  {
    plugin: 'SurveyPlugin',
    key: (settings) => settings.medallia?.apiKey,
    dependency: 'com.medallia.digital.mobilesdk:android-sdk:3.6.1',
    repository: ({ medallia }) => medallia.repository,
  },
  {
    // Its plugin is a package; it reads the cloud project from these.
    key: (settings) => settings.firebase?.appId,
    values: ({ firebase }) => ({
      google_app_id: firebase.appId,
      google_api_key: firebase.apiKey,
      gcm_defaultSenderId: firebase.messagingSenderId,
      google_storage_bucket: firebase.storageBucket,
      project_id: firebase.projectId,
    }),
  },
];

/**
 * @param {string} folder holds package.json, node_modules and capacitor.config.json; the project goes into its android/
 * @param {string} app the built app
 */
export function makeProject(folder, app) {
  const settings = readSettings(app);
  const project = join(folder, 'android');
  capacitor(folder, app, existsSync(project) ? 'sync' : 'add', 'android');

  const main = join(project, 'app/src/main');
  // What the template brings and this app draws itself.
  for (const name of readdirSync(join(main, 'res'))) {
    if (/^(drawable|mipmap|values)/.test(name)) rmSync(join(main, 'res', name), { recursive: true });
  }
  rmSync(join(main, javaFolder), { recursive: true, force: true });
  cpSync(join(sources, 'project'), project, { recursive: true });
  drawOldIcons(main);

  const used = services.filter((service) => service.key(settings));
  const plugins = used.flatMap(({ plugin }) => plugin ?? []);
  for (const plugin of plugins)
    cpSync(join(sources, `services/${plugin}.java`), join(main, javaFolder, `${plugin}.java`));
  writeFileSync(join(main, javaFolder, 'MainActivity.java'), mainActivity(['TelephonyPlugin', ...plugins]));
  writeFileSync(
    join(main, 'res/values/services.xml'),
    resources(Object.assign({}, ...used.map((service) => service.values?.(settings)))),
  );
  writeFileSync(join(project, 'app/services.gradle'), gradle(used, settings));
  completeBuildFile(join(project, 'app/build.gradle'));
  return project;
}

/**
 * The command of Capacitor's tools turns this project's Node away, and takes the app from one folder alone; the code
 * behind it does neither.
 */
const runCapacitor = `
  require('@capacitor/cli/dist/config').loadConfig().then((config) => {
    config.app.webDirAbs = process.env.BUILT_APP;
    require('@capacitor/cli').runProgram(config);
  });
`;

function capacitor(folder, app, ...command) {
  const { status } = spawnSync(process.execPath, ['-e', runCapacitor, 'capacitor', ...command], {
    cwd: folder,
    env: { ...process.env, CI: 'true', BUILT_APP: app },
    stdio: ['ignore', 'ignore', 'inherit'],
  });
  if (status !== 0) throw new Error('The Android project could not be made');
}

/** Phones before Android 8 draw no layered icons. */
function drawOldIcons(main) {
  for (const [density, size] of Object.entries({ hdpi: 72, xhdpi: 96, xxhdpi: 144, xxxhdpi: 192 })) {
    const target = join(main, `res/mipmap-${density}`);
    mkdirSync(target);
    for (const name of ['ic_launcher', 'ic_launcher_round']) {
      cpSync(join(root, `src/assets/icons/icon-${size}x${size}.png`), join(target, `${name}.png`));
    }
  }
}

/** Of a built app, or of its public files. */
function readSettings(folder) {
  const window = {};
  runInNewContext(readFileSync(join(folder, 'settings.js'), 'utf8'), { window });
  const settings = window.kalvoraSettings ?? {};
  if (settings.medallia?.apiKey && !settings.medallia.repository) {
    throw new Error('settings.js has medallia.apiKey but no medallia.repository, from which the survey SDK comes');
  }
  return settings;
}

const mainActivity = (plugins) => `package com.orvaneni.kalvora;

import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    public void onCreate(Bundle savedInstanceState) {
${plugins.map((plugin) => `        registerPlugin(${plugin}.class);`).join('\n')}
        super.onCreate(savedInstanceState);
    }
}
`;

function resources(values) {
  const escape = (text) =>
    text
      .replace(/[\\'"]/g, '\\$&')
      .replace(/&/g, '&amp;')
      .replace(/</g, '&lt;');
  const lines = Object.entries(values).flatMap(([name, value]) =>
    value ? `    <string name="${name}" translatable="false">${escape(String(value))}</string>` : [],
  );
  return ['<?xml version="1.0" encoding="utf-8"?>', '<resources>', ...lines, '</resources>', ''].join('\n');
}

const gradle = (used, settings) => `repositories {
${used
  .flatMap(({ repository }) => repository?.(settings) ?? [])
  .map((address) => `    maven { url "${address}" }`)
  .join('\n')}
}

dependencies {
${used.flatMap(({ dependency }) => (dependency ? `    implementation "${dependency}"` : [])).join('\n')}
}
`;

function completeBuildFile(file) {
  const [major, minor, patch] = version.split('.').map(Number);
  const apply = "apply from: 'services.gradle'";
  const text = readFileSync(file, 'utf8')
    .replace(/versionCode \d+/, `versionCode ${major * 1_000_000 + minor * 1000 + patch}`)
    .replace(/versionName ".*"/, `versionName "${version}"`);
  writeFileSync(file, text.includes(apply) ? text : `${text.trimEnd()}\n\n${apply}\n`);
}

if (import.meta.url === pathToFileURL(process.argv[1]).href) {
  const place = mkdtempSync(join(tmpdir(), 'kalvora-android-'));
  process.on('exit', () => rmSync(place, { recursive: true, force: true }));
  try {
    // Before the minute that the build takes.
    const { apiBase } = readSettings(join(root, 'public'));
    // What lies in dist/ is the web's, with the web's settings.
    makeProject(root, await buildApp(place));
    console.log(
      'The Android project is in android/: build it with Android Studio, or there with ./gradlew bundleRelease',
    );
    if (!apiBase) console.warn('public/settings.js names no apiBase yet: the app would find no backend.');
  } catch (error) {
    console.error(error.message);
    process.exitCode = 1;
  }
}
