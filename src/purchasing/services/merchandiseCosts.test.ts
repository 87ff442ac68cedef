import { expect, test } from 'vitest';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import type { ComponenteItem, ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import {
  buildSkuCostMap,
  computeItemsCost,
  computeManifestMerchandiseCost,
  computeUnitCostsBySku,
} from '@/purchasing/services/merchandiseCosts';

const costs = new Map([
  ['A', 1000],
  ['B', 100],
  ['C', 50],
]);
const line = (fields: Partial<ItemPedido>) => ({ sku: 'A', ...fields }) as ItemPedido;
const combo = line({
  sku: 'combo',
  qty: 2,
  componentes: [{ sku: 'b', qty: 2 }, { sku: 'C' }],
});

test('unit costs of the catalogue', () => {
  const products = [
    { sku: ' a ', costo: 900 },
    { sku: 'B', costo: 0, precios: { X: 5000, NORTE: { costo: 0 }, SUR: { costo: 1500 } } },
    { sku: 'C', costo: -5, precios: { NORTE: {} } },
    { sku: '', costo: 7 },
    { sku: 'A', costo: '950' },
  ] as unknown as Producto[];
  expect([...buildSkuCostMap(products)]).toEqual([
    ['A', 950],
    ['B', 1500],
    ['C', 0],
  ]);
});

test.each<[string, ItemPedido, number]>([
  ['a sale', line({ qty: 3, unidades: 8 }), 3000],
  ['a sale in units', line({ sku: ' a', unidades: 3 }), 3000],
  ['a return', line({ qty: 2, tag: 'Devolución' }), -2000],
  ['a damaged return', line({ qty: 2, tag: 'Devolución', reintegrarInventario: false }), 0],
  ['an exchange', line({ qty: -2, tag: 'CAMBIO' }), 2000],
  ['a negative line', line({ qty: -2 }), -2000],
  ['an unknown product', line({ sku: 'Z', qty: 2 }), 0],
  ['a combo', combo, 500],
  [
    'a combo of older data',
    line({
      qty: 1,
      componentes: [
        { sku: 'B', cantidad: 3 },
        { sku: 'A', qty: 0 },
      ],
    }),
    1300,
  ],
])('cost of %s', (_, item, cost) => {
  expect(computeItemsCost([item], costs)).toBe(cost);
});

test('unit cost of each SKU sold, without the returns', () => {
  const items = [
    line({ qty: 2 }),
    line({ sku: 'a ', unidades: 3 }),
    line({ qty: 1, tag: 'Devolución' }),
    line({ qty: 0 }),
    combo,
  ];
  expect(computeUnitCostsBySku(items, costs)).toEqual({ A: 1000, COMBO: 250 });
  expect(computeUnitCostsBySku(null, costs)).toEqual({});
});

const orders = new Map(
  Object.entries({
    delivered: {
      estado: 'Entregado',
      items: [line({ qty: 1 })],
      costoMercanciaSnapshot: 50_000,
      costoAjustesNegativos: -2000,
    },
    adjusted: { estado: 'En_Tránsito', items: [line({ qty: 4 })], costoAjustesNegativos: 500 },
    voided: { estado: 'ANULADO', items: [line({ qty: 9 })], costoMercanciaSnapshot: 70_000 },
    plain: { estado: 'PAGADO', items: [line({ qty: 2 })] },
    returned: { estado: 'PAGADO', items: [line({ qty: 5, tag: 'Devolución' })] },
    resent: { estado: 'ENTREGADO', manifiestoId: 'm2', costoMercanciaSnapshot: 20_000 },
    partial: {
      ...{ estado: 'ENTREGADO', manifiestoId: 'm1', costoMercanciaSnapshot: 10_000 },
      ...{ costosUnitariosSnapshot: { A: 1000 }, novedadGestionada: true },
      items: [line({ qty: 10, precio: 1500 })],
      registroEntrega: {
        estadoFinal: 'ENTREGADO_PARCIAL',
        items: [{ sku: 'a', precio: 1500, cantidadSolicitada: 10, cantidadEntregada: 4 }],
      },
    },
  } as unknown as Record<string, Pedido>),
);

test("goods that the office has not taken back yet are still the client's", () => {
  const partial = orders.get('partial') as Pedido;
  const costOf = (change: Partial<Pedido>) =>
    computeManifestMerchandiseCost(
      { id: 'm1', pedidosIds: ['partial'] } as ManifiestoEntrega,
      new Map([['partial', { ...partial, ...change }]]),
      costs,
    );
  expect(costOf({})).toBe(4000);
  expect(costOf({ novedadGestionada: false })).toBe(10_000);
  // Approved was an earlier attempt.
  const attempts = { novedadGestionadaAt: 1000, entregaInfo: { fechaEntrega: 2000 } };
  expect(costOf(attempts)).toBe(10_000);
  expect(costOf({ estado: 'EN RUTA' })).toBe(10_000);
  // The office changed the invoice after the delivery.
  const delivered = { novedadGestionada: false, items: [line({ qty: 12, precio: 1500 })] };
  expect(costOf(delivered)).toBe(12_000);
});

test('each combo and each return counts at its own cost when it was not handed over', () => {
  const parts = (...componentes: ComponenteItem[]) => ({ sku: 'COMBO', precio: 2000, componentes });
  const back = { precio: -1500, tag: 'Devolución' };
  const items = [
    line({ qty: 2, precio: 1500 }),
    line({ qty: 3, nombre: 'Canasta', ...parts({ sku: 'A' }, { sku: 'B' }) }),
    line({ qty: 3, nombre: 'Limpieza', ...parts({ sku: 'C' }) }),
    line({ qty: 1, ...back }),
    line({ sku: 'B', qty: 1, ...back, reintegrarInventario: false }),
  ];
  const costOf = (...delivered: number[]) => {
    const order = {
      ...{ estado: 'ENTREGADO', novedadGestionada: true, items },
      costoMercanciaSnapshot: computeItemsCost(items, costs),
      costosUnitariosSnapshot: computeUnitCostsBySku(items, costs),
      registroEntrega: {
        estadoFinal: 'ENTREGADO_PARCIAL',
        items: items.map(({ sku, nombre, precio, qty }, place) => ({
          ...{ sku, nombre, precio, cantidadSolicitada: qty },
          cantidadEntregada: delivered[place],
        })),
      },
    } as Partial<Pedido> as Pedido;
    const manifest = { id: 'm1', pedidosIds: ['o'] } as ManifiestoEntrega;
    return computeManifestMerchandiseCost(manifest, new Map([['o', order]]), costs);
  };
  expect(costOf(2, 3, 3, 1, 1)).toBe(4450);
  expect(costOf(2, 3, 1, 1, 1)).toBe(4350);
  expect(costOf(2, 2, 3, 0, 0)).toBe(4350);
});

test.each<[string, Partial<ManifiestoEntrega>, number]>([
  [
    'the records of its orders win',
    { pedidosIds: ['delivered', 'voided'], costoMercanciaFinal: 1 },
    48_000,
  ],
  ['an order without a snapshot costs its lines', { pedidosIds: ['adjusted', 'plain'] }, 6500],
  [
    'an order was deleted',
    { pedidosIds: ['delivered', 'gone'], costoMercanciaFinal: 90_000, costoMercancia: 1 },
    48_000,
  ],
  [
    'all its orders were deleted unpaid',
    { pedidosIds: ['gone'], costoMercanciaFinal: 30_000, recaudoTotal: 0 },
    0,
  ],
  [
    'its orders are unknown',
    { pedidosIds: ['gone'], costoMercanciaFinal: 30_000, costoMercancia: 1 },
    30_000,
  ],
  [
    'without a final cost',
    { pedidosIds: ['gone'], costoMercancia: 900, costoAjustesNegativos: -1000 },
    0,
  ],
  ['nothing but lines', { pedidosIds: ['plain', 'gone', 'voided'] }, 2000],
  ['orders that recorded nothing', { pedidosIds: ['plain'], costoMercanciaFinal: 30_000 }, 30_000],
  ['an older manifest', { pedidos: [{ id: 'delivered' }, 'voided'] }, 48_000],
  ['more returned than sold', { pedidosIds: ['returned'] }, 0],
  ['no orders', {}, 0],
  ['an order that was sent again', { id: 'm1', pedidosIds: ['resent', 'partial'] }, 4000],
  ['its second run', { id: 'm2', pedidosIds: ['resent'] }, 20_000],
  ['nothing was delivered', { pedidosIds: ['voided'], costoMercanciaFinal: 70_000 }, 0],
])('cost of a manifest: %s', (_, manifest, cost) => {
  expect(computeManifestMerchandiseCost(manifest as ManifiestoEntrega, orders, costs)).toBe(cost);
});
