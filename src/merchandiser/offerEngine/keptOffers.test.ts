import { expect, test } from 'vitest';
import type { ItemPedido } from '@/core/records/orderRecord';
import { applyDeskOffer } from '@/merchandiser/offerEngine/deskOfferApplication';
import { readOffer } from '@/offers/record/oferta';
import { applyOffer } from '@/seller/offers/offerApplication';
import { meetsOrderRules } from '@/seller/offers/offerVerdict';
import { takeBackLostOffers } from '@/seller/offers/recheckOffers';
import { anOrderLine, aProduct } from '@/testing/sampleRecords';

const products = [
  { sku: 'A', precio: 1000 },
  { sku: 'B', precio: 3000 },
  { sku: 'C', precio: 20_000 },
];
const catalogo = products.map(({ sku, precio }) =>
  aProduct({ sku, stock_disponible: 1_000_000, precios: { tat: precio } }),
);

/** Rolls the same numbers at every run. */
function createDice() {
  let state = 7;
  return (sides: number) => {
    state = (state * 48_271) % 2_147_483_647;
    return state % sides;
  };
}

test.each([
  ["the seller's card", applyOffer],
  ["the merchandiser's desk", applyDeskOffer],
])('%s loses no offer at the save while the order only grows', (_, apply) => {
  const roll = createDice();

  const aPlan = (id: string) => {
    const percent = 5 + 5 * roll(5);
    const mechanics = [
      { beneficio: { descuento_agresivo: percent } },
      { beneficio: { tiers: [6, 12].map((cantidad) => ({ cantidad, descuento: cantidad })) } },
      { beneficio: { sku_lider: 'A', sku_hueso: 'B', descuento_combo: percent } },
      { tipo: 'COMBO', beneficio: { productos_combo: [{ sku: 'A' }], precio_combo: 900 } },
      { condiciones: { sku: 'B', descuentoPct: percent } },
    ];
    const rules = [
      { criterio: 'PEDIDO_MIN_VAL', operador: '>=', valor: 10_000 * roll(4) },
      { criterio: 'PEDIDO_MIN_UNIDADES', operador: '>=', valor: 6 * roll(4) },
      { criterio: 'PEDIDO_MIN_ITEMS', operador: '>=', valor: roll(3) },
    ];
    return readOffer({
      id,
      nombre: id,
      ...mechanics[roll(5)],
      regla_activacion: rules.slice(roll(4)),
    });
  };

  for (let order = 0; order < 2000; order += 1) {
    const offers = ['p', 'q', 'r'].map(aPlan);
    const context = { catalogo, priceList: { id: 'tat', name: '' }, offers };
    let lines: ItemPedido[] = [];
    for (let step = 0; step < 7; step += 1) {
      const offer = offers[roll(6)];
      if (!offer) lines = [...lines, anOrderLine({ ...products[roll(3)], unidades: 1 + roll(12) })];
      else if (meetsOrderRules(offer, lines, catalogo)) {
        lines = apply(offer, { ...context, lines }).lines ?? lines;
      }
    }
    const lost = takeBackLostOffers({ ...context, lines }, apply, '');
    expect(lost, JSON.stringify({ lines, offers })).toBeNull();
  }
});
