/*
 * Runs the Firebase SDK for sign-in, callables and storage against a local cloud started in this
 * process, and checks what comes back, refusals included. The tests share one cloud, one SDK
 * client and the project services, so files and the signed-in user pass from one test to the next.
 * Order matters: the first test deletes its account and leaves nobody signed in, which the
 * callable test counts on. An old or a forged token is sent with plain fetch, since the SDK sends
 * its current one.
 */
import {
  createUserWithEmailAndPassword,
  deleteUser,
  EmailAuthProvider,
  reauthenticateWithCredential,
  signInAnonymously,
  signInWithEmailAndPassword,
  signOut,
  type User,
  updatePassword,
  updateProfile,
} from 'firebase/auth';
import { httpsCallable } from 'firebase/functions';
import {
  deleteObject,
  getDownloadURL,
  getMetadata,
  listAll,
  ref,
  uploadBytes,
  uploadBytesResumable,
} from 'firebase/storage';
import { afterAll, expect, test } from 'vitest';
import { type AccessCheck, CallableError } from '../contract';
import { openSdk } from '../testing/sdkClient';
import { startLocalCloud } from './startLocalCloud';

const access: AccessCheck = {
  readsWhole: () => false,
  allows: () => false,
  // Reading needs a signed-in caller; other actions go by the content type alone, whoever asks.
  allowsFile: ({ action, contentType, caller }) =>
    action === 'read' ? caller !== null : contentType === 'image/png',
};
/**
 * No file is given, so the data stays in memory; triggers and indexes are still read from their
 * usual files.
 */
const cloud = await startLocalCloud({
  access,
  outside: [{ path: '/precios/*', answer: ({ url }) => ({ body: url.pathname }) }],
  isControlled: true,
  callables: {
    eco: ({ data, caller }) => ({ data, uid: caller?.uid ?? null }),
    cerrar() {
      throw new CallableError('failed-precondition', 'El pedido ya está cerrado.', { pedido: 7 });
    },
  },
});
const { auth, functions, storage, close } = openSdk(cloud, 'services');
// The client closes first, while the server can still answer it.
afterAll(async () => {
  await close();
  await cloud.stop();
});

/**
 * Turns success and failure alike into a word that expect can compare.
 */
const codeOf = (work: Promise<unknown>) =>
  work.then(
    () => 'done',
    ({ code }) => code,
  );

test('accounts, passwords and the codes of what goes wrong', async () => {
  const create = (email: string, password: string) =>
    codeOf(createUserWithEmailAndPassword(auth, email, password));
  // The account is made with a lower-case address, so this finds it only if case is ignored.
  const signIn = (password: string) =>
    codeOf(signInWithEmailAndPassword(auth, 'Ana@Tienda.co', password));
  const user = () => auth.currentUser as User;

  expect(await create('ana@tienda.co', 'corta')).toBe('auth/weak-password');
  expect(await create('nada', 'secreto1')).toBe('auth/invalid-email');
  expect(await create('ana@tienda.co', 'secreto1')).toBe('done');
  expect(await create('ANA@tienda.co', 'secreto1')).toBe('auth/email-already-in-use');
  await updateProfile(user(), { displayName: 'Ana Núñez' });
  // Kept from before the password change; it carries the old generation, which the change leaves
  // behind.
  const oldSession = user().refreshToken;
  expect(await codeOf(updatePassword(user(), 'secreto2'))).toBe('done');
  // Forces a renewal with the tokens that the change returned, so this session goes on.
  await user().getIdToken(true);
  const renewal = await fetch(
    `${cloud.services}/securetoken.googleapis.com/v1/token?key=services`,
    { method: 'POST', body: new URLSearchParams({ refresh_token: oldSession }).toString() },
  );
  expect((await renewal.json()).error.message).toBe('TOKEN_EXPIRED');

  await signOut(auth);
  expect(await signIn('secreto1')).toBe('auth/invalid-credential');
  // A plan serves once: the next sign-in is refused, and the same call after it passes.
  cloud.project('services').failures?.plan({
    call: 'signIn',
    how: 'refuse',
    status: 'TOO_MANY_ATTEMPTS_TRY_LATER',
  });
  expect(await signIn('secreto2')).toBe('auth/too-many-requests');
  expect(await signIn('secreto2')).toBe('done');
  expect(user().displayName).toBe('Ana Núñez');
  const credential = EmailAuthProvider.credential('ana@tienda.co', 'secreto2');
  await reauthenticateWithCredential(user(), credential);
  await deleteUser(user());
  // A deleted account gives the same code as a wrong password.
  expect(await signIn('secreto2')).toBe('auth/invalid-credential');
});

test('a callable knows who calls, and its refusal arrives as a sentence', async () => {
  const call = async (name: string, data: unknown) =>
    (await httpsCallable<unknown, unknown>(functions, name)(data)).data;
  expect(await call('eco', { a: 'ñ' })).toEqual({ data: { a: 'ñ' }, uid: null });
  const { user } = await signInAnonymously(auth);
  expect(await call('eco', null)).toEqual({ data: null, uid: user.uid });
  await expect(call('cerrar', null)).rejects.toMatchObject({
    code: 'functions/failed-precondition',
    message: expect.stringContaining('El pedido ya está cerrado.'),
    details: { pedido: 7 },
  });
  await expect(call('nadie', null)).rejects.toMatchObject({ code: 'functions/not-found' });
});

test('nobody can make up a token', async () => {
  // Header and claims without a signature; the dot added in the request leaves that third part
  // empty.
  const forged = [{ alg: 'none' }, { aud: 'services', sub: 'x', email: 'jefa@tienda.co' }]
    .map((part) => Buffer.from(JSON.stringify(part)).toString('base64url'))
    .join('.');
  const answer = await fetch(`${cloud.services}/services/us-central1/eco`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${forged}.` },
    body: '{"data":1}',
  });
  // The call is not refused but runs as nobody's, hence the null uid.
  expect(await answer.json()).toEqual({ result: { data: 1, uid: null } });
});

test('files: upload, address, facts, list, deletion, and what the rules refuse', async () => {
  await signInAnonymously(auth);
  const photo = ref(storage, 'firmas/pedido 7/ñ.png');
  const content = new Uint8Array([1, 2, 3, 13, 10, 45, 45]);
  const facts = { contentType: 'image/png', customMetadata: { pedido: '7' } };
  await uploadBytes(photo, content, facts);
  expect((await getMetadata(photo)).customMetadata).toEqual({ pedido: '7' });
  const shown = await fetch(await getDownloadURL(photo));
  expect(shown.headers.get('content-type')).toBe('image/png');
  expect(new Uint8Array(await shown.arrayBuffer())).toEqual(content);
  expect(await codeOf(uploadBytes(photo, content, { contentType: 'text/html' }))).toBe(
    'storage/unauthorized',
  );

  // Values run from 0 to 250. As 251 does not divide a chunk of 262,144 bytes (100 are left over),
  // a piece lost or misplaced shows in the comparison.
  const large = Uint8Array.from({ length: 700_000 }, (_, index) => index % 251);
  await uploadBytesResumable(ref(storage, 'firmas/grande'), large, { contentType: 'image/png' });
  const back = await fetch(await getDownloadURL(ref(storage, 'firmas/grande')));
  expect(Buffer.from(await back.arrayBuffer()).equals(large)).toBe(true);

  // The listing goes one level deep: firmas/grande is an item, while firmas/pedido 7/ñ.png appears
  // as the prefix pedido 7.
  const { items, prefixes } = await listAll(ref(storage, 'firmas'));
  expect([items, prefixes].map((list) => list.map(({ name }) => name))).toEqual([
    ['grande'],
    ['pedido 7'],
  ]);
  // Written past the rules, which would refuse an upload that is not image/png.
  cloud.project('services').files.write('viejo.txt', Buffer.from('hola'));
  expect(await codeOf(deleteObject(ref(storage, 'viejo.txt')))).toBe('storage/unauthorized');
  expect(await codeOf(getDownloadURL(ref(storage, 'nada')))).toBe('storage/object-not-found');
});

test('stand-ins for outside services answer below their own address, and fail when told to', async () => {
  const ask = () => fetch(`${cloud.services}/outside/services/precios/1`);
  expect(await (await ask()).text()).toBe('/precios/1');
  // Planned under the service's path pattern, not the path asked for; UNAVAILABLE becomes HTTP
  // 503.
  cloud.project('services').failures?.plan({
    call: '/precios/*',
    how: 'refuse',
    status: 'UNAVAILABLE',
  });
  expect((await ask()).status).toBe(503);
});
