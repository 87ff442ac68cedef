import { Timestamp } from 'firebase/firestore';
import { expect, test } from 'vitest';
import type { Producto } from '@/core/records/producto';
import { type AdjustmentRequest, EMPTY_DRAFT, planAdjustment } from './inventoryAdjustment';

const product: Producto = {
  id: 'SH-001',
  sku: 'SH-001',
  nombre: 'Shampoo',
  stock_disponible: 5,
  validar_stock: true,
  precios: { Mayorista: { precio_base: 1500, margen: 20 }, otra: 700 },
};
const priceLists = [
  { id: 'L1', nombre: 'MAYORISTA' },
  { id: 'otra', nombre: 'OTRA' },
];
const ALL_RIGHTS = { canAdjustStock: true, canEditCosts: true, canEditPrices: true };

const plan = (draft: Partial<AdjustmentRequest['draft']>, more: Partial<AdjustmentRequest> = {}) =>
  planAdjustment({
    product,
    costInEffect: 1071,
    priceLists,
    draft: { ...EMPTY_DRAFT, ...draft },
    rights: ALL_RIGHTS,
    actor: { id: 'u-1', name: 'Marta' },
    now: Timestamp.fromMillis(0),
    ...more,
  });

const NO_STOCK_RIGHT = 'No tienes permiso para ajustar stock manualmente.';
const NO_REVIEW = 'La reseña es obligatoria para cambiar costo o listas de precio.';

test.each([
  [
    'a cost below 0 before all else',
    { cost: '-1', stock: '-1' },
    ALL_RIGHTS,
    /no puede ser negativo/,
  ],
  ['a price below 0', { prices: { L1: '-1' }, review: 'x' }, ALL_RIGHTS, /precio no puede ser/],
  [
    'a stock below 0 that is checked',
    { stock: '-1' },
    ALL_RIGHTS,
    /debes desactivar "Validar stock/,
  ],
  ['stock without the right', { stock: '6' }, { canEditCosts: true }, NO_STOCK_RIGHT],
  ['the check without the right', { checksStock: false }, { canEditCosts: true }, NO_STOCK_RIGHT],
  ['a cost without the right', { cost: '2' }, { canAdjustStock: true }, /editar costos/],
  [
    'a price without the right',
    { prices: { L1: '2' } },
    { canEditCosts: true },
    /listas de precio/,
  ],
  ['a cost for no reason', { cost: '2', review: ' \n' }, ALL_RIGHTS, NO_REVIEW],
  ['a price for no reason', { prices: { L1: '' } }, ALL_RIGHTS, NO_REVIEW],
])('refuses %s', (_, draft, rights, refusal) => {
  expect(plan(draft, { rights })).toEqual({ refusal: expect.stringMatching(refusal) });
});

test('what nobody touched follows the product', () => {
  expect(plan({}, { rights: { canEditPrices: true } })).toMatchObject({
    productChanges: { costo: 1071 },
    logs: [],
  });
  const costed = { ...product, costo: 1071 };
  expect(plan({ stock: '6' }, { product: costed })).toMatchObject({
    productChanges: expect.not.objectContaining({ costo: 1071 }),
  });
  // Typed, but the same as before.
  expect(plan({ stock: '5', cost: '1071', prices: { L1: '1500', otra: '700' } })).toEqual({
    productChanges: { costo: 1071 },
    logs: [],
  });
});

test('every change is written and logged, in a fixed order', () => {
  const adjustment = plan({
    prices: { otra: '900', L1: '1600' },
    cost: '1100.5',
    stock: '-3',
    checksStock: false,
    review: ' Conteo ',
  });
  const detalle = 'Ajuste manual desde Inventario. Reseña: Conteo';
  const common = { sku: 'SH-001', producto: 'Shampoo', presentacion: 'N/A', usuario: 'Marta' };
  expect(adjustment).toMatchObject({
    productChanges: {
      stock_disponible: -3,
      validar_stock: false,
      costo: 1100.5,
      precios: {
        Mayorista: { precio_base: 1600, margen: 20 },
        L1: { precio_base: 1600 },
        l1: { precio_base: 1600 },
        otra: { precio_base: 900 },
      },
    },
    logs: [
      {
        ...common,
        tipoCambio: 'VALIDA_STOCK',
        valorAnterior: 1,
        valorNuevo: 0,
        detalle: `${detalle} Validacion al vender: desactivada.`,
      },
      { ...common, tipoCambio: 'STOCK', valorAnterior: 5, valorNuevo: -3, detalle },
      { tipoCambio: 'COSTO', valorAnterior: 1071, valorNuevo: 1100.5, detalle },
      { tipoCambio: 'PRECIO (MAYORISTA)', valorAnterior: 1500, valorNuevo: 1600, detalle },
      { tipoCambio: 'PRECIO (OTRA)', valorAnterior: 700, valorNuevo: 900, detalle },
    ],
    newCost: 1100.5,
    // Costed as the product was before.
    stockChange: { stockActual: 5, stockNuevo: -3, costoProvisionalUnitario: 1071 },
  });
});
