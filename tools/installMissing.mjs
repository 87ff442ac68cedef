// Works before node_modules exists: plain Node, no imports from packages.
import { spawnSync } from 'node:child_process';
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));

/** Brings node_modules to what package-lock.json asks for; a fraction of a second when nothing is missing. */
export function installMissing() {
  requireNode();
  if (packagesMatchTheLock()) return;
  const mark = waitForTurn();
  const status = packagesMatchTheLock() ? 0 : install();
  rmSync(mark, { force: true });
  if (status !== 0) process.exit(status);
}

/** With an older one the packages end in a SyntaxError that doesn't say why. */
function requireNode() {
  const { engines } = JSON.parse(readFileSync(`${root}/package.json`, 'utf8'));
  const oldest = engines.node.replace('>=', '');
  const { node } = process.versions;
  if (node.localeCompare(oldest, 'en', { numeric: true }) >= 0) return;
  console.error(`Solvane One needs Node ${oldest} or newer; this is Node ${node}.`);
  process.exit(1);
}

/** 0 when everything is there. */
function install() {
  console.log('Installing what is missing…');
  // npm writes it anew in place, also for a copy of this folder that shares its content by hard links.
  rmSync(`${root}/node_modules/.package-lock.json`, { force: true });
  const { status, error } = spawnSync('npm', ['install', '--no-audit', '--no-fund'], {
    cwd: root,
    stdio: ['ignore', 'inherit', 'inherit'],
    shell: process.platform === 'win32',
  });
  if (error) console.error(`npm could not be started: ${error.message}`);
  return status ?? 1;
}

/** Two installations at once, as of two terminals, would delete each other's files. */
function waitForTurn() {
  const mark = join(tmpdir(), `install${root.replaceAll(/[^\w]+/g, '-')}`);
  for (;;) {
    try {
      writeFileSync(mark, String(process.pid), { flag: 'wx' });
      return mark;
    } catch (error) {
      if (error.code !== 'EEXIST') throw error;
    }
    if (isGone(mark)) rmSync(mark, { force: true });
    else Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 500);
  }
}

/** Whether the process that left the mark has ended without taking it away. */
function isGone(mark) {
  try {
    process.kill(Number(readFileSync(mark, 'utf8')), 0);
    return false;
  } catch (error) {
    return error.code === 'ESRCH';
  }
}

function packagesMatchTheLock() {
  try {
    const wanted = packagesIn('package-lock.json');
    const present = packagesIn('node_modules/.package-lock.json');
    return Object.entries(wanted).every(
      ([path, { version, optional }]) => !path || optional || present[path]?.version === version,
    );
  } catch {
    return false;
  }
}

function packagesIn(lockFile) {
  return JSON.parse(readFileSync(`${root}/${lockFile}`, 'utf8')).packages;
}
