/*
 * Checks the provider keys through `kpiEngine.calculate` against one small list of expenses, and
 * the amount parser on its own. `answer` supplies the provider and October, lets a case override
 * either, and reduces the result to something short enough to compare. Each key is also asked
 * without a list of expenses.
 */
import { expect, test } from 'vitest';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { kpiEngine } from '@/kpi/engine/metrics/metricEngine';
import { parseExpenseAmount } from '@/kpi/engine/metrics/providers/providerExpenses';
import { october } from '@/testing/sampleIndicators';

const anExpense = (
  day: string,
  monto: number,
  fields: Partial<GastoGeneral> = {},
): GastoGeneral => ({
  id: day,
  fecha: `2025-${day}`,
  monto,
  beneficiario: 'ferreteria central',
  cuentaContable: 'Arriendo',
  ...fields,
});

/**
 * The second expense belongs to the provider by its id, once trimmed, and the others by name,
 * whatever their accents, case and blanks; 10-11 is another provider's. October has 31 days, so
 * the period before it starts on 08-31: the 600 are in it and the 1000 of 08-30 are not.
 */
const gastos = [
  anExpense('10-24', 300),
  anExpense('10-03', 450, { beneficiario: 'Otro nombre', beneficiarioContactoId: ' C-12 ' }),
  anExpense('10-10', 150, { cuentaContable: 'Aseo' }),
  anExpense('10-11', 7000, { beneficiario: 'Otro proveedor' }),
  anExpense('08-31', 600),
  anExpense('08-30', 1000),
];

/** Series without their details. */
function answer(key: string, fields: KpiContext = {}) {
  const context = october([], {
    gastos,
    providerId: 'C-12',
    providerName: 'Ferretería  Central',
    ...fields,
  });
  const result = kpiEngine.calculate(key, context);
  // The dot stops at a line break, so the details are cut from each line of a series and its other
  // lines stay. Numbers are rounded to one decimal, 83.333 to 83.3.
  return typeof result === 'string' ? result.replace(/::\[.*/g, '') : Number(result.toFixed(1));
}

// The change is (900 - 600) * 100 / 600 = 50. The frequency is the 21 days from 10-03 to 10-24
// over two gaps, 10.5.
test.each([
  ['prov_gastos_total', 900, 0],
  ['prov_gasto_promedio', 300, 0],
  ['prov_variacion_periodo', 50, 0],
  ['prov_frecuencia_dias', 10.5, 0],
  ['prov_dias_ultimo_gasto', 7, 0],
  ['prov_concentracion_cuenta', 83.3, 0],
  ['prov_gasto_maximo', 450, 0],
  ['prov_gasto_minimo', 150, 0],
  ['prov_cuentas_cantidad', 2, 0],
  ['prov_ultimo_gasto', 300, 0],
  ['prov_ultima_fecha', '2025-10-24', 'Sin gastos'],
  ['prov_top_cuenta', 'Arriendo', 'Sin gastos'],
  ['prov_gastos_por_dia', '2025-10-03::450\n2025-10-24::300\n2025-10-10::150', 'Sin gastos::0'],
  ['prov_gastos_por_billetera', 'COSTOS::900', 'Sin gastos::0'],
  ['prov_gasto_acumulado', '2025-10-03::450\n2025-10-10::600\n2025-10-24::900', 'Sin gastos::0'],
  [
    'prov_gastos_mayores',
    '2025-10-03 · Arriendo::450\n2025-10-24 · Arriendo::300\n2025-10-10 · Aseo::150',
    'Sin gastos::0',
  ],
  [
    'prov_comparacion_periodos',
    'Período actual::900\nPeríodo anterior::600',
    'Período actual::0\nPeríodo anterior::0',
  ],
])('%s', (key, expected, withoutExpenses) => {
  expect(answer(key)).toBe(expected);
  expect(answer(key, { gastos: undefined })).toBe(withoutExpenses);
});

// By name alone 300 + 150 remain, as the 450 were known by id only.
test.each<[string, string, KpiContext, number]>([
  [
    "a provider without an id doesn't get every expense without one",
    'prov_gastos_total',
    { providerId: '' },
    450,
  ],
  ['without a provider all count', 'prov_gastos_cantidad', { providerId: '', providerName: '' }, 4],
  [
    'all time has no period before it',
    'prov_variacion_periodo',
    { startDate: 'GLOBAL_START' },
    100,
  ],
  ['one day has no frequency', 'prov_frecuencia_dias', { endDate: '2025-10-03' }, 0],
])('%s', (_, key, fields, expected) => {
  expect(answer(key, fields)).toBe(expected);
});

test('a point in an amount always groups thousands', () => {
  expect(['$ 2.500', '1.234,5', '12.5', 12.5, '1-2'].map(parseExpenseAmount)).toEqual([
    2500, 1234.5, 125, 12.5, 0,
  ]);
});
