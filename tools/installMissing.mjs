// Works before node_modules exists: plain Node, no imports from packages.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));
const require = createRequire(import.meta.url);

/** Brings node_modules to what package-lock.json asks for; a fraction of a second when nothing is missing. */
export function installMissing() {
  if (packagesMatchTheLock() && databaseEngineLoads()) return;
  const mark = waitForTurn();
  const status = installNow();
  rmSync(mark, { force: true });
  if (status !== 0) process.exit(status);
}

/** 0 when everything is there. */
function installNow() {
  if (!packagesMatchTheLock()) {
    console.log('Installing what is missing; the first time takes some minutes…');
    const status = npm('install', '--no-audit', '--no-fund');
    if (status !== 0) return status;
  }
  if (databaseEngineLoads()) return 0;
  const status = npm('rebuild', 'better-sqlite3');
  if (status !== 0 || databaseEngineLoads()) return status;
  console.error(
    'better-sqlite3 could not be compiled. It needs Python 3, make and a C++ compiler; then start again.',
  );
  return 1;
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

/** A compiled package fails when its build was skipped, or was made for another Node. */
function databaseEngineLoads() {
  try {
    const Database = require('better-sqlite3');
    new Database(':memory:').close();
    return true;
  } catch {
    return false;
  }
}

function npm(...words) {
  const { status, error } = spawnSync('npm', words, {
    cwd: root,
    env: { ...headersOfThisNode(), ...process.env },
    stdio: ['ignore', 'inherit', 'inherit'],
    shell: process.platform === 'win32',
  });
  if (error) console.error(`npm could not be started: ${error.message}`);
  return status ?? 1;
}

/** Most installations of Node bring the headers that a compiled package needs; else they are downloaded. */
function headersOfThisNode() {
  const installation = dirname(dirname(process.execPath));
  const hasHeaders = existsSync(join(installation, 'include/node/node.h'));
  return hasHeaders ? { npm_config_nodedir: installation } : {};
}
