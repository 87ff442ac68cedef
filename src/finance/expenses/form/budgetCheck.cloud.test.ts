import { expect, test } from 'vitest';
import { readStoredExpense } from '@/core/records/storedExpense';
import { findBudgetRefusal } from '@/finance/expenses/form/budgetCheck';
import { layOut, signInWith } from '../../../../local-cloud/testing/testProject';

const STORED = { codigoCuentaContable: '513560', fecha: '2024-05-18', monto: 400_000 };

test.each([
  ['a corrected note', {}, false],
  ['a lower amount', { monto: 390_000 }, false],
  ['a higher amount', { monto: 400_001 }, true],
  ['another month', { fecha: '2024-06-01' }, true],
  ['another account', { codigoCuentaContable: '513555' }, true],
])('An account over its budget and %s', async (_, change, isRefused) => {
  await signInWith(['gastos:editar']);
  const budgets = { 513560: 300_000, 513555: 300_000 };
  await layOut({
    'configuracion/presupuestos_mensuales': { '2024-05': budgets, '2024-06': budgets },
    'gastos_generales/over': { ...STORED, beneficiario: 'Volantes' },
  });
  const edited = readStoredExpense({ ...STORED, id: 'over', beneficiario: 'Volantes' });
  const refusal = await findBudgetRefusal({ ...edited, ...change }, edited);
  expect(refusal.startsWith('Esta cuenta supera')).toBe(isRefused);
});

test('A salary that the payroll stored without a code is corrected by the same rule', async () => {
  await signInWith(['gastos:editar']);
  await layOut({ 'configuracion/presupuestos_mensuales': { '2024-05': { 510506: 300_000 } } });
  const salary = { fecha: '2024-05-30', monto: 700_000, cuentaContable: 'Sueldos y Salarios' };
  const edited = readStoredExpense({ ...salary, id: 'salary', beneficiario: 'Diana' });
  const corrected = { ...edited, codigoCuentaContable: '510506' };
  expect(await findBudgetRefusal({ ...corrected, monto: 600_000 }, edited)).toBe('');
  expect(await findBudgetRefusal({ ...corrected, monto: 700_001 }, edited)).toContain('supera');
});
