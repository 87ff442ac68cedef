/*
 * Checks which products are alerted, in what order, and which date is given for a product that is
 * gone. The helpers build orders and stored products, and each test reads the sales history first
 * because the alerts are derived from it.
 */
import { expect, test } from 'vitest';
import type { Pedido } from '@/core/records/orderRecord';
import { readStoredProduct } from '@/core/records/storedProduct';
import { coverageText, findInventoryAlerts, readSalesHistory } from '@/fieldwork/inventoryAlerts';
import { anOrder, anOrderLine } from '@/testing/sampleRecords';

/**
 * `more` is spread last, so a case can add or replace any field of the order, such as its state.
 */
const sale = (fecha: string, sku: string, qty: number, more = {}) =>
  anOrder({ fecha, items: [anOrderLine({ sku, qty })], ...more });
/**
 * The stock is `unknown` so that null and a missing value can pass through the same reader as
 * stored records.
 */
const product = (sku: string, stock_disponible: unknown, more = {}) =>
  readStoredProduct({ sku, nombre: sku, stock_disponible, ...more });
const historyOf = (orders: Pedido[]) => readSalesHistory(orders, new AbortController().signal);

test('what is gone comes first, then what lasts five days or fewer at the pace of 90 days', async () => {
  // From 1 March to 30 May is 90 days. The annulled order of 2020 must not stretch that span, and
  // the line of -90 must not take units away from SOBRA.
  const orders = [
    sale('2026-03-01', ' lento ', 60),
    sale('2026-05-30', 'JUSTO', 126),
    sale('2026-04-01', 'SOBRA', 90),
    sale('2026-04-01', 'SOBRA', -90),
    sale('2020-01-01', 'SOBRA', 900, { estado: ' anulado ' }),
  ];
  const catalogo = [
    product('JUSTO', 7),
    product('SOBRA', 6),
    product('LENTO', 1),
    product('QUIETO', 1),
    product('ÑAME', -4),
    product('NULO', null),
    product('SIN DATO', undefined),
  ];
  // Stock times days by units sold: JUSTO 7 × 90 / 126 = 5 is just included, LENTO 1 × 90 / 60 =
  // 1.5, SOBRA 6 × 90 / 90 = 6 is left out. QUIETO sold nothing, so its coverage is infinite. NULO
  // precedes ÑAME by Spanish sorting.
  const alerts = findInventoryAlerts(catalogo, await historyOf(orders));
  expect(
    alerts.map(({ sku, stock, coberturaDias }) => [sku, stock, coverageText(coberturaDias)]),
  ).toEqual([
    ['NULO', 0, '0 días'],
    ['ÑAME', 0, '0 días'],
    ['LENTO', 1, '1,5 días'],
    ['JUSTO', 7, '5 días'],
  ]);
});

// The recorded date of running out wins over the last change. In the second case 02:00 UTC on 3
// June is still 21:00 on 2 June in Bogotá.
test.each([
  [{ fechaAgotado: '2026-06-01', updatedAt: 5 }, 'exacta', '01/06/2026'],
  [
    { updatedAt: { seconds: Date.parse('2026-06-03T02:00:00Z') / 1000 } },
    'actualizacion',
    '02/06/2026',
  ],
  [{}, 'ultimaVenta', '20/05/2026'],
])('the day since which %j is gone', async (dates, kind, label) => {
  // The order of 20 May counts as the last sale although its line has 0 units.
  const [alert] = findInventoryAlerts(
    [product('A', 0, dates)],
    await historyOf([sale('2026-05-20', 'A', 0), sale('2026-05-02', 'A', 3)]),
  );
  expect([alert?.agotadoReferenciaTipo, alert?.agotadoReferencia?.label]).toEqual([kind, label]);
});
