/*
 * Checks how stored widths, goals, metric keys and damaged documents are read, with plain values
 * and no store. The last test runs two readers in sequence, as `readSubMetrics` takes what
 * `readStoredDefinition` returns.
 */
import { expect, test } from 'vitest';
import { targetTextOf } from '@/kpi/dashboard/card-builder/kpiCardForm';
import { normalizeGridSpan } from '@/kpi/dashboard/definitions/gridSpan';
import { metricDomainsOfKey, metricEntryByKey } from '@/kpi/dashboard/definitions/kpiMetricCatalog';
import { readStoredDefinition } from '@/kpi/dashboard/definitions/storedDefinition';
import { readSubMetrics } from '@/kpi/dashboard/definitions/subMetrics';

// A number up to 4 counts columns, so 2.5 goes up to 3. Above 4 it is a percentage in steps of 25,
// so 60 lies between 50 and 75 and gives 3. The text '60' isn't read as a percentage and gives 1.
test.each([
  [undefined, 1],
  ['', 1],
  [2, 2],
  [2.5, 3],
  [5, 1],
  [30, 2],
  [60, 3],
  [100, 4],
  ['3', 3],
  ['60', 1],
  ['30%', 2],
  ['ancho%', 1],
  [' Full ', 4],
])('a stored width of %j takes %i columns', (stored, columns) => {
  expect(normalizeGridSpan(stored)).toBe(columns);
});

test.each([
  [35_000_000, '35000000'],
  [95.5, '96'],
  [95.125, '95'],
  [undefined, ''],
])('a stored goal of %j goes into its field as %j', (stored, text) => {
  expect(targetTextOf(stored)).toBe(text);
});

test('a key of two domains looks up as the later entry', () => {
  expect(metricDomainsOfKey('inv_valor_total')).toEqual(['LOGISTICS', 'OPERATIONAL']);
  expect(metricEntryByKey('op_pedidos_total')?.l).toBe('Pedidos Totales');
});

test('a damaged definition keeps what can be read, also its older secondary metrics', () => {
  const definition = readStoredDefinition({
    label: { es: 'Ventas' },
    fieldKey: 'ventas_totales',
    mobileConfig: 'compacto',
    subMetrics: 'ninguna',
    subMetricas: [null, { l: 'Sin clave' }, { k: 'op_visitas_total' }],
  });
  expect(definition).toMatchObject({ label: '', fieldKey: 'ventas_totales' });
  expect(definition).not.toHaveProperty('mobileConfig');
  // The text under `subMetrics` is dropped on reading, so the list under `subMetricas` stands in.
  // Label and id are then built from the key.
  expect(readSubMetrics(definition)).toEqual([
    {
      id: 'op_visitas_total-op_visitas_total',
      fieldKey: 'op_visitas_total',
      label: 'op_visitas_total',
      type: 'NUMBER',
    },
  ]);
});
