// Runs every check of the project. The last line counts specs and browser tests together.
import { spawn } from 'node:child_process';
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

/** Steps that run side by side each write all of their output when they have ended; a lone one writes as it goes. */
function step(name, command, { alone = false, env = {} } = {}) {
  const begun = Date.now();
  if (alone) console.log(`\n== ${name}`);
  return new Promise((resolve) => {
    const output = [];
    const running = spawn(process.execPath, command, {
      cwd: root,
      env: { ...process.env, NG_CLI_ANALYTICS: 'false', ...env },
      stdio: ['ignore', alone ? 'inherit' : 'pipe', alone ? 'inherit' : 'pipe'],
    });
    running.stdout?.on('data', (part) => output.push(part));
    running.stderr?.on('data', (part) => output.push(part));
    running.on('close', (status) => {
      if (!alone) {
        console.log(`\n== ${name} (${Math.round((Date.now() - begun) / 1000)} s)`);
        process.stdout.write(Buffer.concat(output));
      }
      if (status !== 0) {
        sound = false;
        console.error(`== ${name}: failed`);
      }
      resolve(status === 0);
    });
  });
}

/** Adds a report's figures; a run that failed without a failing test still counts as one failure. */
function count(name, succeeded, figures) {
  const file = join(reports, name);
  const [good, bad] = existsSync(file) ? figures(JSON.parse(readFileSync(file, 'utf8'))) : [0, 0];
  passed += good;
  failed += succeeded ? bad : Math.max(bad, 1);
}

const specs = join(reports, 'specs.json');
console.log('Lint, types, specs and the production build, side by side…');
const [built, specsPassed] = await Promise.all([
  step('Production build', ['tools/build.mjs']),
  step('Specs', [
    commands.ng,
    'test',
    '--watch=false',
    '--reporters=json',
    '--reporters=default',
    `--output-file=${specs}`,
  ]),
  step('Lint', [commands.eslint, '.']),
  step('Types of backend and browser tests', [commands.tsc, '-p', 'tsconfig.node.json']),
]);
count('specs.json', specsPassed, (report) => [report.numPassedTests, report.numFailedTests]);

const chromium = built && ensureChromium();
if (chromium) {
  const browserPassed = await step('Browser tests', [commands.playwright, 'test', '--reporter=list,json'], {
    alone: true,
    env: { KALVORA_CHROMIUM: chromium, PLAYWRIGHT_JSON_OUTPUT_FILE: join(reports, 'browser.json') },
  });
  // One that passed when it ran again hangs on the machine's pace. The list names it; from the third on they fail.
  const tolerated = 2;
  count('browser.json', browserPassed, ({ stats }) =>
    stats.flaky > tolerated
      ? [stats.expected, stats.unexpected + stats.flaky]
      : [stats.expected + stats.flaky, stats.unexpected],
  );
} else {
  sound = false;
  failed++;
  console.error('\n== Browser tests: not run');
}

rmSync(reports, { recursive: true, force: true });
console.log(`\n${passed} passed, ${failed} failed`);
process.exitCode = sound && failed === 0 ? 0 : 1;
