import { fileURLToPath } from 'node:url';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';
import { workersFor } from './tools/workers.ts';

process.env.TZ = 'America/Bogota';

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url));
/** The SDK's builds for Node speak other protocols than the local cloud, or lack what they need. */
const browserBuild = (name: string) => ({
  find: new RegExp(`^@firebase/${name}$`),
  replacement: here(`node_modules/@firebase/${name}/dist/index.esm.js`),
});
const alias = [{ find: /^@\//, replacement: `${here('src')}/` }];
/** A fresh one for each project: Vitest takes the constants out of the record that it reads. */
const shared = () => ({
  plugins: [react({ compiler: true })],
  define: {
    __BUILD_SETTINGS__: JSON.stringify({ FIREBASE_ALLOW_ANON: 'false' }),
    __FOR_LOCAL_CLOUD__: 'true',
  },
});

/** Threads start faster than processes. Tests fail by what they find, never because the machine is busy. */
const running = {
  pool: 'threads',
  testTimeout: 180_000,
  hookTimeout: 180_000,
  expect: { poll: { timeout: 30_000 } },
} as const;

/** The words after "vitest run". */
const namesFiles = process.argv.slice(3).some((word) => !word.startsWith('-'));

export default defineConfig({
  test: {
    // What tests that passed wrote to the console interests nobody.
    silent: 'passed-only',
    maxWorkers: workersFor(namesFiles ? 'a few' : 'all'),
    projects: [
      {
        ...shared(),
        resolve: { alias },
        test: {
          ...running,
          name: 'rules',
          include: ['{src,local-cloud,tools}/**/*.test.ts'],
          exclude: ['**/*.cloud.test.ts', '**/*.dom.test.ts'],
        },
      },
      {
        ...shared(),
        resolve: { alias },
        test: {
          ...running,
          name: 'screens',
          include: ['src/**/*.test.tsx', 'src/**/*.dom.test.ts'],
          exclude: ['**/*.cloud.test.tsx'],
          environment: 'jsdom',
          setupFiles: 'tools/patientWaits.ts',
        },
      },
      {
        ...shared(),
        resolve: { alias: [...alias, browserBuild('firestore'), browserBuild('storage')] },
        test: {
          ...running,
          name: 'cloud',
          include: ['{src,local-cloud}/**/*.cloud.test.{ts,tsx}'],
          environment: 'jsdom',
          globalSetup: 'local-cloud/testing/startForTests.ts',
          setupFiles: ['tools/patientWaits.ts', 'local-cloud/testing/pageOfTest.ts'],
          // The SDK may log after its test is over, and a line on its way to the runner would fail the run.
          disableConsoleIntercept: true,
          server: { deps: { inline: [/firebase/] } },
        },
      },
    ],
  },
});
