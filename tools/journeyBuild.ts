import { createHash } from 'node:crypto';
import {
  existsSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  utimesSync,
} from 'node:fs';
import { join } from 'node:path';
import { clientSettings } from '../vite.config';
import { buildForLocalCloud } from './buildForLocalCloud';

const BUILDS = 'node_modules/.cache/journeys';
/** Everything from which the built application is made. */
const SOURCES = [
  'src',
  'public',
  'journeys/pages',
  'index.html',
  'package-lock.json',
  'vite.config.ts',
  'tools/bridgePage.ts',
  'tools/buildForLocalCloud.ts',
  'tools/bundleAlone.ts',
  'tools/releaseFiles.ts',
];
/** Milliseconds for which a build that nobody asks for any more is kept; somebody may be playing with it. */
const KEPT = 3_600_000;

/**
 * The folder of the application as the sources stand, built only when they have changed. Several people may ask at once
 * in one work tree: a build gets its final name when it is complete, and is never written again.
 */
export async function journeyBuild(): Promise<string> {
  const finished = join(BUILDS, stateOfSources());
  if (!existsSync(finished)) {
    const unfinished = join(BUILDS, `unfinished-${process.pid}`);
    await buildForLocalCloud(unfinished);
    try {
      renameSync(unfinished, finished);
    } catch {
      // Somebody else was faster with the same build.
      rmSync(unfinished, { recursive: true, force: true });
    }
  }
  utimesSync(finished, new Date(), new Date());
  removeOldBuilds();
  return finished;
}

function stateOfSources(): string {
  const hash = createHash('sha256').update(JSON.stringify(clientSettings('production')));
  for (const path of SOURCES.flatMap(filesIn)) {
    hash.update(`${path}\0`).update(readFileSync(path)).update('\0');
  }
  return hash.digest('hex').slice(0, 16);
}

function filesIn(path: string): string[] {
  if (!existsSync(path)) return [];
  if (!statSync(path).isDirectory()) return [path];
  return readdirSync(path)
    .sort()
    .filter((name) => !/\.test\.tsx?$/.test(name))
    .flatMap((name) => filesIn(join(path, name)));
}

function removeOldBuilds(): void {
  for (const name of readdirSync(BUILDS)) {
    const path = join(BUILDS, name);
    const { mtimeMs } = statSync(path, { throwIfNoEntry: false }) ?? {};
    if (mtimeMs && Date.now() - mtimeMs > KEPT) rmSync(path, { recursive: true, force: true });
  }
}
