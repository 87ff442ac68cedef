// Types, format, lint and the habits of the house: of everything, or of the folders named.
import { spawnSync } from 'node:child_process';
import { readdirSync, readFileSync } from 'node:fs';
import {
  browserNumberFields,
  forbiddenImports,
  skippedByCompiler,
} from './habits/brokenHabits.mjs';
import { clockReadings } from './habits/clockReadings.mjs';
import { installMissing } from './installMissing.mjs';

installMissing();

const folders = process.argv.slice(2).map((folder) => folder.replace(/\/$/, ''));
const isAskedFor = (path) => !folders.length || folders.some((folder) => path.startsWith(folder));
const run = (command, ...words) =>
  spawnSync(`node_modules/.bin/${command}`, words, { encoding: 'utf8', maxBuffer: 1 << 28 });

const types = run('tsc', '--pretty', 'false');
// A complaint goes on in the indented lines below it.
const complaints = `${types.stdout}${types.stderr}`
  .trimEnd()
  .split(/\n(?! )/)
  .filter((complaint) => complaint && isAskedFor(complaint));
if (complaints.length) console.log(complaints.join('\n'));

const style = run(
  'biome',
  'check',
  '--error-on-warnings',
  '--max-diagnostics=60',
  ...(folders.length ? folders : ['.']),
);
if (style.status) console.log(style.stdout + style.stderr);

const brokenHabits = readdirSync('src', { recursive: true })
  .map((name) => `src/${name.replaceAll('\\', '/')}`)
  .filter((path) => /(?<!\.test|\.d)\.tsx?$/.test(path) && isAskedFor(path))
  .flatMap((path) => {
    const source = readFileSync(path, 'utf8');
    return [
      ...forbiddenImports(path, source),
      ...browserNumberFields(path, source),
      ...skippedByCompiler(path, source),
    ];
  });

// A reading may lie several modules deep, so it is sought in all of them.
const sources = new Map(
  readdirSync('src', { recursive: true })
    .map((name) => `src/${name.replaceAll('\\', '/')}`)
    .filter((path) => /(?<!\.test|\.d)\.tsx?$/.test(path))
    .map((path) => [path, readFileSync(path, 'utf8')]),
);
brokenHabits.push(...clockReadings(sources).filter(isAskedFor));
if (brokenHabits.length) console.log(brokenHabits.join('\n'));

// A compiler that was stopped has complained of nothing.
const typesFailed = complaints.length > 0 || (folders.length ? types.signal : types.status !== 0);
process.exit(typesFailed || style.status !== 0 || brokenHabits.length ? 1 : 0);
