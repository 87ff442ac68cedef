/*
 * Guards the catalog's size and grouping and the translation of keys found in older roles. Each
 * case feeds one stored list to both functions, so the normalised and the expanded form are
 * checked side by side, order included.
 */
import { expect, test } from 'vitest';
import {
  expandPermissionAliases,
  normalizePermissionIds,
  PERMISSION_CATALOG,
} from '@/core/permissions/permissionCatalog';

test('the role editor gets every key once, the groups in one piece', () => {
  const groups = PERMISSION_CATALOG.map(({ group }) => group);
  // A heading starts where the group differs from the entry before; the first entry is compared
  // with undefined and so counts. A group split in two would give 25 headings but still 24
  // different names.
  const headings = groups.filter((group, place) => group !== groups[place - 1]);
  expect(new Set(PERMISSION_CATALOG.map(({ id }) => id)).size).toBe(170);
  expect(headings).toHaveLength(24);
  expect(new Set(headings).size).toBe(24);
});

// 'constructor' is a name that plain objects inherit; it must pass through like any other unknown
// key.
test.each([
  {
    stored: ['facturacion_electronica:revisar', 'buzon:revisar', 'pedidos:ver'],
    current: ['buzon:revisar', 'pedidos:ver'],
    expanded: ['buzon:revisar', 'pedidos:ver', 'facturacion_electronica:revisar'],
  },
  {
    stored: ['facturas_venta_electronicas:configurar'],
    current: ['documentos_electronicos:configurar_resoluciones'],
    expanded: [
      'documentos_electronicos:configurar_resoluciones',
      'facturas_venta_electronicas:configurar',
    ],
  },
  {
    stored: ['gastos:cuenta:5135%2035', 'constructor'],
    current: ['gastos:cuenta:5135%2035', 'constructor'],
    expanded: ['gastos:cuenta:5135%2035', 'constructor'],
  },
])('keys of older roles: $stored', ({ stored, current, expanded }) => {
  expect(normalizePermissionIds(stored)).toEqual(current);
  expect(expandPermissionAliases(stored)).toEqual(expanded);
});
