import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = join(dirname(fileURLToPath(import.meta.url)), '..');

/** The app's own version, which is written nowhere else. */
export const { version } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'));

const packagesIn = (file) => JSON.parse(readFileSync(join(root, file), 'utf8')).packages;

/** By versions, not by the files' age: changing branches touches the lock file too. */
function areInstalled() {
  const list = 'node_modules/.package-lock.json';
  if (!existsSync(join(root, list))) return false;
  const installed = packagesIn(list);
  return Object.entries(packagesIn('package-lock.json')).every(
    // The first is the app itself; an optional one may be for another system.
    ([path, { version, optional }]) => !path || optional || installed[path]?.version === version,
  );
}

/** Installs the packages when they are missing or others than the lock file names. */
export function installPackages() {
  if (areInstalled()) return;
  console.log('Installing packages, this takes a minute the first time…');
  const { status } = spawnSync('npm', ['ci', '--ignore-scripts', '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: root,
    stdio: ['ignore', 'inherit', 'inherit'],
    shell: process.platform === 'win32',
  });
  if (status !== 0) {
    console.error('The packages could not be installed. Is this machine online?');
    process.exit(1);
  }
}

/** The script behind a package's command, to run with this very Node. */
export const commands = {
  ng: join(root, 'node_modules/@angular/cli/bin/ng.js'),
  eslint: join(root, 'node_modules/eslint/bin/eslint.js'),
  /** Checks templates too. */
  ngc: join(root, 'node_modules/@angular/compiler-cli/bundles/src/bin/ngc.js'),
  tsc: join(root, 'node_modules/typescript/bin/tsc'),
  tsx: join(root, 'node_modules/tsx/dist/cli.mjs'),
  prettier: join(root, 'node_modules/prettier/bin/prettier.cjs'),
  playwright: join(root, 'node_modules/@playwright/test/cli.js'),
};
