import { toFiniteNumber } from '@/core/formatting/numbers';
import { getLineUnits, unitsToDeliver } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { type KeptLine, keptLinesOf } from '@/core/rules/deliveredGoods';
import { foldText } from '@/core/text/foldText';

/** An order line as the documents print it, with what its delivery changed. */
export interface PrintLine {
  sku?: string;
  nombre?: string;
  presentacion?: string;
  empaque?: string;
  tag?: string;
  reintegrarInventario?: boolean;
  /** Pesos. */
  precio: number;
  unidades: number;
  /** Pesos, after the discount. */
  subtotal: number;
  /** Percent. */
  descuento: number;
  entregaTag?: 'NO RECIBIDO' | 'PARCIAL';
}

/** The lines of an order; of a partial delivery what the client really has, also after the office changed the order. */
export function buildPrintLines(order: Pedido): PrintLine[] {
  const delivered = order.registroEntrega?.items;
  const partial = String(order.entregaInfo?.status ?? '').toUpperCase() === 'ENTREGADO_PARCIAL';
  if (partial && delivered?.length)
    return keptLinesOf(order.items ?? [], delivered).map(fromDelivery);
  return (order.items ?? []).map(fromOrder);
}

function describe(line: ItemPedido) {
  return {
    sku: line.sku,
    nombre: line.nombre,
    presentacion: line.presentacion || line.pres,
    empaque: line.empaque,
    tag: line.tag ?? undefined,
    reintegrarInventario: line.reintegrarInventario ?? undefined,
  };
}

function fromOrder(line: ItemPedido): PrintLine {
  const precio = toFiniteNumber(line.precio);
  const unidades = unitsToDeliver(line);
  return {
    ...describe(line),
    precio,
    unidades,
    subtotal: toFiniteNumber(line.subtotal ?? precio * unidades),
    descuento: toFiniteNumber(line.descuento),
  };
}

/** At the unit price with the discount taken off, as it was collected, so none is shown apart. */
function fromDelivery({ line, units: unidades }: KeptLine<ItemPedido>): PrintLine {
  const ordered = getLineUnits(line);
  const whole = fromOrder(line);
  const precio = ordered ? whole.subtotal / ordered : whole.precio;
  return {
    ...whole,
    precio,
    unidades,
    subtotal: precio * unidades,
    descuento: 0,
    entregaTag: deliveryTag(ordered, unidades),
  };
}

function deliveryTag(requested: number, delivered: number): PrintLine['entregaTag'] {
  if (requested <= 0) return undefined;
  if (delivered === 0) return 'NO RECIBIDO';
  return delivered > 0 && delivered < requested ? 'PARCIAL' : undefined;
}

/** Whether the line says that goods came back. */
export function isTaggedAsReturn({ tag }: PrintLine): boolean {
  return foldText(tag).includes('devolucion');
}

export interface PrintTotals {
  /** Ordinary lines before their discounts, pesos. */
  products: number;
  discount: number;
  /** Zero or negative. */
  returns: number;
  total: number;
}

/** Exchanges count in the total only, where they are normally worth nothing. */
export function sumPrintLines(lines: readonly PrintLine[]): PrintTotals {
  let products = 0;
  let net = 0;
  let returns = 0;
  let total = 0;
  for (const line of lines) {
    total += line.subtotal;
    if (isTaggedAsReturn(line) || line.subtotal < -0.01) {
      returns += line.subtotal;
    } else if (!foldText(line.tag).includes('cambio')) {
      products += Math.abs(line.precio) * Math.abs(line.unidades);
      net += line.subtotal;
    }
  }
  return { products, discount: products - net, returns, total };
}
