/*
 * Runs stored deliveries, a manual return and order states through the whole chain, from raw
 * documents to merged rows, figures and filters. The fixtures are built once when the module loads
 * and shared by the tests. Their dates and amounts depend on one another, so changing one shifts
 * the expected order, rate and filter results.
 */
import { expect, test } from 'vitest';
import { mergeDeliveryIncidents } from '@/deliverer/reports/incidents/deliveryIncidents';
import {
  filterIncidents,
  type IncidentFilters,
  incidentFigures,
  NO_FILTERS,
  toIncidentRows,
} from '@/deliverer/reports/incidents/incidentRows';
import { collectManifestNumbers } from '@/deliverer/reports/incidents/manifestNumbers';
import {
  EMPTY_RETURN,
  findOrderForReturn,
  productFields,
  readStoredReturn,
  withOrder,
} from '@/deliverer/reports/incidents/manualReturn';
import { readStoredDelivery } from '@/deliverer/reports/incidents/storedDelivery';
import { aManifest, anOrder, anOrderLine, aProduct } from '@/testing/sampleRecords';

/**
 * These records share one order, which makes them candidates for merging. Ten units at 100 with
 * none delivered put 1000 at stake.
 */
const refusal = (id: string, fecha: string, fields: object = {}) =>
  readStoredDelivery({
    id,
    fecha,
    pedidoId: 'refused',
    clienteNombre: 'Tienda Ana',
    entregadorId: 'u-2',
    estadoFinal: 'RECHAZADO',
    observaciones: 'Anulación: Pedido Duplicado',
    items: [
      {
        cantidadSolicitada: 10,
        cantidadEntregada: 0,
        precio: 100,
        causaNovedad: 'CLIENTE_NO_PIDIO',
      },
    ],
    ...fields,
  });

/**
 * Evening and morning fall on one day for one order, and the later is expected to remain. The day
 * before stays a separate incident, its unreadable items counting as no lines; the complete
 * delivery yields no row.
 */
const records = [
  refusal('evening', '2026-06-09T21:00'),
  refusal('morning', '2026-06-09T09:00'),
  refusal('day-before', '2026-06-08T09:00', { items: 'spoilt' }),
  refusal('full', '2026-06-10T09:00', { estadoFinal: 'ENTREGADO_TOTAL' }),
];
const orders = [
  anOrder({ id: 'refused', estado: 'ANULADO', facturaNum: 'FV-0012' }),
  anOrder({ id: 'voided', estado: 'ANULADO', fecha: '2026-06-07', total: 500 }),
  anOrder({
    id: 'partial',
    estado: 'ENTREGADO',
    fecha: '2026-06-06',
    total: 1000,
    entregaInfo: { status: 'ENTREGADO_PARCIAL' },
    registroEntrega: { items: [{ cantidadSolicitada: 10, cantidadEntregada: 7, precio: 100 }] },
  }),
];
/**
 * Has no date and returns more than its total, so montoFinal is expected to stop at 0 rather than
 * reach 50 - 70 = -20.
 */
const returns = [
  readStoredReturn({ id: 'manual', tipoDevolucion: 'TOTAL', montoDevuelto: 70, montoTotal: 50 }),
];
const numbers = collectManifestNumbers(
  [aManifest({ numero: 'MAN-3', pedidoIds: [{ id: 'refused' }] })],
  orders,
);
const rows = toIncidentRows(
  mergeDeliveryIncidents(records, returns, orders, numbers),
  [],
  [{ id: 'u-2', nombre: 'Jorge' }],
);

test('records, returns and order states become one list, each incident once', () => {
  expect(rows).toMatchObject([
    {
      id: 'evening',
      causas: ['Pedido Duplicado'],
      montoAfectado: 1000,
      numeroManifiesto: 'MAN-3',
      deliverer: 'Jorge',
    },
    { id: 'day-before', causas: [], montoAfectado: 0 },
    { id: 'voided', tipoNovedad: 'ANULADO', observaciones: 'Pedido anulado', day: '2026-06-07' },
    { id: 'partial', montoFinal: 700, montoAfectado: 300 },
    { id: 'manual', tipoNovedad: 'DEVOLUCION_MANUAL', montoFinal: 0 },
  ]);
  // Affected are 1000 + 0 + 500 + 300 + 70 = 1870 out of 1000 + 0 + 500 + 1000 + 50 = 2550, hence
  // 73.3.
  expect(incidentFigures(rows)).toMatchObject({
    partial: 1,
    failed: 3,
    fromDeliveries: 4,
    affectedRate: '73.3',
  });
});

// The undated return is expected inside a date range. Invoice 0012 is found through the order,
// since the records themselves hold no invoice number.
test.each<[Partial<IncidentFilters>, string[]]>([
  [{ tab: 'RECHAZADOS' }, ['evening', 'day-before']],
  [{ start: '2026-06-07', end: '2026-06-08' }, ['day-before', 'voided', 'manual']],
  [{ search: 'ANA', start: '2026-06-09' }, ['evening']],
  [{ search: '0012', origin: 'ENTREGA' }, ['evening', 'day-before']],
])('the filter %o', (filters, ids) => {
  expect(filterIncidents(rows, { ...NO_FILTERS, ...filters }).map(({ id }) => id)).toEqual(ids);
});

test('a return takes the exact invoice before a longer one, at the price that was paid', () => {
  const items = [anOrderLine({ precio: 2000, qty: 3, descuento: 15, subtotal: 5100 })];
  const invoices = [
    anOrder({ id: 'x', facturaNum: 'FV-123' }),
    anOrder({ id: 'y', facturaNum: 'FV-12', items }),
  ];
  // FV-123 contains 23 and FV-12 does not. Typed in full, fv-12 must win over the earlier FV-123
  // that contains it; its price is 5100 / 3 = 1700, not the listed 2000.
  expect(findOrderForReturn('23', invoices)?.id).toBe('x');
  const found = findOrderForReturn(' fv-12 ', invoices) ?? anOrder();
  expect(withOrder(EMPTY_RETURN, found).productos).toMatchObject([
    { cantidadDevuelta: 3, precioUnitario: 1700 },
  ]);
  // The first list has price 0 and is passed over in favour of 900.
  const precios = { Vacía: { precio_base: 0 }, General: { precio_base: 900 } };
  expect(productFields(aProduct({ precios })).precioUnitario).toBe(900);
});
