/*
 * Checks the rules for editing a user and the limits put on typed numbers, without rendering
 * anything. Each edit case lays a few typed fields over a stored user, and the rights come from
 * the real userAdminAccess, so the role list decides what the signed-in user may do.
 */
import { expect, test } from 'vitest';
import type { Rol } from '@/core/records/rol';
import { userAdminAccess } from '@/settings/users/userAdminAccess';
import { editProblem, toProfileFields, toUserForm, type UserForm } from '@/settings/users/userForm';

const roles: Rol[] = [
  { id: 'admin', nombre: 'Admin', permissions: ['admin:full_access'] },
  { id: 'personal', nombre: 'Personal', permissions: ['usuarios:editar'] },
  { id: 'claves', nombre: 'Claves', permissions: ['usuarios:resetear_password'] },
];
/**
 * The only user with an authUid, which the case about renaming a linked user needs.
 */
const ana = { id: 'u-1', username: 'ana', roleId: 'personal', authUid: 'a-1' };
/**
 * The only holder of full access, so taking that role away must be refused.
 */
const eva = { id: 'u-3', username: 'eva', roleId: 'admin' };
const luis = { id: 'u-2', username: 'luis', roleId: 'claves' };

// The columns are the case, the signed-in user, the edited user, the typed fields and the expected
// message; /^$/ means no refusal. ' 12345 ' has seven characters, but five once trimmed.
test.each<[string, typeof luis, typeof luis, Partial<UserForm>, RegExp]>([
  ['full access is not handed out from below', ana, luis, { roleId: 'admin' }, /acceso total/],
  ['nobody changes the own role', ana, ana, { roleId: 'claves' }, /propio rol/],
  ['the last one with full access keeps it', eva, eva, { roleId: 'claves' }, /Ningún usuario/],
  ['a linked user keeps the name', ana, ana, { username: 'anita' }, /después de provisionarlo/],
  ['a name is taken in any case', ana, luis, { username: ' ANA' }, /ya existe/],
  ['blanks make no password longer', ana, luis, { password: ' 12345 ' }, /6 caracteres/],
  ['the right to passwords needs one', luis, ana, {}, /ingresar una nueva/],
  ['and gives nothing else', luis, ana, { password: '123456', maxUnits: '9' }, /solo puedes/],
  ['but the password', luis, ana, { password: '123456' }, /^$/],
])('editing a user: %s', (_, currentUser, user, typed, problem) => {
  const access = userAdminAccess(currentUser, roles);
  const context = { access, users: [ana, luis, eva], roles, currentUser };
  expect(editProblem({ ...toUserForm(user), ...typed }, user, context)).toMatch(problem);
});

// The same text goes into all three limits. "0.5" is cut to 0 editions, which means unlimited,
// while the percent is raised to 1 and the units, cut to 0, are raised to 1 as well. "1500" stays
// for the editions, which have no upper bound.
test.each([
  ['', [999, 20, 3]],
  ['0.5', [999, 1, 1]],
  ['1500', [1500, 100, 999]],
])('limits typed as "%s"', (text, stored) => {
  const fields = toProfileFields({
    ...toUserForm({}),
    maxEditions: text,
    maxPercent: text,
    maxUnits: text,
  });
  expect([
    fields.max_ediciones_factura,
    fields.cambios_devoluciones_porcentaje_maximo,
    fields.cambios_devoluciones_unidades_maximas,
  ]).toEqual(stored);
});
