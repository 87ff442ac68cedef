// Works before node_modules exists: plain Node, no imports from packages.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));
const require = createRequire(import.meta.url);

/** Brings node_modules to what package-lock.json asks for; a fraction of a second when nothing is missing. */
export function installMissing() {
  if (!packagesMatchTheLock()) {
    console.log('Installing what is missing; the first time takes some minutes…');
    npm('install', '--no-audit', '--no-fund');
  }
  if (!databaseEngineLoads()) npm('rebuild', 'better-sqlite3');
  if (!databaseEngineLoads()) {
    console.error(
      'better-sqlite3 could not be compiled. It needs Python 3, make and a C++ compiler; then start again.',
    );
    process.exit(1);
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
  if (status !== 0) process.exit(status ?? 1);
}

/** Most installations of Node bring the headers that a compiled package needs; else they are downloaded. */
function headersOfThisNode() {
  const installation = dirname(dirname(process.execPath));
  const hasHeaders = existsSync(join(installation, 'include/node/node.h'));
  return hasHeaders ? { npm_config_nodedir: installation } : {};
}
