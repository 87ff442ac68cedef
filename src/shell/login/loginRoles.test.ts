import { expect, test } from 'vitest';
import { getRoleDisplay, roleMatchesSelection } from '@/shell/login/loginRoles';

test.each([
  ['vendedor', 'vendedor', true],
  ['Ventas Norte', 'vendedor', true],
  ['vendedor', 'supervisor', false],
  ['Supervisor Comercial', 'supervisor', false],
  ['asistente', 'administrativo', true],
  ['contabilidad', 'administrativo', true],
  ['mercaderista', 'administrativo', false],
  ['', 'vendedor', false],
  ['vendedor', '', false],
])('a role "%s" signs in through the card "%s": %s', (role, card, expected) => {
  expect(roleMatchesSelection(role, card)).toBe(expected);
});

test('an unknown role shows as its own id', () => {
  expect(getRoleDisplay('jefe_de_bodega').label).toBe('jefe_de_bodega');
  expect(getRoleDisplay('administrador').label).toBe('Administrador');
  expect(getRoleDisplay('visualizador').label).toBe('Administrativo');
});
