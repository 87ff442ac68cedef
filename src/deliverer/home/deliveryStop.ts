import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Pedido } from '@/core/records/orderRecord';
import { isOnTheRoad } from '@/core/records/orderStates';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import {
  type ClientDeliveryInfo,
  type ClientIndex,
  clientDeliveryInfo,
  findClient,
} from '@/deliverer/home/clientDeliveryInfo';
import { normalizeStatusText } from '@/dispatch/delivery-rules/deliveryValues';

/** A stop of the route: the order as stored, with what the deliverer needs to know of its client and delivery. */
export interface ParadaEntrega
  extends Omit<Pedido, 'recaudoMetodo' | 'montoRecaudado' | keyof ClientDeliveryInfo>,
    ClientDeliveryInfo {
  /** State of the last delivery, such as 'ENTREGADO_TOTAL'; '' while the order is on its way. */
  estadoDetallado: string;
  recaudoMetodo?: string | null;
  /** Pesos, like the two below. */
  montoRecaudado?: number;
  montoRecaudadoEfectivo: number;
  montoRecaudadoTransferencia: number;
}

export type StopState = Pick<ParadaEntrega, 'estado' | 'estadoDetallado' | 'entregaInfo'>;

const HANDLED_STATES = new Set(['ENTREGADO', 'ANULADO', 'NO ENTREGADO', 'RECHAZADO']);
const HANDLED_DETAILS = new Set([
  'ENTREGADO TOTAL',
  'ENTREGADO PARCIAL',
  'NO ENTREGADO',
  'REENVIO',
  'RECHAZADO',
]);

/** In comparison form, such as 'EN RUTA'. */
export const stateOf = ({ estado }: Pick<StopState, 'estado'>) => normalizeStatusText(estado);

/** Outcome of the last delivery in comparison form, such as 'ENTREGADO TOTAL'. */
export const outcomeOf = ({ estadoDetallado, entregaInfo }: StopState) =>
  normalizeStatusText(estadoDetallado || entregaInfo?.status);

/** Delivered, refused, voided or sent back. An order that travels again is pending, whatever happened before. */
export function isOrderHandled(stop: StopState): boolean {
  if (isOnTheRoad(stop.estado)) return false;
  return HANDLED_STATES.has(stateOf(stop)) || HANDLED_DETAILS.has(outcomeOf(stop));
}

export function toDeliveryStop(order: Pedido, clientIndex: ClientIndex): ParadaEntrega {
  const { metodo, monto, montoEfectivo, montoTransferencia, desglose } =
    order.registroEntrega?.recaudo ?? {};
  const paidBy = (method: string) => (metodo === method ? monto : 0);
  return {
    ...order,
    ...clientDeliveryInfo(findClient(clientIndex, order.clienteId)),
    estadoDetallado: stateOf(order) === 'EN RUTA' ? '' : (order.entregaInfo?.status ?? ''),
    recaudoMetodo: metodo,
    montoRecaudado: toFiniteNumber(monto),
    montoRecaudadoEfectivo: toFiniteNumber(
      montoEfectivo ?? desglose?.efectivo ?? paidBy('EFECTIVO'),
    ),
    montoRecaudadoTransferencia: toFiniteNumber(
      montoTransferencia ?? desglose?.transferencia ?? paidBy('TRANSFERENCIA'),
    ),
  };
}

/** The shop's name, and its contact person when that is another name. */
export function stopNames(stop: ParadaEntrega, clientIndex: ClientIndex) {
  const client = findClient(clientIndex, stop.clienteId);
  const name = firstFilledText(stop.clienteNombre, client?.nombre_negocio, 'Cliente');
  const person = toTrimmedText(client?.nombre);
  return { name, contact: person.toLowerCase() === name.toLowerCase() ? '' : person };
}

export function splitStops(stops: readonly ParadaEntrega[]) {
  const handled = stops.filter(isOrderHandled);
  return {
    pending: stops.filter((stop) => !isOrderHandled(stop)),
    handled,
    progressPercent: stops.length ? Math.round((handled.length / stops.length) * 100) : 0,
  };
}
