/*
 * Pins how free-text role names are sorted into kinds of work by keyword, and how the looser and
 * stricter role checks differ from that.
 */
import { expect, test } from 'vitest';
import {
  getRoleCategory,
  isAdminRole,
  isBuiltInRoleName,
  isSellerRole,
  isSupervisorRole,
} from '@/core/users/roleCategories';

// Order decides: "Supervisor de ventas" holds keywords of two categories, and vendedor is tried
// before supervisor. "contador" matches none, hence admin.
test.each([
  ['Administrador de ventas', 'admin'],
  ['Supervisor de ventas', 'vendedor'],
  ['Coordinador logística', 'entregador'],
  ['Coordinador', 'supervisor'],
  ['Mercadeo', 'mercaderista'],
  ['PREVENTAS', 'vendedor'],
  ['contador', 'admin'],
  ['', 'vendedor'],
  [' -- ', 'vendedor'],
  [undefined, 'vendedor'],
])('"%s" works as %s', (name, category) => {
  expect(getRoleCategory(name)).toBe(category);
  expect(isAdminRole(name)).toBe(category === 'admin');
});

test('one role may pass the tests of two kinds of work', () => {
  expect(isSupervisorRole('Supervisor de ventas')).toBe(true);
  expect(isSellerRole('Supervisor de ventas')).toBe(true);
  expect(isSupervisorRole('')).toBe(false);
});

// Compares the whole normalized text, so "vendedores" fails although it contains a keyword.
test.each([
  ['Administrador', true],
  [' VENDEDOR ', true],
  ['vendedores', false],
  ['', false],
])('"%s" built in: %s', (name, expected) => {
  expect(isBuiltInRoleName(name)).toBe(expected);
});
