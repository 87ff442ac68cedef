import { defineConfig } from 'playwright/test';

const LONGEST = '**/oneDay.journey.ts';

// Started by tools/journeys.ts, which finds the browser and builds the application.
export default defineConfig({
  testDir: '.',
  // The longest begins first, so that nobody waits for it at the end.
  projects: [{ testMatch: LONGEST }, { testMatch: '**/*.journey.ts', testIgnore: LONGEST }],
  outputDir: process.env.UNFINISHED_RESULTS,
  reporter: './kit/reporter.ts',
  fullyParallel: true,
  // When signing in is broken, not every journey needs to wait for it.
  maxFailures: 8,
  globalTimeout: 30 * 60_000,
  // Long enough for a machine on which others work too, where a journey may also need a second try.
  timeout: 150_000,
  retries: 1,
  expect: { timeout: 20_000 },
  use: {
    actionTimeout: 60_000,
    launchOptions: {
      executablePath: process.env.CHROMIUM,
      // Nothing that a page asks for leaves this machine.
      args: [
        '--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1, EXCLUDE localhost, EXCLUDE *.localhost',
      ],
    },
  },
});
