// npm run journeys -- WORDS: plays the journeys whose file or title holds the words on the built application.
import { spawn } from 'node:child_process';
import { rmSync } from 'node:fs';
import { resolve } from 'node:path';
import { findChromium } from './chromium';
import { journeyBuild } from './journeyBuild';
import { workersFor } from './workers';

let browser: string;
try {
  browser = findChromium();
} catch (error) {
  console.error((error as Error).message);
  process.exit(1);
}

const folder = await journeyBuild();
/** What the journeys of this run leave behind until each is over; several people may play the same ones. */
const unfinished = `${folder}-run-${process.pid}`;
process.once('exit', () => rmSync(unfinished, { recursive: true, force: true }));

const words = process.argv.slice(2).join(' ');
const runner = spawn(
  process.execPath,
  [
    'node_modules/playwright/cli.js',
    'test',
    '--config=journeys/playwright.config.ts',
    `--workers=${workersFor(words ? 'a few' : 'all')}`,
    ...(words ? [`--grep=${words.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')}`] : []),
  ],
  {
    stdio: 'inherit',
    env: {
      ...process.env,
      CHROMIUM: browser,
      BUILT_APPLICATION: folder,
      UNFINISHED_RESULTS: resolve(unfinished),
    },
  },
);
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => runner.kill(signal));
runner.once('exit', (code) => process.exit(code ?? 1));
