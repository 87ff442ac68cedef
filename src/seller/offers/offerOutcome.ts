import type { ItemPedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { getPriceForList } from '@/core/rules/priceLists';
import type { Oferta } from '@/offers/record/oferta';
import { indexProductsBySku } from '@/orders/card/productSearch';
import { validateLineStock } from '@/seller/identity/lineStock';
import type { OrderPriceList } from '@/seller/order/orderPriceList';

export interface OfferApplicationContext {
  lines: readonly ItemPedido[];
  catalogo: readonly Producto[];
  priceList: OrderPriceList;
  /** The offers that the lines may name. */
  offers: readonly Oferta[];
}

/** A message of the catalogue with its arguments. */
export interface OfferNotice {
  kind: 'success' | 'warning' | 'error';
  key: string;
  args: string[];
}

export interface OfferOutcome {
  /** Absent when the order stays as it is. */
  lines?: ItemPedido[];
  notice?: OfferNotice;
}

/** Without lines the plan is carried out in the shop; nobody should take its discount for given. */
export const applied = (lines: ItemPedido[] | undefined, what = ''): OfferOutcome => ({
  lines,
  notice: {
    kind: 'success',
    key: 'OFERTA_APLICADA_EXITO',
    args: [lines ? what : `${what} (no cambia el pedido)`],
  },
});

export const unmet = (condition: string): OfferOutcome => ({
  notice: { kind: 'warning', key: 'CONDICION_OFERTA_NO_CUMPLIDA', args: [condition] },
});

export const refused = (key: string, ...args: string[]): OfferOutcome => ({
  notice: { kind: 'error', key, args },
});

export const notConfigured = ({ nombre }: Oferta) =>
  refused('VENDEDOR_OFERTA_NO_CONFIGURADA', nombre ?? '');

/** Applies the offer with its new line, at the end unless `lines` holds it already, if the stock allows that line. */
export function withNewLine(
  offer: Oferta,
  line: ItemPedido,
  context: OfferApplicationContext,
  lines = [...context.lines, line],
): OfferOutcome {
  const { valido, errores } = validateLineStock(line, context.catalogo);
  return valido
    ? applied(lines, offer.nombre)
    : refused('VENDEDOR_STOCK_ERROR_AGREGAR', errores.join('\n'));
}

export const productOf = (sku: string | undefined, { catalogo }: OfferApplicationContext) =>
  indexProductsBySku(catalogo).get(sku ?? '');

/** Pesos, as the card's product search finds them; 0 without a price. */
export const listPriceOf = (product: Producto, { priceList }: OfferApplicationContext) =>
  getPriceForList(product, priceList.id, priceList.name);

/** A line of the product that costs nothing. */
export const freeLine = (
  offer: Oferta,
  product: Producto,
  unidades: number,
  tag: string,
): ItemPedido => ({
  sku: product.sku,
  nombre: product.nombre,
  precio: 0,
  unidades,
  subtotal: 0,
  descuento: 100,
  tag,
  empaque: product.presentacion || 'UNIDAD',
  oferta_aplicada_id: offer.id,
});
