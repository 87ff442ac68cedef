import { expect, test } from 'vitest';
import type { Cliente } from '@/core/records/cliente';
import type { ItemPedido, LineaEntregada, Pedido } from '@/core/records/orderRecord';
import type { AjustesApp } from '@/core/records/settingsRecord';
import { buildReceiptBatchHtmlDocument } from '@/orders/documents/batchDocuments';
import { sellerText } from '@/orders/documents/documentParts';
import { buildLetterInvoiceHtmlDocument } from '@/orders/documents/letterDocument';
import { buildPrintLines } from '@/orders/documents/printLines';
import { buildReceiptHtmlDocument } from '@/orders/documents/receiptDocument';
import { anOrder } from '@/testing/sampleRecords';

const shows = { showClientName: true, showTags: true, showSku: false, showLogo: true };
const settings = (more: object = {}) =>
  ({ printSettings: { receipt: shows, letter: shows, showComments: true }, ...more }) as AjustesApp;

const terms = [
  { id: 'fp-1', nombre: 'EFECTIVO' },
  { id: 'fp-3', nombre: 'CRÉDITO 8 DÍAS' },
];
const order = (more: Partial<Pedido>) => anOrder({ id: '1', formaDePagoNombre: 'N/A', ...more });

const shampoo = { sku: 'SH-001', nombre: 'Shampoo', precio: 5000 };
const cookies = { sku: 'GA-002', nombre: 'Galletas', precio: 12_000 };
const sold: ItemPedido[] = [
  { ...shampoo, unidades: 10, descuento: 10, subtotal: 45_000, tag: 'Base' },
  { ...cookies, unidades: 2, subtotal: 24_000 },
];
const exchanged: ItemPedido = { ...cookies, precio: 0, unidades: 1, subtotal: 0, tag: 'Cambio' };
const returned: ItemPedido = {
  ...{ ...shampoo, precio: -5000, unidades: 2, subtotal: -10_000 },
  ...{ tag: 'Devolución', reintegrarInventario: false },
};
const partial = (...items: LineaEntregada[]): Partial<Pedido> => ({
  items: sold,
  entregaInfo: { status: 'ENTREGADO_PARCIAL' },
  registroEntrega: { items },
});

const parse = (page: string) => new DOMParser().parseFromString(page, 'text/html');
/** Text of the elements, with plain blanks. */
const texts = (page: Document, selector: string) =>
  [...page.querySelectorAll(selector)].map(({ textContent }) =>
    textContent.replace(/\s+/g, ' ').trim(),
  );

const SUBTOTAL = 'SUBTOTAL PRODUCTOS:$ 74.000';

test.each<[what: string, order: Partial<Pedido>, totals: string[], notes: string[]]>([
  [
    'a discount, an exchange and a return',
    { items: [...sold, exchanged, returned] },
    [SUBTOTAL, 'DESCUENTO:-$ 5.000', 'DESC. DEVOLUCIÓN:- $ 10.000', 'TOTAL:$ 59.000'],
    ['(Cambio)', '(Devolución) NO REINTEGRA INVENTARIO'],
  ],
  [
    'a partial delivery at the prices that were collected',
    partial(
      { ...shampoo, precio: 4500, cantidadSolicitada: 10, cantidadEntregada: 6 },
      { ...cookies, cantidadSolicitada: 2, cantidadEntregada: 0 },
    ),
    ['TOTAL:$ 27.000'],
    ['[PARCIAL]', '[NO RECIBIDO]'],
  ],
  [
    'a partial delivery of which something was returned later',
    {
      ...partial({ ...cookies, cantidadSolicitada: 2, cantidadEntregada: 1 }),
      items: [...sold, returned],
    },
    ['SUBTOTAL PRODUCTOS:$ 57.000', 'DESC. DEVOLUCIÓN:- $ 10.000', 'TOTAL:$ 47.000'],
    ['[PARCIAL]', '(Devolución) NO REINTEGRA INVENTARIO'],
  ],
  [
    'a partial delivery without its lines',
    partial(),
    [SUBTOTAL, 'DESCUENTO:-$ 5.000', 'TOTAL:$ 69.000'],
    [],
  ],
  [
    'no discount worth a row',
    { items: [{ ...sold[1], subtotal: 23_999.99 } as ItemPedido] },
    ['TOTAL:$ 24.000'],
    [],
  ],
])('Prints %s', (_, more, totals, notes) => {
  const page = parse(buildReceiptHtmlDocument(order(more), settings(), {}, terms));
  expect(texts(page, '.totals tr')).toEqual(totals);
  expect(texts(page, '.note, .delivery')).toEqual(notes);
});

const onCredit: Partial<Cliente> = { forma_de_pago_id: 'fp-3' };

test.each([
  [
    'the term of the order',
    { forma_de_pago_id: 'fp-1', formaDePagoNombre: 'X' },
    'EFECTIVO',
    onCredit,
  ],
  [
    'the name on the order',
    { forma_de_pago_id: 'fp-9', formaDePagoNombre: 'Bono' },
    'Bono',
    onCredit,
  ],
  ["the client's term", {}, 'CRÉDITO 8 DÍAS', onCredit],
  ["an imported client's term", {}, 'A 45 días', { forma_de_pago: 'A 45 días' }],
])('The payment term is %s', (_, more, name, client) => {
  for (const build of [buildReceiptHtmlDocument, buildLetterInvoiceHtmlDocument]) {
    const page = parse(build(order(more), settings(), client, terms));
    expect(page.body.textContent).toContain(`Forma de Pago: ${name}`);
  }
});

test('What people typed prints as text, and pictures come from safe addresses only', () => {
  const typed = `<b onclick="x">Ana & 'Co'</b>`;
  const hostile = order({
    clienteNombre: typed,
    comentario: typed,
    items: [{ ...sold[0], nombre: typed } as ItemPedido],
  });
  for (const build of [buildReceiptHtmlDocument, buildLetterInvoiceHtmlDocument]) {
    const page = parse(build(hostile, settings({ logoUrl: 'javascript:alert(1)' }), {}, terms));
    expect(page.body.textContent?.split(typed)).toHaveLength(4);
    expect(page.querySelectorAll('[onclick], img')).toHaveLength(0);

    const logoUrl = 'https://fotos.example/a.png?x="><script>';
    const [logo, ...others] = parse(build(hostile, settings({ logoUrl }), {}, terms)).images;
    expect(logo?.src).toMatch(/^https:\/\/fotos\.example\/a\.png/);
    expect(others).toEqual([]);
  }
});

test('A batch finds the client of each order and breaks between orders only', () => {
  const orders = ['C-1', 'C-2', 'C-1'].map((clienteId) => order({ clienteId }));
  const clients = [{ id: 'x', codigo: 'C-1', nombre: 'Ana' }];
  const page = parse(buildReceiptBatchHtmlDocument(orders, settings(), clients, terms));
  expect(page.querySelectorAll('.page-break')).toHaveLength(2);
  expect(texts(page, '[data-print-document]').map((text) => text.includes('Cliente: Ana'))).toEqual(
    [true, false, true],
  );
});

test('a line whose `unidades` is 0 prints its `qty`', () => {
  const items = [{ ...shampoo, qty: 3, unidades: 0, subtotal: 15_000 }];
  expect(buildPrintLines(order({ items }))).toMatchObject([{ unidades: 3 }]);
});

test.each<[Partial<Pedido>, string]>([
  [{ creadoPor: 'Sistema', creadoPorNombre: 'Oficina', vendedorNombre: 'Ana' }, 'Ana'],
  [{ creadoPor: 'u-17', vendedorNombre: 'Ana', vendedorCelular: '300' }, 'Ana - Cel: 300'],
  [{ creadoPor: 'Luis', creadoPorNombre: '', vendedorNombre: '' }, 'Luis'],
])('the seller of %o prints by name', (people, expected) => {
  expect(sellerText(anOrder(people))).toBe(expected);
});
