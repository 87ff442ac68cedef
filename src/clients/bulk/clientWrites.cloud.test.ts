import { beforeAll, expect, test, vi } from 'vitest';
import { assignPriceList, deleteClients } from '@/clients/bulk/clientBulkWrites';
import { readClientRows } from '@/clients/import/clientImportRows';
import { importClients } from '@/clients/import/importClients';
import type { Cliente } from '@/core/records/cliente';
import {
  callsOf,
  fail,
  layOut,
  signInWith,
  stored,
  storedIn,
} from '../../../local-cloud/testing/testProject';

beforeAll(() => signInWith(['cargue:clientes', 'clientes:editar', 'clientes:eliminar']));

test('an import writes defaults over a client, but nothing that it does not know', async () => {
  await layOut({
    'clientes/C-1': { codigo: 'C-1', segmento: 'ORO', tipo_contacto: 'CLIENTE', gps_lat: 4 },
  });
  const rows = readClientRows([
    { codigo: 'C-1', frecuencia: '10 días', ticket: '125.000', lat: '4,4389', lng: 'x' },
  ]);
  await importClients(rows, () => {});
  expect(await stored('clientes/C-1')).toEqual({
    codigo: 'C-1',
    nombre: 'Sin Nombre',
    nit: '00000000',
    nombre_negocio: 'Sin Negocio',
    direccion: '',
    celular: '',
    correo: '',
    ciudad: '',
    departamento: '',
    barrio: '',
    segmento: 'General',
    encargado_compras: '',
    frecuencia_dias: 10,
    ticket_promedio: 125,
    ruta: '',
    canal: 'General',
    vendedor: '',
    lista_precios: 'General',
    forma_de_pago: 'Contado',
    gps_url: '',
    latitud: 4.4389,
    gps_lat: 4.4389,
    longitud: null,
    gps_lon: null,
    createdAt: expect.stringMatching(/^\d{4}-.*Z$/),
    tipo_contacto: 'CLIENTE',
  });
});

test('an import that broke off is sent again without doubling clients', async () => {
  const before = (await storedIn('clientes')).length;
  const rows = readClientRows(
    Array.from({ length: 460 }, (_, place) => ({ nombre: `Tienda ${place}` })),
  );
  const onProgress = vi.fn();
  const [last] = rows.slice(-1);
  await expect(
    importClients([...rows, { ...rows[0], id: 'A/B/C' } as (typeof rows)[0]], onProgress),
  ).rejects.toThrow('A/B/C');
  expect(onProgress.mock.calls).toEqual([[450]]);
  expect(await stored(`clientes/${last?.id}`)).toBeUndefined();

  await fail({ call: 'write', how: 'loseAnswer' });
  await importClients(rows, onProgress);
  expect(await storedIn('clientes')).toHaveLength(before + 460);
});

test('clients are changed and deleted under the id of their document', async () => {
  const clients = [
    { id: 'viejo-7', codigo: 'C-7' },
    { id: 'C-8', codigo: 'C-8' },
  ] as Cliente[];
  await layOut({ 'clientes/viejo-7': { codigo: 'C-7' }, 'clientes/C-8': { codigo: 'C-8' } });
  await assignPriceList(['C-7', 'C-8'], clients, 'lp-2');
  const changed = { lista_precios: 'lp-2', updatedAt: expect.any(Date) };
  expect(await stored('clientes/viejo-7')).toEqual({ codigo: 'C-7', ...changed });
  expect(await stored('clientes/C-8')).toEqual({ codigo: 'C-8', ...changed });
  expect(await stored('clientes/C-7')).toBeUndefined();

  // Somebody deleted one of them: nothing of that batch is written.
  await expect(assignPriceList(['C-7', 'C-9'], clients, 'lp-3')).rejects.toThrow();
  expect(await stored('clientes/viejo-7')).toMatchObject({ lista_precios: 'lp-2' });

  const writes = (await callsOf('write')).length;
  await deleteClients(['C-7', 'C-8', 'C-9'], clients);
  expect(await callsOf('write')).toHaveLength(writes + 1);
  expect(await stored('clientes/viejo-7')).toBeUndefined();
  expect(await stored('clientes/C-8')).toBeUndefined();
});
