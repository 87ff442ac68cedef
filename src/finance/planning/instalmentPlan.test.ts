/*
 * Checks that planInstalments adds interest to the agreed capital according to the days of each
 * frequency.
 */
import { expect, test } from 'vitest';
import { planInstalments } from '@/finance/planning/instalmentPlan';

test.each([
  ['MENSUAL', 320_000],
  ['QUINCENAL', 310_000],
  ['SEMANAL', 304_666.67],
  ['UNICA', 320_000],
] as const)('An instalment that is %s bears the interest of its own days', (frecuencia, monto) => {
  // At 2 % a month, 1,000,000 costs 20,000 in 30 days, 10,000 in 15 and 4,666.67 in 7.
  const terms = {
    frecuencia,
    monto: 0,
    tipoObligacion: 'DEUDA',
    modalidadPago: 'CAPITAL_E_INTERES',
    tasaInteresMensual: 2,
    capitalProgramado: 300_000,
  } as const;
  expect(planInstalments(terms, 1_000_000, 1)).toMatchObject([{ monto }]);
});
