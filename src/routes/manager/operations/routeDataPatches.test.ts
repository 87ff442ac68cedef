import { expect, test } from 'vitest';
import {
  buildRouteDataPatches,
  clientsWhoMovedOn,
  routeFormOf,
} from '@/routes/manager/operations/routeDataPatches';
import {
  daysSinceLastPurchase,
  enrichRouteClient,
  findLastPurchases,
  indexClients,
} from '@/routes/manager/routeClientEnrichment';
import type { RouteForm } from '@/routes/manager/routeManagerRecords';
import { readRoute } from '@/routes/services/routeRecords';
import { aClient, anOrder } from '@/testing/sampleRecords';

const SELLER = { vendedor: 'jperez', vendedor_id: 'u-1', zona: 'Centro' };
const index = indexClients([
  aClient({ id: 'doc-1', codigo: 'HERE', ruta: ' lunes', ...SELLER }),
  aClient({ id: 'MOVED', codigo: 'MOVED', ruta: 'MARTES', vendedor: 'otro' }),
]);

function save(edits: Partial<RouteForm>, estado = 'asignada') {
  const route = readRoute('r', {
    nombre_ruta: 'LUNES',
    estado,
    vendedor_asignado: 'jperez',
    vendedor_id: '0',
    zona_barrio: 'Centro',
    clientes_ordenados: [{ codigo: 'HERE' }, { id: 'MOVED' }, {}],
  });
  const form = routeFormOf(route, [{ id: 'u-1', username: 'jperez' }], '2026-03-20');
  const elsewhere = clientsWhoMovedOn(route, index);
  return buildRouteDataPatches(route, { ...form, ...edits }, index, elsewhere);
}

test.each<[string, Partial<RouteForm>, object, object[]]>([
  ['no change writes no client', {}, { vendedor_id: 'u-1', activa: true }, []],
  [
    'a new name spares who has moved on',
    { nombre_ruta: 'SUR' },
    { nombre_ruta: 'SUR' },
    [{ id: 'doc-1', data: { ...SELLER, ruta: 'SUR' } }],
  ],
  [
    'a finished route has no seller id',
    { estado: 'completada' },
    { vendedor_id: '', activa: false },
    [],
  ],
  [
    'without a seller the clients keep theirs',
    { vendedor_id: '', vendedor_asignado: 'SIN ASIGNAR', zona_barrio: 'Sur' },
    { vendedor_id: '0', vendedor_asignado: 'SIN ASIGNAR' },
    [{ id: 'doc-1', data: { zona: 'Sur' } }],
  ],
])('%s', (_, edits, routePatch, clientPatches) => {
  expect(save(edits).routePatch).toMatchObject(routePatch);
  expect(save(edits).clientPatches).toEqual(clientPatches);
});

test('a draft speaks for its clients only when it is opened, and then puts them all on its route', () => {
  expect(save({}, 'borrador').clientPatches).toEqual([]);
  expect(save({ estado: 'asignada' }, 'borrador').clientPatches).toEqual([
    { id: 'doc-1', data: { ...SELLER, ruta: 'LUNES' } },
    { id: 'MOVED', data: { ...SELLER, ruta: 'LUNES' } },
  ]);
});

test("a purchase under a client's code counts for its entry by id; a voided one does not", async () => {
  const orders = [
    anOrder({ clienteId: 'here', fecha: '2026-03-10T12:00:00-05:00' }),
    anOrder({ clienteId: 'doc-1', fecha: '2026-03-19T12:00:00-05:00', estado: ' anulada ' }),
  ];
  const purchases = await findLastPurchases(orders, new AbortController().signal);
  const client = enrichRouteClient({ id: 'doc-1', orden: 1 }, index, purchases);
  expect(daysSinceLastPurchase(client, new Date('2026-03-20T12:01:00-05:00'))).toBe(11);
});
