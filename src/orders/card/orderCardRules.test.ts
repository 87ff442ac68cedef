/*
 * Checks the rules behind the order card on plain records, without rendering anything: locks and
 * badges of lines, limits of typed values, totals, the invoice link and the product search. The
 * builders `line` and `product` supply a valid record, and each case overrides just the fields it
 * is about.
 */
import { describe, expect, test } from 'vitest';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { buildVerificationLink } from '@/orders/card/electronicInvoice';
import { limitDiscount, limitPrice } from '@/orders/card/lineFieldValues';
import {
  getLineDeliveryBadge,
  getLineFlags,
  getTagBadgeClass,
  sortComboComponents,
} from '@/orders/card/orderLineRules';
import { summarizeOrderTotals } from '@/orders/card/orderTotals';
import {
  buildSearchedLines,
  findProducts,
  listSearchableProducts,
} from '@/orders/card/productSearch';

/**
 * Price times units equals the subtotal, so the default line has no discount. A case that changes
 * one of the three for the totals must keep the others in step.
 */
const line = (more: Partial<ItemPedido>): ItemPedido => ({
  sku: 'A',
  nombre: 'A',
  precio: 1000,
  unidades: 1,
  subtotal: 1000,
  ...more,
});

describe('lines', () => {
  // The last two columns are the expected state of units and price. Returns and exchanges lock the
  // units alone; offers, combos and blocked lines lock both.
  test.each([
    ['a plain line', { tag: 'Base' }, 'open', 'open'],
    ['a return keeps its units', { tag: 'Devolución' }, 'locked', 'open'],
    ['an exchange too', { tag: 'Cambio' }, 'locked', 'open'],
    ['capitals make no return', { tag: 'DEVOLUCIÓN' }, 'open', 'open'],
    ['an offer, in any case', { tag: '2X1 OFERTA' }, 'locked', 'locked'],
    ['a combo', { componentes: [{ sku: 'B' }] }, 'locked', 'locked'],
    ['a blocked line', { bloqueado: true }, 'locked', 'locked'],
  ])('%s', (_, more, units, price) => {
    // The order itself is not locked here, so each lock comes from the line.
    const { unitsLocked, priceLocked } = getLineFlags(line(more), false);
    expect([unitsLocked, priceLocked]).toEqual([units === 'locked', price === 'locked']);
  });

  // `entregaTag` decides first, then the delivered units, then the free tag. A delivered amount of
  // null counts as 0, since only undefined skips the comparison of units.
  test.each([
    [{ cantidadSolicitada: 6, cantidadEntregada: 2 }, 'PARCIAL'],
    [{ cantidadSolicitada: 6, cantidadEntregada: 0 }, 'NO RECIBIDO'],
    [{ unidades: 6, cantidadEntregada: null }, 'NO RECIBIDO'],
    [{ unidades: 6, cantidadEntregada: 6 }, null],
    [{ entregaTag: 'parcial', cantidadEntregada: 1 }, 'PARCIAL'],
    [{ tag: 'Base / No recibido' }, 'NO RECIBIDO'],
    [{ tag: 'Base' }, null],
  ])('%o was delivered as %s', (more, badge) => {
    expect(getLineDeliveryBadge(line(more))).toBe(badge);
  });

  // The badge ignores case, unlike the rule for returns: 'DEVOLUCIÓN' gets a badge here although
  // it doesn't make the line a return.
  test.each([
    ['Sugerido', 'tag-oferta'],
    ['DEVOLUCIÓN', 'tag-reponer'],
    ['Base', null],
    [null, null],
  ])('the tag %s is shown as %s', (tag, badge) => {
    expect(getTagBadgeClass(tag)).toBe(badge);
  });

  test('parts of a combo stand in Spanish order, one each unless they say more', () => {
    // A `qty` of 0 isn't replaced by `cantidad`, as only null or undefined would be; it then
    // becomes 1. The part without a name is shown by its SKU.
    const parts = [
      { sku: 'Z' },
      { sku: 'B', nombre: 'pan', qty: 0 },
      { sku: 'C', nombre: 'Ñame', cantidad: 2 },
    ];
    // Sorting by character codes would give Z, pan, Águila, Ñame instead.
    expect(sortComboComponents([...parts, { sku: '', nombre: 'Águila', qty: 3 }])).toEqual([
      { name: 'Águila', quantity: 3 },
      { name: 'Ñame', quantity: 2 },
      { name: 'pan', quantity: 1 },
      { name: 'Z', quantity: 1 },
    ]);
  });
});

test('what is typed is limited to what the line can be', () => {
  expect([150, -4, 7].map(limitDiscount)).toEqual([100, 0, 7]);
  expect(limitPrice(2500, { tag: 'Devolución' })).toBe(-2500);
  expect(limitPrice(2500, { tag: 'DEVOLUCIÓN' })).toBe(2500);
  // `toBe` tells 0 from -0, so the limit must return before the sign is turned for a return.
  expect(limitPrice(-5, { tag: 'Devolución' })).toBe(0);
});

test('returns and exchanges stay out of the discount', () => {
  // Gross is 2500 × 12 + 1000 × 3 + 15,000 = 48,000: the combo counts with its subtotal, not with
  // 9000 × 2. The discount is 30,000 - 27,000 = 3000, all from the first line.
  const lines = [
    line({ precio: 2500, unidades: 12, descuento: 10, subtotal: 27_000 }),
    line({ precio: 1000, unidades: 3, subtotal: 3000 }),
    line({ tag: 'Devolución', precio: -4000, unidades: 2, subtotal: -8000 }),
    line({ tag: 'Cambio', precio: 0, subtotal: 0 }),
    line({ componentes: [{ sku: 'B' }], precio: 9000, unidades: 2, subtotal: 15_000 }),
  ];
  expect(summarizeOrderTotals(lines)).toEqual({
    gross: 48_000,
    totalDiscount: 3000,
    returnDiscount: -8000,
  });
});

test('only the code of the invoice goes into the address of its verification', () => {
  // The space, `&` and `=` must be escaped, or the code would break up into several parameters.
  expect(buildVerificationLink('a b&c=1')).toMatch(
    /^https:.*\/searchqr\?documentkey=a%20b%26c%3D1$/,
  );
  expect(buildVerificationLink('')).toBe('');
});

describe('product search', () => {
  // Active and in stock, so a product can be sold unless a case says otherwise.
  const product = (sku: string, more: Partial<Producto> = {}): Producto => ({
    id: sku,
    sku,
    nombre: `Arroz ${sku}`,
    activo: true,
    validar_stock: true,
    stock_disponible: 5,
    precios: { 'Tienda-A': 2500 },
    ...more,
  });
  const skusFor = (catalogo: Producto[], query: string) =>
    findProducts(listSearchableProducts(catalogo), query).map(({ sku }) => sku);

  test('what can be sold now is found by name and SKU, the first fifty', () => {
    // AB-2 drops out for its missing `activo` and AB-3 for its stock. AB-4 and AB-5 have none
    // either, but their stock isn't checked, whether that is stored as false or as text.
    const catalogo = [
      product('AB-1'),
      product('AB-2', { activo: undefined }),
      product('AB-3', { stock_disponible: 0 }),
      product('AB-4', { stock_disponible: 0, validar_stock: false }),
      product('AB-5', { stock_disponible: 0, validar_stock: 'false' }),
      product('CAF', { nombre: 'Café' }),
    ];
    expect(skusFor(catalogo, ' ab-')).toEqual(['AB-1', 'AB-4', 'AB-5']);
    expect(skusFor(catalogo, 'ARROZ')).toEqual(['AB-1', 'AB-4', 'AB-5']);
    // Case is ignored but accents are not, so 'cafe' misses 'Café'.
    expect(skusFor(catalogo, 'cafe')).toEqual([]);
    expect(skusFor(catalogo, '  ')).toEqual([]);
    const many = Array.from({ length: 80 }, (_, index) => product(`M-${index}`));
    expect(skusFor(many, 'arroz')).toEqual(many.slice(0, 50).map(({ sku }) => sku));
  });

  // A minimum of 12 gives 12 × 2500 = 30,000. In a list of packagings the first name that isn't
  // blank wins; a list of blanks gives 'Unidad' and doesn't fall back on `empaque`.
  test.each([
    [{ min_pedido: 12 }, { unidades: 12, subtotal: 30_000, empaque: 'Unidad' }],
    [
      { min_pedido: 0, empaque: ' Paca ' },
      { unidades: 1, subtotal: 2500, empaque: 'Paca' },
    ],
    [{ empaquePredeterminado: ' , CAJA,BULTO', empaque: 'Paca' }, { empaque: 'CAJA' }],
    [{ empaquePredeterminado: ' , ,', empaque: 'Paca' }, { empaque: 'Unidad' }],
    [{ precios: undefined }, { precio: 0, subtotal: 0 }],
  ])('%o becomes the line %o', (more, expected) => {
    // The list is asked for as 'tienda a' while the price stands under 'Tienda-A'; the expected
    // subtotals need it to be found all the same.
    const built = buildSearchedLines(['A'], new Map([['A', product('A', more)]]), 'tienda a');
    expect(built).toMatchObject({ lines: [expected] });
  });

  test('one product that ran out stops them all, one that is gone is passed over', () => {
    const found = new Map([
      ['A', product('A')],
      ['B', product('B', { stock_disponible: 0 })],
    ]);
    // A could be sold, yet no lines come back, only the product that stopped the addition.
    expect(buildSearchedLines(['A', 'B'], found, 'tat')).toEqual({ outOfStock: found.get('B') });
    expect(buildSearchedLines(['Z', 'A'], found, 'tat')).toMatchObject({ lines: [{ sku: 'A' }] });
  });
});
