import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import type { AccessCheck, Callables, OutsideService, Trigger } from '../contract';
import type { CompositeIndex } from './database/compositeIndexes';

const localCloud = dirname(dirname(fileURLToPath(import.meta.url)));
const folderOf = (name: string) => join(localCloud, name);
const load = (folder: string, file: string) => import(pathToFileURL(join(folder, file)).href);

/** Every module of a folder. One that cannot be loaded is told and left out, so that the others work on. */
async function modulesIn(name: string): Promise<{ file: string; module: object }[]> {
  const folder = folderOf(name);
  if (!existsSync(folder)) return [];
  const files = readdirSync(folder).filter((file) => /^[^.]+\.ts$/.test(file));
  const modules = await Promise.all(
    files.sort().map(async (file) => {
      try {
        return { file, module: (await load(folder, file)) as object };
      } catch (error) {
        console.error(`local-cloud/${name}/${file} cannot be loaded:`, error);
        return [];
      }
    }),
  );
  return modules.flat();
}

/** The operations of all files in callables/. */
export async function readCallables(): Promise<Callables> {
  const all: Callables = {};
  for (const { file, module } of await modulesIn('callables')) {
    const { callables = {} } = module as { callables?: Callables };
    for (const [name, callable] of Object.entries(callables)) {
      if (Object.hasOwn(all, name)) throw new Error(`${file} defines ${name} a second time.`);
      all[name] = callable;
    }
  }
  return all;
}

/** The triggers of all files in triggers/. */
export async function readTriggers(): Promise<Trigger[]> {
  return (await modulesIn('triggers')).flatMap(
    ({ module }) => (module as { triggers?: Trigger[] }).triggers ?? [],
  );
}

/** The stand-ins of all files in outside/. */
export async function readOutsideServices(): Promise<OutsideService[]> {
  return (await modulesIn('outside')).flatMap(
    ({ module }) => (module as { outsideServices?: OutsideService[] }).outsideServices ?? [],
  );
}

/** The rules of access/; null while there are none. */
export async function readAccessCheck(): Promise<AccessCheck | null> {
  const folder = folderOf('access');
  if (!existsSync(join(folder, 'accessCheck.ts'))) return null;
  const { accessCheck }: { accessCheck: AccessCheck } = await load(folder, 'accessCheck.ts');
  return accessCheck;
}

/** What the service's own tool deploys. */
export function readIndexes(): CompositeIndex[] {
  const file = join(dirname(localCloud), 'firestore.indexes.json');
  return JSON.parse(readFileSync(file, 'utf8')).indexes;
}
