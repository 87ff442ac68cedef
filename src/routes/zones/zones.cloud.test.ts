import { expect, test } from 'vitest';
import { barrioFromAddress, barrioSimilarity } from '@/routes/zones/barrioSimilarity';
import { computeZoneInclusion } from '@/routes/zones/zoneInclusion';
import {
  deleteZoneGroup,
  saveClientPosition,
  setClientZones,
} from '@/routes/zones/zonePersistence';
import { loadZones } from '@/routes/zones/zoneStore';
import { aClient } from '@/testing/sampleRecords';
import { layOut, signInWith, stored } from '../../../local-cloud/testing/testProject';

const square = (side: number) =>
  [
    [0, 0],
    [side, 0],
    [side, side],
    [0, side],
  ].map(([up = 0, right = 0]) => ({ lat: 4 + up, lng: -75 + right }));

test('a polygon holds clients by position, by link and by hand', () => {
  const pool = [
    aClient({ id: 'link', lat: 0, lng: 0, gps_url: 'https://x.test/?q=4.5,-74.5' }),
    aClient({ id: 'imported', gps_lat: 4.2, gps_lon: -74.2 }),
    aClient({ id: 'near', lat: 3.99, lng: -75 }),
    aClient({ id: 'far', lat: 20, lng: -75 }),
    aClient({ id: 'hand' }),
  ];
  expect(computeZoneInclusion(square(1), pool, ['hand'], [], new Map(), new Date())).toMatchObject({
    clientesDentro: [
      { id: 'link' },
      { id: 'imported', lat: 4.2 },
      { id: 'hand', lat: 4.5, origen_ubicacion: 'MANUAL' },
    ],
    clientesExcluidos: [{ razon: 'GPS fuera de zona (1.11km)' }, { razon: 'Sin GPS válido' }],
  });
});

test('barrios resemble each other by containment and by shared words', () => {
  expect([
    barrioSimilarity('El Jardín', 'JARDIN'),
    barrioSimilarity('La Pola', 'Pola Alta'),
    barrioSimilarity('Centro', 'Centenario'),
  ]).toEqual([0.9, 0.5, 0]);
  expect(barrioFromAddress('Cra 5 # 10-20 Barrio La Pola Sector 2')).toBe('10 20 LA POLA');
});

test('a moved client joins the smallest zone, leaves it with a save, and duplicates go together', async () => {
  await layOut({
    'clientes/M': { codigo: 'M' },
    'zonas_distribucion/a': { nombre: 'Norte', color: 7, coordenadas: [null] },
    'zonas_distribucion/b': {
      nombre: 'NORTE ',
      actualizado_en: '2026-01-01',
      coordenadas: square(2),
      clientes_incluidos: ['M'],
    },
    'zonas_distribucion/c': { nombre: 'Chica', coordenadas: square(1) },
  });
  await signInWith(['ajustes:editar_maestros']);
  const zones = await loadZones();
  expect(zones.map((zone) => zone.duplicate_ids)).toEqual([['c'], ['b', 'a']]);

  await saveClientPosition({
    client: aClient({ id: 'M' }),
    position: { lat: 4.5, lng: -74.5 },
    zones,
    openZoneId: null,
  });
  expect(await stored('clientes/M')).toMatchObject({ zona: 'Chica', lat: 4.5, latitud: '4.5' });
  const moved = await loadZones();
  expect(moved.map((zone) => zone.clientes_incluidos)).toEqual([['M'], []]);

  await setClientZones({
    previousIds: ['M', 'deleted'],
    newIds: [],
    zoneName: 'Chica',
    zoneId: 'c',
    zoneWrite: { kind: 'update', data: { clientes_incluidos: [] } },
    zones: moved,
    pool: [],
  });
  expect(await stored('clientes/M')).toMatchObject({ zona: 'SIN ZONA' });
  await Promise.all(zones.map(deleteZoneGroup));
  expect(await loadZones()).toEqual([]);
});
