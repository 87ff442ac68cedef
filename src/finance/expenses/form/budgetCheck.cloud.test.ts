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
