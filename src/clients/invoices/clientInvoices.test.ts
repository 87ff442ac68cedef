/*
 * Checks which orders count as a client's invoices, which name is given as the seller, and how
 * older quantity fields are read.
 */
import { expect, test } from 'vitest';
import { unitsByUnidadesOrOlderName } from '@/core/records/orderReadings';
import type { Usuario } from '@/core/users/userRecords';
import { anOrder } from '@/testing/sampleRecords';
import { invoiceSeller, invoicesOfClient } from './clientInvoices';

const order = (id: string, more: object = {}) => anOrder({ id, ...more });

test('all orders of exactly this client are listed, newest first', () => {
  // Given out of order, with two of one day to show that equal dates keep their place and that an
  // annulled order stays in.
  const orders = [
    order('undated', { fecha: '' }),
    order('first of the day', { fecha: '2026-06-01' }),
    order('second of the day', { fecha: '2026-06-01', estado: 'ANULADO' }),
    order('newest', { fecha: '2026-06-02T08:00:00' }),
    order('other client', { clienteId: 1, fecha: '2026-06-03' }),
  ];
  expect(invoicesOfClient(orders, { codigo: 'C-1' }).map(({ id }) => id)).toEqual([
    'newest',
    'first of the day',
    'second of the day',
    'undated',
  ]);
  // The order's `clienteId` is the number 1 and the comparison is strict, so the text "1" doesn't
  // find it.
  expect(invoicesOfClient(orders, { codigo: '1' })).toEqual([]);
});

/**
 * `username` goes before `nombre`, so the cases expect "Ana Ruiz" and not "ana".
 */
const users = [{ id: 'u-1', username: 'Ana Ruiz', nombre: 'ana' }] as Usuario[];

test.each([
  [{ vendedorNombre: ' ANA RUIZ' }, 'Ana Ruiz'],
  [{ vendedorNombre: 'carlos_ruiz', vendedorId: 'u-1' }, 'Ana Ruiz'],
  [{ creado_por: 'Luis Peña' }, 'Luis Peña'],
  [{ vendedorId: 'u-999' }, 'u-999'],
  [{}, 'N/A'],
])('%j was sold by %s', (fields, seller) => {
  expect(invoiceSeller(order('1', fields), users)).toBe(seller);
});

test('a quantity of 0 is a quantity, too', () => {
  const line = { sku: 'A', nombre: 'A', precio: 1, subtotal: 1 };
  expect(unitsByUnidadesOrOlderName({ ...line, unidades: 0, cantidad: 5 })).toBe(0);
  // Without `unidades`, `cantidad` goes before `qty`.
  expect(unitsByUnidadesOrOlderName({ ...line, cantidad: 5, qty: 2 })).toBe(5);
});
