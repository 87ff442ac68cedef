// The five sources of an order's timeline, a function each.

import type { RegistroRastreo } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import type { RegistroEntrega } from '@/core/records/registroEntrega';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import { UNKNOWN_ACTOR } from '@/intelligence/audit-log/actors/auditActors';
import {
  auditMillis,
  firstMoment,
  underscored,
  upperText,
} from '@/intelligence/audit-log/auditValues';
import type { AuditoriaEdicionFactura } from '@/intelligence/audit-log/invoice-edits/invoiceEditRecords';
import { entryKind } from '@/intelligence/audit-log/invoice-edits/invoiceEditRules';
import {
  type ManifestIndex,
  manifestNumber,
  manifestTime,
  milestoneTime,
} from '@/intelligence/audit-log/state-actions/manifestLabels';
import {
  summarizeApprovedPartial,
  summarizeReportedPartial,
} from '@/intelligence/audit-log/state-actions/partialSummaries';
import type { StateTimelineEvent } from '@/intelligence/audit-log/state-actions/stateActionRecords';
import { settledAt } from '@/intelligence/audit-log/state-actions/stateActionRows';
import {
  APPROVAL_ACTIONS,
  APPROVAL_ORIGINS,
  buildNoveltyDetail,
  displayState,
  type StateActors,
  stateActionOriginLabel,
} from '@/intelligence/audit-log/state-actions/stateActionRules';

export interface OrderContext {
  /** Absent when it was deleted. */
  order: Pedido | undefined;
  /**
   * The latest of the order's records, even if it has no result; it still helps to name the
   * deliverer.
   */
  lastDelivery: RegistroEntrega | undefined;
  manifests: ManifestIndex;
  actors: StateActors;
}

/** Null when the record tells nothing of the order's way. */
export type Step = StateTimelineEvent | null;

/**
 * Takes the first filled candidate and tries to resolve it to a user's name. An unknown one keeps
 * its text, so a deliverer who is no user is still named, and with no candidate at all the answer
 * rests on ENTREGADOR.
 */
function delivererName({ resolve }: StateActors, ...candidates: unknown[]): string {
  const text = firstFilledText(...candidates, 'ENTREGADOR');
  const name = resolve(text);
  return name === UNKNOWN_ACTOR ? text : name;
}

/**
 * Keeps an entry for one of three reasons: a change by hand, an approval origin or an approval
 * action. By hand takes precedence when several hold, and decides both the label and the detail.
 */
export function stepOfEntry(entry: AuditoriaEdicionFactura, { order, actors }: OrderContext): Step {
  const origin = upperText(entry.origen);
  const action = upperText(entry.accion);
  const isByHand =
    entryKind(entry) === 'CAMBIO_ESTADO' ||
    ['CAMBIO_ESTADO_PEDIDO', 'CAMBIO_ESTADO'].includes(origin) ||
    action === 'CAMBIO_ESTADO_MANUAL';
  const hasApprovalOrigin = APPROVAL_ORIGINS.includes(origin);
  if (!isByHand && !hasApprovalOrigin && !APPROVAL_ACTIONS.includes(action)) return null;
  // PARCIAL in the origin counts only together with an approval origin; the word alone does not
  // make an entry an approved partial.
  const isPartial =
    (hasApprovalOrigin && origin.includes('PARCIAL')) || action === 'APROBACION_PARCIAL';
  // An entry that did not record its resulting state shows the order's present one. An approved
  // partial is summed up from its item changes, so 10 before and 6 after reads as 6 of 10 with 4
  // returned; without a summary the general detail of the incident is used.
  return {
    id: `hist_${entry.id}`,
    timestamp: firstMoment(entry.createdAt, order?.updatedAt, order?.createdAt),
    estado: displayState(entry.estadoDespues || order?.estado),
    origen: isByHand ? 'CAMBIO ESTADO MANUAL' : stateActionOriginLabel(entry.origen, entry.accion),
    usuario: actors.ofEntry(entry),
    detalle: isByHand
      ? firstFilledText(entry.detalleGestion, 'Cambio manual de estado.')
      : (isPartial && summarizeApprovedPartial(entry.itemChanges)) || buildNoveltyDetail(entry),
  };
}

/**
 * An assignment is the dispatcher's act and names the deliverer in its detail; a transit is the
 * deliverer's own act. Other milestones give no step.
 */
export function stepOfMilestone(event: RegistroRastreo, context: OrderContext): Step {
  const { lastDelivery, manifests, actors } = context;
  const milestone = upperText(event.hito);
  const isAssignment = milestone === 'ASIGNADO_ENTREGADOR';
  if (!isAssignment && milestone !== 'EN_TRANSITO') return null;
  const manifest = manifests.byId.get(toTrimmedText(event.manifiestoId));
  // From best to worst: the manifest's number, a number found in the milestone's text, the raw id,
  // then a fixed phrase. A text with "Manifiesto MAN-2" yields MAN-2, which helps when the
  // manifest itself is not in the index.
  const label = firstFilledText(
    manifestNumber(manifest),
    /manifiesto\s+([a-z0-9-]+)/i.exec(toTrimmedText(event.detalle))?.[1],
    event.manifiestoId,
    'no disponible',
  );
  const dispatcher = firstFilledText(
    manifest?.creadoPorNombre,
    manifest?.creadoPorId,
    event.updatedBy,
    event.updatedById,
  );
  // Flattened in this order, name before id within each record: the manifest goes first, then the
  // last delivery, and the milestone itself comes last.
  const deliverer = delivererName(
    actors,
    ...[manifest, lastDelivery, event].flatMap((record) => [
      record?.entregadorNombre,
      record?.entregadorId,
    ]),
  );
  return {
    id: `rastreo_${event.id}`,
    timestamp: milestoneTime(event),
    estado: isAssignment ? 'EN RUTA' : 'EN TRANSITO',
    origen: 'RUTA',
    usuario: isAssignment ? actors.pick(dispatcher) : deliverer,
    detalle: `Manifiesto ${label}${isAssignment ? ` | Entregador: ${deliverer}` : ''}`,
  };
}

/** For an order without milestones: the latest manifest that lists it. */
export function stepOfManifest({ order, manifests, actors }: OrderContext): Step {
  // The index holds an order's manifests from oldest to latest, so the last one is taken: of those
  // at 6:00 and 8:00, the one at 8:00.
  const manifest = order && manifests.byOrder.get(toTrimmedText(order.id))?.at(-1);
  if (!order || !manifest) return null;
  const { creadoPorNombre, creadoPorId, updatedBy, updatedById } = manifest;
  const deliverer = delivererName(actors, manifest.entregadorNombre, manifest.entregadorId);
  return {
    id: `fallback_ruta_${order.id}`,
    timestamp: firstMoment(manifestTime(manifest), order.createdAt),
    estado: 'EN RUTA',
    origen: 'RUTA',
    usuario: actors.pick(firstFilledText(creadoPorNombre, creadoPorId, updatedBy, updatedById)),
    detalle: `Manifiesto ${manifestNumber(manifest) || manifest.id} | Entregador: ${deliverer}`,
  };
}

export function stepOfDelivery(record: RegistroEntrega, { actors }: OrderContext): Step {
  const result = upperText(record.estadoFinal);
  // A record without a result says nothing about the outcome. It gives no step, which leaves room
  // for stepOfIncident.
  if (!result) return null;
  // The detail is the first of these that has text: the summary of a partial, the deliverer's
  // remarks, then the bare result. Remarks that speak of "reprogramación", with or without the
  // accent, say "Reenvio" instead, the word the states use.
  return {
    id: `entrega_${record.id}`,
    timestamp: firstMoment(record.createdAt, record.fecha, record.updatedAt),
    estado: result === 'ENTREGADO_TOTAL' ? 'ENTREGADO' : displayState(result),
    origen: 'RESULTADO ENTREGA',
    usuario: delivererName(actors, record.entregadorNombre, record.entregadorId),
    detalle:
      (result === 'ENTREGADO_PARCIAL' && summarizeReportedPartial(record.items)) ||
      toTrimmedText(record.observaciones).replace(/reprogramaci[oó]n/gi, 'Reenvio') ||
      `Resultado de entrega: ${result.replaceAll('_', ' ')}`,
  };
}

/**
 * A resend is shown as the failed delivery that led to it. A status outside this map gives no
 * step.
 */
const INCIDENT_RESULTS = new Map([
  ['REENVIO', 'NO ENTREGADO'],
  ['RECHAZADO', 'RECHAZADO'],
  ['ENTREGADO_PARCIAL', 'ENTREGADO PARCIAL'],
]);

/** Milliseconds by which an incident without a record is put before its settlement. */
const BEFORE_SETTLEMENT = 2000;

/** For an order without delivery records: the incident that it tells itself. */
export function stepOfIncident({ order, lastDelivery, actors }: OrderContext): Step {
  // Underscored to fit the keys of the map, so spacing in the stored status does not matter.
  const estado = INCIDENT_RESULTS.get(underscored(order?.entregaInfo?.status));
  if (!order || !estado) return null;
  // A settlement at 15:00:00 puts the incident at 14:59:58, so sorting keeps it ahead of the
  // decision. Without a settlement time the timestamp is null, and the timeline leaves the step
  // out.
  const settled = auditMillis(settledAt(order));
  return {
    id: `fallback_entrega_${order.id}`,
    timestamp: settled ? settled - BEFORE_SETTLEMENT : null,
    estado,
    origen: 'RESULTADO ENTREGA',
    usuario: delivererName(
      actors,
      lastDelivery?.entregadorNombre,
      lastDelivery?.entregadorId,
      order.entregaInfo?.entregadorId,
      order.entregadorAsignadoId,
    ),
    detalle: `Resultado de entrega: ${estado}`,
  };
}
