import { afterAll, beforeAll, expect, test } from 'vitest';
import { toAuthEmail } from '@/core/cloud/loginAddress';
import type { Fields } from '../contract';
import { type LocalCloud, startLocalCloud } from '../server/startLocalCloud';
import { callAs } from '../testing/callAs';
import { callables } from './settings';

let cloud: LocalCloud;
beforeAll(async () => {
  cloud = await startLocalCloud({ access: 'open', callables });
});
afterAll(() => cloud.stop());

const roles: Record<string, string[]> = {
  jefe: ['admin:full_access'],
  oficina: ['usuarios:crear', 'usuarios:editar', 'usuarios:eliminar'],
  borra: ['usuarios:eliminar'],
  vendedor: ['pedidos:crear'],
};

let companies = 0;

/** A company with one linked person for each role, and Ana, Eva and Luz, who have no account yet. */
function company() {
  companies += 1;
  const { database: db, accounts } = cloud.project(`empresa-${companies}`);
  const uids: Record<string, string> = {};
  const profiles: Record<string, Fields> = {
    ana: { username: 'Ana', roleId: 'vendedor' },
    eva: { username: 'Eva', roleId: 'jefe' },
    luz: { username: 'Luz', roleId: 'jefe' },
  };
  for (const role of Object.keys(roles)) {
    profiles[role] = { username: role, roleId: role };
    uids[role] = accounts.create(toAuthEmail(role), 'secreto').uid;
  }
  db.transaction((tx) => {
    for (const [id, permissions] of Object.entries(roles)) tx.set(`roles/${id}`, { permissions });
    for (const [id, profile] of Object.entries(profiles)) tx.set(`usuarios/${id}`, profile);
    for (const [userId, uid] of Object.entries(uids)) {
      tx.set(`auth_users/${uid}`, { userId, active: true });
      tx.set(`usuarios_secretos/${userId}`, { authUid: uid });
    }
    tx.set('usuarios_secretos/luz', { authEmail: 'luz@tienda.co' });
  });
  const call = (who: string, operation: string, data: object) =>
    callAs(accounts.byEmail(toAuthEmail(who)), callables[operation], data, { db, accounts });
  return { call, accounts, uids };
}

test('Accounts are made once, taken over while nobody holds them, and refused otherwise', () => {
  const { call, accounts } = company();
  const request = { usernameOrEmail: 'Ana', password: ' secreto ' };
  const authEmail = toAuthEmail('Ana');
  expect(call('oficina', 'managedAuthProvisionUser', request)).toMatchObject({
    authEmail,
    wasCreated: true,
  });
  // The answer was lost, so the office presses again.
  const { uid } = accounts.byEmail(authEmail) ?? {};
  expect(call('oficina', 'managedAuthProvisionUser', request)).toEqual({
    uid,
    authEmail,
    wasCreated: false,
  });
  expect(
    call('oficina', 'managedAuthProvisionUser', { ...request, usernameOrEmail: 'vendedor' }),
  ).toMatch(/^already-exists/);
});

test.each<[who: string, operation: string, data: object, answer: RegExp]>([
  ['', 'managedAuthProvisionUser', {}, /^unauthenticated/],
  ['vendedor', 'managedAuthProvisionUser', { usernameOrEmail: 'Ana' }, /^permission-denied/],
  [
    'oficina',
    'managedAuthProvisionUser',
    { usernameOrEmail: 'Ana', password: ' corta ' },
    /^invalid-argument: La contraseña debe tener al menos 6 caracteres\.$/,
  ],
  // Whoever signs in to this account would hold full access.
  [
    'oficina',
    'managedAuthProvisionUser',
    { usernameOrEmail: 'EVA', password: 'secreto' },
    /^permission-denied: Solo un usuario con acceso total/,
  ],
  [
    'oficina',
    'managedAuthProvisionUser',
    { usernameOrEmail: 'Luz@tienda.co', password: 'secreto' },
    /^permission-denied: Solo un usuario con acceso total/,
  ],
  [
    'oficina',
    'managedAuthUpdatePassword',
    { usernameOrEmail: 'jefe', newPassword: 'secreto' },
    /^permission-denied: Solo un usuario con acceso total/,
  ],
  [
    'oficina',
    'managedAuthUpdatePassword',
    { usernameOrEmail: 'nadie', newPassword: 'secreto' },
    /^failed-precondition: La cuenta Auth del usuario no existe\.$/,
  ],
  ['borra', 'managedAuthDeleteUser', { usernameOrEmail: 'vendedor' }, /^permission-denied/],
  ['oficina', 'managedAuthDeleteUser', { usernameOrEmail: 'jefe' }, /^permission-denied/],
  ['oficina', 'managedAuthDeleteUser', {}, /^invalid-argument/],
])('%s calls %s with %o', (who, operation, data, answer) => {
  expect(company().call(who, operation, data)).toMatch(answer);
});

test('An account named by two facts that disagree stays as it is; a deleted one is deleted', () => {
  const { call, accounts, uids } = company();
  const mixed = { authUid: uids.vendedor, authEmail: toAuthEmail('borra') };
  expect(call('oficina', 'managedAuthDeleteUser', mixed)).toMatch(/^invalid-argument/);
  const one = { authUid: uids.vendedor, authEmail: toAuthEmail('vendedor') };
  expect(call('oficina', 'managedAuthDeleteUser', one)).toEqual({});
  expect(accounts.byUid(uids.vendedor ?? '')).toBeNull();
  expect(call('oficina', 'managedAuthDeleteUser', one)).toEqual({});
});
