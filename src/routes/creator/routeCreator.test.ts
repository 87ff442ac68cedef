/*
 * Tests the rules behind the route creator on small made-up records, from channels and filters to
 * the records of a saved route. Time is passed in as `NOW` where a rule depends on it, so those
 * results don't shift with the calendar. Many tables put values on both sides of a limit, or let
 * several sources compete to show which one wins.
 */
import { describe, expect, test } from 'vitest';
import type { Cliente } from '@/core/records/cliente';
import { readZone } from '@/core/records/zoneRecords';
import {
  createChannelClassifier,
  DEFAULT_CHANNEL_RULES,
  readStoredChannelRules,
} from '@/routes/creator/channel-rules/channelRules';
import { findOrphanClients } from '@/routes/creator/cleanup/orphanClients';
import { keysOnOpenRoute } from '@/routes/creator/data/assignedClients';
import { findRoutePosition } from '@/routes/creator/data/clientGpsStatus';
import { type CreatorListingInput, listCreatorClients } from '@/routes/creator/data/clientListing';
import {
  buildClientOrderFigures,
  sumOrdersByClient,
} from '@/routes/creator/data/clientOrderFigures';
import { ASSISTANT_LIST_ID } from '@/routes/creator/data/creatorRecords';
import { matchSalesListClients } from '@/routes/creator/data/salesListClients';
import {
  buildRouteDraftRecord,
  buildRoutePublication,
  type RoutePublicationInput,
} from '@/routes/creator/generation/routePublication';
import { segmentColor } from '@/routes/creator/sheets/segmentColors';
import { NO_METRICS } from '@/routes/services/routeRecords';
import { aClient, anOrder } from '@/testing/sampleRecords';

/**
 * At 17:00 UTC it is 20 March in every zone from UTC−12 to UTC+6, so the date expected below
 * doesn't hang on the machine's zone there.
 */
const NOW = new Date('2026-03-20T17:00:00Z');
/**
 * A negative number gives a future date: `daysAgo(-5)` is 25 March.
 */
const daysAgo = (days: number) => new Date(NOW.getTime() - days * 86_400_000).toISOString();
/**
 * Id, code and name are equal unless `fields` overrides them, so a result can be read by its
 * letter.
 */
const shop = (id: string, fields: Partial<Cliente> = {}) =>
  aClient({ id, codigo: id, nombre: id, ...fields });

const SQUARE = [
  { lat: 4, lng: -76 },
  { lat: 5, lng: -76 },
  { lat: 5, lng: -75 },
  { lat: 4, lng: -75 },
];
/**
 * One zone is defined by its polygon and the other by its client list, so a result shows which of
 * the two rules applied.
 */
const ZONES = [
  readZone('z9', { nombre: 'Drawn', coordenadas: SQUARE }),
  readZone('a1', { nombre: 'Listed', clientes_incluidos: ['A'] }),
];

describe('channels', () => {
  // With a ticket of 300,000, day 182 keeps the ticket's channel and day 183 gives 'RECUPERAR'; a
  // hundredth less money gives 'POTENCIAL'. A future purchase counts as recent, and a missing one
  // as inactive.
  test.each([
    [300_000, daysAgo(182), 'ESPECIALIZADO'],
    [299_999.99, daysAgo(-5), 'POTENCIAL'],
    [-1, daysAgo(1), 'DISTRIBUCIÓN'],
    [300_000, daysAgo(183), 'RECUPERAR'],
    [300_000, daysAgo(366), 'INACTIVO'],
    [300_000, undefined, 'INACTIVO'],
  ])('a ticket of %d, last bought %s, is %s', (ticket_promedio, ultimo_visita, channel) => {
    expect(
      createChannelClassifier(DEFAULT_CHANNEL_RULES, NOW)({ ticket_promedio, ultimo_visita }),
    ).toBe(channel);
  });

  test('stored rules lose reserved names, damaged entries and the colours of the older palette', () => {
    // 'RECUPERAR' and the null entry must vanish, the text '5' must become a number, and the
    // missing `limiteRecuperar` must be filled with 12.
    const stored = {
      rules: [
        { channel: 'POTENCIAL', color: '#000001' },
        { channel: 'RECUPERAR' },
        null,
        { channel: 'Vip', minTicket: '5' },
      ],
      inactivityConfig: { limiteActivo: 3 },
    };
    expect(readStoredChannelRules(stored)).toMatchObject({
      rules: [
        { color: '#6b21a8', maxTicket: 999_999_999 },
        { channel: 'Vip', minTicket: 5, color: '#6b7280' },
      ],
      inactivityConfig: { limiteActivo: 3, limiteRecuperar: 12 },
    });
    // The same rules marked with palette version 2 keep their stored colour.
    expect(
      readStoredChannelRules({ ...stored, routeChannelPaletteVersion: 2 }).rules[0]?.color,
    ).toBe('#000001');
  });
});

test('orders count under a client’s id and code, but not when called off', async () => {
  // The first two orders reach one client by id and by code, despite the space and small letter:
  // (100,000 + 50,000) / 2 = 75,000. '05/03/2024' is read day first, hence 5 March, and shop B
  // without orders gets no entry.
  const orders = [
    anOrder({ clienteId: 'doc-1', total: 100_000, fecha: '2024-03-01' }),
    anOrder({ clienteId: ' c-1', total: 50_000, fecha: '05/03/2024' }),
    anOrder({ clienteId: 'C-1', total: 900_000, fecha: '2024-04-01', estado: 'ANULADO' }),
  ];
  const sums = await sumOrdersByClient(orders, new AbortController().signal);
  expect([...buildClientOrderFigures(sums, [shop('doc-1', { codigo: 'C-1' }), shop('B')])]).toEqual(
    [['doc-1', { ticketPromedio: 75_000, ultimaVisita: '2024-03-05' }]],
  );
});

// A missing or unknown state still holds its clients, a draft or a finished route doesn't. The key
// ' a' comes out as 'A', and the null stop is skipped.
test.each([
  [{}, ['A']],
  [{ estado: 'rara', activa: true }, ['A']],
  [{ estado: 'borrador', activa: false }, []],
  [{ estado: ' Finalizada', activa: true }, []],
])('the route %o holds %o', (route, keys) => {
  expect(keysOnOpenRoute({ ...route, clientes_ordenados: [{ id: ' a' }, null] })).toEqual(keys);
});

// By default D is left out for its route, E for the assigned set and F as inactive; switching
// `hideAssigned` off brings back D and E, but not F. In the zone row A comes by list, B by
// position, and the unknown id 'gone' does no harm.
test.each<[Partial<CreatorListingInput>, string]>([
  [{}, 'A B C'],
  [{ hideAssigned: false }, 'A B C D E'],
  [{ zoneChoice: ['z9', 'a1', 'gone'] }, 'A B'],
  [{ zoneChoice: [ASSISTANT_LIST_ID] }, 'C'],
  [{ segment: 'TIENDA,BAR' }, 'B'],
  [{ search: 'ñ' }, 'C'],
])('the filters %o list %s', (filters, ids) => {
  const listed = listCreatorClients({
    pool: [
      shop('A', { ruta: 'Sin Ruta' }),
      shop('B', { lat: '4.5', lng: -75.5, segmento: 'TIENDA' }),
      shop('C', { barrio: 'PEÑÓN' }),
      shop('D', { ruta: 'NORTE' }),
      shop('E'),
      shop('F', { activo: false }),
    ],
    zones: ZONES,
    zoneChoice: [],
    salesListKeys: new Set(['C']),
    assigned: new Set(['E']),
    hideAssigned: true,
    channel: 'TODOS',
    segment: 'TODOS',
    search: '',
    channelOf: () => '',
    ...filters,
  });
  expect(listed.map(({ id }) => id).join(' ')).toBe(ids);
});

// City and district together single out B, while a city alone takes the first namesake. A city
// that fits neither finds nobody, though the name matches.
test.each([
  [{ clientId: ' B ' }, ['B']],
  [{ city: 'ibague', neighborhood: 'SUR' }, ['B']],
  [{ city: 'ibague' }, ['A']],
  [{ city: 'Neiva' }, []],
])('the assistant’s entry %o finds %o among namesakes', (entry, keys) => {
  const pool = [
    shop('A', { nombre: 'Ana', ciudad: 'Ibagué', barrio: 'Norte' }),
    shop('B', { nombre: 'Ana', ciudad: 'Ibagué', barrio: 'Sur' }),
  ];
  const blank = { clientId: '', clientName: 'ANA', city: '', neighborhood: '' };
  expect([...matchSalesListClients([{ ...blank, ...entry }], pool)]).toEqual(keys);
});

// Each row that finds a position expects the same point, so the decoys are what matters: 9/9 must
// lose to `lat` and `lng`, a `lat` of 0 doesn't count, and a broken link gives way to the next
// source.
test.each<[Partial<Cliente>, string | undefined]>([
  [{ lat: '4.4', lng: -75.2, gps_lat: 9, gps_lon: 9 }, 'Directo'],
  [{ lat: 0, gps_url: 'roto', latitud: '4.4', longitud: '-75.2' }, 'Directo'],
  [{ gps_url: 'roto', gps: '4.4,-75.2' }, 'Link'],
  [{ gps_url: 'roto' }, undefined],
])('a route puts the client %o where its row says: %s', (fields, source) => {
  const position = source ? { point: { lat: 4.4, lng: -75.2 }, source } : null;
  expect(findRoutePosition(shop('A', fields))).toEqual(position);
});

describe('saving a route', () => {
  const stop = (id: string, lat: number) => ({
    ...shop(id),
    lat,
    lng: -75.5,
    gps_source: 'GPS_ORIGINAL',
  });
  // A lies inside the square and is also listed by the other zone, B is just inside, C is outside
  // both, and D is inactive among the present clients.
  const input: RoutePublicationInput = {
    processed: {
      fecha: '',
      nombre_ruta: 'SALADO LUNES',
      metricas: NO_METRICS,
      google_maps_url: '',
      advertencias: [],
      clientes_ordenados: [stop('A', 4.5), stop('B', 4.5), stop('C', 9), stop('D', 9)],
    },
    clients: [shop('A'), shop('B'), shop('C', { zona: 'sin zona' }), shop('D', { activo: false })],
    zones: ZONES,
    zoneChoice: ['z9', 'a1'],
    seller: null,
    date: '',
    cycle: 2,
    author: 'Marta',
    now: NOW,
    figures: new Map([['A', { ticketPromedio: 150_000, ultimaVisita: '2026-03-10' }]]),
    rules: DEFAULT_CHANNEL_RULES,
    uuid: 'X',
  };

  // D is missing from the updates, and none carries a seller field. A's ticket of 150,000 gives
  // 'POTENCIAL'; B and C have no figures and become 'INACTIVO'.
  test('without a seller the clients keep theirs, and get their zone and channel', () => {
    const publication = buildRoutePublication(input);
    expect(publication?.route).toMatchObject({
      zona_barrio: 'Drawn, Listed',
      asignacion_ruta_id: 'salado-lunes|a1,z9|2026-03-20|sin-asignar|ciclo-2|x',
    });
    expect(publication?.clientUpdates).toEqual([
      { id: 'A', data: { ruta: 'SALADO LUNES', zona: 'Listed', canal: 'POTENCIAL' } },
      { id: 'B', data: { ruta: 'SALADO LUNES', zona: 'Drawn', canal: 'INACTIVO' } },
      { id: 'C', data: { ruta: 'SALADO LUNES', zona: 'SIN ZONA', canal: 'INACTIVO' } },
    ]);
  });

  test('a draft expects the sale of its active clients; with none left nothing is published', () => {
    // Of four stops D is inactive, so three clients at 11,250 each are expected.
    expect(buildRouteDraftRecord(input).venta_proyectada).toBe(3 * 11_250);
    const clients = input.clients.map((client) => ({ ...client, activo: false }));
    expect(buildRoutePublication({ ...input, clients })).toBeNull();
  });
});

test('orphans are found by exact names', () => {
  // The id repeats the route name, so the result shows which spellings count as orphans. 'Sin
  // Ruta' and the empty name mean no route, but 'SIN RUTA' is taken as an unknown one.
  const clients = ['NORTE', 'NORTE ', 'norte', 'Sin Ruta', 'SIN RUTA', ''].map((ruta) => ({
    id: ruta,
    ruta,
  }));
  // Its route 'X' doesn't exist either, yet a payee is left out, even with its type in small
  // letters and padded with spaces.
  const payee = { id: 'P', ruta: 'X', tipo_contacto: ' beneficiario_proveedor ' };
  expect(findOrphanClients(['NORTE'], [...clients, payee])).toEqual([
    'NORTE ',
    'norte',
    'SIN RUTA',
  ]);
});

test('a segment outside the table takes its colour from its name', () => {
  // The colour expected for 'abc' pins the derivation, so changing it would recolour such segments
  // and fail here.
  expect(['abc', 'Sin Segmento'].map(segmentColor)).toEqual(['#e879f9', '#94a3b8']);
});
