/*
 * Checks, order by order, which lines can be invoiced and which reason blocks the draft. Each row
 * gives fields that are laid over one basic order, the expected lines as text, and the expected
 * reason, where an empty reason means that nothing blocks.
 */
import { expect, test } from 'vitest';
import type { ItemPedido, LineaEntregada, Pedido } from '@/core/records/orderRecord';
import {
  getElectronicInvoiceBlockReason,
  getInvoiceableLines,
} from '@/orders/list/actions/electronicInvoiceRules';

/**
 * Two units by default; `more` is spread last, so it can replace any field, including the
 * quantity.
 */
const line = (sku: string, more: Partial<ItemPedido> = {}): ItemPedido => ({
  sku,
  nombre: sku,
  precio: 1000,
  qty: 2,
  subtotal: 2000,
  ...more,
});

const delivered = (estadoFinal: string, items: LineaEntregada[]): Partial<Pedido> => ({
  registroEntrega: { estadoFinal, items },
});

const ordered = 'A 2';
/**
 * The basic order holds only product A, so once approved this record yields "A 1": one of the two
 * units was delivered.
 */
const partial = delivered('ENTREGADO_PARCIAL', [
  { sku: 'A', cantidadSolicitada: 2, cantidadEntregada: 1 },
  { sku: 'B', cantidadSolicitada: 2, cantidadEntregada: 0 },
]);

test.each<[string, Partial<Pedido>, string, string]>([
  ['ordered goods', {}, ordered, ''],
  ['one line a product', { items: [line('a'), line('B'), line('A ', { qty: 3 })] }, 'A 5, B 2', ''],
  [
    'returned and empty lines are not sold',
    {
      items: [
        line('A'),
        line('A', { precio: -1000 }),
        line('A', { precio: 0, tag: 'DEVOLUCIÓN' }),
        line('B', { qty: 0, unidades: 4 }),
      ],
    },
    ordered,
    '',
  ],
  [
    'an annulled order',
    { estado: 'Anulado' },
    '',
    'Un pedido anulado o rechazado no puede facturarse',
  ],
  [
    'a refused delivery',
    { entregaInfo: { status: 'no entregado' } },
    '',
    'La entrega rechazada no puede facturarse',
  ],
  ['a partial delivery', partial, '', 'Aprueba primero la novedad de entrega parcial'],
  ['an approved partial delivery', { ...partial, novedadGestionada: true }, 'A 1', ''],
  [
    'a delivery that the office corrected since',
    {
      ...delivered('ENTREGADO_TOTAL', [{ sku: 'A', cantidadSolicitada: 5, cantidadEntregada: 5 }]),
    },
    ordered,
    '',
  ],
  [
    'a delivery without its record',
    { entregaInfo: { status: 'ENTREGADO TOTAL' } },
    '',
    'El pedido no tiene productos facturables',
  ],
  [
    'an order with a draft',
    { facturasElectronicasIds: ['7'] },
    ordered,
    'Este pedido ya tiene un documento electrónico vinculado',
  ],
])('%s', (_, fields, lines, reason) => {
  // `fields` comes last, so a row with its own `items` replaces the default line of two A.
  const order = { id: 'p', clienteId: 'C', total: 0, items: [line('A')], ...fields };
  // Lines keep the order in which products first appear: "a" with 2, B with 2 and "A " with 3
  // become "A 5, B 2".
  const found = getInvoiceableLines(order).map(({ sku, cantidad }) => `${sku} ${cantidad}`);
  expect(found.join(', ')).toBe(lines);
  expect(getElectronicInvoiceBlockReason(order)).toBe(reason);
});
