// npm run journeys -- WORDS: plays the journeys whose file or title holds the words on the built application.
import { spawn } from 'node:child_process';
import { findChromium } from './chromium';
import { journeyBuild } from './journeyBuild';

let browser: string;
try {
  browser = findChromium();
} catch (error) {
  console.error((error as Error).message);
  process.exit(1);
}

const folder = await journeyBuild();

const words = process.argv.slice(2).join(' ');
const runner = spawn(
  process.execPath,
  [
    'node_modules/playwright/cli.js',
    'test',
    '--config=journeys/playwright.config.ts',
    ...(words ? [`--grep=${words.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')}`] : []),
  ],
  { stdio: 'inherit', env: { ...process.env, CHROMIUM: browser, BUILT_APPLICATION: folder } },
);
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.on(signal, () => runner.kill(signal));
runner.once('exit', (code) => process.exit(code ?? 1));
