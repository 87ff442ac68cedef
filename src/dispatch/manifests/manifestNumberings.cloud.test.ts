import { setLogLevel } from 'firebase/firestore';
import { beforeEach, expect, test } from 'vitest';
import {
  getManifestNumberings,
  saveManifestNumberings,
} from '@/dispatch/manifests/manifestNumberings';
import { fail, layOut, signInWith, stored } from '../../../local-cloud/testing/testProject';

setLogLevel('silent');

const PATH = 'configuracion/maestroNumeracionesManifiestos';
const entry = (id: string, siguienteNum: number) => ({
  id,
  resolucion: '',
  prefijo: id,
  numInicial: 1,
  numFinal: 100,
  siguienteNum,
  activa: id === 'A',
});

beforeEach(async () => {
  await signInWith(['ajustes:editar_numeracion']);
  await layOut({ [PATH]: { items: [entry('A', 7), entry('B', 1)] } });
});

test('saving numberings leaves alone what dispatches and colleagues have changed meanwhile', async () => {
  const [a, b] = await getManifestNumberings();
  if (!a || !b) throw new Error('The entries are missing.');
  await layOut({ [PATH]: { numeraciones: [entry('A', 9), entry('B', 1), entry('D', 3)] } });
  const edited = [{ ...a, prefijo: 'MAN-' }, { ...b, siguienteNum: 20 }, entry('C', 1)];
  const shown = await saveManifestNumberings(edited);
  const numeraciones = [
    { prefijo: 'MAN-', siguienteNum: 9 },
    { siguienteNum: 20 },
    { id: 'C' },
    { id: 'D', siguienteNum: 3 },
  ];
  expect(await stored(PATH)).toMatchObject({ numeraciones });
  await saveManifestNumberings(shown);
  expect(await stored(PATH)).toMatchObject({ numeraciones });
});

test('after a failed read nothing is saved over the stored ranges', async () => {
  await fail({ call: 'read', path: PATH, how: 'refuse', status: 'PERMISSION_DENIED' });
  await expect(getManifestNumberings()).rejects.toThrow();
  await expect(saveManifestNumberings([entry('C', 1)])).rejects.toThrow(
    'Fallo al guardar la configuración de numeraciones de manifiestos.',
  );
  expect(await stored(PATH)).toMatchObject({ items: [{ id: 'A' }, { id: 'B' }] });
});
