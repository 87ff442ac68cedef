/*
 * Signs people in against the local cloud project and checks the session, the texts of refusals
 * and the records that linking writes. Before each test a new person and her role document are
 * laid out; a test may then change her documents, signs her in through a card and reads back what
 * is stored. One test goes through `useLoginSubmit` instead, to see what reaches the console.
 */
import { renderHook } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { auth } from '@/core/cloud/cloudClient';
import { loginErrorText, signIn } from '@/shell/login/signIn';
import { useLoginSubmit } from '@/shell/login/useLoginSubmit';
import {
  addPerson,
  type Content,
  fail,
  layOut,
  removeDocuments,
  stored,
  type TestPerson,
} from '../../../local-cloud/testing/testProject';

let ana: TestPerson;
let round = 0;

beforeEach(async () => {
  // Each test has a person of its own: what one test writes about her stays out of the next.
  round += 1;
  const id = `u-${round}`;
  // The role id is no card's id, so admission has to come from a category and not from equal text.
  ana = await addPerson(['ventas:ver'], { id, username: `Ana ${round}`, roleId: 'ventas_norte' });
  await layOut({ 'roles/ventas_norte': { nombre: 'Ventas Norte', permissions: ['ventas:ver'] } });
});

/**
 * The default password is read at each call, so it belongs to the current test's person.
 */
const enter = (cardId: string, password = ana.password) =>
  signIn({ username: ana.username, password, cardId, remember: false }, () => {});

/**
 * A sign-in that succeeds gives "admitted", so a test that expects a refusal fails instead of
 * passing unnoticed.
 */
const refusal = (cardId: string, password?: string) =>
  enter(cardId, password).then(() => 'admitted', loginErrorText);

test("the role's name decides as well as its id, and a linked account is left alone", async () => {
  const before = await stored(`auth_users/${ana.uid}`);
  const { session, linkAccount } = await enter('vendedor');
  await linkAccount();
  expect(session).toEqual({
    user: ana.id,
    role: 'vendedor',
    roleId: 'ventas_norte',
    displayName: ana.username,
  });
  expect(await stored(`auth_users/${ana.uid}`)).toEqual(before);
});

// The change is a function because this table is built before `beforeEach` has made a person. The
// second row is stopped by the index entry, the third by the profile itself.
test.each<[string, string, (who: TestPerson) => Record<string, Content>]>([
  [
    'El rol seleccionado no coincide con el usuario. Para asistente elige Administrativo.',
    'supervisor',
    () => ({}),
  ],
  [
    'Este usuario esta inactivo.',
    'vendedor',
    ({ id, uid }) => ({ [`auth_users/${uid}`]: { userId: id, active: false } }),
  ],
  [
    'Este usuario esta inactivo.',
    'vendedor',
    ({ id, username }) => ({
      [`usuarios/${id}`]: { username, roleId: 'ventas_norte', activo: false },
    }),
  ],
])('"%s" comes after the account was signed out', async (text, card, change) => {
  await layOut(change(ana));
  expect(await refusal(card)).toBe(text);
  // `refuse` waits for the sign-out before it throws, so the account is already gone here.
  expect(auth.currentUser).toBeNull();
});

test('a wrong password', async () => {
  expect(await refusal('vendedor', 'otra-clave')).toBe('Usuario o contraseña incorrectos.');
});

test('the console names the cause of a refusal that the person is told nothing of', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  // This `submit` is kept from the first render, where `busy` is false, so the second call below
  // isn't turned away.
  const { submit } = renderHook(() => useLoginSubmit(async () => {})).result.current;
  const credentials = { username: ana.username, cardId: 'vendedor', remember: false };
  await submit({ ...credentials, password: 'otra-clave' });
  // A wrong password has a text of its own; only failures shown with the `UNEXPLAINED` text are
  // logged.
  expect(logged).not.toHaveBeenCalled();
  await fail({ call: 'signIn', how: 'refuse', status: 'OPERATION_NOT_ALLOWED' });
  await submit({ ...credentials, password: ana.password });
  const cause = expect.objectContaining({ code: 'auth/operation-not-allowed' });
  expect(logged).toHaveBeenCalledWith(expect.any(String), cause);
  logged.mockRestore();
});

test('a profile that only its name links to the account is linked by the sign-in', async () => {
  // Without index entry and credentials, the profile can be found only by its user name, and no
  // other account claims it.
  await removeDocuments(`auth_users/${ana.uid}`, `usuarios_secretos/${ana.id}`);
  await (await enter('vendedor')).linkAccount();
  expect(await stored(`auth_users/${ana.uid}`)).toMatchObject({
    userId: ana.id,
    roleId: 'ventas_norte',
    username: ana.username,
    authEmail: ana.email,
    active: true,
  });
  // `linkAccount` waits for the index entry when there was none, but not for the profile's own
  // write, hence the polling.
  await expect
    .poll(() => stored(`usuarios_secretos/${ana.id}`))
    .toMatchObject({ authUid: ana.uid, authEmail: ana.email });
});

test('a profile whose credentials name another account stays out of reach', async () => {
  await removeDocuments(`auth_users/${ana.uid}`);
  // The name still finds the profile, but "otro" isn't this account's uid, so
  // `findUnlinkedProfile` gives null.
  await layOut({ [`usuarios_secretos/${ana.id}`]: { authUid: 'otro', authEmail: 'otro@x.co' } });
  expect(await refusal('vendedor')).toMatch(/^Usuario autenticado sin perfil enlazado/);
  expect(auth.currentUser).toBeNull();
});
