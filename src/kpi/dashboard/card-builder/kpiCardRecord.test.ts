/*
 * Checks the way from a stored definition through the form to the record that is saved, and the
 * guess of the domain tab. Most cases load an empty definition, lay a few fields over it and
 * compare the refusal or the record that comes out.
 */
import { expect, test } from 'vitest';
import { guessMetricDomain } from '@/kpi/dashboard/card-builder/guessMetricDomain';
import { type KpiCardForm, loadKpiCardForm } from '@/kpi/dashboard/card-builder/kpiCardForm';
import { buildKpiCardRecord } from '@/kpi/dashboard/card-builder/kpiCardRecord';
import { readStoredDefinition } from '@/kpi/dashboard/definitions/storedDefinition';

/**
 * A challenge that passes all checks, so a refusal case needs to spoil just one field. The dates
 * run from a Monday to a Saturday, which makes the Saturday setting count.
 */
const CHALLENGE: Partial<KpiCardForm> = {
  fieldKey: 'ventas_totales',
  isChallenge: true,
  challengeFieldKey: 'ventas_totales',
  challengeTitle: ' Septiembre ',
  challengeTargetText: '0',
  challengeStartDate: '2025-09-01',
  challengeDeadline: '2025-09-06',
};
const RANGE = { customStartDate: '2025-09-01', customEndDate: '2025-09-30' };

/**
 * storedKey stands for the metric the card had before editing; it steps in when the form's
 * fieldKey is empty.
 */
const saved = (fields: Partial<KpiCardForm>, storedKey?: string) =>
  buildKpiCardRecord({ ...loadKpiCardForm({}), ...fields }, storedKey);

// The empty form lacks a title as well, yet the metric is what gets named, which fixes the order
// of the checks. CHALLENGE sets no label and still gets past the title check that stops
// 'retired_metric'.
test.each<[Partial<KpiCardForm>, string]>([
  [{}, 'Seleccione una métrica principal'],
  [{ fieldKey: 'retired_metric', label: ' ' }, 'Asigne un nombre a la tarjeta'],
  [{ ...CHALLENGE, challengeFieldKey: '' }, 'Seleccione la métrica del Reto'],
  [{ ...CHALLENGE, challengeTitle: ' ' }, 'Escriba el título que se mostrará para el Reto'],
  [{ ...CHALLENGE, challengeTargetText: '' }, 'Asigne una meta para el Reto'],
  [{ ...CHALLENGE, challengeDeadline: '' }, 'Seleccione las fechas de inicio y fin del Reto'],
  [
    { ...CHALLENGE, challengeDeadline: '2025-08-31' },
    'La fecha inicial del Reto no puede ser posterior a la fecha final',
  ],
])('refusal %#: the first thing that is missing is named', (fields, refusal) => {
  // Exact equality also shows that a refusal comes without a record.
  expect(saved(fields)).toEqual({ refusal });
});

// From 1 to 6 September there are 5 days from Monday to Friday. With the Saturday there are 6, and
// the two excluded days bring that down to 4.
test.each<[string, Partial<KpiCardForm>, object]>([
  [
    'a challenge counts its working days',
    CHALLENGE,
    { challengeTotalDays: 5, challengeTitle: 'Septiembre' },
  ],
  [
    'with Saturdays and a day off',
    {
      ...CHALLENGE,
      challengeIncludeSaturdays: true,
      challengeExcludedDates: ['2025-09-02', '2025-09-03'],
    },
    { challengeTotalDays: 4 },
  ],
  [
    'a cycle has dates and no goal',
    { ...RANGE, fieldKey: 'sys_ciclo_comercial', targetText: '5' },
    { ...RANGE, targetValue: 0 },
  ],
  [
    'a month has no dates',
    { ...RANGE, targetText: '35000000' },
    { customStartDate: '', customEndDate: '', targetValue: 35_000_000 },
  ],
  [
    'an emptied metric is the stored one',
    { metricDomain: 'CLIENT' },
    { fieldKey: 'op_pedidos_total', label: 'Pedidos Totales', metricDomain: 'CLIENT' },
  ],
  [
    'the goal of the month is money',
    { fieldKey: 'meta_mensual', label: 'Meta', type: 'NUMBER' },
    { type: 'CURRENCY' },
  ],
])('%s', (_, fields, record) => {
  // Compares only the fields a case lists. The stored key is passed each time but shows up just
  // where the case leaves fieldKey empty.
  expect(saved(fields, 'op_pedidos_total')).toMatchObject({ record });
});

// Uses older shapes throughout: a goal as text, a width as a percentage, subMetricas with short
// keys, and threshold in place of min. toMatchObject needs arrays of equal length, so the single
// range expected also proves that the entries with min 'x' and colour 'red' were dropped.
test('an older card that is saved without a change keeps what it meant', () => {
  const stored = readStoredDefinition({
    id: 'old',
    fieldKey: 'fin_ticket_promedio',
    label: 'Ticket',
    targetValue: '95.5',
    gridSpan: '50%',
    chartType: 'THERMOMETER',
    subMetricas: [{ k: 'op_pedidos_total', l: 'Pedidos' }],
    dynamicColorMode: 'percentage',
    dynamicColorRanges: [{ threshold: 50, color: '#abc' }, { min: 'x' }, { min: 10, color: 'red' }],
  });
  expect(buildKpiCardRecord(loadKpiCardForm(stored))).toMatchObject({
    record: {
      id: 'old',
      targetValue: 96,
      gridSpan: 2,
      chartType: 'TARGET_POINTER',
      subMetrics: [{ fieldKey: 'op_pedidos_total', label: 'Pedidos' }],
      dynamicColorMode: 'PERCENTAGE',
      dynamicColorRanges: [{ id: 'PERCENTAGE-0', min: 50, color: '#abc' }],
    },
  });
});

// The second case shows that the catalogue goes before the prefix: with a title that matches
// nothing, the key opens on SALES, its first listing, although op_ alone would give OPERATIONAL.
// In the third, a named domain wins over both, in any letter case.
test.each([
  [{ fieldKey: 'op_pedidos_total', label: ' pedidos totales' }, 'OPERATIONAL'],
  [{ fieldKey: 'op_pedidos_total', label: 'Otro' }, 'SALES'],
  [{ fieldKey: 'op_pedidos_total', metricDomain: 'logistics' }, 'LOGISTICS'],
  [{ fieldKey: 'ven_mejor_cliente_x' }, 'CLIENT'],
  [{ fieldKey: 'prov_x' }, 'SALES'],
])('%o opens on %s', (definition, domain) => {
  expect(guessMetricDomain(definition)).toBe(domain);
});
