import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { type ParadaEntrega, stateOf } from '@/deliverer/home/deliveryStop';
import { devicePesos } from '@/dispatch/control-tower/devicePesos';
import { normalizeStatusText } from '@/dispatch/delivery-rules/deliveryValues';

/** The manifest's number, else the prefix and the last four characters of its id. */
export const manifestTitle = (manifest: ManifiestoEntrega, prefix: 'Ruta #' | '#' = 'Ruta #') =>
  manifest.numeroManifiesto || `${prefix}${manifest.id.slice(-4)}`;

export const manifestOrderCount = ({ totalPedidosRuta, pedidosIds }: ManifiestoEntrega) =>
  toFiniteNumber(totalPedidosRuta) || (pedidosIds?.length ?? 0);

/** The deliverer's pay for the manifest, pesos: its parts, or on an older one the stored sum. */
export function manifestPay({
  pagoBase,
  tarifaCantidad,
  tarifaKm,
  tarifaBase,
}: ManifiestoEntrega): number {
  const parts = [pagoBase, tarifaCantidad, tarifaKm].map((part) => toFiniteNumber(part));
  return parts.some((part) => part > 0)
    ? parts.reduce((sum, part) => sum + part)
    : toFiniteNumber(tarifaBase);
}

const UNPAID_STATES = ['ANULADO', 'RECHAZADO', 'NO ENTREGADO'];
const UNPAID_OUTCOMES = ['RECHAZADO', 'NO ENTREGADO'];

/** Money collected at the stops, pesos; refused, voided and undelivered ones add nothing. */
export function collectedTotal(stops: readonly ParadaEntrega[]): number {
  return stops
    .filter((stop) => !UNPAID_STATES.includes(stateOf(stop)))
    .filter((stop) => !UNPAID_OUTCOMES.includes(normalizeStatusText(stop.estadoDetallado)))
    .reduce((sum, stop) => sum + Math.max(0, stop.montoRecaudado ?? 0), 0);
}

/** '$' and whole pesos in the device's number format. */
export const formatDeviceAmount = (amount: unknown) =>
  devicePesos(Math.round(toFiniteNumber(amount)) || 0);
