import { expect, test } from 'vitest';
import {
  getSellerSalesPolicy,
  hasReachedEditionLimit,
  isWithinEditDeadline,
} from '@/core/permissions/sellerSalesPolicy';

test.each([
  [{ max_ediciones_factura: 0 }, { maxFacturaEditions: 999 }],
  [{ max_ediciones_factura: 2.5 }, { maxFacturaEditions: 2.5 }],
  [{ cambios_devoluciones_porcentaje_maximo: 150 }, { maxReturnExchangePercent: 100 }],
  [{ cambios_devoluciones_unidades_maximas: 0.9 }, { maxReturnExchangeUnits: 3 }],
  [{ cambios_devoluciones_unidades_maximas: 4.9 }, { maxReturnExchangeUnits: 4 }],
  [{ cambios_devoluciones_sin_restriccion: true }, { unlimitedReturnsAndExchanges: false }],
  [{ hora_limite_edicion: ' 18:00 ' }, { horaLimiteEdicion: '18:00' }],
])('%j gives %j', (profile, expected) => {
  expect(getSellerSalesPolicy(profile, {})).toMatchObject(expected);
});

test('full access lifts the limits on invoices, not those on returned units', () => {
  const profile = {
    max_ediciones_factura: 1,
    hora_limite_edicion: '18:00',
    cambios_devoluciones_unidades_maximas: 5,
  };
  expect(getSellerSalesPolicy(profile, { hasFullAccess: true })).toEqual({
    hasAdministrativeAccess: true,
    canSearchAllClientes: true,
    canEditDiscount: true,
    canEditPrice: true,
    canManageReturns: true,
    unlimitedReturnsAndExchanges: true,
    maxFacturaEditions: 999,
    horaLimiteEdicion: '',
    maxReturnExchangePercent: 20,
    maxReturnExchangeUnits: 5,
  });
});

test.each([
  [3, 3, true],
  [2, 3, false],
  [undefined, 1, false],
  [5, 999, false],
  [5, 0, false],
])('%s edits of %s: limit reached %s', (made, maximum, expected) => {
  expect(hasReachedEditionLimit(made, maximum)).toBe(expected);
});

test.each([
  ['18:00', '18:00', true],
  ['18:00', '18:01', false],
  ['9:30', '23:00', true],
  ['', '23:00', true],
])('deadline "%s" at %s: %s', (deadline, time, expected) => {
  expect(isWithinEditDeadline(deadline, new Date(`2026-06-10T${time}:59`))).toBe(expected);
});
