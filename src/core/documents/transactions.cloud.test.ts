import { FirebaseError } from 'firebase/app';
import type { User } from 'firebase/auth';
import { doc } from 'firebase/firestore';
import { expect, test, vi } from 'vitest';
import { auth, db } from '@/core/cloud/cloudClient';
import { writeAtomically } from '@/core/documents/writeAtomically';
import { getErrorText } from '@/core/messages/errorText';
import { fail, signInWith, stored } from '../../../local-cloud/testing/testProject';

test('an expired session without a connection is told, and the database goes on working', async () => {
  await signInWith(['cargue:productos']);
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
