import { toFiniteNumber } from '@/core/formatting/numbers';
import { roundToCents } from '@/core/formatting/roundToCents';
import { unitsToDeliver } from '@/core/records/orderReadings';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import type { LineaEntrega } from '@/core/records/registroEntrega';

/** A discounted line keeps its list price; what the client pays for it stands in its subtotal. */
export function invoicedUnitPrice(line: ItemPedido, units: number, listPrice: number): number {
  const isDiscounted = toFiniteNumber(line.descuento) > 0 && units > 0;
  return isDiscounted && Number.isFinite(line.subtotal) ? line.subtotal / units : listPrice;
}

/** All lines as delivered in full. */
export function buildDeliveryLines({ items = [] }: Partial<Pick<Pedido, 'items'>>): LineaEntrega[] {
  return items.map((line) => {
    const units = unitsToDeliver(line);
    return {
      sku: line.sku,
      nombre: line.nombre,
      presentacion: line.presentacion || line.unidad || '',
      cantidadSolicitada: units,
      cantidadEntregada: units,
      precio: invoicedUnitPrice(line, units, toFiniteNumber(line.precio)),
      causaNovedad: 'OK',
    };
  });
}

export const isShort = (line: Pick<LineaEntrega, 'cantidadEntregada' | 'cantidadSolicitada'>) =>
  line.cantidadEntregada < line.cantidadSolicitada;

/** The line with the units that were typed, from 0 to what was ordered; one that falls short gets a reason. */
export function withDelivered(line: LineaEntrega, typed: string): LineaEntrega {
  const units = Math.max(0, Math.min(Number.parseInt(typed, 10) || 0, line.cantidadSolicitada));
  const reason = line.causaNovedad === 'OK' ? 'NO_SALIO_BODEGA' : line.causaNovedad;
  return {
    ...line,
    cantidadEntregada: units,
    causaNovedad: units < line.cantidadSolicitada ? reason : 'OK',
  };
}

/** Whole pesos for what was handed over. Returns may outweigh it, but nothing is paid out at the door. */
export function totalToCollect(lines: readonly LineaEntrega[]): number {
  const worth = lines.reduce((sum, line) => sum + line.cantidadEntregada * line.precio, 0);
  return Math.max(0, Math.round(roundToCents(worth)));
}
