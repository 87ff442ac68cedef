/*
 * Checks the preview of the next invoice number against numbers already in use, and that order
 * lines survive the way into the editor and back.
 */
import { expect, test } from 'vitest';
import type { Numeracion } from '@/core/records/numeracion';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import {
  previewInvoiceNumber,
  toEditorLines,
  toStoredLines,
} from '@/orders/admin-editor/adminOrderRecords';

const numbering = (fields: Partial<Numeracion>): Numeracion => ({
  id: 'n',
  prefijo: 'FV-',
  numInicial: 1,
  numFinal: 999,
  siguienteNum: 10,
  activa: true,
  ...fields,
});

// The larger of siguienteNum and highest + 1 wins: 12 gives 13, 8 leaves 10. 'FV-14A' counts as
// 14; a number without digits after the prefix parses to NaN and never becomes the highest, even
// when an empty prefix matches it.
test.each([
  ['a higher number is stored', numbering({}), ['FV-12', 'FV-8'], 'FV-13'],
  ['the numbering is ahead', numbering({}), ['FV-8'], 'FV-10'],
  ['leading digits count, none do not', numbering({}), ['FV-14A', 'FV-', 'XX-90'], 'FV-15'],
  ['no prefix', numbering({ prefijo: '' }), ['21', 'FV-90'], '22'],
  ['none is active', numbering({ activa: false }), ['FV-12'], null],
])('next number: %s', (_, entry, numbers, expected) => {
  const orders = numbers.map((facturaNum) => ({ facturaNum }) as Pedido);
  expect(previewInvoiceNumber([entry], orders)).toBe(expected);
});

test('what an offer or a return put on a line comes through editing', () => {
  const items: ItemPedido[] = [
    {
      sku: 'A',
      nombre: 'Arroz',
      precio: -1000,
      qty: 2,
      unidades: 2,
      subtotal: -2000,
      descuento: 0,
      tag: 'Devolución',
      empaque: 'CAJA',
      presentacion: 'Bolsa',
      reintegrarInventario: false,
      bloqueado: true,
      esBonificacion: false,
      oferta_aplicada_id: 'p-1',
    },
  ];
  // The marks that are false must come back as false, not vanish.
  expect(toStoredLines(toEditorLines(items))).toEqual(items);
});
