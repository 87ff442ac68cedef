// npm run journeys -- NAME …: builds the application and plays the journeys whose file or title holds the words.
import { spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { buildForLocalCloud } from './buildForLocalCloud';
import { findChromium } from './chromium';

let browser: string;
try {
  browser = findChromium();
} catch (error) {
  console.error((error as Error).message);
  process.exit(1);
}

// A folder of its own, so that several people can play journeys in one work tree.
const folder = mkdtempSync(join(tmpdir(), 'solvane-journeys-'));
process.once('exit', () => rmSync(folder, { recursive: true, force: true }));
await buildForLocalCloud(folder);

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
