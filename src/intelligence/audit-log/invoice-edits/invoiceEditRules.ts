import type { Pedido } from '@/core/records/orderRecord';
import { distinctTexts, firstFilledText } from '@/core/text/trimmedText';
import {
  AUDIT_PLACEHOLDER_NAMES,
  type AuditNames,
  UNKNOWN_ACTOR,
  type UserNameResolver,
} from '@/intelligence/audit-log/actors/auditActors';
import {
  auditMillis,
  codeForm,
  startsWithAny,
  upperText,
} from '@/intelligence/audit-log/auditValues';
import type { AuditoriaEdicionFactura } from '@/intelligence/audit-log/invoice-edits/invoiceEditRecords';

/** Texts that name no editor, upper case. */
export const GENERIC_EDITORS: readonly string[] = [
  ...AUDIT_PLACEHOLDER_NAMES,
  'VENDEDOR',
  'USUARIO',
];

/** Up to this moment an edit by nobody known is the assistant's. */
const LEGACY_ACTOR_CUTOFF = new Date(2026, 1, 28, 23, 59, 59);

const DELIVERY_ORIGINS = ['CAMBIO_TIPO_NOVEDAD', 'ENTREGA_PARCIAL_ENTREGADOR', 'ENTREGAS_MANAGER'];

/** "" on entries from before they had a kind. */
export const entryKind = ({ eventoTipo, tipoEvento }: AuditoriaEdicionFactura): string =>
  codeForm(eventoTipo || tipoEvento);

/** The entry tells changed lines, or two totals that differ. */
export function changesInvoice({
  itemChanges = [],
  totalAntes,
  totalDespues,
}: Pick<AuditoriaEdicionFactura, 'itemChanges' | 'totalAntes' | 'totalDespues'>): boolean {
  const difference = Number(totalAntes ?? Number.NaN) - Number(totalDespues ?? Number.NaN);
  return itemChanges.length > 0 || (Number.isFinite(difference) && difference !== 0);
}

export function isInvoiceEditEntry(entry: AuditoriaEdicionFactura): boolean {
  const kind = entryKind(entry);
  if (kind) return kind === 'EDICION_FACTURA';
  const origin = codeForm(entry.origen);
  const action = codeForm(entry.accion);
  const isAboutState =
    DELIVERY_ORIGINS.includes(origin) ||
    startsWithAny(origin, 'APROBACION_', 'GESTION_', 'CAMBIO_ESTADO') ||
    startsWithAny(action, 'APROBACION_', 'CAMBIO_ESTADO', 'CAMBIO_TIPO_');
  if (isAboutState) return false;
  return changesInvoice(entry) || origin.includes('EDICION') || action.includes('EDICION');
}

/** The name of the first candidate that stands for somebody, and for none of `passedOver`. */
export function firstNamedPerson(
  candidates: readonly unknown[],
  resolve: UserNameResolver,
  passedOver: readonly string[] = [],
): string | undefined {
  const isSomebody = (text: string) =>
    !GENERIC_EDITORS.includes(text.toUpperCase()) && !passedOver.includes(text.toUpperCase());
  return distinctTexts(candidates).filter(isSomebody).map(resolve).find(isSomebody);
}

/** Name of who made the edit. The order's own seller counts only where the entry says that he edited. */
export function resolveEditActor(
  entry: AuditoriaEdicionFactura,
  order: Pedido,
  { resolve, assistant }: AuditNames,
): string {
  const { actorNombre, actorId, usuarioEditorNombre, usuarioEditor, usuarioEditorId } = entry;
  const editors = [actorNombre, actorId, usuarioEditorNombre, usuarioEditor, usuarioEditorId];
  const updaters = [entry.updatedByNombre, entry.updatedBy, entry.updatedById, entry.usuario];
  const { vendedorId, vendedorNombre, creadoPor, creadoPorId, creadoPorNombre } = order;
  const ownPeople = [vendedorId, vendedorNombre, creadoPor, creadoPorId, creadoPorNombre];
  const millis = auditMillis(entry.createdAt);
  const isLegacy = millis !== 0 && millis <= LEGACY_ACTOR_CUTOFF.getTime();
  return (
    firstNamedPerson(editors, resolve) ??
    firstNamedPerson(updaters, resolve, ownPeople.map(upperText)) ??
    firstNamedPerson([firstFilledText(order.updatedBy, order.updatedById)], resolve) ??
    (isLegacy && assistant ? assistant : UNKNOWN_ACTOR)
  );
}
