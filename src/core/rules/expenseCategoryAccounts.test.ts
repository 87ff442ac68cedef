import { expect, test } from 'vitest';
import { applyCategoryAccount } from '@/core/rules/expenseCategoryAccounts';

test.each([
  ['combustible', 'combustible', '519535', 'Combustibles y lubricantes'],
  [' Peajes ', 'Peajes', '519585', 'Peajes'],
  ['Pago Entregador', 'Pago Entregador', '51355002', 'Entregas a clientes'],
])('the category %j names its account', (cuentaContable, entered, codigo, nombre) => {
  expect(applyCategoryAccount({ monto: 500, cuentaContable, codigoCuentaContable: ' ' })).toEqual({
    monto: 500,
    categoriaGastoOriginal: entered,
    cuentaContable: nombre,
    nombreCuentaContable: nombre,
    codigoCuentaContable: codigo,
  });
});

test.each([
  { cuentaContable: 'Sueldos y Salarios' },
  { cuentaContable: 'Péajes' },
  { cuentaContable: 'constructor' },
  { cuentaContable: 'Peajes', codigoCuentaContable: '5195' },
  { cuentaContable: 'Peajes', categoriaGastoOriginal: 'Arriendo' },
  {},
])('%j stays as it is', (expense) => {
  expect(applyCategoryAccount(expense)).toBe(expense);
});
