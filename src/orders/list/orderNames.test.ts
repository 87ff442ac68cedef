import { expect, test } from 'vitest';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { buildOrderClientIndex } from '@/orders/list/orderClientIndex';
import { createOrderSellerNameResolver } from '@/orders/list/orderSellerName';
import { hasElectronicDocument, orderNumber, toTitleCase } from '@/orders/list/orderText';
import { anOrder } from '@/testing/sampleRecords';

const order = (fields: Partial<Pedido>) => anOrder({ clienteId: '', ...fields });

test.each([
  ['', 'N/A'],
  ['EN TRÁNSITO', 'En Tránsito'],
  ['álvaro ÑÁÑEZ (hijo)', 'Álvaro Ñáñez (Hijo)'],
])('"%s" in title case is "%s"', (text, expected) => {
  expect(toTitleCase(text)).toBe(expected);
});

test('the number of an order, and whether it has an electronic document', () => {
  expect(orderNumber(order({ facturaNum: 'FV-9' }))).toBe('FV-9');
  expect(orderNumber(order({ facturaNum: '' }))).toBe('p-1');
  expect(orderNumber(order({ id: '' }))).toBe('S/N');
  expect(hasElectronicDocument(order({ facturasElectronicasIds: [] }))).toBe(false);
  expect(hasElectronicDocument(order({ facturasElectronicasIds: ['77'] }))).toBe(true);
  expect(hasElectronicDocument(order({ estadoFacturacionElectronica: 'BORRADOR' }))).toBe(true);
});

test('an order finds its client by code, id or NIT, and the first of two clients keeps a shared key', () => {
  const clients: Cliente[] = [
    { id: 'c-1', codigo: 'C-1', nit: '900', nombre: ' Ana  Ruiz ', ciudad: 'Ibagué' },
    { id: 'x7', codigo: 'C-2', nit: '900', nombre: 'Luis', nombre_negocio: 'El  Sol' },
  ];
  const index = buildOrderClientIndex(clients);
  const codeOf = (clienteId: string) => index.find({ clienteId })?.client.codigo;
  expect(codeOf(' c-1 ')).toBe('C-1');
  expect(codeOf('X7')).toBe('C-2');
  expect(codeOf('900')).toBe('C-1');
  expect(codeOf('')).toBeUndefined();
  expect(index.find({ clienteId: 'C-1' })).toMatchObject({
    displayName: 'Ana Ruiz',
    searchBlob: 'c-1 c-1 900  ana  ruiz  ibagué',
  });
  expect(index.find({ clienteId: 'C-2' })?.displayName).toBe('El Sol');
});

test.each<[string, Partial<Pedido>, string]>([
  ['a user by id', { vendedorId: 'U-1000001', vendedorNombre: 'otra' }, 'Maria Lopez'],
  ['a user by the name that an import wrote', { creado_por: 'rosa' }, 'Rosa de la Cruz'],
  ['a user without a readable name', { vendedorId: 'u-1000003' }, 'u-1000003'],
  ['an id alone', { vendedorId: 'u-1234567' }, 'N/A'],
  ['an id in place of the name', { vendedorNombre: 'AbCdEfGhIjKlMnOpQrSt' }, 'N/A'],
  ['the first readable name', { vendedorNombre: '1234567', creadoPor: 'PEÑA  RUIZ' }, 'Peña Ruiz'],
  ['a name in mixed case', { vendedorNombre: 'María de la Cruz' }, 'María de la Cruz'],
])('seller: %s', (_, fields, expected) => {
  const sellerOf = createOrderSellerNameResolver([
    { id: 'u-1000001', username: 'maria', roleId: 'vendedor', nombre: 'MARIA LOPEZ' },
    { id: 'u-1000002', username: 'rosa', roleId: 'vendedor', nombre: 'Rosa de la Cruz' },
    { id: 'u-1000003', username: 'u-1000003', roleId: 'vendedor' },
  ]);
  expect(sellerOf(order(fields))).toBe(expected);
});
