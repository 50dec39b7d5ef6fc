// Formats, lints, compiles and tests the files you name: "npm run check src/app/core/http/http.service.ts e2e/sell.spec.ts".
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { commands, installPackages, root } from './packages.mjs';

const files = process.argv.slice(2);
if (!files.length) {
  console.error('Name the files to check: npm run check FILE…');
  process.exit(1);
}
installPackages();

function run(command, ...args) {
  const { status } = spawnSync(process.execPath, [command, ...args], {
    cwd: root,
    env: { ...process.env, NG_CLI_ANALYTICS: 'false' },
    stdio: 'inherit',
  });
  // status is null when a signal ended the command, which then counts as 1. Exiting here means
  // that later steps run only after the earlier ones passed.
  if (status !== 0) process.exit(status ?? 1);
}

// Formatting comes first and rewrites the files, so lint, compiler and tests see the formatted
// text.
run(commands.prettier, '--write', '--ignore-unknown', ...files);
const code = files.filter((file) => /\.(ts|html|mjs|js)$/.test(file));
if (code.length) run(commands.eslint, '--fix', ...code);
// One named file under src/ is enough to compile the whole spec project, which also catches errors
// in files that use it.
if (code.some((file) => file.startsWith('src/'))) run(commands.ngc, '-p', 'tsconfig.spec.json', '--noEmit');
if (code.some((file) => /^(backend|e2e)\//.test(file))) run(commands.tsc, '-p', 'tsconfig.node.json');

const browserTests = files.filter((file) => file.startsWith('e2e/') && file.endsWith('.spec.ts'));
/**
 * Leads each source file to its spec: a.component.ts and a.component.html both give
 * a.component.spec.ts, which runs once. Names with no file behind them drop out.
 */
const specs = files
  .filter((file) => file.startsWith('src/'))
  .map((file) => (file.endsWith('.spec.ts') ? file : file.replace(/\.(ts|html|scss)$/, '.spec.ts')))
  .filter((file, place, all) => existsSync(file) && all.indexOf(file) === place);
if (specs.length) run(commands.ng, 'test', '--watch=false', ...specs.flatMap((file) => ['--include', file]));
if (browserTests.length) run(commands.playwright, 'test', ...browserTests);
