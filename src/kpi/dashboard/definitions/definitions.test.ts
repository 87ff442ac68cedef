import { expect, test } from 'vitest';
import { normalizeGridSpan } from '@/kpi/dashboard/definitions/gridSpan';
import { metricDomainsOfKey, metricEntryByKey } from '@/kpi/dashboard/definitions/kpiMetricCatalog';
import { readStoredDefinition } from '@/kpi/dashboard/definitions/storedDefinition';
import { readSubMetrics } from '@/kpi/dashboard/definitions/subMetrics';
import {
  formatWholeNumberInput,
  parseWholeNumberInput,
} from '@/kpi/dashboard/definitions/wholeNumberInput';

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

test('a goal field shows whole numbers and reads them back', () => {
  const stored = [35_000_000, '35.000.000', 0, 95.5, undefined, false];
  const shown = stored.map(formatWholeNumberInput);
  expect(shown).toEqual(['35.000.000', '35.000.000', '0', '96', '', '']);
  expect(shown.map(parseWholeNumberInput)).toEqual([35_000_000, 35_000_000, 0, 96, 0, 0]);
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
  expect(readSubMetrics(definition)).toEqual([
    {
      id: 'op_visitas_total-op_visitas_total',
      fieldKey: 'op_visitas_total',
      label: 'op_visitas_total',
      type: 'NUMBER',
    },
  ]);
});
