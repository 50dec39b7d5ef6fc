// Starts the local backend and the app with live reload; Ctrl-C ends both.
import { spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { commands, installPackages, root } from './packages.mjs';

/** The app, and behind it the backend's settings, API and outside pages. */
const portsNeeded = 4;

/**
 * Any listen error counts as taken. A successful probe is closed before the answer, so that the
 * port is free again for its real user.
 */
const isFree = (port) =>
  new Promise((resolve) => {
    const probe = createServer().once('error', () => resolve(false));
    probe.listen(port, '127.0.0.1', () => probe.close(() => resolve(true)));
  });

/**
 * Answers the first port in use out of the block, or undefined: from 4200 it tries 4200 to 4203.
 */
async function takenPort(first) {
  for (let port = first; port < first + portsNeeded; port++) if (!(await isFree(port))) return port;
  return undefined;
}

async function choosePort() {
  if (process.env.PORT) {
    const port = Number(process.env.PORT);
    // The upper bound keeps the whole block valid: 65531 is the highest start, and its last port
    // is 65534.
    if (!Number.isInteger(port) || port < 1 || port > 65535 - portsNeeded)
      fail(`PORT must be a port number, not "${process.env.PORT}".`);
    const taken = await takenPort(port);
    if (taken) fail(`Port ${taken} is taken. Kalvora needs ${port} to ${port + portsNeeded - 1}: set another PORT.`);
    return port;
  }
  for (let port = 4200; port < 5200; port += 10) if (!(await takenPort(port))) return port;
  return fail('No free ports between 4200 and 5200: set PORT.');
}

function fail(message) {
  console.error(message);
  process.exit(1);
}

// Must come before the children start, as their commands are scripts inside node_modules.
installPackages();
const port = await choosePort();
const address = `http://localhost:${port}`;
const env = {
  ...process.env,
  KALVORA_APP_ORIGIN: address,
  KALVORA_BACKEND_PORT: String(port + 1),
  NG_CLI_ANALYTICS: 'false',
};
const start = (...command) =>
  spawn(process.execPath, command, { cwd: root, env, stdio: ['ignore', 'inherit', 'inherit'] });
const children = [
  start(commands.tsx, 'watch', '--clear-screen=false', 'backend/main.ts'),
  start(commands.ng, 'serve', '--host', '127.0.0.1', '--port', String(port), '--proxy-config', 'tools/dev-proxy.mjs'),
];

let ending = false;
/**
 * Only the first call counts: the children's own exits call this again, and must not change the
 * exit code.
 */
function end(code, patience = 0) {
  if (ending) return;
  ending = true;
  setTimeout(() => children.forEach((child) => child.kill('SIGTERM')), patience);
  // A child that has already ended emits no further exit event, so waiting for it would never
  // finish.
  const running = children.filter((child) => child.exitCode === null && child.signalCode === null);
  Promise.all(running.map((child) => new Promise((resolve) => child.once('exit', resolve)))).then(() =>
    process.exit(code),
  );
  // A child that does not listen must not keep the terminal.
  setTimeout(() => {
    for (const child of children) child.kill('SIGKILL');
    process.exit(code);
  }, 3000).unref();
}
// Ctrl-C reaches the children by itself; a second signal would only make them complain.
process.on('SIGINT', () => end(0, 1000));
for (const signal of ['SIGTERM', 'SIGHUP']) process.on(signal, () => end(0));
// Neither child should end by itself, so even code 0, or null after a signal, becomes 1.
for (const child of children) child.once('exit', (code) => end(code || 1));

/**
 * A refused connection means not ready yet, so it gives false instead of rejecting.
 */
const answers = () =>
  fetch(`http://127.0.0.1:${port}/settings.js`).then(
    (answer) => answer.ok,
    () => false,
  );
while (!ending && !(await answers())) await new Promise((resolve) => setTimeout(resolve, 300));
// The loop also stops when a child has ended early, and then nothing is ready.
if (!ending) {
  console.log(`
  Kalvora is ready:  ${address}

  Sign in with one of the sample accounts, no password needed:
    Propietario   owner of Pulpería La Bendición
    Asistente     sells there on her behalf
    Sin tienda    has no store yet

  Ctrl-C ends it.
`);
}
