/*
 * Checks how orders, visits, last visits and day records combine into the effectiveness of a
 * route. The shared fixtures all concern seller u-7 around one day and by themselves give NORTE 4
 * visited clients and 2 buyers. The first table adds a day record to that base; the second passes
 * orders alone and varies the routes to show which of them an order is credited to.
 */
import { expect, test } from 'vitest';
import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import {
  computeRouteEffectiveness,
  type DailyRouteKpiRow,
} from '@/routes/services/routeEffectiveness';
import { toRouteSummaryEntry } from '@/routes/services/routeSummaryEntries';
import { aClient, anOrder } from '@/testing/sampleRecords';

const fecha = '2026-03-10';

const route = (nombre_ruta: string, day = fecha) =>
  toRouteSummaryEntry(nombre_ruta, { nombre_ruta, fecha: day, vendedor_id: 'u-7' });
const order = (clienteId: string, more: Partial<Pedido>) =>
  anOrder({ clienteId, fecha, vendedorId: 'u-7', ...more });
const visit = (clienteCodigo: string, more: Partial<VisitaCliente>): VisitaCliente => ({
  ...{ id: clienteCodigo, clienteCodigo, fecha, ruta: 'NORTE' },
  ...more,
});

/**
 * The first two are one client, since case, hyphen and date format are levelled out. C2 names no
 * route and arrives through its seller; C3 is voided and C6 is of the day before. That leaves 2
 * buyers.
 */
const orders = [
  order('c-001', { ruta: ' Norte' }),
  order('C001', { ruta: 'norte', fecha: '10/03/2026' }),
  order('C2', {}),
  order('C3', { ruta: 'NORTE', estado: 'ANULADO' }),
  order('C6', { ruta: 'NORTE', fecha: '2026-03-09' }),
];
/**
 * C001 is already counted and C3 is added as a visit without a sale. C4 was only planned, and the
 * cancelled state of C7 outweighs its isNoVenta.
 */
const visits = [
  visit('C001', { estado: 'Realizado' }),
  visit('C3', { tipo: 'NO_VENTA' }),
  visit('C4', { estado: 'Programada', completedById: null }),
  visit('C7', { estado: 'Cancelada', isNoVenta: true }),
];
/**
 * The last visit alone makes C5 the fourth visited client, beside C001, C2 and C3.
 */
const clients = [aClient({ codigo: 'C5', ruta: 'NORTE', ultimo_visita: fecha })];

// The larger figure wins on each side: 6 recorded visits with the 2 buyers from orders give 33
// percent. Buyers are capped at the visits, so 8 of 5 become 100. On equal visits the day record
// is named as the source.
test.each<[string, Omit<DailyRouteKpiRow, 'id'>, number, number, string]>([
  [
    'of another day',
    { routeName: 'norte', fecha: '2026-03-09', visitasRealizadas: 9 },
    4,
    50,
    'RECONSTRUCTED',
  ],
  ['with fewer visits', { uid: 'u-7', visitasRealizadas: 3 }, 4, 50, 'RECONSTRUCTED'],
  ['with as many', { uid: 'u-7', visitasRealizadas: 4 }, 4, 50, 'DAILY_KPI'],
  [
    'with more',
    { routeName: 'norte', visitasRealizadas: 6, clientesCompraron: 1 },
    6,
    33,
    'DAILY_KPI',
  ],
  [
    'with more buyers than visits',
    { uid: 'U-7', visitasRealizadas: 5, clientesCompraron: 8 },
    5,
    100,
    'DAILY_KPI',
  ],
])('beside a day record %s', async (_, record, completedVisits, percentage, source) => {
  const records = [{ id: 'k', fecha, ...record }];
  const result = await computeRouteEffectiveness(
    [route('NORTE')],
    orders,
    visits,
    records,
    clients,
  );
  expect(result.get('NORTE')).toMatchObject({ completedVisits, percentage, source });
});

// Expected are the buyers of each route, in the order of the routes. In the last case C001 and C6
// count by route name on different days, while C2, which has only a seller, is left out.
test.each([
  [
    "an order without a route counts for neither of a seller's two",
    [route('NORTE'), route('SUR')],
    [1, 0],
  ],
  [
    "an order of a listed route doesn't reach its seller's route",
    [{ ...route('NORTE'), vendedor_id: '0' }, route('SUR')],
    [1, 1],
  ],
  ["an order of an unlisted route counts for its seller's", [route('SUR')], [2]],
  ["a route without a day takes every day, and nothing of its seller's", [route('NORTE', '')], [2]],
])('%s', async (_, routes, buyers) => {
  const results = [...(await computeRouteEffectiveness(routes, orders)).values()];
  expect(results.map((result) => result.buyers)).toEqual(buyers);
});
