import { readOnce } from '@/core/functions/readOnce';
import { forEachInSlices } from '@/core/lists/slicedWork';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { normalizeStatusCode } from '@/core/text/foldText';
import { auditMillis, containsAny, upperText } from '@/intelligence/audit-log/auditValues';
import type { MovimientoInventario } from '@/intelligence/audit-log/movements/movementRecords';
import {
  isOrderType,
  isStateOrigin,
  tellsInvoiceEdit,
} from '@/intelligence/audit-log/movements/movementWords';

const plainCode = readOnce<string, string>(normalizeStatusCode);

/** The kind of event that several sources may tell; null for all others. */
function movementClass({ origen, tipo, detalle }: MovimientoInventario): string | null {
  const origin = plainCode(origen);
  const type = plainCode(tipo);
  if (origin === 'EDICION_FACTURA' || type.startsWith('AJUSTE_') || tellsInvoiceEdit(detalle)) {
    return 'EDIT';
  }
  const isPurchase =
    origin === 'COMPRA' ||
    (origin === 'FACTURA_COMPRA' && type === 'ENTRADA_COMPRA') ||
    /ingreso por factura compra/i.test(detalle);
  if (isPurchase) return 'PURCHASE';
  if (['VENTA', 'DEVOLUCION', 'FACTURA_VENTA'].includes(origin) || isOrderType(type))
    return 'ORDER';
  const isAutomatic =
    origin === 'ENTREGA' || isStateOrigin(origin) || containsAny(origin, 'GESTION', 'APROBACION');
  return isAutomatic ? 'AUTO' : null;
}

const movementReferenceKey = ({ detalle, referencia }: MovimientoInventario) =>
  upperText(/factura:\s*([a-z0-9-]+)/i.exec(detalle)?.[1] ?? referencia);

/** Rows with one key may tell the same movement. */
function movementDedupKey(row: MovimientoInventario): string {
  const kind = movementClass(row);
  const reference = movementReferenceKey(row);
  const sku = normalizeSkuKey(row.sku);
  if (!kind || !reference || !sku || !row.delta) return `eid:${row.stored?.movementKey || row.id}`;
  return `dup:${kind}|${reference}|${sku}|${row.direccion}|${Math.abs(row.delta)}`;
}

/** One writer stored both under keys of their own: two equal edits, or an order sold again. */
const areTwoMovements = (
  { stored: a }: MovimientoInventario,
  { stored: b }: MovimientoInventario,
) =>
  Boolean(a?.movementKey && b?.movementKey) &&
  a?.origen === b?.origen &&
  a?.movementKey !== b?.movementKey;

/** A stored movement wins over a row derived from another source; among equals the newest. */
function displaces(row: MovimientoInventario, holder: MovimientoInventario): boolean {
  if (Boolean(row.stored) !== Boolean(holder.stored)) return Boolean(row.stored);
  return auditMillis(row.timestamp) >= auditMillis(holder.timestamp);
}

/** Of doubles one stays, at the place of the first. */
export async function dropDoubles(
  rows: readonly MovimientoInventario[],
  signal: AbortSignal,
): Promise<MovimientoInventario[]> {
  const places: { row: MovimientoInventario }[] = [];
  const placesByKey = new Map<string, typeof places>();
  const enter = (row: MovimientoInventario) => {
    const key = movementDedupKey(row);
    const alike = placesByKey.get(key) ?? [];
    const double = alike.find((place) => !areTwoMovements(place.row, row));
    if (!double) {
      const place = { row };
      places.push(place);
      placesByKey.set(key, [...alike, place]);
    } else if (displaces(row, double.row)) double.row = row;
  };
  await forEachInSlices(rows, enter, signal);
  return places.map(({ row }) => row);
}
