import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import type { Usuario } from '@/core/users/userRecords';
import { buildAuditNames, pickAuditActor } from '@/intelligence/audit-log/actors/auditActors';
import { codeForm, underscored, upperText } from '@/intelligence/audit-log/auditValues';
import type { AuditoriaEdicionFactura } from '@/intelligence/audit-log/invoice-edits/invoiceEditRecords';
import {
  changesInvoice,
  entryKind,
  firstNamedPerson,
} from '@/intelligence/audit-log/invoice-edits/invoiceEditRules';

/** Begins the id of a row that is made from an order, which has no entry to delete. */
export const FALLBACK_ROW = 'fallback_gestion_';

/** Of entries that approve a re-send, an annulment or a partial delivery. */
export const APPROVAL_ORIGINS: readonly string[] = [
  'APROBACION_NOVEDAD_REENVIO',
  'APROBACION_NOVEDAD_ANULACION',
  'APROBACION_NOVEDAD_PARCIAL',
  'GESTION_NOVEDAD_REENVIO',
  'GESTION_NOVEDAD_ANULACION',
  'GESTION_NOVEDAD_PARCIAL',
  'APROBACION_PARCIAL_AUTOMATICA',
];

export const APPROVAL_ACTIONS: readonly string[] = [
  'APROBACION_REENVIO',
  'APROBACION_ANULACION',
  'APROBACION_PARCIAL',
];

const TYPE_CHANGES = ['CAMBIO_TIPO_A_REENVIO', 'CAMBIO_TIPO_A_ANULADO'];

export function isStateActionEntry(entry: AuditoriaEdicionFactura): boolean {
  const kind = entryKind(entry);
  if (kind) return kind === 'GESTION_NOVEDAD';
  const action = codeForm(entry.accion);
  return (
    APPROVAL_ORIGINS.includes(codeForm(entry.origen)) ||
    APPROVAL_ACTIONS.includes(action) ||
    TYPE_CHANGES.includes(action)
  );
}

/** Name of the operation behind an action. */
export function stateActionOriginLabel(origen: unknown, accion: unknown): string {
  const origin = upperText(origen);
  const action = upperText(accion);
  const approved = ['REENVIO', 'ANULACION', 'PARCIAL'].find(
    (kind) => origin === `GESTION_NOVEDAD_${kind}` || action === `APROBACION_${kind}`,
  );
  if (approved) return `APROBACION NOVEDAD ${approved}`;
  if (origin === 'APROBACION_PARCIAL_AUTOMATICA') return 'APROBACION NOVEDAD PARCIAL';
  return firstFilledText(origen, 'CAMBIO_ESTADO').replaceAll('_', ' ');
}

export type NoveltyKind = 'PARCIAL' | 'ANULACION' | 'REENVIO' | 'NOVEDAD';

export function noveltyKindOf(...texts: unknown[]): NoveltyKind {
  const words = texts.map(upperText).join(' | ');
  if (words.includes('PARCIAL')) return 'PARCIAL';
  if (words.includes('ANUL')) return 'ANULACION';
  return words.includes('REENV') ? 'REENVIO' : 'NOVEDAD';
}

export function buildNoveltyDetail(entry: Omit<AuditoriaEdicionFactura, 'id'>): string {
  return [
    `Novedad: ${noveltyKindOf(entry.origen, entry.accion, entry.detalleGestion)}`,
    `Items impactados: ${entry.itemChanges?.length ?? 0}`,
    `Modifico factura: ${changesInvoice(entry) ? 'SI' : 'NO'}`,
  ].join(' | ');
}

const renameState = (names: ReadonlyMap<string, string>) => (state: unknown) =>
  names.get(underscored(state)) ?? (toTrimmedText(state) || '-');

/** The state that an action led to. */
export const displayState = renameState(
  new Map([
    ['ENTREGADO_PARCIAL', 'ENTREGADO'],
    ['PARCIAL', 'ENTREGADO'],
    ['NO_ENTREGADO', 'NO ENTREGADO'],
  ]),
);

/** The state before an action. */
export const priorState = renameState(
  new Map([
    ['ENTREGADO_PARCIAL', 'ENTREGADO_PARCIAL'],
    ['PARCIAL', 'ENTREGADO_PARCIAL'],
    ['ENTREGADO_TOTAL', 'ENTREGADO_TOTAL'],
    ['NO_ENTREGADO', 'NO ENTREGADO'],
    ['REENVIO', 'NO ENTREGADO'],
    ['RECHAZADO', 'RECHAZADO'],
  ]),
);

/** How the rows and steps of this tab name people. */
export function buildStateActors(users: readonly Usuario[]) {
  const names = buildAuditNames(users);
  const pick = pickAuditActor(users, names);
  return {
    ...names,
    pick,
    /** The server takes the actor from the sign-in, so that one is believed, whoever it is. */
    ofEntry: (entry: AuditoriaEdicionFactura) =>
      firstNamedPerson([entry.actorNombre, entry.actorId], names.resolve) ??
      pick(entry.usuarioEditor, entry.usuario, entry.updatedBy, entry.updatedById),
  };
}

export type StateActors = ReturnType<typeof buildStateActors>;
