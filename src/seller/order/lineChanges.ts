import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { replaceLine, withSubtotal } from '@/orders/admin-editor/adminOrderLines';
import {
  type EditableLineField,
  isComboLine,
  isFreeOfferLine,
  isReturnLine,
} from '@/orders/card/orderLineRules';
import { unitsBySku, validateLineStock } from '@/seller/identity/lineStock';

/** Free units were earned by the lines as they stood; the offer has to be applied again. */
const withoutBonuses = (lines: ItemPedido[]) => lines.filter((line) => !line.esBonificacion);

export function withoutLine(lines: ItemPedido[], index: number): ItemPedido[] {
  return lines[index] ? withoutBonuses(lines.filter((_, place) => place !== index)) : lines;
}

/** A product of the client's history, at the price last paid. */
export const suggestedLine = (
  { sku, nombre, precio }: Pick<ItemPedido, 'sku' | 'nombre' | 'precio'>,
  unidades: number,
  packaging?: string,
): ItemPedido => ({
  sku,
  nombre,
  precio,
  unidades,
  subtotal: precio * unidades,
  descuento: 0,
  tag: 'Sugerido',
  empaque: packaging || 'UNIDAD',
});

export interface LineUpdate {
  index: number;
  field: EditableLineField;
  value: number | string;
}

/** With errors the line stays as it was. Any attempt to change units costs the bonuses. */
export function updateLine(
  lines: ItemPedido[],
  { index, field, value }: LineUpdate,
  catalogo: readonly Producto[],
): { lines: ItemPedido[]; errors: string[] } {
  const line = lines[index];
  if (!line || (field === 'unidades' && isFreeOfferLine(line))) return { lines, errors: [] };
  const changed = withSubtotal({
    ...line,
    [field]: field === 'empaque' ? value : toFiniteNumber(value),
    ...(isComboLine(line) && { descuento: 0 }),
  });
  const changedLines = replaceLine(lines, index, changed);
  if (field !== 'unidades') return { lines: changedLines, errors: [] };
  const { valido, errores } = validateLineStock(changed, catalogo);
  return { lines: withoutBonuses(valido ? changedLines : lines), errors: errores };
}

/** The catalogue as an edit may draw on it: the stock has lost the units of the stored order already. */
export function withHeldStock(
  catalogo: readonly Producto[],
  storedLines: readonly ItemPedido[],
): Producto[] {
  const held = unitsBySku(storedLines.filter((line) => !isReturnLine(line)));
  return catalogo.map((product) => {
    const units = held.get(product.sku);
    if (!units) return product;
    const left = Math.max(toFiniteNumber(product.stock_disponible), 0);
    return { ...product, stock_disponible: left + units };
  });
}
