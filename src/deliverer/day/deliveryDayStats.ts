/*
 * Condenses the stops of a route into the day's figures and gives each stop the chip it is shown
 * with. The figures look at handled stops, apart from the total and the effectiveness, which are
 * measured against all of them. The chips have a path of their own: the detailed outcome decides
 * first, then the plain state, and whatever neither map knows is pending.
 */
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { isOnTheRoad } from '@/core/records/orderStates';
import {
  isOrderHandled,
  outcomeOf,
  type ParadaEntrega,
  type StopState,
  stateOf,
} from '@/deliverer/home/deliveryStop';
import { normalizeStatusText } from '@/dispatch/delivery-rules/deliveryValues';
import { manifestPayTotal } from '@/dispatch/pay-schemes/payRules';

/** Counts of stops; amounts in pesos. */
export interface DeliveryDayStats {
  /**
   * All stops, including those still to be handled.
   */
  total: number;
  entregadosTotal: number;
  entregadosParcial: number;
  reenvios: number;
  anulados: number;
  dineroRecaudado: number;
  /**
   * Cash and transfer fall back on the method and whole amount when a stop has no split of its
   * own.
   */
  recaudoEfectivo: number;
  recaudoTransferencia: number;
  /** Whole percent; a partial delivery weighs half. */
  porcentajeEfectividad: number;
  /** The manifest's pay scaled by the effectiveness: an estimate for the deliverer, not what is booked. */
  gananciaEstimada: number;
}

/** Older records name only the method and the whole amount. */
const paidBy = (method: string, stop: ParadaEntrega, part: number) =>
  part || (stop.recaudoMetodo === method ? (stop.montoRecaudado ?? 0) : 0);

export function computeDeliveryDayStats(
  stops: readonly ParadaEntrega[],
  manifest: ManifiestoEntrega | null,
): DeliveryDayStats {
  const handled = stops.filter(isOrderHandled);
  // Outcomes must be passed in the form normalizeStatusText yields, with spaces and not
  // underscores, or they match nothing.
  const count = (...outcomes: string[]) =>
    handled.filter((stop) => outcomes.includes(normalizeStatusText(stop.estadoDetallado))).length;
  const sum = (amountOf: (stop: ParadaEntrega) => number) =>
    handled.reduce((pesos, stop) => pesos + amountOf(stop), 0);
  const full = count('ENTREGADO TOTAL');
  const partial = count('ENTREGADO PARCIAL');
  // Of 10 stops, 7 delivered in full and 1 in part give (7 + 0.5) / 10, so 75. Stops not yet
  // handled lower the figure, and a route without stops gives 0 instead of dividing by zero.
  const effectiveness = stops.length ? Math.round(((full + partial / 2) / stops.length) * 100) : 0;
  return {
    total: stops.length,
    entregadosTotal: full,
    entregadosParcial: partial,
    reenvios: count('NO ENTREGADO', 'REENVIO'),
    anulados: count('RECHAZADO'),
    dineroRecaudado: sum((stop) => stop.montoRecaudado ?? 0),
    recaudoEfectivo: sum((stop) => paidBy('EFECTIVO', stop, stop.montoRecaudadoEfectivo)),
    recaudoTransferencia: sum((stop) =>
      paidBy('TRANSFERENCIA', stop, stop.montoRecaudadoTransferencia),
    ),
    porcentajeEfectividad: effectiveness,
    gananciaEstimada: manifest ? Math.round((manifestPayTotal(manifest) * effectiveness) / 100) : 0,
  };
}

export interface ProgressChip {
  label: string;
  /** Class of the pill. */
  tone: string;
}

const DELIVERED: ProgressChip = { label: 'Entregado', tone: 'ok' };
const SENT_BACK: ProgressChip = { label: 'Reenvío', tone: 'scheduled' };
const ANNULLED: ProgressChip = { label: 'Anulado', tone: 'no' };
/**
 * Callers recognise a pending stop by this very object, so return it as it is, never a copy.
 */
export const PENDING_CHIP: ProgressChip = { label: 'Pendiente', tone: '' };

const CHIP_OF_OUTCOME = new Map([
  ['ENTREGADO TOTAL', DELIVERED],
  ['ENTREGADO PARCIAL', { label: 'Entrega parcial', tone: 'waiting' }],
  ['NO ENTREGADO', SENT_BACK],
  ['REENVIO', SENT_BACK],
  ['RECHAZADO', ANNULLED],
]);

/**
 * Used when the detailed outcome isn't in the map above; it can't tell a partial delivery from a
 * full one.
 */
const CHIP_OF_STATE = new Map([
  ['ENTREGADO', DELIVERED],
  ['NO ENTREGADO', SENT_BACK],
  ['RECHAZADO', ANNULLED],
  ['ANULADO', ANNULLED],
]);

export function progressChip(stop: StopState): ProgressChip {
  // An order on its second trip still carries the outcome of the first.
  if (isOnTheRoad(stop.estado)) return PENDING_CHIP;
  return CHIP_OF_OUTCOME.get(outcomeOf(stop)) ?? CHIP_OF_STATE.get(stateOf(stop)) ?? PENDING_CHIP;
}
