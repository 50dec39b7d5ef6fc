/*
 * Answers requests from the built app's folder, except that /settings.js is produced on the spot
 * by the caller's function. The path is resolved to a file under the folder; a path that names
 * none gets index.html when it has no extension and a 404 when it has one. Files that aren't
 * compressed already are gzipped for clients that accept it, and the packed bytes are kept in
 * memory for later requests.
 */
import type { IncomingMessage, ServerResponse } from 'node:http';
import { existsSync, readFileSync, statSync } from 'node:fs';
import { extname, join, resolve, sep } from 'node:path';
import { gzipSync } from 'node:zlib';

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.webmanifest': 'application/manifest+json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
  '.txt': 'text/plain; charset=utf-8',
};
const alreadyPacked = new Set(['.png', '.jpg', '.webp', '.woff2']);
/**
 * Gzipped content by file path, reused while the modification time stays the same, so a rebuilt
 * file is packed anew on its next request.
 */
const packed = new Map<string, { changed: number; content: Buffer }>();

function gzipped(file: string): Buffer {
  const changed = statSync(file).mtimeMs;
  const known = packed.get(file);
  if (known?.changed === changed) return known.content;
  const content = gzipSync(readFileSync(file));
  packed.set(file, { changed, content });
  return content;
}

/** Serves the built app as a web server in front of it would: every address without a file is a route of the app. */
export function serveApp(
  folder: string,
  settings: () => string,
  request: IncomingMessage,
  response: ServerResponse,
): void {
  const path = decodeURIComponent(new URL(request.url ?? '/', 'http://app').pathname);
  if (path === '/settings.js') {
    response.writeHead(200, { 'content-type': types['.js'], 'cache-control': 'no-store' }).end(settings());
    return;
  }
  const root = resolve(folder);
  let file = join(root, path);
  // join has already resolved any ../ in the path, and the separator keeps a sibling such as
  // /app-old from passing for /app.
  const isFile = file.startsWith(root + sep) && existsSync(file) && statSync(file).isFile();
  if (!isFile) {
    if (extname(path)) {
      response.writeHead(404, { 'content-type': types['.txt'] }).end('No existe');
      return;
    }
    file = join(root, 'index.html');
    if (!existsSync(file)) {
      response.writeHead(503, { 'content-type': types['.txt'] }).end('The app is not built yet: npm run build');
      return;
    }
  }
  const extension = extname(file);
  const headers: Record<string, string> = {
    'content-type': types[extension] ?? 'application/octet-stream',
    // Built files carry a hash of their content in the name.
    'cache-control': /-[\w-]{8}\.\w+$/.test(file) ? 'public, max-age=31536000, immutable' : 'no-cache',
  };
  const pack = !alreadyPacked.has(extension) && /\bgzip\b/.test(String(request.headers['accept-encoding']));
  if (pack) {
    headers['content-encoding'] = 'gzip';
    // Caches must hold the plain and the gzipped answer apart.
    headers['vary'] = 'accept-encoding';
  }
  response.writeHead(200, headers).end(pack ? gzipped(file) : readFileSync(file));
}
