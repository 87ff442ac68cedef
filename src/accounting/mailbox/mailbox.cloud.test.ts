/*
 * Runs the mailbox's client functions against the local cloud, to check which rights each step
 * needs, what is stored afterwards and what the user is told. The cloud tests sign in anew
 * whenever the rights change. Steps within a test build on each other, so their order matters:
 * later counts depend on what earlier calls imported or deleted.
 */
import { collection, doc, getDocs, updateDoc } from 'firebase/firestore';
import { expect, test, vi } from 'vitest';
import { gmailSyncErrorMessage } from '@/accounting/mailbox/gmailErrors';
import { INBOX_COLLECTION } from '@/accounting/mailbox/inboxRecord';
import {
  deleteInboxRecords,
  fetchInboxAttachment,
  saveInboxState,
} from '@/accounting/mailbox/inboxService';
import { readGmailConnection, syncMailbox } from '@/accounting/mailbox/mailboxSync';
import { db } from '@/core/cloud/cloudClient';
import { callFunction } from '@/core/documents/callables';
import { documentsOfMail } from '../../../local-cloud/callables/mailbox/storedMail';
import { AUTHORIZATION_CODE } from '../../../local-cloud/outside/mailAuthorization';
import {
  layOut,
  signInWith,
  startTimeAt,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

/**
 * Direct Firestore access is refused with this code; refusals by the callables are matched by
 * their message instead.
 */
const REFUSED = { code: 'permission-denied' };

/**
 * Lays out a mail with one file. The bytes 0, 200, 255 are not valid UTF-8, so any detour through
 * text would show in the comparison.
 */
const layOutMail = (id: string, name: string) =>
  layOut(
    documentsOfMail(
      {
        id,
        receivedAt: new Date(),
        files: [{ name, mimeType: 'application/pdf', content: Buffer.from([0, 200, 255]) }],
      },
      new Date(),
    ),
  );

test('A file is given only with its own record, and goes with it', async () => {
  await layOutMail('a', 'a.pdf');
  await layOutMail('b', 'b.zip');
  const path = 'facturas_electronicas/a/a.pdf';
  await signInWith(['buzon:revisar']);
  await expect(fetchInboxAttachment('a', path)).rejects.toThrow('No tienes permiso');
  await expect(deleteInboxRecords({ docIds: ['a'] })).rejects.toThrow('No tienes permiso');

  await signInWith(['buzon:descargar', 'buzon:limpiar']);
  expect([...(await fetchInboxAttachment('a', path)).bytes]).toEqual([0, 200, 255]);
  // The right to download is held here; the call fails because the path belongs to record "a".
  await expect(fetchInboxAttachment('b', path)).rejects.toThrow('no pertenece');
  // File contents can't be read from the collection directly, even with the right to download.
  await expect(getDocs(collection(db, 'buzon_adjuntos'))).rejects.toMatchObject(REFUSED);
  // One malformed id refuses the whole call, so "b" must survive it.
  await expect(deleteInboxRecords({ docIds: ['b', 'a/b/c'] })).rejects.toThrow('inválido');

  // The ZIP makes "b" an electronic invoice, so only "a" goes.
  expect(await deleteInboxRecords({ documentType: 'SOPORTE' })).toMatchObject({
    deletedRecords: 1,
  });
  // "a" is already gone and only "b" counts. The number would be 0 had the refused call deleted
  // it.
  expect(await deleteInboxRecords({ docIds: ['a', 'b'] })).toMatchObject({ deletedRecords: 1 });
  expect(await storedIn('buzon_adjuntos')).toEqual([]);
});

test('Reviewing and discarding are rights of their own, and touch nothing else', async () => {
  await layOutMail('c', 'c.pdf');
  // `saveInboxState` needs no more than the id; the missing review fields are then written as null
  // when discarding.
  const record = { id: 'c' };
  await signInWith(['buzon:descartar']);
  await expect(saveInboxState(record, 'REVISADA', 'Ana')).rejects.toMatchObject(REFUSED);
  await saveInboxState(record, 'DESCARTADA', 'Ana');

  await signInWith(['buzon:revisar']);
  await saveInboxState(record, 'REVISADA', 'Eva');
  await expect(saveInboxState(record, 'DESCARTADA', 'Eva')).rejects.toMatchObject(REFUSED);
  // The right to review covers the state and its signature, not other fields such as the total.
  await expect(updateDoc(doc(db, INBOX_COLLECTION, 'c'), { total: 1 })).rejects.toMatchObject(
    REFUSED,
  );
  expect(await stored(`${INBOX_COLLECTION}/c`)).toMatchObject({
    estado: 'REVISADA',
    reviewedBy: 'Eva',
    reviewedAt: expect.any(Date),
  });
});

test('An expired mailbox is authorized again, and its mails come once, by their days, also when they were deleted', async () => {
  await startTimeAt(new Date('2026-09-17T15:00Z'));
  await signInWith(['buzon:sincronizar']);
  // `findGoogleOAuth` reads this same global. The callback runs within `requestCode`, so a code
  // arrives without a popup.
  vi.stubGlobal('google', {
    accounts: {
      oauth2: {
        initCodeClient: ({ callback }: { callback(response: object): void }) => ({
          requestCode: () => callback({ code: AUTHORIZATION_CODE }),
        }),
      },
    },
  });
  // A made-up code has to be refused. Had the call succeeded, `forged` would yield no text and the
  // match would fail.
  const forged = callFunction('exchangeGmailAuthorizationCode', { code: 'x', redirectUri: 'y' });
  expect(await forged.catch(gmailSyncErrorMessage)).toMatch(/no aceptó el código/);

  const days = { start: '2026-09-14', end: '2026-09-16' };
  // Claiming an authorization sends `syncMailbox` down the stored-token path, where the server
  // finds it expired. The outcome is a text and an unauthorized connection, not an error.
  const believed = { ...(await readGmailConnection('electronica')), authorized: true };
  const expired = await syncMailbox('electronica', believed, days);
  expect(expired.text).toMatch(/venció. Pulsa ELECTRÓNICA nuevamente/);

  // The returned connection is no longer authorized, so this call obtains a code and exchanges it.
  const first = await syncMailbox('electronica', expired.connection, days);
  expect(first.text).toBe('Gmail sincronizado. Nuevas: 2. Ya existentes: 0.');
  // Now the stored authorization is used, without limits on the days. The 2 mails from before are
  // recognized and 14 are new, 16 in all.
  const second = await syncMailbox('electronica', first.connection, { start: '', end: '' });
  expect(second.text).toBe('Gmail sincronizado. Nuevas: 14. Ya existentes: 2.');
  expect(await readGmailConnection('erp')).toMatchObject({ authorized: false });

  await signInWith(['buzon:sincronizar', 'buzon:limpiar']);
  await deleteInboxRecords({ documentType: 'ELECTRONICA' });
  // Everything was deleted, yet all 16 count as existing: deleted mails don't come back with the
  // next sync.
  const third = await syncMailbox('electronica', first.connection, { start: '', end: '' });
  expect(third.text).toBe('Gmail sincronizado. Nuevas: 0. Ya existentes: 16.');
});

// In the third case the details come first and the "Firebase:" prefix is gone. Even null has to
// give a readable text.
test.each([
  [{ code: 'functions/internal', message: 'INTERNAL' }, /falló internamente/],
  [{ code: 'functions/not-found', message: 'NOT_FOUND' }, /no está desplegada/],
  [{ code: 'functions/internal', message: 'Firebase: Cuota.', details: 'Gmail:' }, /^Gmail: Cuota/],
  [null, /No fue posible sincronizar/],
])('The failure %j is told as %s', (error, text) => {
  expect(gmailSyncErrorMessage(error)).toMatch(text);
});
