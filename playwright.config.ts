import { defineConfig } from '@playwright/test';
import { findChromium } from './tools/chromium.mjs';

// One zone for the shops, which lie where this machine is, and for the browser; no test depends on the machine's own.
process.env.TZ = 'America/Managua';

export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results',
  globalSetup: './e2e/build.ts',
  fullyParallel: true,
  forbidOnly: !!process.env.CI,
  workers: '50%',
  // Only a test that failed is recorded, when it runs again; tools/test.mjs counts those that then pass.
  retries: 1,
  timeout: 90_000,
  expect: { timeout: 15_000 },
  reporter: 'list',
  use: {
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'es-NI',
    timezoneId: process.env.TZ,
    serviceWorkers: 'block',
    trace: 'on-first-retry',
    launchOptions: {
      executablePath: findChromium(),
      // Everything that a test needs runs on this machine; no other host is even looked up.
      args: ['--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE localhost, EXCLUDE 127.0.0.1', '--disable-quic'],
    },
  },
});
