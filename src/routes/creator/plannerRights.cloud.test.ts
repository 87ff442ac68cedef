/*
 * Checks against the local cloud project that a user with just `visitas:ver` is denied each of
 * these writes.
 */
import { doc, setDoc } from 'firebase/firestore';
import { expect, test } from 'vitest';
import { db } from '@/core/cloud/cloudClient';
import { layOut, signInWith } from '../../../local-cloud/testing/testProject';

test('who may only look writes no zone, route, channel rule or client', async () => {
  // Laid out beforehand, so that writing them tests changes; the two paths added in the loop test
  // new documents.
  const kept = ['zonas_distribucion/z-1', 'rutas_optimizadas/r-1', 'clientes/C-1'];
  await layOut(Object.fromEntries(kept.map((path) => [path, { zona: 'Norte' }])));
  await signInWith(['visitas:ver']);
  for (const path of [...kept, 'rutas_optimizadas/new', 'configuracion/reglas_canales']) {
    await expect(setDoc(doc(db, path), { zona: 'Sur' }), path).rejects.toMatchObject({
      code: 'permission-denied',
    });
  }
});
