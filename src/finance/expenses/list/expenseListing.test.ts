import { expect, test } from 'vitest';
import { expenseAccountKey } from '@/finance/expenses/list/expenseClassification';
import { type ExpenseFilters, listExpenses } from '@/finance/expenses/list/expenseListing';
import { describeObservation } from '@/finance/expenses/list/expenseTexts';
import { aClient } from '@/testing/sampleRecords';

const anExpense = (more: object) => ({ id: 'e', fecha: '2026-09-01', monto: 100, ...more });

test.each([
  ['pago de ENERGÍA', '513530'],
  ['gas natural', '513555'],
  ['gasolina', '519535'],
  ['entregas en bodegas', '51355002'],
  ['envases y empaques', '51355001'],
  ['otros', '519595'],
  ['gastos de viaje', ''],
])('An expense that only says "%s" counts on "%s"', (observacion, key) => {
  expect(expenseAccountKey(anExpense({ observacion }))).toBe(key);
});

test('Each filter offers what the other one leaves, and the total obeys both', () => {
  const expenses = [
    anExpense({ codigoCuentaContable: '1', beneficiario: 'Ñandú', monto: 300 }),
    anExpense({ codigoCuentaContable: '2', beneficiario: 'ñandu', monto: '$ 1.000' }),
    anExpense({ codigoCuentaContable: '2', beneficiario: '[asociar a factura]' }),
  ];
  const list = (filters: Partial<ExpenseFilters>) => {
    const all = { accountKeys: [], beneficiaries: [], ...filters };
    const listing = listExpenses(expenses, all, [], [aClient({ nombre_negocio: 'Andina' })]);
    const options = [...listing.accountOptions, ...listing.beneficiaryOptions];
    return [listing.total, ...options.map(({ label, count }) => `${label} ${count ?? '-'}`)];
  };
  const beneficiaries = [{ key: 'NANDU', label: 'Ñandú' }];
  expect(list({})).toEqual([1400, '2 2', '1 1', 'Andina -', 'Ñandú 2', 'Sin beneficiario 1']);
  expect(list({ accountKeys: ['1'] })).toEqual([300, '2 2', '1 1', 'Ñandú 1']);
  expect(list({ accountKeys: ['2'], beneficiaries })).toEqual([
    1000,
    ...['2 1', '1 1', 'ñandu 1', 'Sin beneficiario 1'],
  ]);
});

test.each([
  [undefined, '-', false],
  ['Manifiesto #a1b2c3 | Peajes', 'Manifiesto #MF-7 | Peajes', false],
  ['Pendiente consolidar - Abono (fc-12) de FC-17000000 hoy', 'Abono de hoy', true],
])('The note %s reads "%s"', (note, text, isPending) => {
  expect(describeObservation(note, 'MF-7')).toEqual({ text, isPending });
});
