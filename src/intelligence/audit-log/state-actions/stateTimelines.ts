/*
 * Builds the timeline of one state action row from audit entries, route milestones and delivery
 * records. Each record is turned into a step or null, and undated steps fall out. Where milestones
 * or deliveries give no usable step, the manifest or the order's own incident stands in. The steps
 * are then joined by the order's present state, sorted oldest first and cleared of repeats, which
 * relies on that sorting.
 */
import { toTrimmedText } from '@/core/text/trimmedText';
import { ordersWithIds } from '@/intelligence/audit-log/auditIndexes';
import {
  auditMillis,
  containsAny,
  firstMoment,
  latestOf,
  sortByTime,
  underscored,
  upperText,
} from '@/intelligence/audit-log/auditValues';
import { indexManifests } from '@/intelligence/audit-log/state-actions/manifestLabels';
import type {
  StateActionRow,
  StateActionSources,
  StateTimelineEvent,
} from '@/intelligence/audit-log/state-actions/stateActionRecords';
import {
  buildStateActors,
  displayState,
} from '@/intelligence/audit-log/state-actions/stateActionRules';
import {
  type OrderContext,
  type Step,
  stepOfDelivery,
  stepOfEntry,
  stepOfIncident,
  stepOfManifest,
  stepOfMilestone,
} from '@/intelligence/audit-log/state-actions/timelineSteps';

const timeOf = ({ timestamp }: StateTimelineEvent) => timestamp;

/**
 * Drops nulls first, then steps whose time comes out as 0 milliseconds, since they could not be
 * placed in the order.
 */
const timed = (steps: Step[]) =>
  steps.filter((step) => step !== null).filter((step) => auditMillis(step.timestamp));

/** Where a settled order has gone since its newest step. */
function currentState(events: StateTimelineEvent[], { order, actors }: OrderContext) {
  // Needs the newest step to compare with: after NO ENTREGADO, an order now FACTURADO gets a
  // closing step, while one whose newest step already says FACTURADO gets none.
  const [newest] = sortByTime(events, timeOf, 'newest');
  const isSettled = order?.novedadGestionada === true || Boolean(order?.novedadGestionadaAt);
  if (!newest || !order?.updatedAt || !isSettled) return [];
  const estado = displayState(order.estado);
  if (upperText(estado) === upperText(newest.estado)) return [];
  const event: StateTimelineEvent = {
    id: `pedido_${order.id}`,
    timestamp: firstMoment(order.updatedAt, order.novedadGestionadaAt, order.createdAt),
    estado,
    origen: 'ESTADO ACTUAL',
    usuario: actors.assistant,
    detalle: 'Estado actual del pedido.',
  };
  return [event];
}

/**
 * Matches parts of the origin, so CAMBIO ESTADO MANUAL counts through CAMBIO_ESTADO. RUTA and
 * RESULTADO ENTREGA match nothing here and count as steps of the road.
 */
const isManagement = ({ origen }: StateTimelineEvent) =>
  origen === 'ESTADO ACTUAL' ||
  containsAny(underscored(origen), 'APROBACION', 'GESTION_NOVEDAD', 'CAMBIO_ESTADO');

/** The same step twice in a minute, and a step of the road that leaves the state as it was. */
function dropRepeats(events: StateTimelineEvent[]): StateTimelineEvent[] {
  const seen = new Set<string>();
  return events.filter((event, place) => {
    const state = underscored(event.estado);
    // Whole clock minutes, not a sliding window: 10:00:59 and 10:01:01 get different keys.
    const minute = Math.floor(auditMillis(event.timestamp) / 60_000);
    const key = [minute, state, underscored(event.origen)].join('|');
    if (seen.has(key)) return false;
    seen.add(key);
    // Looks at the neighbour in the sorted input, even if that one was dropped. Partial deliveries
    // at 10:00 and 11:00 have different keys, but the second repeats the state and goes. Next to a
    // management step the same state stays, because a decision is worth showing.
    const before = events[place - 1];
    if (!before || isManagement(before) || isManagement(event)) return true;
    return underscored(before.estado) !== state;
  });
}

/** The way of the row's order from dispatch to settlement, oldest first; at least the row itself. */
export function getTimelineEventsForRow(
  row: StateActionRow,
  sources: StateActionSources,
): StateTimelineEvent[] {
  // Only the record's id is trimmed, so the row must already carry its own id trimmed.
  const isOwn = ({ pedidoId }: { pedidoId?: string }) => toTrimmedText(pedidoId) === row.pedidoId;
  const deliveries = sources.deliveries.filter(isOwn);
  const context: OrderContext = {
    order: ordersWithIds(sources.orders, [row.pedidoId]).get(row.pedidoId),
    lastDelivery: latestOf(deliveries, ({ createdAt, fecha }) => createdAt || fecha),
    manifests: indexManifests(sources.manifests, [row.pedidoId]),
    actors: buildStateActors(sources.users),
  };
  // Timed before the choice below, so milestones that are irrelevant or undated count as none and
  // do not keep the manifest from standing in.
  const route = timed(sources.tracking.filter(isOwn).map((one) => stepOfMilestone(one, context)));
  const results = timed(deliveries.map((record) => stepOfDelivery(record, context)));
  const events = timed([
    ...sources.entries.filter(isOwn).map((entry) => stepOfEntry(entry, context)),
    ...(route.length > 0 ? route : [stepOfManifest(context)]),
    ...(results.length > 0 ? results : [stepOfIncident(context)]),
  ]);
  // Nothing datable was found, so the row is shown as its own single step.
  if (events.length === 0) {
    const { id, timestamp, estadoDespues, origen, usuario, detalle } = row;
    return [{ id, timestamp, estado: estadoDespues, origen, usuario, detalle }];
  }
  return dropRepeats(sortByTime([...events, ...currentState(events, context)], timeOf, 'oldest'));
}
