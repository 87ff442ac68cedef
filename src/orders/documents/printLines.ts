import { toFiniteNumber } from '@/core/formatting/numbers';
import { requestedUnits, unitsToDeliver } from '@/core/records/orderReadings';
import type { ItemPedido, LineaEntregada, Pedido } from '@/core/records/orderRecord';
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

/** The lines of an order; of a partial delivery what the client really received. */
export function buildPrintLines(order: Pedido): PrintLine[] {
  const delivered = order.registroEntrega?.items;
  const partial = String(order.entregaInfo?.status ?? '').toUpperCase() === 'ENTREGADO_PARCIAL';
  if (partial && delivered?.length) return delivered.map(fromDelivery);
  return (order.items ?? []).map(fromOrder);
}

function describe(line: ItemPedido | LineaEntregada) {
  const older = 'pres' in line ? line.pres : undefined;
  return {
    sku: line.sku,
    nombre: line.nombre,
    presentacion: line.presentacion || older,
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

/** The delivery recorded the unit price with the discount taken off, so none is shown apart. */
function fromDelivery(line: LineaEntregada): PrintLine {
  const requested = requestedUnits(line);
  const unidades = toFiniteNumber(line.cantidadEntregada);
  const precio = toFiniteNumber(line.precio);
  return {
    ...describe(line),
    precio,
    unidades,
    subtotal: precio * unidades,
    descuento: 0,
    entregaTag: deliveryTag(requested, unidades),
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
