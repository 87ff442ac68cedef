import { expect, test } from 'vitest';
import type { BeneficioOferta } from '@/offers/mechanics/beneficioOferta';
import { type Oferta, readOffer } from '@/offers/record/oferta';
import { isComboPlan, readComboMode, readProductDiscount } from '@/offers/record/offerBenefit';

test.each<[string, Partial<Oferta>, number | undefined]>([
  [
    'the conditions come first',
    { condiciones: { sku: 'A', descuentoPct: 12 }, porcentajeDescuento: 5 },
    12,
  ],
  [
    'the form stores a text',
    { condiciones: { sku: 'A', descuentoPct: 0 }, porcentajeDescuento: '5' },
    5,
  ],
  [
    'a clearance of one product',
    { condiciones: { sku: 'A' }, porcentajeDescuento: '', beneficio: { descuento_agresivo: 30 } },
    30,
  ],
  ['a gift', { condiciones: { sku: 'A', cantidad: 1 } }, undefined],
  ['a clearance of the whole order', { beneficio: { descuento_agresivo: 30 } }, undefined],
])('discount on a product: %s', (_, plan, percent) => {
  expect(readProductDiscount(plan)?.percent).toBe(percent);
});

test.each<[BeneficioOferta, string]>([
  [{ precio_combo: { tolima: 21000 } }, 'precio_fijo'],
  [{ precio_combo: 21000, modo_combo: 'descuento' }, 'descuento'],
  [{ descuento_combo: 5 }, 'descuento'],
])('the combo %j is sold by %s', (benefit, mode) => {
  expect(readComboMode(benefit)).toBe(mode);
});

test("the wizard's combo is one, and a damaged list of products makes none", () => {
  expect(isComboPlan({ tipo: 'DESCUENTO_PRODUCTO', estrategia_id: 'COMBO_CANDADO' })).toBe(true);
  expect(isComboPlan(readOffer({ tipo: {}, condiciones: { skus: 'A' } }))).toBe(false);
});

test('a row that was left without a product is no part of a combo or dozen', () => {
  const { beneficio } = readOffer({
    beneficio: {
      productos_combo: [
        { sku: 'A', cantidad: 2 },
        { sku: '', cantidad: 1 },
      ],
      productos_config: [{ sku_lider: '', cada_unidades: 12 }],
    },
  });
  expect(beneficio).toEqual({ productos_combo: [{ sku: 'A', cantidad: 2 }], productos_config: [] });
});
