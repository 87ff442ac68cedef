/*
 * Exercises the user directory, the user lifecycle and account provisioning through the real
 * Firebase client against a local cloud that is started here. The server starts first, then its
 * address is put into the document, and only then are the client's modules loaded, since they read
 * that address while loading. The tests share one database and one client: the first signs the
 * manager in, and the later ones do no sign-in of their own, so they build on its session and must
 * keep their order.
 */
import { afterAll, expect, test, vi } from 'vitest';
import { startLocalCloud } from '../../../local-cloud/server/startLocalCloud';

const cloud = await startLocalCloud();
// `terminate` and `db` are declared further down; this works because the callback runs after the
// tests, when both have their values. The client closes before the server it talks to.
afterAll(async () => {
  await terminate(db);
  await cloud.stop();
});
const { firestore, services } = cloud;
const address = { project: 'personas', demoProject: '', firestore, services };
document.body.innerHTML = `<script type="application/json" id="local-cloud">${JSON.stringify(address)}</script>`;
// The address is read when the client's modules are loaded, and the server has loaded one of them.
vi.resetModules();
/**
 * These imports have to be dynamic: static ones would be hoisted and run before the address stands
 * in the document.
 */
const { signInWithEmailAndPassword } = await import('firebase/auth');
const { doc, getDocFromServer, terminate } = await import('firebase/firestore');
const { auth, db } = await import('@/core/cloud/cloudClient');
const directory = await import('@/core/users/userDirectory');
const lifecycle = await import('@/core/users/userLifecycle');
const { provisionAuthUser } = await import('@/core/users/managedAccounts');

const MANAGER = { email: 'marta@tienda.co', password: 'clave-1234' };

/** Somebody who manages users without full access, and a profile whose old credentials hold a password. */
const company = cloud.project('personas');
const manager = company.accounts.create(MANAGER.email, MANAGER.password);
// The account is created before the documents because its uid is part of a path. That entry ties
// the account to profile u-1 and to the role whose permissions cover creating, editing and
// deleting users.
company.layOut([
  {
    path: 'roles/oficina',
    fields: { permissions: ['usuarios:crear', 'usuarios:editar', 'usuarios:eliminar'] },
  },
  { path: 'usuarios/u-1', fields: { username: 'Marta', roleId: 'oficina' } },
  {
    path: `auth_users/${manager.uid}`,
    fields: { userId: 'u-1', roleId: 'oficina', active: true },
  },
  { path: 'usuarios_secretos/u-2', fields: { password: 'vieja' } },
]);
await company.accounts.settled();

/**
 * Asks the server and not the client's cache, so an expectation can't be met by a write that only
 * exists locally. A missing document gives undefined, which the check after the deletion relies
 * on.
 */
const read = async (path: string) => (await getDocFromServer(doc(db, path))).data();

test('a list that was refused arrives as soon as somebody signs in', async () => {
  const [onUsers, onError] = [vi.fn(), vi.fn()];
  // Subscribed while nobody is signed in, so the first answer is a refusal. The same subscription
  // must deliver the list later, without a second call.
  const stop = directory.subscribeUsers((user) => user.username, onUsers, onError);
  await vi.waitFor(() => expect(onError).toHaveBeenCalledTimes(1));
  await signInWithEmailAndPassword(auth, MANAGER.email, MANAGER.password);
  await vi.waitFor(() => expect(onUsers.mock.lastCall).toEqual([['Marta']]));
  expect(onError).toHaveBeenCalledTimes(1);
  stop();
});

test('a user is created with an account, found, deactivated, reactivated and deleted', async () => {
  const { uid = '', authEmail = '', mode } = await provisionAuthUser('José Pérez', ' secreto1 ');
  const profile = { username: 'José Pérez', roleId: 'vendedor', authMode: mode };
  const credentials = { authUid: uid, authEmail };
  // The address comes in capitals with spaces around it, and one field is undefined; the
  // expectations below show the address stored in its plain form and the field left out.
  await lifecycle.saveUser({
    ...profile,
    id: 'u-2',
    authUid: uid,
    authEmail: ` ${authEmail.toUpperCase()} `,
    celular: undefined,
  });
  await lifecycle.saveAuthIndex({ ...profile, ...credentials, userId: 'u-2' });
  // An exact comparison, so it also proves that the uid and the address did not end up in the
  // profile.
  expect(await read('usuarios/u-2')).toEqual({
    ...profile,
    activo: true,
    updatedAt: expect.anything(),
  });
  // Exact as well: the old password laid out for u-2 must be gone, not merged with the new
  // credentials.
  expect(await read('usuarios_secretos/u-2')).toEqual(credentials);

  const unknown = { field: 'username', value: 'Nadie' };
  // Each entry is searched for after one that matches nobody, so the search has to go on past a
  // miss.
  for (const entry of [
    { field: 'authUid', value: uid },
    { field: 'authEmail', value: authEmail.toUpperCase() },
    { field: 'username', value: ' José Pérez ' },
  ]) {
    const found = await directory.findUserByFields([unknown, entry], { includeSecrets: true });
    expect(found).toMatchObject({ id: 'u-2', data: { id: 'u-2', ...credentials } });
  }

  await lifecycle.deactivateUser('u-2');
  expect(await read('usuarios/u-2')).toMatchObject({ activo: false, deletedAt: expect.anything() });
  expect(await read(`auth_users/${uid}`)).toMatchObject({ active: false, authEmail });

  await lifecycle.reactivateUser('u-2');
  // Being exact, this shows that reactivating removes `deletedAt` and doesn't just set `activo`.
  expect(await read('usuarios/u-2')).toEqual({
    ...profile,
    activo: true,
    updatedAt: expect.anything(),
  });
  expect(await read(`auth_users/${uid}`)).toMatchObject({ active: true, authEmail });

  await lifecycle.deleteUserPermanently('u-2');
  expect(company.accounts.byUid(uid)).toBeNull();
  const left = ['usuarios/u-2', 'usuarios_secretos/u-2', `auth_users/${uid}`];
  expect(await Promise.all(left.map(read))).toEqual([undefined, undefined, undefined]);
});

test('users are read by many ids at once, and listed with their credentials in Spanish order', async () => {
  const names = ['Óscar', 'nora', 'Ñandú', 'Olga', ...'abcdefgh'].map((name) => `${name} 1`);
  for (const [index, username] of names.entries()) {
    await lifecycle.saveUser({ id: `n-${index}`, username, roleId: 'vendedor' });
  }
  const ids = names.map((_, index) => `n-${index}`);
  // Covers an id with a space, an empty one, an unknown one, one with a slash and repeats. The
  // result holds each user once, in the order of first mention: n-2, then n-0, n-1, n-3 and so on.
  const found = await directory.getUsersByIds([' n-2', '', 'nobody', 'a/b', 'n-2', ...ids]);
  expect(found.map(({ id }) => id)).toEqual(['n-2', ...ids.filter((id) => id !== 'n-2')]);

  await lifecycle.writeUserRecord('n-0', { authUid: 'x' }, { merge: true });
  const onUsers = vi.fn<(users: { username: string; authUid?: string }[]) => void>();
  const stop = directory.subscribeUsersWithSecrets((user) => user, onUsers, undefined, {
    orderByField: 'username',
    orderDirection: 'desc',
  });
  await vi.waitFor(() => {
    const users = onUsers.mock.lastCall?.[0] ?? [];
    // Comparing by character codes would give "Óscar", "Ñandú", "nora" and leave "Olga" behind the
    // lower-case names. In Spanish order Ñ stands between N and O, and accents and capitals don't
    // split the letters.
    expect(users.slice(0, 4).map(({ username }) => username)).toEqual([
      'Óscar 1',
      'Olga 1',
      'Ñandú 1',
      'nora 1',
    ]);
    expect(users[0]?.authUid).toBe('x');
  });
  stop();
});
