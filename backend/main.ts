// The local backend for `npm start`; the ports come from tools/start.mjs.
import { watch } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { startWorld } from './world';

const here = dirname(fileURLToPath(import.meta.url));
const world = await startWorld({
  port: Number(process.env.KALVORA_BACKEND_PORT ?? 4201),
  appOrigin: process.env.KALVORA_APP_ORIGIN,
  production: false,
  keyFile: join(here, '../node_modules/.cache/kalvora/identity-key.pem'),
});

// An edited document reaches the open app with its next call.
watch(join(here, 'documents'), { recursive: true }, () => world.raiseGeneration(Date.now()));

for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => process.exit(0));
