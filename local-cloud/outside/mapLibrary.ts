// Answers in place of the map provider's script, with the bundle of map-library/.
import { fileURLToPath } from 'node:url';
import type { OutsideService } from '../contract';
import type { Ground } from './map-library/answers';
import { knownAreas } from './places/knownPlaces';

async function makeBundle(): Promise<string> {
  const { build } = await import('vite');
  const ground: Ground = { ...knownAreas(), tilesUrl: process.env.MAP_TILES_URL?.trim() ?? '' };
  const entry = fileURLToPath(new URL('map-library/main.ts', import.meta.url));
  // Nothing is written to disk. The iife format runs as a plain script, in which
  // document.currentScript is set; scriptAddress needs that, and in a module it would be null.
  const built = await build({
    configFile: false,
    publicDir: false,
    logLevel: 'error',
    define: { __GROUND__: JSON.stringify(ground) },
    build: { write: false, lib: { entry, formats: ['iife'], name: 'mapaDePrueba' } },
  });
  // Vite gives one result or a list of them; flat makes a list of both.
  const [result] = [built].flat();
  if (!result || !('output' in result)) throw new Error('The map could not be bundled.');
  return result.output[0].code;
}

let bundle: Promise<string> | undefined;

export const outsideServices: readonly OutsideService[] = [
  {
    path: '/maps/api/js',
    async answer() {
      // The promise is kept and not the text, so requests that come during the first build wait
      // for that same build.
      bundle ??= makeBundle();
      return { contentType: 'text/javascript; charset=utf-8', body: await bundle };
    },
  },
];
