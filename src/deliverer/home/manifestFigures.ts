import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import {
  isOrderHandled,
  outcomeOf,
  type ParadaEntrega,
  stateOf,
} from '@/deliverer/home/deliveryStop';
import { devicePesos } from '@/dispatch/control-tower/devicePesos';

/** The manifest's number, else the prefix and the last four characters of its id. */
export const manifestTitle = (manifest: ManifiestoEntrega, prefix: 'Ruta #' | '#' = 'Ruta #') =>
  manifest.numeroManifiesto || `${prefix}${manifest.id.slice(-4)}`;

export const manifestOrderCount = ({ totalPedidosRuta, pedidosIds }: ManifiestoEntrega) =>
  toFiniteNumber(totalPedidosRuta) || (pedidosIds?.length ?? 0);

const UNPAID_STATES = ['ANULADO', 'RECHAZADO', 'NO ENTREGADO'];
const UNPAID_OUTCOMES = ['RECHAZADO', 'NO ENTREGADO'];

/** Pesos collected at a stop on this trip. */
function collectedAt(stop: ParadaEntrega): number {
  const isUnpaid =
    !isOrderHandled(stop) ||
    UNPAID_STATES.includes(stateOf(stop)) ||
    UNPAID_OUTCOMES.includes(outcomeOf(stop));
  return isUnpaid ? 0 : Math.max(0, stop.montoRecaudado ?? 0);
}

/** The running manifest with its share of the money collected so far. */
export function withEarnedPay(
  manifest: ManifiestoEntrega,
  stops: readonly ParadaEntrega[],
): ManifiestoEntrega {
  const percent = toFiniteNumber(manifest.porcentajeRecaudo);
  if (percent <= 0) return manifest;
  const collected = stops.reduce((sum, stop) => sum + collectedAt(stop), 0);
  const tarifaCantidad = Math.round((collected * percent) / 100);
  // The pay promised at the dispatch mustn't stand in while its parts are still 0.
  return { ...manifest, tarifaCantidad, tarifaBase: 0 };
}

/** '$' and whole pesos in the device's number format. */
export const formatDeviceAmount = (amount: unknown) =>
  devicePesos(Math.round(toFiniteNumber(amount)) || 0);
