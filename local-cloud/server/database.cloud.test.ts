/*
 * Takes the app's own Firestore client through a refused read, a sign-in, a read and a write, and
 * compares the result with what the server has stored.
 */
import { doc, getDoc, setDoc } from 'firebase/firestore';
import { expect, test } from 'vitest';
import { db } from '@/core/cloud/cloudClient';
import { layOut, signInWith, stored } from '../testing/testProject';

test('first', async () => {
  await layOut({ 'clientes/a': { nombre: 'Ñandú', when: new Date(0) } });
  // Nobody has signed in yet, so the read has to fail; the error is turned into its code.
  const code = await getDoc(doc(db, 'clientes/a')).catch((e) => e.code);
  expect(code).toBe('permission-denied');
  await signInWith(['admin:full_access']);
  expect((await getDoc(doc(db, 'clientes/a'))).data()?.nombre).toBe('Ñandú');
  await setDoc(doc(db, 'clientes/b'), { n: 1 });
  expect(await stored('clientes/b')).toEqual({ n: 1 });
  expect(await stored('clientes/a')).toEqual({ nombre: 'Ñandú', when: new Date(0) });
});
