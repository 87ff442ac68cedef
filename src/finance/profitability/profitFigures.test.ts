import { expect, test } from 'vitest';
import { readStoredManifest } from '@/core/records/storedManifest';
import { deliveredManifests } from '@/finance/profitability/cashFlow';
import { computePendingDeliveryValue } from '@/finance/profitability/pendingDelivery';
import { computeProfitAndLoss } from '@/finance/profitability/profitAndLoss';
import { getSummaryPeriodRange } from '@/finance/profitability/summaryPeriod';
import { anOrder, anOrderLine, aProduct } from '@/testing/sampleRecords';

const catalogo = [aProduct({ sku: 'A', costo: 100 })];
const line = (sku: string, qty: number, more: object = {}) =>
  anOrderLine({ sku, qty, unidades: 0, ...more });

test.each([
  ['a return takes its cost back', [line('A', 10), line('A', 2, { tag: 'DEVOLUCION' })], 800, 800],
  [
    'a combo costs its parts',
    [line('COMBO', 2, { componentes: [{ sku: 'A', qty: 3 }] })],
    600,
    600,
  ],
  ['only the statement folds a SKU', [line(' a', 5)], 500, 0],
])('%s', (_, items, inStatement, inPending) => {
  const orders = [anOrder({ estado: 'FACTURADO', items }), anOrder({ estado: 'ANULADO', items })];
  expect(computeProfitAndLoss({ pedidosData: orders, gastosData: [], catalogo }).totalCostos).toBe(
    inStatement,
  );
  expect(computePendingDeliveryValue(orders, catalogo).totalCosto).toBe(inPending);
});

test.each([
  ['LAST_3_MONTHS', '', '', '2023-12-01', '2024-02-29'],
  ['CUSTOM', '2023-02-10', '', '2023-02-10', '2023-02-28'],
  ['CUSTOM', '', '2023-04-10', '2023-04-01', '2023-04-10'],
  ['CUSTOM', '', '', '2024-02-01', '2024-02-29'],
] as const)('%s from "%s" to "%s"', (preset, from, to, start, end) => {
  expect(getSummaryPeriodRange({ preset, customStart: from, customEnd: to }, '2024-02-15')).toEqual(
    { start, end },
  );
});

test('The cash flow lists the delivered manifests of its days, the highest number first', () => {
  const manifests = [
    { id: 'nine', numeroManifiesto: 'MF-9' },
    { id: 'none' },
    { id: 'evening', numeroManifiesto: 'MF-15', fecha: new Date('2026-04-30T20:00:00-05:00') },
    { id: 'unreadable', numeroManifiesto: '1-2' },
    { id: 'running', estado: 'EN_CURSO' },
    { id: 'march', fecha: '2026-03-31' },
  ].map((fields) => readStoredManifest({ estado: 'FINALIZADO', fecha: '2026-04-30', ...fields }));
  const listed = deliveredManifests(manifests, { start: '2026-04-01', end: '2026-04-30' });
  expect(listed.map(({ id }) => id)).toEqual(['unreadable', 'evening', 'nine', 'none']);
});
