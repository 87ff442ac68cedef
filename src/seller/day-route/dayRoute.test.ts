/*
 * Checks two steps of the seller's day: which stored route is picked for a date, and which rows
 * are built from it. Routes go through readCandidate first, as both steps work on its result.
 */
import { expect, test } from 'vitest';
import type { Cliente } from '@/core/records/cliente';
import { buildDayRouteRows } from '@/seller/day-route/dayRouteRows';
import { pickTodayRoute, readCandidate } from '@/seller/day-route/sellerRouteCandidates';

const DAY = '2026-06-10';
const route = (id: string, fields: object = {}) => readCandidate({ id, fecha: DAY, ...fields });

// Each case gives the fields of route a, those of route b and the id that must win. Where b wins,
// it stands second, so its place in the list can't explain the result.
test.each<[string, object, object, string]>([
  ['a planned one over an active older one', { _routeSource: 'legacy', activa: true }, {}, 'b'],
  ['an active one over a newer one', { updatedAt: '2026-06-09' }, { estado: ' Activa' }, 'b'],
  ['the newer one', { createdAt: '2026-06-01' }, { updatedAt: { seconds: 1_781_000_000 } }, 'b'],
  ['the first of equals', {}, {}, 'a'],
  ['not a closed one found by name', { activa: true, estado: 'Histórica' }, {}, 'b'],
  ['a closed one found by id', { estado: 'Completada', _matchedByVendorId: true }, {}, 'a'],
  ['by either date', { fecha: '2026-06-09' }, { fecha: '', fecha_vigencia: `${DAY}T08:00` }, 'b'],
])('the route of the day is %s', (_, a, b, expected) => {
  expect(pickTodayRoute([route('a', a), route('b', b)], DAY)?.id).toBe(expected);
});

test('rows stand in route order, with the present values of active clients', () => {
  const clients: Cliente[] = [
    { id: 'doc-1', codigo: 'C-1', nombre: 'Ana', barrio: 'Centro', vendedor: 'Carlos' },
    { id: 'C-2', codigo: 'C-2', nombre: 'Cerrada', activo: false },
  ];
  // The unknown C-9 at position 2 comes before c-1 at 3, and its unreadable ticket becomes 0. The
  // stop c-1 finds client C-1 despite the case and takes its name and district, but keeps its own
  // trimmed phone number, since the client has none. The inactive C-2 and the null leave no row.
  const clientes_ordenados = [
    { codigo: 'c-1', orden: 3, nombre_negocio: 'Antes', barrio: 'Salado', celular: ' 390 ' },
    { id: 'C-2', orden: 1 },
    null,
    { cliente_id: 'C-9', posicion: '2', ticket_promedio: 'mucho' },
  ];
  expect(buildDayRouteRows(route('a', { clientes_ordenados }), clients, DAY)).toMatchObject([
    { cliente_id: 'C-9', cliente: 'Cliente', ticket_promedio: 0, motivo: 'Ruta del Día' },
    { cliente_id: 'c-1', cliente: 'Ana', barrio: 'Centro', celular: '390', vendedor: 'Carlos' },
  ]);
});

// On a legacy route clientes goes before items, and items serves when clientes is missing. A list
// field that holds plain text gives no rows instead of an error.
test.each([
  [{ _routeSource: 'legacy', clientes: [{ id: 'A' }], items: [{ id: 'B' }] }, ['A']],
  [{ _routeSource: 'legacy', items: [{ id: 'B' }] }, ['B']],
  [{ clientes_ordenados: 'A' }, []],
])('the route %j shows %j', (fields, expected) => {
  const rows = buildDayRouteRows(route('a', fields), [], DAY);
  expect(rows.map((row) => row.cliente_id)).toEqual(expected);
});
