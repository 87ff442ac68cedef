import { FirebaseError } from 'firebase/app';
import type { User } from 'firebase/auth';
import { doc, increment } from 'firebase/firestore';
import { beforeAll, expect, test, vi } from 'vitest';
import { auth, db } from '@/core/cloud/cloudClient';
import { type DocumentWrite, writeAtomically } from '@/core/documents/writeAtomically';
import { writeForLater } from '@/core/documents/writeForLater';
import { alertModalRef } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import {
  callsOf,
  fail,
  forgetCalls,
  layOut,
  signInWith,
  stored,
} from '../../../local-cloud/testing/testProject';

beforeAll(() => signInWith(['cargue:productos'], { id: 'u-1' }));

test('an expired session without a connection is told, and the database goes on working', async () => {
  const document = doc(db, 'productos', 'A');
  const save = () => writeAtomically([{ action: 'merge', document, fields: { nombre: 'Café' } }]);
  vi.spyOn(auth.currentUser as User, 'getIdToken').mockRejectedValueOnce(
    new FirebaseError('auth/network-request-failed', 'Firebase: Error'),
  );
  const refusal = await save().catch(getErrorText);
  expect(refusal).toContain('No hay conexión');

  await fail({ call: 'write', how: 'loseAnswer' });
  await save();
  expect(await stored('productos/A')).toEqual({ nombre: 'Café' });
});

test('with a new document among them, writes whose answer was lost are stored once', async () => {
  await layOut({ 'productos/B': { stock_disponible: 1 } });
  await fail({ call: 'write', how: 'loseAnswer' });
  await writeAtomically([
    {
      action: 'update',
      document: doc(db, 'productos/B'),
      fields: { stock_disponible: increment(5) },
    },
    {
      action: 'create',
      document: doc(db, 'historial_cambios_inventario/b-1'),
      fields: { usuarioId: 'u-1' },
    },
  ]);
  expect(await stored('productos/B')).toEqual({ stock_disponible: 6 });
});

test('without a connection somebody who waits is told at once, and nothing is sent later', async () => {
  await forgetCalls();
  const isOnline = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  const write: DocumentWrite = {
    action: 'replace',
    document: doc(db, 'productos/C'),
    fields: { nombre: 'Sal' },
  };
  await expect(writeAtomically([write])).rejects.toThrow('No hay conexión');
  isOnline.mockRestore();
  expect(await callsOf('write')).toEqual([]);

  await layOut({ 'productos/C': { nombre: 'Azúcar', marca: 'Valle' } });
  await writeAtomically([write]);
  expect(await stored('productos/C')).toEqual({ nombre: 'Sal' });
});

test('of what may wait, the server’s refusal is told in the end', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const show = vi.fn();
  alertModalRef.current = { show, confirm: vi.fn() };
  const refused = doc(db, 'roles/x');
  writeForLater([{ action: 'merge', document: refused, fields: {} }], 'No se guardó la visita.');
  await vi.waitFor(() =>
    expect(show).toHaveBeenCalledWith(
      'No se guardó la visita. No tienes permiso para hacer esta operación.',
      'error',
    ),
  );
  alertModalRef.current = null;
});
