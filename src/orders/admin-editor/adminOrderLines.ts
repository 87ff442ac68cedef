import { toFiniteNumber } from '@/core/formatting/numbers';
import { rememberForList } from '@/core/lists/rememberForList';
import { getLineUnits } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { getPriceForList, getPriceInList, type PriceListKeys } from '@/core/rules/priceLists';
import type { Oferta } from '@/offers/record/oferta';
import {
  type EditableLineField,
  isComboLine,
  isFreeOfferLine,
  isReturnLine,
  isReturnOrExchangeLine,
} from '@/orders/card/orderLineRules';
import { indexProductsBySku } from '@/orders/card/productSearch';

export interface LineChange {
  lines: ItemPedido[];
  /** Texts for the user when the stock limited a quantity or refused a line. */
  warnings: string[];
}

/** States in which the stored order's goods have left the stock. */
const INVOICED_STATES = ['FACTURADO', 'EN RUTA', 'ENTREGADO', 'DESPACHADO', 'COMPLETADO'];

/** The catalogue with `validar_stock` as true or false: older products hold the text "false", others nothing. */
export const withStockFlags = rememberForList((catalogo: readonly Producto[]): Producto[] =>
  catalogo.map((product) => ({
    ...product,
    validar_stock: String(product.validar_stock).toLowerCase() !== 'false',
  })),
);

/** Units left of a product whose sales the stock limits; infinite for others. */
function unitsInStock(product: Producto | undefined): number {
  if (!product?.validar_stock || (product.stock_disponible ?? null) === null) return Infinity;
  return toFiniteNumber(product.stock_disponible);
}

export function withSubtotal(line: ItemPedido): ItemPedido {
  const amount = toFiniteNumber(line.unidades) * toFiniteNumber(line.precio);
  const subtotal = amount - (amount * toFiniteNumber(line.descuento)) / 100;
  return subtotal === line.subtotal ? line : { ...line, subtotal };
}

/**
 * The line with what a plan takes off it, in percent. A discount that is as large already stays, with its own plan and
 * tag: that plan's conditions and limits go on counting the line. So does the plan of a combo, whose price holds under
 * the discount: only the tag tells who discounted it.
 */
export function withPlanDiscount(
  line: ItemPedido,
  { id }: Pick<Oferta, 'id'>,
  percent: number,
  tag: string,
): ItemPedido {
  if (toFiniteNumber(line.descuento) >= percent) return withSubtotal(line);
  const plan = (isComboLine(line) && line.oferta_aplicada_id) || id;
  return withSubtotal({ ...line, descuento: percent, tag, oferta_aplicada_id: plan });
}

export const replaceLine = (lines: ItemPedido[], index: number, line: ItemPedido): ItemPedido[] =>
  lines.map((present, place) => (place === index ? line : present));

/** The same list when no subtotal changed. */
export function recomputeLineSubtotals(lines: ItemPedido[]): ItemPedido[] {
  const recomputed = lines.map(withSubtotal);
  return recomputed.some((line, place) => line !== lines[place]) ? recomputed : lines;
}

export function sumLineSubtotals(lines: readonly Pick<ItemPedido, 'subtotal'>[]): number {
  return lines.reduce((total, { subtotal }) => total + (subtotal || 0), 0);
}

function heldUnits(sku: string, storedOrder: Pedido | undefined): number {
  if (!INVOICED_STATES.includes(String(storedOrder?.estado).toUpperCase())) return 0;
  const stored = storedOrder?.items?.find((line) => line.sku === sku);
  return stored ? getLineUnits(stored) : 0;
}

/** Units that a stored, invoiced order already holds count as available to its own lines. */
export function changeLineField(
  lines: ItemPedido[],
  index: number,
  field: EditableLineField,
  value: number | string,
  stock: { catalogo: Producto[]; storedOrder?: Pedido },
): LineChange {
  const line = lines[index];
  if (!line) return { lines, warnings: [] };
  const warnings: string[] = [];
  const changed: ItemPedido = { ...line, [field]: value };
  if (field === 'unidades') {
    const product = indexProductsBySku(stock.catalogo).get(line.sku);
    // Stock below zero must not turn a sale into a credit.
    const most = Math.max(unitsInStock(product) + heldUnits(line.sku, stock.storedOrder), 0);
    if (toFiniteNumber(value) > most) {
      changed.unidades = most;
      const name = product?.nombre || line.sku;
      warnings.push(`Stock insuficiente para ${name}. Máximo disponible: ${most}`);
    }
  }
  return { lines: replaceLine(lines, index, withSubtotal(changed)), warnings };
}

/** A line without an SKU or without units changes nothing. */
export function appendManualLine(
  lines: ItemPedido[],
  line: ItemPedido,
  catalogo: Producto[],
): LineChange {
  const units = toFiniteNumber(line.unidades);
  if (!line.sku || units <= 0) return { lines, warnings: [] };
  const product = indexProductsBySku(catalogo).get(line.sku);
  const stock = unitsInStock(product);
  if (units > stock) {
    const name = product?.nombre || line.sku;
    return { lines, warnings: [`Stock insuficiente para ${name}. Disponible: ${stock}`] };
  }
  const added = {
    ...line,
    descuento: line.descuento ?? 0,
    presentacion: line.presentacion || line.pres || product?.presentacion || product?.pres || '',
  };
  return { lines: [...lines, withSubtotal(added)], warnings: [] };
}

/** What the line costs in the list; a combo and what is gone from the catalogue keep their price. */
function linePrice(line: ItemPedido, product: Producto | undefined, list: PriceListKeys): number {
  // A gift of an offer is one in every list.
  if (!product || isFreeOfferLine(line)) return line.precio;
  const ownPrice = getPriceInList(product, list) || toFiniteNumber(product.precio);
  // What comes back takes the price off the order, and an exchange costs nothing in any list.
  if (isReturnLine(line)) return 0 - ownPrice;
  if (isReturnOrExchangeLine(line)) return 0;
  // As a product that is added now: without a price in the list it has that of another one.
  return ownPrice || getPriceForList(product);
}

export function repriceLines(
  lines: ItemPedido[],
  catalogo: Producto[],
  list: PriceListKeys,
): LineChange {
  const products = indexProductsBySku(catalogo);
  const warnings: string[] = [];
  const repriced = lines.map((line) => {
    const product = products.get(line.sku);
    const precio = linePrice(line, product, list);
    const isSold = !isFreeOfferLine(line) && !isReturnOrExchangeLine(line);
    const stock = isSold ? Math.max(unitsInStock(product), 0) : Infinity;
    if (toFiniteNumber(line.unidades) <= stock) return withSubtotal({ ...line, precio });
    const name = product?.nombre || line.sku;
    warnings.push(`Stock insuficiente para ${name}. Se ajustó a ${stock} unidades.`);
    return withSubtotal({ ...line, precio, unidades: stock });
  });
  return { lines: repriced, warnings };
}

/** For another client: prices of the one list become those of the other, and what was typed by hand stays. */
export function moveToPriceList(
  lines: ItemPedido[],
  catalogo: Producto[],
  from: PriceListKeys,
  to: PriceListKeys,
): ItemPedido[] {
  const products = indexProductsBySku(catalogo);
  return lines.map((line) => {
    const product = products.get(line.sku);
    const isListed = toFiniteNumber(line.precio) === linePrice(line, product, from);
    return isListed ? withSubtotal({ ...line, precio: linePrice(line, product, to) }) : line;
  });
}
