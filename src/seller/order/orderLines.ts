import { toFiniteNumber } from '@/core/formatting/numbers';
import { getLineUnits } from '@/core/records/orderReadings';
import type { ItemPedido } from '@/core/records/orderRecord';
import { readStoredOrder } from '@/core/records/storedOrder';
import { isReturnOrExchangeLine } from '@/orders/card/orderLineRules';

/** A saved order while it is open for editing. */
export interface OrderEditContext {
  pedidoId: string;
  clientId: string;
  /** The order's version when it was opened, milliseconds. */
  expectedUpdatedAtMs: number;
  originalItems: ItemPedido[];
  originalComentario: string;
}

/** A line that the client pays for: no return, exchange, gift or bonus. */
export const isSoldLine = (line: ItemPedido): boolean =>
  toFiniteNumber(line.precio) > 0 && !isReturnOrExchangeLine(line);

/** Of lines as the order card holds them. */
export const sumUnits = (lines: readonly ItemPedido[]): number =>
  lines.reduce((sum, { unidades }) => sum + toFiniteNumber(unidades), 0);

/** Stored lines with all their fields; what is no list has none. */
export const readOrderLines = (items: unknown): ItemPedido[] =>
  readStoredOrder({ items }).items ?? [];

/** The lines of a stored order in the form that the order card edits. */
export function normalizeOrderLines(items: unknown): ItemPedido[] {
  return readOrderLines(items).map((line) => ({
    sku: line.sku ?? '',
    nombre: line.nombre ?? '',
    precio: toFiniteNumber(line.precio),
    unidades: getLineUnits(line),
    subtotal: toFiniteNumber(line.subtotal),
    descuento: toFiniteNumber(line.descuento),
    tag: line.tag || '',
    empaque: line.empaque || 'UNIDAD',
    componentes: line.componentes?.map((part) => ({ ...part })),
    presentacion: line.presentacion || undefined,
    oferta_aplicada_id: line.oferta_aplicada_id || undefined,
    bloqueado: !!line.bloqueado,
    esBonificacion: !!line.esBonificacion,
    reintegrarInventario: line.reintegrarInventario,
  }));
}
