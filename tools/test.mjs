// Runs every check of the project. The last line counts specs and browser tests together.
import { spawnSync } from 'node:child_process';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { ensureChromium } from './chromium.mjs';
import { commands, installPackages, root } from './packages.mjs';

installPackages();

const reports = mkdtempSync(join(tmpdir(), 'kalvora-tests-'));
let sound = true;
let passed = 0;
let failed = 0;

function step(name, command, env = {}) {
  console.log(`\n== ${name}`);
  const { status } = spawnSync(process.execPath, command, {
    cwd: root,
    env: { ...process.env, NG_CLI_ANALYTICS: 'false', ...env },
    stdio: ['ignore', 'inherit', 'inherit'],
  });
  if (status !== 0) {
    sound = false;
    console.error(`== ${name}: failed`);
  }
  return status === 0;
}

/** Adds a report's figures; a run that failed without a failing test still counts as one failure. */
function count(name, succeeded, figures) {
  const file = join(reports, name);
  const [good, bad] = existsSync(file) ? figures(JSON.parse(readFileSync(file, 'utf8'))) : [0, 0];
  passed += good;
  failed += succeeded ? bad : Math.max(bad, 1);
}

step('Lint', [commands.eslint, '.']);
step('Types of backend and browser tests', [commands.tsc, '-p', 'tsconfig.node.json']);

const specs = join(reports, 'specs.json');
const specsPassed = step('Specs', [
  commands.ng,
  'test',
  '--watch=false',
  '--reporters=json',
  '--reporters=default',
  `--output-file=${specs}`,
]);
count('specs.json', specsPassed, (report) => [report.numPassedTests, report.numFailedTests]);

const built = step('Production build', ['tools/build.mjs']);
const chromium = built && ensureChromium();
if (chromium) {
  const browserPassed = step('Browser tests', [commands.playwright, 'test', '--reporter=list,json'], {
    KALVORA_CHROMIUM: chromium,
    PLAYWRIGHT_JSON_OUTPUT_FILE: join(reports, 'browser.json'),
  });
  count('browser.json', browserPassed, ({ stats }) => [stats.expected, stats.unexpected + stats.flaky]);
} else {
  sound = false;
  failed++;
  console.error('\n== Browser tests: not run');
}

rmSync(reports, { recursive: true, force: true });
console.log(`\n${passed} passed, ${failed} failed`);
process.exitCode = sound && failed === 0 ? 0 : 1;
