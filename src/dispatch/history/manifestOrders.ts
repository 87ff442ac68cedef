import { toFiniteNumber } from '@/core/formatting/numbers';
import { getManifestOrderIds, type ManifiestoEntrega } from '@/core/records/manifestRecords';
import { unitsByQtyOrOlderName } from '@/core/records/orderReadings';
import type { LineaEntregada, Pedido } from '@/core/records/orderRecord';
import { normalizeStatusText, parseAmount } from '@/dispatch/delivery-rules/deliveryValues';
import { type IncidentType, isOrderShownInManifest } from '@/dispatch/delivery-rules/incidentType';
import { dedupeOrdersByInvoice } from '@/dispatch/delivery-rules/invoiceDuplicates';

export interface ManifestOrders {
  /** Orders on the manifest that are loaded, one for each invoice number. */
  found: Pedido[];
  /** Of these, the ones that still belong to the manifest. */
  own: Pedido[];
  missingIds: string[];
}

export function getManifestOrders(
  manifest: ManifiestoEntrega,
  ordersById: ReadonlyMap<string, Pedido>,
): ManifestOrders {
  const ids = getManifestOrderIds(manifest);
  const found = dedupeOrdersByInvoice(
    ids.map((id) => ordersById.get(id)),
    manifest.id,
  );
  return {
    found,
    own: found.filter((order) => isOrderShownInManifest(order, manifest.id)),
    missingIds: ids.filter((id) => !ordersById.has(id)),
  };
}

const DELIVERED_STATES: ReadonlySet<string> = new Set(['ENTREGADO', 'FACTURADO', 'ENVIADO']);

/** An order that came back is invoiced again, so its state alone doesn't tell. `type` is that in the manifest. */
export const isHandedOver = ({ estado }: Pedido, type: IncidentType) =>
  type !== 'ANULADO' && type !== 'REENVIO' && DELIVERED_STATES.has(normalizeStatusText(estado));

export const sumOf = <T>(entries: readonly T[], amountOf: (entry: T) => number) =>
  entries.reduce((sum, entry) => sum + amountOf(entry), 0);

/** Pesos: the lines' sum, else the order's total. */
export function computeOrderValue({ items, total }: Pedido): number {
  const value = sumOf(items ?? [], (line) => {
    const subtotal = toFiniteNumber(line.subtotal);
    if (subtotal > 0) return subtotal;
    const units = unitsByQtyOrOlderName(line);
    return units * toFiniteNumber(line.precio ?? line.precioUnitario);
  });
  return value > 0 ? value : toFiniteNumber(total);
}

/** Pesos of a delivery's lines, by the units that were asked for or by those handed over. */
export function sumDeliveryLines(
  lines: readonly LineaEntregada[],
  units: 'cantidadSolicitada' | 'cantidadEntregada',
): number {
  return sumOf(lines, (line) => parseAmount(line[units]) * parseAmount(line.precio));
}

/** Pesos that the client paid; 0 when nothing tells it. */
export function readPaidAmount({ registroEntrega, montoRecaudado }: Pedido): number {
  const paid = parseAmount(registroEntrega?.recaudo?.monto);
  return paid > 0 ? paid : parseAmount(montoRecaudado);
}
