import { expect, test } from 'vitest';
import { buildAccountingSetup } from '@/accounting/services/accountingSetup';
import { placeAccountList } from '@/finance/expenses/accounts/accountListPlacement';
import {
  groupExpenseAccounts,
  toExpenseAccounts,
} from '@/finance/expenses/accounts/expenseAccounts';

const { cuentas } = buildAccountingSetup('co-1', '2026-01-01');

const chartWith = (changes: Record<string, object>) =>
  toExpenseAccounts(cuentas.map((account) => ({ ...account, ...changes[account.code] })));

test('The base chart offers its posting accounts by number, under their parents', () => {
  const accounts = toExpenseAccounts(cuentas);
  expect(accounts).toHaveLength(29);
  const [first] = groupExpenseAccounts(accounts);
  expect(first?.etiqueta).toBe('Gastos › Gastos de administración');
  expect(first?.cuentas.map(({ codigo, color }) => `${codigo} ${color}`)).toEqual([
    '5130 #6366f1',
    '5140 #d4813b',
    '5155 #64748b',
    '5160 #9c6fb0',
  ]);
  expect(accounts.at(-2)).toMatchObject({ codigo: '51355002', profundidad: 4 });
});

test('An own colour counts when no other posting account has it; a loop of parents ends', () => {
  const accounts = chartWith({
    1105: { color: '#AA0000' },
    5305: { color: '#aa0000' },
    5395: { color: '#00AA00' },
    53: { color: '#00aa00', parentId: '5395' },
    6135: { active: false },
  });
  expect(accounts.slice(4, 7)).toMatchObject([
    { codigo: '5305', color: '#0369a1' },
    { codigo: '5395', color: '#00AA00', rutaPadres: ['Gastos no operacionales'] },
    { codigo: '510506' },
  ]);
});

test.each([
  ['below where there is room', 100, 800, { isAbove: false, top: 146, maxHeight: 340 }],
  ['above near the bottom', 700, 800, { isAbove: true, top: 694, maxHeight: 340 }],
  ['never flatter than 150', 60, 200, { isAbove: false, maxHeight: 150 }],
])('The list opens %s', (_, top, height, expected) => {
  const button = { left: 0, right: 400, top, bottom: top + 40 };
  const viewport = { width: 390, height };
  const place = placeAccountList({ button, viewport, panel: viewport });
  expect(place).toMatchObject({ ...expected, left: 8, width: 374 });
});
