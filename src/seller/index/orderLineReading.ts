import { isRecord } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import { normalizeClientKey } from '@/seller/identity/clientIdentity';
import type { ParetoProductSale, ProjectedRecord } from '@/seller/index/vendorDataIndex';

export const LINE_LIST_FIELDS = ['items', 'lineas', 'productos'];

export const lineQuantity = (line: ProjectedRecord): number =>
  toFiniteNumber(line.qty ?? line.unidades ?? line.cantidad ?? line.quantity);

/** Pesos. */
export const lineAmount = (line: ProjectedRecord): number =>
  toFiniteNumber(line.subtotal ?? line.total ?? line.valor_total);

/** Of a line or a product; upper case. */
export const skuKey = (record: ProjectedRecord): string =>
  normalizeClientKey(record.sku || record.id);

const richness = (lines: readonly ProjectedRecord[]) =>
  lines.reduce(
    (sum, line) => sum + (skuKey(line) ? 25 : 0) + lineQuantity(line) + lineAmount(line),
    0,
  );

/** The fullest of the line lists that orders hold under different names. */
export function richestLineList(order: object): ProjectedRecord[] {
  let richest: ProjectedRecord[] = [];
  for (const field of LINE_LIST_FIELDS) {
    const stored = isRecord(order) && order[field];
    const lines = Array.isArray(stored) ? stored.filter(isRecord) : [];
    if (lines.length && (!richest.length || richness(lines) > richness(richest))) richest = lines;
  }
  return richest;
}

/** The product's price, else its first list price above 0, else 0. Pesos. */
function cataloguePrice(product: object | undefined): number {
  if (!isRecord(product)) return 0;
  const lists = isRecord(product.precios) ? Object.values(product.precios).filter(isRecord) : [];
  const prices = [product.precio, ...lists.map((list) => list.precio_base)];
  return prices.map((price) => toFiniteNumber(price)).find((price) => price > 0) ?? 0;
}

/** Gifts, free units and exchanges have their price of 0 on purpose; a plain line has lost its price. */
const isGivenAway = ({ precio, oferta_aplicada_id, tag }: ProjectedRecord) =>
  precio === 0 && (!!oferta_aplicada_id || (!!tag && tag !== 'Base'));

/** What a line adds to the Pareto view; null without a SKU, and when neither its units nor its worth are above 0. */
export function readProductSale(
  line: ProjectedRecord,
  productOf: (sku: string) => ProjectedRecord | undefined,
): ParetoProductSale | null {
  const sku = skuKey(line);
  if (!sku) return null;
  const product = productOf(sku);
  const quantity = toFiniteNumber(
    line.qty ?? line.unidades ?? line.cantidad ?? line.cant ?? line.quantity,
  );
  const ownPrice = toFiniteNumber(line.precio ?? line.price ?? line.precioUnitario);
  const subtotal =
    lineAmount(line) || quantity * (ownPrice || (isGivenAway(line) ? 0 : cataloguePrice(product)));
  if (quantity <= 0 && subtotal <= 0) return null;
  return {
    sku,
    quantity,
    subtotal,
    name:
      toTrimmedText(line.nombre) ||
      firstFilledText(line.descripcion, line.producto, line.productoNombre, product?.nombre, sku),
    presentation: firstFilledText(line.presentacion, line.pres, product?.presentacion),
  };
}
