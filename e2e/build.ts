import { execFileSync } from 'node:child_process';
import { existsSync, readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { buildEnv, commands, root } from '../tools/packages.mjs';

function newestChange(folder: string): number {
  const files = readdirSync(join(root, folder), { recursive: true, withFileTypes: true });
  return Math.max(
    ...files.filter((file) => file.isFile()).map((file) => statSync(join(file.parentPath, file.name)).mtimeMs),
  );
}

/** Builds the app once for all tests, unless the last build is newer than every source. */
export default function build(): void {
  const index = join(root, 'dist/index.html');
  const changed = Math.max(newestChange('src'), newestChange('public'), statSync(join(root, 'angular.json')).mtimeMs);
  if (existsSync(index) && statSync(index).mtimeMs > changed) return;
  execFileSync(process.execPath, [commands.ng, 'build'], {
    cwd: root,
    env: buildEnv,
    stdio: ['ignore', 'ignore', 'inherit'],
  });
}
