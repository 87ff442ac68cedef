import { availableParallelism } from 'node:os';
import { defineConfig } from 'playwright/test';

// Started by tools/journeys.ts, which finds the browser and builds the application.
export default defineConfig({
  testDir: '.',
  testMatch: '**/*.journey.ts',
  outputDir: process.env.UNFINISHED_RESULTS,
  reporter: './kit/reporter.ts',
  fullyParallel: true,
  workers: Math.min(8, availableParallelism()),
  // Long enough for a machine on which others work too.
  timeout: 240_000,
  expect: { timeout: 20_000 },
  use: {
    launchOptions: {
      executablePath: process.env.CHROMIUM,
      // Nothing that a page asks for leaves this machine.
      args: ['--host-resolver-rules=MAP * ~NOTFOUND, EXCLUDE 127.0.0.1, EXCLUDE *.localhost'],
    },
  },
});
