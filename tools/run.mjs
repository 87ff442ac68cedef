// node tools/run.mjs NAME …: installs what is missing, then runs tools/NAME.ts in this process.
import { fileURLToPath } from 'node:url';
import { installMissing } from './installMissing.mjs';

process.chdir(fileURLToPath(new URL('..', import.meta.url)));
installMissing();

const [name, ...words] = process.argv.slice(2);
process.argv.splice(2, Number.POSITIVE_INFINITY, ...words);
const { register } = await import('tsx/esm/api');
register();
await import(`./${name}.ts`);
