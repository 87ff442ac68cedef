import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ItemPedido, Pedido } from '@/core/records/orderRecord';
import { normalizeOrderState } from '@/core/records/orderStates';
import { foldText, normalizeStatusCode } from '@/core/text/foldText';
import { readTimestampMillis } from '@/core/time/timestamps';

// Screens read an order in different ways on purpose, and so may show different sales. The readings stand
// here side by side: take one, or add yours. The visit priority alone keeps its own, which also leaves out
// "sin venta".

type LineUnits = Pick<ItemPedido, 'qty' | 'unidades' | 'cantidad'>;
type OrderState = Pick<Pedido, 'estado' | 'status'>;

/** `qty`, else `unidades`, else 0. The usual reading: stock, costs, margins, indicators. */
export function getLineUnits({ qty, unidades }: LineUnits): number {
  return toFiniteNumber(qty ?? unidades);
}

/** `qty`, else `unidades`, a 0 counting as missing: the product intelligence and the rotation assistant. */
export function unitsByQtyUnlessZero({ qty, unidades }: LineUnits): number {
  return toFiniteNumber(qty || unidades);
}

/** `qty`, `unidades`, then the older `cantidad`: the value of a manifest's orders. */
export function unitsByQtyOrOlderName({ qty, unidades, cantidad }: LineUnits): number {
  return toFiniteNumber(qty ?? unidades ?? cantidad);
}

/** `unidades`, else `qty`: the loading list. */
export function unitsByUnidades({ unidades, qty }: LineUnits): number {
  return toFiniteNumber(unidades ?? qty);
}

/** `unidades`, the older `cantidad`, then `qty`: a client's invoices. */
export function unitsByUnidadesOrOlderName({ unidades, cantidad, qty }: LineUnits): number {
  return toFiniteNumber(unidades ?? cantidad ?? qty);
}

/** `unidades`, else `qty`, a 0 counting as missing: what the deliverer hands over, and printed papers. */
export function unitsToDeliver({ unidades, qty }: LineUnits): number {
  return toFiniteNumber(unidades) || toFiniteNumber(qty);
}

/** What the client had asked for, of a line that a delivery has recorded. */
export function requestedUnits(
  line: Partial<Record<keyof LineUnits | 'cantidadSolicitada', unknown>>,
): number {
  return toFiniteNumber(line.cantidadSolicitada ?? line.cantidad ?? line.qty ?? line.unidades);
}

/** Goods that the client gives back; the line's units are positive all the same. */
export const isReturn = ({ precio, tag }: { precio?: unknown; tag?: unknown }): boolean =>
  toFiniteNumber(precio) < 0 || foldText(tag).includes('devolucion');

/** Goods that replace damaged ones: neither sold nor given. The whole tag, since an offer's name may hold the word. */
export const isExchange = ({ tag }: { tag?: unknown }): boolean => foldText(tag) === 'cambio';

/** Whether the office has settled the last delivery; an approval from before it was that of an earlier attempt. */
export function isLastDeliverySettled({
  novedadGestionada,
  novedadGestionadaAt,
  entregaInfo,
}: Pick<Pedido, 'novedadGestionada' | 'novedadGestionadaAt' | 'entregaInfo'>): boolean {
  const settledAt = readTimestampMillis(novedadGestionadaAt) || Number.POSITIVE_INFINITY;
  return novedadGestionada === true && settledAt >= readTimestampMillis(entregaInfo?.fechaEntrega);
}

/** The client has a part of the goods, and the office took back the rest. One that goes out again goes out whole. */
export const hasComeBackInPart = (
  order: Pick<
    Pedido,
    'estado' | 'registroEntrega' | 'novedadGestionada' | 'novedadGestionadaAt' | 'entregaInfo'
  >,
): boolean =>
  normalizeOrderState(order.estado) === 'ENTREGADO' &&
  order.registroEntrega?.estadoFinal === 'ENTREGADO_PARCIAL' &&
  isLastDeliverySettled(order);

const HANDED_OVER: ReadonlySet<string> = new Set([
  ...['ENTREGADO_TOTAL', 'ENTREGADO_PARCIAL', 'ENTREGADO', 'PARCIAL'],
]);

/** Whether that deliverer's last attempt brought the client goods. */
export const wasDeliveredBy = ({ entregaInfo }: Pick<Pedido, 'entregaInfo'>, userId: string) =>
  entregaInfo?.entregadorId === userId && HANDED_OVER.has(entregaInfo.status ?? '');

const upperCase = (state: unknown) => String(state ?? '').toUpperCase();

/** `estado` is "ANULADO" letter by letter: the sales on the office's home. */
export function isAnnulledAsWritten({ estado }: OrderState): boolean {
  return estado === 'ANULADO';
}

/** `estado` is "ANULADO" in any case, with blanks around it or not: the margins. */
export function isAnnulled({ estado }: OrderState): boolean {
  return upperCase(estado).trim() === 'ANULADO';
}

/** `estado`, else the older `status`, is "ANULADO" in any case: the loading list. */
export function isAnnulledUnderEitherName({ estado, status }: OrderState): boolean {
  return upperCase(estado || status) === 'ANULADO';
}

const ANNULLED_OR_REFUSED: ReadonlySet<string> = new Set(['ANULADO', 'RECHAZADO']);

/** Of a state's name: deliveries, a client's log, electronic invoices. */
export function isAnnulledOrRefusedState(state: unknown): boolean {
  return ANNULLED_OR_REFUSED.has(normalizeStatusCode(state));
}

const CALLED_OFF = /^(?:ANULAD|RECHAZAD|CANCELAD)[OA]$/;

/** Of a state's name: annulled, refused or cancelled, in either gender. The classes of clients. */
export function isCalledOffState(state: unknown): boolean {
  return CALLED_OFF.test(normalizeStatusCode(state));
}

const GONE: ReadonlySet<string> = new Set(['ANULADO', 'CANCELADO', 'ELIMINADO', 'DELETED']);

/** Annulled, cancelled or marked as deleted; a refused order still counts. The client intelligence. */
export function isAnnulledOrDeleted({
  estado,
  eliminado,
  deleted,
}: Pick<Pedido, 'estado' | 'eliminado' | 'deleted'>): boolean {
  return Boolean(eliminado || deleted) || GONE.has(upperCase(estado));
}

/** `estado`, else the older `status`, is one of those states; the flags play no part. The rotation assistant. */
export function isGoneUnderEitherName({ estado, status }: OrderState): boolean {
  return GONE.has(upperCase(estado || status).trim());
}
