import { toFiniteNumber } from '@/core/formatting/numbers';
import type { BeneficioOferta } from '@/offers/mechanics/beneficioOferta';
import type { Oferta } from '@/offers/record/oferta';

/** The plan's benefit, in older plans `parametros_mecanica`; an empty one when it has neither. */
export function readOfferBenefit(
  oferta: Pick<Oferta, 'beneficio' | 'parametros_mecanica'>,
): BeneficioOferta {
  return oferta.beneficio ?? oferta.parametros_mecanica ?? {};
}

export interface ProductDiscount {
  sku: string;
  /** Above 0; whoever applies it asks `isPercentage`. */
  percent: number;
}

/** The editors store what was typed. 150 in place of 15 would pay the client for taking the goods. */
export const isPercentage = (percent: number) => percent >= 0 && percent <= 100;

/** The first percentage above 0 that a plan holds, in whichever generation's field; 0 without one. */
export function readDiscountPercent(oferta: Partial<Oferta>): number {
  const percents = [
    oferta.condiciones?.descuentoPct,
    oferta.porcentajeDescuento,
    readOfferBenefit(oferta).descuento_agresivo,
  ];
  return percents.map((stored) => toFiniteNumber(stored)).find((value) => value > 0) ?? 0;
}

/** The discount that a plan gives on one product. Null without a product, and without a percentage: that is a gift. */
export function readProductDiscount(oferta: Partial<Oferta>): ProductDiscount | null {
  const sku = oferta.condiciones?.sku;
  const percent = readDiscountPercent(oferta);
  return sku && percent ? { sku, percent } : null;
}

/** The editor shows "Precio Fijo" until another mode is chosen, so a price without a mode is a fixed price. */
export function readComboMode({
  modo_combo,
  precio_combo,
}: BeneficioOferta): 'precio_fijo' | 'descuento' {
  const isFixed = modo_combo ? modo_combo === 'precio_fijo' : Boolean(precio_combo);
  return isFixed ? 'precio_fijo' : 'descuento';
}

/** By its type, by the wizard's strategy, or by the list of products of an older plan. */
export function isComboPlan({ tipo, estrategia_id, condiciones }: Partial<Oferta>): boolean {
  return (
    Boolean(tipo?.includes('COMBO')) ||
    estrategia_id === 'COMBO_CANDADO' ||
    Array.isArray(condiciones?.skus)
  );
}

/** Adds the two combo products to a "COMBO_CANDADO" plan that has leader, companion and price; any other record comes back unchanged. */
export function completeComboCandado<T extends Partial<Oferta>>(record: T): T {
  if (record.estrategia_id !== 'COMBO_CANDADO' && record.tipo !== 'COMBO_CANDADO') return record;
  const benefit = readOfferBenefit(record);
  const { sku_lider, sku_hueso, precio_combo } = benefit;
  if (!sku_lider || !sku_hueso || !precio_combo) return record;
  const productos_combo = [sku_lider, sku_hueso].map((sku) => ({ sku, cantidad: 1 }));
  return { ...record, beneficio: { ...benefit, productos_combo, modo_combo: 'precio_fijo' } };
}
