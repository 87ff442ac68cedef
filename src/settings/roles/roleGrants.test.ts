/*
 * Checks how an edit made in the role editor is merged into a role that has changed in storage
 * since the editor opened. Each case gives the grants the user started from, those they ended
 * with, those stored now and the merged result expected.
 */
import { expect, test } from 'vitest';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { withGrantsEdit } from '@/settings/roles/roleGrants';

const holding = (permissions: PermissionId[], accounts: string[] = []) => ({
  permissions,
  accounts,
});

test.each([
  {
    why: 'a key that a colleague took away stays away, and one they gave stays',
    from: holding(['usuarios:editar', 'roles:ver']),
    to: holding(['usuarios:editar', 'soporte:ver']),
    stored: holding(['roles:ver', 'clientes:ver']),
    saved: holding(['clientes:ver', 'soporte:ver']),
  },
  {
    why: "accounts that the user left alone are the colleague's",
    from: holding(['gastos:ver_por_cuenta'], ['5305']),
    to: holding(['gastos:ver_por_cuenta', 'gastos:crear'], ['5305']),
    stored: holding(['gastos:ver_por_cuenta'], ['5105']),
    saved: holding(['gastos:ver_por_cuenta', 'gastos:crear'], ['5105']),
  },
  {
    why: 'the two ways of seeing expenses never come together',
    from: holding([]),
    to: holding(['gastos:ver_por_cuenta'], ['5305']),
    stored: holding(['gastos:ver']),
    saved: holding(['gastos:ver_por_cuenta'], ['5305']),
  },
])('a role changed while its editor is open: $why', ({ stored, from, to, saved }) => {
  // Array order counts in toEqual. In the first case "roles:ver" is taken from the stored keys,
  // leaving "clientes:ver", and the added "soporte:ver" goes at the end.
  expect(withGrantsEdit(stored, { from, to })).toEqual(saved);
});
