// Types, format and lint: of everything, or of the folders named.
import { spawnSync } from 'node:child_process';

const folders = process.argv.slice(2).map((folder) => folder.replace(/\/$/, ''));
const run = (command, ...words) =>
  spawnSync(`node_modules/.bin/${command}`, words, { encoding: 'utf8', maxBuffer: 1 << 28 });

const types = run('tsc', '--pretty', 'false');
const complaints = `${types.stdout}${types.stderr}`
  .split('\n')
  .filter((line) => line && (!folders.length || folders.some((folder) => line.startsWith(folder))));
if (complaints.length) console.log(complaints.join('\n'));

const style = run('biome', 'check', '--max-diagnostics=60', ...(folders.length ? folders : ['.']));
if (style.status) console.log(style.stdout + style.stderr);

const typesFailed = folders.length ? complaints.length > 0 : types.status !== 0;
process.exit(typesFailed || style.status !== 0 ? 1 : 0);
