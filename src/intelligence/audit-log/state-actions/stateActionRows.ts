import { filterInSlices } from '@/core/lists/slicedWork';
import type { Pedido } from '@/core/records/orderRecord';
import { normalizeStatusCode } from '@/core/text/foldText';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import { groupByOrder, ordersWithIds } from '@/intelligence/audit-log/auditIndexes';
import { type AuditPeriod, inDateRange } from '@/intelligence/audit-log/auditPeriod';
import {
  auditMillis,
  containsAny,
  createRowSearch,
  firstMoment,
  sortByTime,
  upperText,
} from '@/intelligence/audit-log/auditValues';
import type { AuditoriaEdicionFactura } from '@/intelligence/audit-log/invoice-edits/invoiceEditRecords';
import {
  indexManifests,
  resolveManifestLabel,
} from '@/intelligence/audit-log/state-actions/manifestLabels';
import type {
  StateActionRow,
  StateActionSources,
} from '@/intelligence/audit-log/state-actions/stateActionRecords';
import {
  buildNoveltyDetail,
  buildStateActors,
  displayState,
  FALLBACK_ROW,
  isStateActionEntry,
  noveltyKindOf,
  priorState,
  stateActionOriginLabel,
} from '@/intelligence/audit-log/state-actions/stateActionRules';

/** The entry that a settlement would have left, by the order's delivery status. */
const SETTLEMENTS = new Map<string, Omit<AuditoriaEdicionFactura, 'id'>>([
  ['REENVIO', { origen: 'GESTION_NOVEDAD_REENVIO', estadoDespues: 'FACTURADO' }],
  ['RECHAZADO', { origen: 'GESTION_NOVEDAD_ANULACION', estadoDespues: 'ANULADO' }],
  [
    'ENTREGADO_PARCIAL',
    { origen: 'GESTION_NOVEDAD_PARCIAL', estadoDespues: 'ENTREGADO', itemChanges: [{}] },
  ],
]);

/**
 * Carries the moment of the settlement, so a deletion hides that settlement only: an order that is
 * settled anew gets another key and shows again. `deleteStateAction` marks this key when it
 * reopens an order.
 */
const settlementKeyOf = (orderId: string, order: Pedido | undefined) =>
  `${FALLBACK_ROW}${orderId}@${auditMillis(order?.novedadGestionadaAt)}`;

/**
 * An order without a settlement time falls back to its last update, so a later change to it can
 * move its row to another day.
 */
export const settledAt = ({ novedadGestionadaAt, updatedAt, createdAt }: Pedido) =>
  firstMoment(novedadGestionadaAt, updatedAt, createdAt);

/** Stand-ins for the entries of incidents that were settled without one. */
function entriesFromOrders(orders: readonly Pedido[], withEntry: ReadonlyMap<string, unknown>) {
  const entries: AuditoriaEdicionFactura[] = [];
  for (const order of orders) {
    if (order.novedadGestionada !== true) continue;
    const pedidoId = toTrimmedText(order.id);
    const settlement = SETTLEMENTS.get(upperText(order.entregaInfo?.status));
    if (!settlement || !pedidoId || withEntry.has(pedidoId)) continue;
    // The prefix tells `deleteStateAction` that there is no entry to delete, only an order to
    // reopen.
    const id = `${FALLBACK_ROW}${pedidoId}`;
    entries.push({ ...settlement, id, pedidoId, createdAt: settledAt(order) });
  }
  return entries;
}

const isFromTheRoad = ({ origen }: StateActionRow) =>
  containsAny(normalizeStatusCode(origen), 'ENTREGADOR', 'RUTA', 'RESULTADO_ENTREGA');

/** The higher of two rows about the same action stays. */
function stateActionPriority(row: StateActionRow): number {
  const origin = normalizeStatusCode(row.origen);
  // Relies on `buildNoveltyDetail` writing this part last. The extra point decides within a rank
  // and never lifts a row into the next one: 3 + 1 stays below 5.
  const modified = row.detalle.endsWith('Modifico factura: SI') ? 1 : 0;
  if (origin.includes('APROBACION_NOVEDAD')) return 5 + modified;
  if (origin.includes('GESTION_NOVEDAD')) return 3 + modified;
  return isFromTheRoad(row) ? 0 : 1 + modified;
}

/** One row for each order and kind of incident. */
function dedupeStateActions(rows: readonly StateActionRow[]): StateActionRow[] {
  const kept = new Map<string, StateActionRow>();
  for (const row of rows) {
    // A row without an order is told apart by its invoice number.
    const order = row.pedidoId === '-' ? row.facturaNum : row.pedidoId;
    const key = `${order}|${noveltyKindOf(row.origen, row.detalle)}`;
    const holder = kept.get(key);
    // Priority decides first and time only between equals, so an approval of Monday stays ahead of
    // a plain state change of Tuesday. Without a holder the lead is undefined and the row is
    // taken; on a full tie the later one in the list replaces the holder.
    const lead =
      holder &&
      (stateActionPriority(row) - stateActionPriority(holder) ||
        auditMillis(row.timestamp) - auditMillis(holder.timestamp));
    if ((lead ?? 0) >= 0) kept.set(key, row);
  }
  return [...kept.values()];
}

/** The orders on which the state actions rest, for a list too long to be walked while the screen is drawn. */
export function findSettledOrders(
  orders: readonly Pedido[],
  entries: readonly AuditoriaEdicionFactura[],
  signal: AbortSignal,
): Promise<Pedido[]> {
  const named = groupByOrder(entries.filter(isStateActionEntry));
  return filterInSlices(
    orders,
    ({ id, novedadGestionada }) => novedadGestionada === true || named.has(toTrimmedText(id)),
    signal,
  );
}

/** How the period's incidents were settled, newest first. */
export function buildStateActions(
  sources: Omit<StateActionSources, 'deliveries'>,
  period: AuditPeriod,
  deleted: ReadonlySet<string>,
): StateActionRow[] {
  const isInPeriod = inDateRange(period);
  const actions = sources.entries.filter(isStateActionEntry);
  const standIns = entriesFromOrders(sources.orders, groupByOrder(actions)).filter(
    ({ createdAt }) => isInPeriod(createdAt),
  );
  const orderIds = [...groupByOrder([...actions, ...standIns]).keys()];
  const orders = ordersWithIds(sources.orders, orderIds);
  // Only the orders that get a row are indexed, which is why the ids are gathered first.
  const manifests = indexManifests(sources.manifests, orderIds);
  const milestones = groupByOrder(sources.tracking);
  const actors = buildStateActors(sources.users);

  const toRow = (entry: AuditoriaEdicionFactura): StateActionRow => {
    const id = toTrimmedText(entry.pedidoId);
    const order = orders.get(id);
    // The id comes from the entry, so the milestones and manifests can still be searched when the
    // order itself is not among the sources.
    const travelling = { id, manifiestoId: order?.manifiestoId };
    // What the entry recorded goes before what the order says now, because the order may have
    // changed since; the order only fills the gaps.
    return {
      id: entry.id,
      timestamp: firstMoment(entry.createdAt, order?.updatedAt, order?.createdAt),
      facturaNum: firstFilledText(entry.facturaNum, order?.facturaNum, id, '-'),
      manifiesto: resolveManifestLabel(travelling, milestones.get(id) ?? [], manifests),
      pedidoId: id || '-',
      clienteNombre: firstFilledText(entry.clienteNombre, order?.clienteNombre, 'Sin cliente'),
      usuario: actors.ofEntry(entry),
      origen: stateActionOriginLabel(entry.origen, entry.accion),
      estadoAntes: priorState(
        firstFilledText(entry.estadoAntes, order?.entregaInfo?.status, order?.estado),
      ),
      estadoDespues: displayState(entry.estadoDespues || order?.estado),
      detalle: buildNoveltyDetail(entry),
      settlementKey: settlementKeyOf(id, order),
    };
  };

  const fromOrders = standIns
    .map(toRow)
    // The order's reset arrives a moment after the deletion.
    .filter(({ settlementKey }) => !deleted.has(settlementKey));
  // Duplicates are resolved before the period is applied. Of two equal approvals of one order, in
  // June and in July, the July one stays, and the June list does not show the earlier one. Rows
  // from the road rank lowest, so they give way to other rows of their order and kind before they
  // are dropped.
  const rows = dedupeStateActions([...actions.map(toRow), ...fromOrders]).filter(
    (row) => !isFromTheRoad(row) && isInPeriod(row.timestamp),
  );
  return sortByTime(rows, ({ timestamp }) => timestamp, 'newest');
}

/**
 * The manifest, the person and the earlier state can be searched too, although a closed row of the
 * table does not print them.
 */
export const searchStateActions = createRowSearch<StateActionRow>([
  'facturaNum',
  'manifiesto',
  'pedidoId',
  'clienteNombre',
  'usuario',
  'origen',
  'estadoAntes',
  'estadoDespues',
  'detalle',
]);
