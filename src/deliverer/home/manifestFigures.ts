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

/** Pesos that a stop brings in: what was collected there, or its order's total while it is still to come. */
function expectedFrom(stop: ParadaEntrega): number {
  if (!isOrderHandled(stop)) return toFiniteNumber(stop.total);
  const isUnpaid =
    UNPAID_STATES.includes(stateOf(stop)) || UNPAID_OUTCOMES.includes(outcomeOf(stop));
  return isUnpaid ? 0 : Math.max(0, stop.montoRecaudado ?? 0);
}

/**
 * The running manifest with the share of the pay that its stops lead to: what was promised at the start, less what was
 * not collected.
 */
export function withExpectedPay(
  manifest: ManifiestoEntrega,
  stops: readonly ParadaEntrega[],
): ManifiestoEntrega {
  const percent = toFiniteNumber(manifest.porcentajeRecaudo);
  if (percent <= 0) return manifest;
  const expected = stops.reduce((sum, stop) => sum + expectedFrom(stop), 0);
  return { ...manifest, tarifaCantidad: Math.round((expected * percent) / 100) };
}

/** '$' and whole pesos in the device's number format. */
export const formatDeviceAmount = (amount: unknown) =>
  devicePesos(Math.round(toFiniteNumber(amount)) || 0);
