import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from 'playwright';

/** Without a window's frame to draw it needs a third less of the processor than the whole browser. */
const HEADLESS_SHELL = 'chromium-headless-shell';

/** Path of a Chromium on this machine: the setting CHROMIUM, one on the PATH, or the one that Playwright installed. */
export function findChromium(): string {
  const set = process.env.CHROMIUM;
  if (set) {
    if (existsSync(set)) return set;
    throw new Error(`CHROMIUM names ${set}, which doesn't exist.`);
  }
  const found = onPath() ?? playwrightsOwn();
  if (found) return found;

  if (process.getuid?.() === 0 && existsSync('/etc/debian_version')) {
    console.log(`Installing the package ${HEADLESS_SHELL}…`);
    const aptGet = (...words: string[]) =>
      spawnSync('apt-get', ['-qq', ...words], {
        stdio: ['ignore', 'ignore', 'inherit'],
        env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
      });
    aptGet('update');
    aptGet('install', '-y', HEADLESS_SHELL);
    if (!onPath()) aptGet('install', '-y', 'chromium');
    const installed = onPath();
    if (installed) return installed;
  }
  throw new Error(
    'No Chromium was found. Install it (on Debian: apt-get install chromium; elsewhere: npx playwright install chromium), or name its path in the setting CHROMIUM.',
  );
}

function onPath(): string | undefined {
  const names = [
    HEADLESS_SHELL,
    'chromium',
    'chromium-browser',
    'google-chrome-stable',
    'google-chrome',
  ];
  const folders = (process.env.PATH ?? '').split(delimiter).filter(Boolean);
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(existsSync);
}

function playwrightsOwn(): string | undefined {
  const path = chromium.executablePath();
  return existsSync(path) ? path : undefined;
}
