import { toFiniteNumber } from '@/core/formatting/numbers';
import { readOnce } from '@/core/functions/readOnce';
import { filterInSlices, forEachInSlices } from '@/core/lists/slicedWork';
import { normalizeSkuKey } from '@/core/records/skuKey';
import type { Usuario } from '@/core/users/userRecords';
import {
  type AuditNames,
  buildAuditNames,
  UNKNOWN_ACTOR,
} from '@/intelligence/audit-log/actors/auditActors';
import { findAuditProduct } from '@/intelligence/audit-log/auditCatalog';
import { inDateRange } from '@/intelligence/audit-log/auditPeriod';
import { sortByTime } from '@/intelligence/audit-log/auditValues';
import { dropDoubles } from '@/intelligence/audit-log/movements/movementDedup';
import type { MovimientoInventario } from '@/intelligence/audit-log/movements/movementRecords';
import {
  buildMovementRows,
  type MovementSources,
} from '@/intelligence/audit-log/movements/movementRows';
import {
  AUTOMATIC_ORIGIN,
  formatMovementDetail,
  resolveMovementOrigin,
} from '@/intelligence/audit-log/movements/movementTexts';
import { movementCode } from '@/intelligence/audit-log/movements/movementWords';

export interface MovementMergeInput extends MovementSources {
  users: readonly Usuario[];
  /** YYYY-MM-DD. */
  today: string;
}

/**
 * Counts each product's stock back through the rows, newest first, and writes it on them. A row that tells the stock
 * is believed. The catalogue's stock is a start only when no later movement is missing.
 */
function walkStock(rows: MovimientoInventario[], { maps, period, today }: MovementMergeInput) {
  const reachesToday = !period.end || period.end >= today;
  const presentStock = (sku: string) =>
    reachesToday ? toFiniteNumber(findAuditProduct(sku, maps)?.stock_disponible) : undefined;
  const running = new Map<string, number>();
  for (const row of rows) {
    const sku = normalizeSkuKey(row.sku);
    const after = row.stockDespues ?? running.get(sku) ?? presentStock(sku);
    if (!sku || after === undefined) continue;
    row.stockDespues = after;
    row.stockAntes ??= after - Math.abs(row.delta) * (row.direccion === 'INGRESO' ? 1 : -1);
    running.set(sku, row.stockAntes);
  }
}

/** Goods come back from a partial delivery, though older writers stored an outflow. */
const isPartialDelivery = ({ origen, tipo, detalle }: MovimientoInventario) =>
  ['APROBACION_PARCIAL_AUTOMATICA', 'GESTION_NOVEDAD_PARCIAL'].includes(movementCode(origen)) ||
  movementCode(tipo).includes('PARCIAL') ||
  /aprobacion parcial|novedad parcial/i.test(detalle);

/** Puts the texts to show in place of the source's. */
function finalise(row: MovimientoInventario, { resolve, assistant }: AuditNames): void {
  if (isPartialDelivery(row)) {
    row.direccion = 'INGRESO';
    row.delta = Math.abs(row.delta);
  }
  row.origen = resolveMovementOrigin(row);
  row.detalle = formatMovementDetail(row);
  row.usuario =
    [row.usuario, row.usuarioId].map(resolve).find((name) => name !== UNKNOWN_ACTOR) ??
    (row.origen === AUTOMATIC_ORIGIN ? assistant : 'Usuario');
}

function isListed({ delta, origen, tipo, detalle, direccion }: MovimientoInventario): boolean {
  const origin = movementCode(origen);
  const isResend =
    origin.includes('REENVIO') ||
    movementCode(tipo).includes('REENVIO') ||
    /reenv[ií]o/i.test(detalle);
  const hiddenOrigin = direccion === 'SALIDA' ? 'CAMBIO_ESTADO_PEDIDO' : 'ENTREGA';
  return delta !== 0 && !isResend && origin !== hiddenOrigin;
}

/** The period's movements as one trail, newest first. Rows that are never listed still move the stock. */
export async function mergeMovements(
  input: MovementMergeInput,
  signal: AbortSignal,
): Promise<MovimientoInventario[]> {
  const rows = sortByTime(
    await buildMovementRows(input, signal),
    ({ timestamp }) => timestamp,
    'newest',
  );
  walkStock(rows, input);
  const { resolve, assistant } = buildAuditNames(input.users);
  const names = { resolve: readOnce(resolve), assistant };
  await forEachInSlices(rows, (row) => finalise(row, names), signal);
  const isInPeriod = inDateRange(input.period);
  return filterInSlices(
    await dropDoubles(rows, signal),
    (row) => isListed(row) && isInPeriod(row.timestamp),
    signal,
  );
}
