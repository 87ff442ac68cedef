import { describe, expect, test } from 'vitest';
import type { ItemPedido } from '@/core/records/orderRecord';
import { deskCatalog } from '@/merchandiser/offerEngine/deskCatalog';
import { applyDeskOffer } from '@/merchandiser/offerEngine/deskOfferApplication';
import { evaluateDeskOffer } from '@/merchandiser/offerEngine/deskOfferAvailability';
import { countPastUse } from '@/merchandiser/offerEngine/deskOfferUsage';
import { readOffer } from '@/offers/record/oferta';
import { applyOfferToAdminOrder } from '@/orders/admin-editor/adminOfferLines';
import { applyOffer } from '@/seller/offers/offerApplication';
import { anOrder, aProduct } from '@/testing/sampleRecords';

const PRICES = { ARZ: 2600, ACE: 10_500, JAB: 4500, GAL: 2000 };
const product = (sku: keyof typeof PRICES, more = {}) =>
  aProduct({
    sku,
    nombre: sku,
    stock_disponible: 100,
    precios: { tat: { precio_base: PRICES[sku] } },
    ...more,
  });
const catalogo = deskCatalog([
  product('ARZ'),
  product('ACE'),
  product('JAB'),
  product('GAL', { precios: { tat: 2000 }, min_pedido: 3 }),
  aProduct({ sku: 'SAL', nombre: 'Sal', validar_stock: false, stock_disponible: 0, precios: {} }),
]);

const sold = (sku: keyof typeof PRICES, unidades: number): ItemPedido => ({
  sku,
  nombre: sku,
  precio: PRICES[sku],
  unidades,
  subtotal: PRICES[sku] * unidades,
  tag: 'Base',
});
const returned = { ...sold('GAL', 1), precio: -2000, subtotal: -2000, tag: 'Devolución' };
const plan = (fields: object) => readOffer({ id: 'p', nombre: 'Plan', ...fields });
const contextOf = (lines: ItemPedido[], name = 'IBAGUE') => ({
  lines,
  catalogo,
  priceList: { id: 'tat', name },
  offers: [],
});
const apply = (fields: object, lines: ItemPedido[] = []) =>
  applyDeskOffer(plan(fields), contextOf(lines));
const total = (lines: ItemPedido[] = []) => lines.reduce((sum, line) => sum + line.subtotal, 0);

const dozen = {
  sku_lider: 'ARZ',
  sku_bonificado: 'ARZ',
  cada_unidades: 12,
  bonificacion_cantidad: 1,
};
const parts = [
  { sku: 'ACE', cantidad: 2 },
  { sku: 'JAB', cantidad: 1 },
];
const byList = { ibague: 20_000, tolima: 21_000 };

describe('applying', () => {
  test('a bonus never multiplies, and discounts leave bonuses and returns alone', () => {
    const once = apply({ beneficio: dozen }, [sold('ARZ', 23), returned]).lines;
    expect(apply({ beneficio: dozen }, once).lines).toEqual(once);

    let { lines } = apply({ beneficio: dozen }, [sold('ARZ', 40), ...(once ?? []).slice(1)]);
    const clearance = apply({ id: 'r', beneficio: { descuento_agresivo: 10 } }, lines);
    expect(clearance.notice?.args).toEqual(['Plan - 10% aplicado a 1 productos']);
    ({ lines } = apply(
      { id: 'd', condiciones: { sku: 'GAL', descuentoPct: 15 } },
      clearance.lines,
    ));
    expect(lines).toMatchObject([
      { subtotal: 93_600, tag: 'REMATAZO 10%: Plan', oferta_aplicada_id: 'r' },
      returned,
      { unidades: 3, bloqueado: true, tag: 'Bonificación', oferta_aplicada_id: 'p' },
      { sku: 'GAL', unidades: 3, subtotal: 5100, tag: 'DESCUENTO: Plan' },
    ]);
  });

  test.each([
    ['a price without a mode is fixed', { precio_combo: byList }, 'IBAGUE', 20_000],
    ["the client's list decides", { precio_combo: byList }, 'TOLIMA', 21_000],
    [
      'a leftover price does not count',
      { precio_combo: byList, modo_combo: 'descuento', descuento_combo: 12 },
      'TOLIMA',
      22_440,
    ],
  ])('a combo: %s', (_, terms, list, precio) => {
    const offer = plan({
      tipo: 'COMBO',
      etiqueta: '2x1',
      beneficio: { productos_combo: parts, ...terms },
    });
    expect(applyDeskOffer(offer, contextOf([], list))).toMatchObject({
      lines: [{ sku: 'COMBO-p', precio, tag: 'OFERTA COMBO: 2X1', oferta_aplicada_id: 'p' }],
    });
  });

  const tiers = [
    { cantidad: 12, descuento: 10 },
    { cantidad: 6, descuento: 5 },
  ];
  const pair = { sku_lider: 'ARZ', sku_hueso: 'GAL', descuento_combo: 50 };
  const eachLeader = [
    { ...dozen, cada_unidades: 0 },
    { ...dozen, cada_unidades: 4 },
  ];
  const together = { ...dozen, modo_aplicacion: 'suma', skus_lider: ['ARZ', 'ACE'] };
  const NOT_SET = 'VENDEDOR_OFERTA_NO_CONFIGURADA Plan';
  // The order holds 5 of ARZ and a return of GAL.
  test.each([
    ['a return counts for no tier', { beneficio: { tiers } }, 'Requiere al menos 12 unidades'],
    ['nor for a pair', { beneficio: pair }, 'Debe agregar ambos'],
    ['several leaders', { beneficio: together }, 'en total de: ARZ, ACE. Tienes 5'],
    ['a gift below the minimum', { condiciones: { sku: 'GAL' } }, 'Pedido mínimo para GAL'],
    [
      'stock holds for every product',
      { condiciones: { sku: 'SAL' } },
      'Stock insuficiente para Sal',
    ],
    ['no tiers', { beneficio: { tiers: [] } }, NOT_SET],
    ['more than everything off', { beneficio: { descuento_agresivo: 120 } }, NOT_SET],
    ['a discount without a price', { condiciones: { sku: 'SAL', descuentoPct: 5 } }, NOT_SET],
    [
      'one without a percentage',
      { tipo: 'DESCUENTO_PRODUCTO', condiciones: { sku: 'ARZ' } },
      NOT_SET,
    ],
    ['half a dozen', { tipo: 'DOCENA_13', beneficio: { sku_lider: 'ARZ' } }, NOT_SET],
    ['a step of 0', { beneficio: { ...together, cada_unidades: 0 } }, NOT_SET],
    [
      'a free combo',
      { tipo: 'COMBO', beneficio: { productos_combo: parts, modo_combo: 'precio_fijo' } },
      NOT_SET,
    ],
    [
      'a part without a price, which would be given away',
      { tipo: 'COMBO', beneficio: { productos_combo: [...parts, { sku: 'SAL' }] } },
      NOT_SET,
    ],
    [
      'an unknown part',
      { tipo: 'COMBO', beneficio: { productos_combo: [...parts, { sku: 'X' }] } },
      'SIN_PRODUCTO',
    ],
    [
      'a plan for the shop',
      { tipo: 'FACHADA', beneficio: { inversion_branding: 1 } },
      'APLICADA_EXITO Plan (no cambia el pedido)',
    ],
  ])('no line changes: %s', (_, fields, said) => {
    const { lines, notice } = apply(fields, [sold('ARZ', 5), returned]);
    expect(lines).toBeUndefined();
    expect(`${notice?.key} ${notice?.args}`).toContain(said);
  });

  test.each([
    ['the highest tier reached', { tiers }, [sold('ARZ', 8)], 19_760, 1],
    [
      'a larger discount stays, and is what the client pays',
      { descuento_agresivo: 10 },
      [{ ...sold('ARZ', 10), descuento: 20, subtotal: 20_800 }],
      20_800,
      1,
    ],
    ['a pair', pair, [sold('ARZ', 1), sold('GAL', 3), sold('JAB', 1)], 8800, 3],
    [
      'a row without a step is passed over',
      { modo_aplicacion: 'independiente', productos_config: eachLeader },
      [sold('ARZ', 8)],
      20_800,
      2,
    ],
  ])('%s', (_, beneficio, before, pesos, count) => {
    const { lines } = apply({ beneficio }, before);
    expect([total(lines), lines?.length]).toEqual([pesos, count]);
  });

  test("the wizard's plans come to the same total at the desk, for the seller and in the office", () => {
    const plans = [
      { condiciones: { sku: 'JAB' }, beneficio: { descuento_agresivo: 30 } },
      {
        estrategia_id: 'COMBO_CANDADO',
        beneficio: { productos_combo: parts, precio_combo: 13_000 },
      },
    ].map((fields) => plan({ tipo: 'DESCUENTO_PRODUCTO', ...fields }));
    const inOffice: typeof applyOffer = (offer, { lines }) => {
      const result = applyOfferToAdminOrder(offer, {
        lines: [...lines],
        catalogo,
        listName: 'tat',
      });
      return 'lines' in result ? result : {};
    };
    const totals = [applyDeskOffer, applyOffer, inOffice].map((engine) =>
      total(
        plans.reduce(
          (lines, offer) => engine(offer, contextOf(lines)).lines ?? [],
          [sold('ACE', 2), sold('JAB', 4)],
        ),
      ),
    );
    expect(totals).toEqual([46_600, 46_600, 46_600]);
  });
});

describe('availability', () => {
  const own = (unidades: number) => ({
    ...sold('ARZ', unidades),
    qty: unidades,
    oferta_aplicada_id: 'p',
  });
  const orders = [
    { clienteId: 'C-1', fecha: '2026-06-10', items: [own(1), own(1)] },
    { clienteId: 'C-1', fecha: '2026-06-01', items: [{ ...sold('ARZ', 2), tag: 'Oferta vieja' }] },
    {
      clienteId: 'C-1',
      fecha: '2026-06-10',
      items: [{ ...own(9), tag: 'Oferta', oferta_aplicada_id: 'q' }],
    },
    { clienteId: 'C-1', fecha: '2026-06-10', items: [own(9)], estado: 'ANULADO' },
    {
      clienteId: 'C-2',
      fecha: '2026-06-10',
      items: [{ ...sold('ARZ', 1), tag: 'REMATAZO 5%: Plan' }],
    },
    { clienteId: 'C-2', items: undefined },
    { id: 'shown', clienteId: 'C-1', fecha: '2026-06-10', items: [own(9)] },
  ].map((fields) => anOrder(fields));
  const limit = (criterio: string, valor: number) => ({ criterio, valor, campo: 'limite_uso' });
  const rule = (criterio: string, valor: unknown) => ({ criterio, operador: '>=', valor });

  // The order under way holds one unit of the plan.
  test.each([
    [[limit('MAX_CLIENTE', 0)], ['Límite de 1 unidades por factura alcanzado'], false],
    [
      [limit('MAX_PEDIDOS', 9), limit('MAX_CLIENTE', 5)],
      ['Límite de 5 unid por cliente alcanzado (ya usado 4 unid)'],
      false,
    ],
    [
      [
        limit('MAX_CLIENTE', 6),
        limit('MAX_POR_DIA', 4),
        limit('MAX_PEDIDOS', 3),
        limit('MAX_FACTURA', 1),
      ],
      [
        '1 de 6 por cliente disponibles',
        '1 de 4 usos disponibles hoy',
        '1 de 3 pedidos disponibles',
      ],
      true,
    ],
    [[limit('MAX_TOTAL_COPS', 10_400)], ['Límite de monto total del día alcanzado.'], false],
    [[limit('MAX_TOTAL_COPS', 11_400)], [expect.stringMatching(/1\.000 disponibles/)], true],
  ])('limits %j', (limite_uso, requisitos, disponible) => {
    const offer = plan({ limite_uso });
    const scope = { clientCode: 'C-1', day: '2026-06-10', shownOrderId: 'shown' };
    const pastUse = countPastUse(orders, [offer], scope);
    expect(
      evaluateDeskOffer(offer, { lines: [own(1)], clientCode: 'C-1', catalogo, pastUse }),
    ).toMatchObject({ disponible, requisitos });
  });

  test.each([
    ['AND', '6 de 6 por cliente disponibles • Requiere >= 12 unidades totales. Tienes 8, faltan 4'],
    ['OR', '¡Oferta disponible!'],
  ])('a rule on the client counts as met beside one on the order: %s', (operadorRegla, mensaje) => {
    const offer = plan({
      operadorRegla,
      limite_uso: [limit('MAX_CLIENTE', 6)],
      regla_activacion: [rule('PEDIDO_MIN_UNIDADES', 12), rule('CLIENTE_CANAL', 'otro')],
    });
    const context = { lines: [sold('ARZ', 8)], clientCode: 'C-1', catalogo, pastUse: new Map() };
    expect(evaluateDeskOffer(offer, context).mensaje).toBe(mensaje);
  });
});
