import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

// The shell without windows comes first: the whole browser draws its own address bar and menus for every test, which
// takes more than twice the processor's time.
const shell = 'chromium-headless-shell';
const names = [
  shell,
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome.exe',
  'msedge.exe',
];
const usualPlaces = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
];

/**
 * The browser for the tests: the one that KALVORA_CHROMIUM names, else the first on PATH.
 * @returns {string | undefined}
 */
export function findChromium() {
  if (process.env.KALVORA_CHROMIUM) return process.env.KALVORA_CHROMIUM;
  const folders = (process.env.PATH ?? '').split(delimiter).filter(Boolean);
  return [...folders.flatMap((folder) => names.map((name) => join(folder, name))), ...usualPlaces].find(existsSync);
}

/** Finds the browser or has the system's package manager install it, where that needs no password. */
export function ensureChromium() {
  const found = findChromium();
  if (found && existsSync(found)) return found;
  if (!found && existsSync('/usr/bin/apt-get')) {
    const run = (...command) => {
      const [program, ...rest] = process.getuid?.() === 0 ? command : ['sudo', '-n', ...command];
      return (
        spawnSync(program, rest, {
          stdio: ['ignore', 'ignore', 'inherit'],
          env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
        }).status === 0
      );
    };
    console.log('Installing Chromium for the browser tests…');
    run('apt-get', 'update', '-qq');
    run('apt-get', 'install', '-y', '-qq', '--no-install-recommends', shell);
    const installed = findChromium();
    if (installed) return installed;
  }
  console.error('The browser tests need Chromium or Chrome: install it, or name its program in KALVORA_CHROMIUM.');
  return undefined;
}
