/*
 * Checks the calculations on the lines of an order in the admin editor, without cloud or hook:
 * stock limits, price lists and offers. Small builders make lines and products whose defaults a
 * case overrides, and the functions return new lines together with warnings for the user. Expected
 * amounts are price × units less the discount in percent, so a changed default in a builder shifts
 * many of them.
 */
import { expect, test } from 'vitest';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { Oferta } from '@/offers/record/oferta';
import { applyOfferToAdminOrder } from '@/orders/admin-editor/adminOfferLines';
import {
  appendManualLine,
  changeLineField,
  moveToPriceList,
  recomputeLineSubtotals,
  repriceLines,
} from '@/orders/admin-editor/adminOrderLines';
import { anOrder, aProduct } from '@/testing/sampleRecords';

/**
 * The subtotal is always computed, even when a case passes one: 1 unit at 1000 with descuento 20
 * gives 800.
 */
const line = (fields: Partial<ItemPedido>): ItemPedido =>
  recomputeLineSubtotals([
    { sku: 'A', nombre: 'Arroz', precio: 1000, unidades: 1, subtotal: 0, ...fields },
  ])[0] as ItemPedido;

/**
 * The stock limits a product only while validar_stock is true and a stock figure is present; the
 * spread comes last so that a case can switch the check off.
 */
const product = (sku: string, fields: Partial<Producto> = {}) =>
  aProduct({ sku, validar_stock: true, ...fields });

/**
 * The line has its 5 units in qty, as stored orders do, so the held units must be read from there
 * when unidades is missing.
 */
const stored = (estado: string) =>
  anOrder({ id: 'o', clienteId: 'C', estado, items: [line({ unidades: undefined, qty: 5 })] });

// Columns: stock, stored order, units typed, units expected. An invoiced order's 5 units have
// already left the stock, so its line may go up to 2 + 5 = 7. 'EN ESPERA' adds nothing, and -3 is
// raised to 0.
test.each([
  ['an invoiced order counts what it holds', 2, stored('Facturado'), 9, 7],
  ['a waiting order holds nothing', 2, stored('EN ESPERA'), 9, 2],
  ['enough is left', 20, undefined, 9, 9],
  ['stock below zero gives no negative sale', -3, undefined, 9, 0],
  ['a product without stock figures sells freely', undefined, undefined, 900, 900],
])('units typed: %s', (_, stock_disponible, storedOrder, typed, expected) => {
  const catalogo = [product('A', { stock_disponible })];
  const change = changeLineField([line({})], 0, 'unidades', typed, { catalogo, storedOrder });
  expect(change.lines[0]).toMatchObject({ unidades: expected, subtotal: expected * 1000 });
  // A warning comes only when the typed number was cut down.
  expect(change.warnings).toHaveLength(typed === expected ? 0 : 1);
});

test('a line that the stock does not cover is not added', () => {
  const catalogo = [product('A', { stock_disponible: 2, presentacion: 'Bolsa' })];
  const added = line({ unidades: 3 });
  // Unlike units typed on an existing line, a new line is not cut to the stock but refused as a
  // whole: 3 is more than 2.
  expect(appendManualLine([], added, catalogo)).toEqual({
    lines: [],
    warnings: ['Stock insuficiente para Producto A. Disponible: 2'],
  });
  // With the check off the same 3 units pass. The line takes the presentation from the product and
  // a discount of 0, since it has neither.
  const free = [product('A', { stock_disponible: 2, presentacion: 'Bolsa', validar_stock: false })];
  expect(appendManualLine([], added, free).lines).toMatchObject([
    { presentacion: 'Bolsa', descuento: 0, subtotal: 3000 },
  ]);
});

test('another price list changes sales, keeps returns negative, exchanges and gifts free', () => {
  // The prices cover the fallbacks: A has one in the list, B only its own precio, C only one in
  // another list. The first key must be found from a list name with other case, blanks and an
  // accent.
  const catalogo = [
    product('A', { stock_disponible: 2, precios: { tienda_a_tienda: { precio_base: 900 } } }),
    product('B', { precio: 700, precios: { otra: 1 } }),
    product('C', { precios: { otra: 300 } }),
  ];
  const { lines, warnings } = repriceLines(
    [
      line({ unidades: 3, descuento: 10 }),
      line({ unidades: 4, precio: -1000, tag: 'Devolución' }),
      line({ unidades: 4, precio: 0, tag: 'Cambio' }),
      line({ unidades: 1, precio: 0, oferta_aplicada_id: 'o' }),
      line({ sku: 'B' }),
      line({ sku: 'C' }),
      line({ sku: 'C', tag: 'Devolución' }),
      line({ sku: 'COMBO', precio: 5000 }),
    ],
    catalogo,
    { nombre: 'TIENDA A TIÉNDA', id: 'tat' },
  );
  // The sale is cut to the stock of 2: 2 × 900 less 10 % is 1620. Returns and exchanges keep their
  // 4 units, as they take nothing from the stock limit. The returned C has no price to give back,
  // and its 0 must not be -0, which toEqual tells apart. COMBO is not in the catalogue and keeps
  // 5000.
  expect(lines.map(({ precio, unidades, subtotal }) => [precio, unidades, subtotal])).toEqual([
    [900, 2, 1620],
    [-900, 4, -3600],
    [0, 4, 0],
    [0, 1, 0],
    [700, 1, 700],
    [300, 1, 300],
    [0, 1, 0],
    [5000, 1, 5000],
  ]);
  expect(warnings).toEqual(['Stock insuficiente para Producto A. Se ajustó a 2 unidades.']);
});

test("another client's prices replace those of the list, not what was typed by hand", () => {
  const catalogo = [
    product('A', { stock_disponible: 1, precios: { general: 1000, mayor: 900 } }),
    product('B', { precios: { general: 700 } }),
  ];
  // A line moves only if its price equals that of the old list: 1000 becomes 900, while 950 was
  // typed and stays. Units are left alone here, even 3 with a stock of 1, so the first subtotal is
  // 2700 less 10 %, 2430.
  const lines = [
    line({ unidades: 3, descuento: 10 }),
    line({ precio: 950 }),
    line({ precio: -1000, tag: 'Devolución' }),
    line({ precio: 0, oferta_aplicada_id: 'o' }),
    line({ sku: 'B', precio: 700 }),
    line({ sku: 'COMBO', precio: 5000 }),
  ];
  const moved = moveToPriceList(lines, catalogo, { nombre: 'GENERAL' }, { nombre: 'MAYOR' });
  expect(moved.map(({ subtotal }) => subtotal)).toEqual([2430, 950, -900, 0, 700, 5000]);
});

const catalogo = [
  product('A', { precios: { general: { precio_base: 50 } } }),
  product('B', { precios: { general: 30 } }),
];
/**
 * One combo is worth 2 × 50 + 1 × 30 = 130 in the list, so 10 % off gives the 117 expected below.
 * The blanks around B must not keep it from being found.
 */
const combo = {
  productos_combo: [
    { sku: 'A', cantidad: 2 },
    { sku: ' B ', cantidad: 1 },
  ],
};
const sale = line({ descuento: 20 });
const returned = line({ precio: -1000, tag: 'Devolución' });

// The last column is either the lines expected or part of the warning. The sale's 20 % outlasts an
// offer of 15 % but yields to 30 %, which leaves 700. A discounted product missing from the order
// is added: 30 less 10 % is 27. A paused or expired offer still applies here.
test.each<[string, Partial<Oferta>, ItemPedido[], Partial<ItemPedido>[] | string]>([
  [
    'a gift on an empty order',
    { etiqueta: 'Navidad', condiciones: { sku: 'B', cantidad: 2 } },
    [],
    [{ sku: 'B', tag: 'Oferta Obsequio: Navidad', unidades: 2, precio: 0, descuento: 100 }],
  ],
  ['a gift that is gone', { condiciones: { sku: 'X' } }, [], 'No se encontró el producto'],
  [
    'a combo at a discount',
    { tipo: 'COMBO', beneficio: { ...combo, modo_combo: 'descuento', descuento_combo: 10 } },
    [],
    [{ sku: 'COMBO', precio: 117, subtotal: 117, tag: 'Oferta Combo: Plan' }],
  ],
  [
    'a combo at a price of its own in each list',
    {
      etiqueta: ' COMBO AB ',
      beneficio: { ...combo, modo_combo: 'precio_fijo', precio_combo: { otra: 1, general: 99 } },
    },
    [],
    [{ precio: 99, tag: 'COMBO AB' }],
  ],
  [
    'a combo at 150 % off',
    { tipo: 'COMBO', beneficio: { ...combo, modo_combo: 'descuento', descuento_combo: 150 } },
    [],
    'no tiene configuración válida',
  ],
  [
    'a combo of unknown products',
    { tipo: 'combo', condiciones: { skus: ['X'] } },
    [],
    'no tiene productos configurados',
  ],
  [
    'a discount keeps the larger one and passes over returns',
    { tipo: 'DESCUENTO_PRODUCTO', condiciones: { descuentoPct: 15 } },
    [returned, sale],
    [returned, sale],
  ],
  [
    'the discount of one product',
    { tipo: 'DESCUENTO_PRODUCTO', condiciones: { sku: 'A', descuentoPct: 30 } },
    [line({ sku: 'B' }), returned, sale],
    [line({ sku: 'B' }), returned, { descuento: 30, subtotal: 700 }],
  ],
  [
    'the discount of a product that is not on the order',
    { tipo: 'DESCUENTO_PRODUCTO', condiciones: { sku: 'B', descuentoPct: 10 } },
    [],
    [{ sku: 'B', precio: 30, unidades: 1, subtotal: 27, tag: 'Descuento: Plan' }],
  ],
  [
    'a discount on returns alone',
    { tipo: 'DESCUENTO', condiciones: { descuentoPct: 15 } },
    [returned],
    'No hay productos en la factura.',
  ],
  [
    'a discount of 150 %',
    { tipo: 'DESCUENTO', condiciones: { descuentoPct: 150 } },
    [sale],
    'no tiene configuración válida',
  ],
  [
    'a paused one that ended long ago',
    { activo: false, fecha_fin: '2020-06-09', condiciones: { sku: 'B', cantidad: 2 } },
    [],
    [{ sku: 'B', unidades: 2 }],
  ],
  [
    "the wizard's dozen, which is no discount",
    { tipo: 'DESCUENTO_PRODUCTO', beneficio: { sku_lider: 'A', cada_unidades: 12 } },
    [sale],
    'no tiene configuración válida',
  ],
  ['any other plan', { tipo: 'EXHIBICION' }, [sale], 'no tiene configuración válida'],
])('offer: %s', (_, offer, lines, expected) => {
  const order = { lines, catalogo, listName: 'GENERAL', listId: 'general' };
  // Without an etiqueta the tag takes the offer's name, hence 'Plan' in the expected tags.
  const applied = applyOfferToAdminOrder({ id: 'p', nombre: 'Plan', ...offer }, order);
  if (typeof expected === 'string') {
    // toEqual makes sure that a refused offer brings a warning and no lines.
    expect(applied).toEqual({ warning: expect.stringContaining(expected) });
  } else {
    expect(applied).toMatchObject({ lines: expected });
  }
});
