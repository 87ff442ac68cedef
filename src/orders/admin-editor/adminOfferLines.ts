/*
 * Works out what the lines of an order become when an administrator adds an offer to it.
 * applyOfferToAdminOrder reads the offer's benefit, decides between a product discount, a gift, a
 * combo and a discount on the first suitable line, and leaves the rest to one function for each.
 * They return either the new list of lines or a warning text, so storing the lines and showing the
 * warning is up to the caller. Prices come from the order's price list first and from the product
 * itself second.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import { rememberForList } from '@/core/lists/rememberForList';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { getPriceForList, valuesForList } from '@/core/rules/priceLists';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { BeneficioOferta, ComboProduct } from '@/offers/mechanics/beneficioOferta';
import type { Oferta } from '@/offers/record/oferta';
import {
  isPercentage,
  readComboMode,
  readOfferBenefit,
  readProductDiscount,
} from '@/offers/record/offerBenefit';
import { offerLineTag } from '@/offers/record/offerLineTag';
import { replaceLine, withPlanDiscount } from '@/orders/admin-editor/adminOrderLines';
import { isReturnOrExchangeLine } from '@/orders/card/orderLineRules';
import { getMinimumUnits, indexProductsBySku } from '@/orders/card/productSearch';

export interface OfferedOrder {
  lines: ItemPedido[];
  catalogo: Producto[];
  listName: string;
  listId?: string;
}

/**
 * Holds one of the two, so a caller tells success from refusal by which key is present.
 */
export type AppliedOffer = { lines: ItemPedido[] } | { warning: string };

const NOT_CONFIGURED = 'Esta oferta no tiene configuración válida para agregarse.';

/** Older plans name the product of a combo in many ways. */
const SKU_NAMES = [
  'sku',
  'producto_sku',
  'sku_producto',
  'productoSku',
  'codigo',
  'id',
  'producto_id',
];

interface ComboPart {
  product: Producto;
  qty: number;
}

/**
 * Finds a product by sku, codigo or id through a single map. When two products share a key, the
 * one that comes first in the catalogue keeps it, even if the key is its id and the other's sku.
 */
const indexByAnyKey = rememberForList<Producto, ReadonlyMap<string, Producto>>((catalogo) => {
  const index = new Map<string, Producto>();
  for (const product of catalogo) {
    for (const key of [product.sku, Reflect.get(product, 'codigo'), product.id].map(
      toTrimmedText,
    )) {
      // Empty keys are left out, so an entry that names no product can't match one that lacks a
      // codigo.
      if (key && !index.has(key)) index.set(key, product);
    }
  }
  return index;
});

function readComboPart(entry: unknown, catalogo: readonly Producto[]): ComboPart | null {
  // A bare string is treated as a sku, so old and new forms of an entry take the same path below.
  const record: Record<string, unknown> =
    entry && typeof entry === 'object' ? { ...entry } : { sku: entry };
  // Only the first name that holds a value is looked up. An entry with both sku and id is searched
  // by its sku, and the id is not tried if that fails.
  const name = SKU_NAMES.find((key) => record[key]);
  const product = indexByAnyKey(catalogo).get(toTrimmedText(name && record[name]));
  if (!product) return null;
  return { product, qty: toFiniteNumber(record.cantidad ?? record.qty ?? 1, 1) };
}

/** The first positive number, else 0. */
const firstPositive = (values: readonly unknown[]) =>
  values.map(Number).find((value) => value > 0) ?? 0;

const listOf = ({ listId, listName }: OfferedOrder) => ({ id: listId, nombre: listName });

/**
 * Falls back to the product's own price also when the list gives 0, not just when it has no price.
 */
const unitPrice = (product: Producto, { listId, listName }: OfferedOrder) =>
  getPriceForList(product, listId, listName) || toFiniteNumber(product.precio);

/** Pesos; undefined with a discount that is no percentage. */
function comboPrice(
  { condiciones }: Oferta,
  benefit: BeneficioOferta,
  listValue: number,
  order: OfferedOrder,
): number | undefined {
  // Tried in order: a fixed price, a percentage off, and otherwise condiciones.precioFijo if
  // positive or else the plain sum of the parts. With parts worth 50000 and a descuento_combo of
  // 20, the result is 50000 - 50000 * 20 / 100 = 40000.
  const mode = benefit.modo_combo?.toLowerCase();
  if (mode === 'precio_fijo' || readComboMode(benefit) === 'precio_fijo') {
    const fixed = benefit.precio_combo;
    if (fixed && typeof fixed === 'object') {
      // The fixed price can be an object with values for several lists; if none for this list is
      // positive, the combo costs 0.
      return firstPositive(valuesForList(fixed, listOf(order)));
    }
    return toFiniteNumber(fixed ?? condiciones?.precioFijo);
  }
  if (mode === 'descuento') {
    const percent = toFiniteNumber(benefit.descuento_combo ?? condiciones?.descuentoPct);
    return isPercentage(percent) ? listValue - (listValue * percent) / 100 : undefined;
  }
  const fixed = toFiniteNumber(condiciones?.precioFijo);
  return fixed > 0 ? fixed : listValue;
}

/**
 * Appends the product as a line of its own with price 0 and a discount of 100. A quantity that is
 * absent or 0 becomes one unit.
 */
function addGift(offer: Oferta, sku: string, { lines, catalogo }: OfferedOrder): AppliedOffer {
  const product = indexProductsBySku(catalogo).get(sku);
  if (!product) return { warning: `No se encontró el producto de obsequio: ${sku}` };
  const gift: ItemPedido = {
    sku: product.sku,
    nombre: product.nombre,
    tag: offerLineTag(offer, 'Oferta Obsequio'),
    unidades: toFiniteNumber(offer.condiciones?.cantidad) || 1,
    precio: 0,
    subtotal: 0,
    descuento: 100,
    empaque: product.presentacion || product.pres || 'UNIDAD',
    oferta_aplicada_id: offer.id,
  };
  return { lines: [...lines, gift] };
}

function addCombo(
  offer: Oferta,
  benefit: BeneficioOferta,
  entries: readonly (ComboProduct | string)[],
  order: OfferedOrder,
): AppliedOffer {
  // Entries whose product is not in the catalogue drop out, and the combo is built and priced from
  // the others. Only when none is left does it end in a warning.
  const parts = entries.flatMap((entry) => readComboPart(entry, order.catalogo) ?? []);
  if (!parts.length) {
    return { warning: 'La oferta no tiene productos configurados correctamente.' };
  }
  // Two units at 10000 and one at 5000 make 25000.
  const listValue = parts.reduce(
    (sum, { product, qty }) => sum + unitPrice(product, order) * qty,
    0,
  );
  const precio = comboPrice(offer, benefit, listValue, order);
  if (precio === undefined) return { warning: NOT_CONFIGURED };
  // The whole combo is a single line of one unit, so the price equals the subtotal, and the
  // products with their quantities are kept in componentes.
  const combo: ItemPedido = {
    sku: 'COMBO',
    nombre: offer.nombre ?? '',
    tag: offerLineTag(offer, 'Oferta Combo'),
    unidades: 1,
    precio,
    subtotal: precio,
    descuento: 0,
    empaque: 'COMBO',
    componentes: parts.map(({ product: { sku, nombre }, qty }) => ({ sku, qty, nombre })),
    oferta_aplicada_id: offer.id,
  };
  return { lines: [...order.lines, combo] };
}

const discountLine = (line: ItemPedido, offer: Oferta, percent: number) =>
  withPlanDiscount(line, offer, percent, offerLineTag(offer, 'Descuento'));

/** The discount of one product: on its lines, or on a new one where the order has none. */
function discountProduct(
  offer: Oferta,
  sku: string,
  percent: number,
  order: OfferedOrder,
): AppliedOffer {
  const { lines, catalogo } = order;
  // Returns cost less than nothing, exchanges and gifts nothing.
  const isSold = (line: ItemPedido) => line.sku === sku && line.precio > 0;
  // Each sold line of the product gets the discount, not just the first, and no line is added.
  if (lines.some(isSold)) {
    return {
      lines: lines.map((line) => (isSold(line) ? discountLine(line, offer, percent) : line)),
    };
  }
  const product = indexProductsBySku(catalogo).get(sku);
  if (!product) return { warning: 'La oferta no tiene productos configurados correctamente.' };
  // The new line starts with the product's minimum units, then takes the same route through
  // discountLine as a line that was there before.
  const added: ItemPedido = {
    sku,
    nombre: product.nombre,
    precio: unitPrice(product, order),
    unidades: getMinimumUnits(product),
    subtotal: 0,
    empaque: product.empaque || 'UNIDAD',
    presentacion: product.presentacion || product.pres || '',
  };
  return { lines: [...lines, discountLine(added, offer, percent)] };
}

function discountFirstLine(
  offer: Oferta,
  benefit: BeneficioOferta,
  lines: ItemPedido[],
): AppliedOffer {
  // A return or an exchange is recognised by its tag, which the discount replaces.
  const place = lines.findIndex((line) => !isReturnOrExchangeLine(line));
  const line = lines[place];
  // Also covers an order without a suitable line: findIndex gives -1, and nothing is stored at
  // that place.
  if (!line) return { warning: 'No hay productos en la factura.' };
  const percent = toFiniteNumber(offer.condiciones?.descuentoPct ?? benefit.descuento_agresivo);
  // The wizard's dozens and ladders pass for discounts, but hold no percentage.
  if (!percent || !isPercentage(percent)) return { warning: NOT_CONFIGURED };
  return { lines: replaceLine(lines, place, discountLine(line, offer, percent)) };
}

/**
 * Adds the gift, combo or discount of an offer to the lines, or says why it can't. Also of one that is paused or over: the
 * office honours what was promised.
 */
export function applyOfferToAdminOrder(offer: Oferta, order: OfferedOrder): AppliedOffer {
  const { condiciones } = offer;
  const benefit = readOfferBenefit(offer);
  const type = offer.tipo?.toUpperCase() ?? '';
  const discount = readProductDiscount(offer);
  // Has to come before the gift. A clearance of one product, as the wizard builds it, holds its
  // product in condiciones.sku too and would otherwise be added free of charge.
  if (discount) {
    return isPercentage(discount.percent)
      ? discountProduct(offer, discount.sku, discount.percent, order)
      : { warning: NOT_CONFIGURED };
  }
  if (condiciones?.sku) return addGift(offer, condiciones.sku, order);

  const listed = [benefit.productos_combo, condiciones?.skus].find(Array.isArray);
  // A list of products makes a combo whatever the type says. A type with COMBO but no list goes in
  // with no entries and comes back with the warning about products.
  if (listed || type.includes('COMBO')) return addCombo(offer, benefit, listed ?? [], order);
  if (type.includes('DESCUENTO')) return discountFirstLine(offer, benefit, order.lines);
  return { warning: NOT_CONFIGURED };
}
