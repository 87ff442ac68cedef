import { expect, test } from 'vitest';
import { clientMapStart, clientSellerName, lacksPosition } from '@/clients/list/clientListRules';
import { findClients, indexClients } from '@/clients/list/clientSearch';
import { PLACEHOLDER_MAP_LINK_PREFIX } from '@/clients/record/clientMapLink';
import type { Cliente } from '@/core/records/cliente';
import type { Usuario } from '@/core/users/userRecords';
import { aClient } from '@/testing/sampleRecords';

const client = (fields: Partial<Cliente>) => aClient({ nombre: 'Ana', ...fields });

const LINK = `${PLACEHOLDER_MAP_LINK_PREFIX}?q=4.5,-75.5`;
const TOWN = { lat: 4.4447, lng: -75.2424 };

test.each<[string, Partial<Cliente>, boolean, { lat: number; lng: number }]>([
  ['nothing', {}, true, TOWN],
  ['both', { latitud: 4.1, longitud: '-75.1', gps_url: LINK }, false, { lat: 4.1, lng: -75.1 }],
  ['a point without a link', { gps_lat: 4.2, gps_lon: -75.2 }, true, { lat: 4.2, lng: -75.2 }],
  // An empty text is a latitude of 0, whatever the other names hold.
  [
    'an empty latitude before a good one',
    { latitud: '', longitud: '', gps_lat: 4.2, gps_lon: -75.2, gps_url: LINK },
    true,
    { lat: 4.2, lng: -75.2 },
  ],
  [
    'a latitude that is no number',
    { latitud: 'x', gps_url: LINK },
    false,
    { lat: 4.5, lng: -75.5 },
  ],
  ['a link only', { latitud: null, gps_url: LINK }, true, { lat: 4.5, lng: -75.5 }],
])('the position of a client with %s', (_, fields, isLost, start) => {
  expect(lacksPosition(client(fields))).toBe(isLost);
  expect(clientMapStart(client(fields))).toEqual(start);
});

test('a seller has the name of the user whose id the client holds', () => {
  const users = [
    { id: 'u-1', username: 'carlos', nombre: 'Carlos Ruiz' },
    { id: 'u-2', username: '', nombre: 'Luz' },
  ] as Usuario[];
  const nameOf = (vendedor?: string) => clientSellerName(client({ vendedor }), users);
  expect(['u-1', 'u-2', 'Pedro', ''].map(nameOf)).toEqual(['carlos', 'Luz', 'Pedro', 'N/A']);
});

test('a client is found by all words, wherever they stand, also while the list changes', async () => {
  const clients = [
    client({ codigo: 'C-1', nombre: 'Panadería El Sol', ciudad: 'Ibagué' }),
    client({ codigo: 'C-2', nombre: 'Tienda La Pola', ciudad: 'Ibagué', nit: '900', lat: null }),
    client({ codigo: 'C-3', nombre: 'Tienda El Sol', horario_recepcion: 'Tarde', dias_credito: 8 }),
  ];
  const { signal } = new AbortController();
  const index = await indexClients(clients, signal);
  const find = async (query: string, list = clients) =>
    (await findClients(list, query, index, signal)).map(({ codigo }) => codigo);
  expect(await find('  ')).toEqual(['C-1', 'C-2', 'C-3']);
  expect(await find('  SOL \t el ')).toEqual(['C-1', 'C-3']);
  expect(await find('tienda tarde')).toEqual(['C-3']);
  expect(await find('ibague')).toEqual([]);
  expect(await find('null')).toEqual([]);
  expect(await find('sol', [...clients, client({ codigo: 'C-4', nombre: 'Solera' })])).toContain(
    'C-4',
  );
});
