/*
 * Compares the modification time of dist/index.html with the newest among sources, build scripts
 * and configuration files, and runs tools/build.mjs unless the output is strictly newer. Updated
 * packages in node_modules alone do not cause a build.
 */
import { execFileSync } from 'node:child_process';
import { existsSync, readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { root } from '../tools/packages.mjs';

/**
 * An empty folder gives -Infinity, which never wins the comparison. Deleting a file goes
 * unnoticed, since only files that still exist are looked at.
 */
function newestChange(folder: string): number {
  const files = readdirSync(join(root, folder), { recursive: true, withFileTypes: true });
  return Math.max(
    ...files.filter((file) => file.isFile()).map((file) => statSync(join(file.parentPath, file.name)).mtimeMs),
  );
}

/** Builds the app once for all tests, unless the last build is newer than every source. */
export default function build(): void {
  const index = join(root, 'dist/index.html');
  const settings = ['angular.json', 'ngsw-config.json', 'package.json', 'tsconfig.json', 'tsconfig.app.json'];
  const changed = Math.max(
    newestChange('src'),
    newestChange('public'),
    // The build's own scripts.
    newestChange('tools'),
    ...settings.map((file) => statSync(join(root, file)).mtimeMs),
  );
  if (existsSync(index) && statSync(index).mtimeMs > changed) return;
  // Blocks until the build ends and throws when it fails, so no test runs on a broken build.
  execFileSync(process.execPath, [join(root, 'tools/build.mjs')], {
    cwd: root,
    stdio: ['ignore', 'ignore', 'inherit'],
  });
}
