/*
 * Turns the stored words of a stock movement into the origin and the detail shown in the audit
 * log. Both functions are pure: they bring the origin and type to a code, test it with the
 * predicates of movementWords, and search the free-text detail where the code does not decide. The
 * first rule that fits wins, so the order of the tests is part of the result.
 */
import { upperText } from '@/intelligence/audit-log/auditValues';
import type { MovimientoInventario } from '@/intelligence/audit-log/movements/movementRecords';
import {
  isAutomaticOrigin,
  isSaleOrigin,
  isStateOrigin,
  isVoidingType,
  movementCode,
  tellsReturn,
  tellsStateChange,
} from '@/intelligence/audit-log/movements/movementWords';

export type MovementTexts = Pick<
  MovimientoInventario,
  'origen' | 'tipo' | 'detalle' | 'referencia'
>;

export const AUTOMATIC_ORIGIN = 'Gestión Automática';

const INCIDENT = /novedad|anulaci[oó]n aprobada|parcial aprob/i;

/** The origin to show. */
export function resolveMovementOrigin({ origen, tipo, detalle }: MovementTexts): string {
  const origin = movementCode(origen);
  const isVoiding = isStateOrigin(origin) || isVoidingType(movementCode(tipo));
  // Must come before the state test below: a state change whose detail mentions a "novedad" would
  // otherwise read "Cambio Estado Pedido".
  if (isAutomaticOrigin(origin) || (isVoiding && INCIDENT.test(detalle))) return AUTOMATIC_ORIGIN;
  if (isSaleOrigin(origin) && tellsReturn(detalle)) return 'Devolución';
  if (isStateOrigin(origin) || (isSaleOrigin(origin) && tellsStateChange(detalle))) {
    return 'Cambio Estado Pedido';
  }
  return origen.trim() || 'Inventario';
}

/** Upper case, with "_" and "-" as blanks. */
export const spacedWords = (text: string): string => upperText(text.replace(/[_\s-]+/g, ' '));

const FROM_TO = /cambio de estado\s(.*?)->([^(]*)\(([^)]+)\)/i;
const TRANSITION =
  /reversi[oó]n por transici[oó]n a estado en inventario|aplicaci[oó]n por transici[oó]n a estado descontado/i;
const STATE_SEGMENT = /(?:^|\|)\s*estado\s*:?([^|]*)/i;
const NO_STATES = [
  'INGRESO',
  'SALIDA',
  'STOCK',
  'CAMBIO ESTADO PEDIDO',
  'CAMBIO ESTADO',
  'AUTOMATICO',
  'GESTION',
];
/** The shortened forms that are made below. */
const MADE = /^Cambio de estado(?: -> [^\p{Ll}_(]+|(?: -> [^\p{Ll}_(]+)? \(.+\))$/u;

/** The detail to show; a text that it has made comes back unchanged. */
export function formatMovementDetail({ origen, tipo, detalle, referencia }: MovementTexts): string {
  const detail = detalle.trim();
  if (!detail) return '-';
  if (MADE.test(detail)) return detail;
  // The long form is not covered by MADE. It passes here again and gives the same text, since its
  // states are already upper case with blanks.
  const [, from = '', to = '', note] = FROM_TO.exec(detail) ?? [];
  if (note) {
    const states = `${spacedWords(from)} -> ${spacedWords(to)}`.trim();
    return `Cambio de estado ${states} (${note.trim()})`;
  }
  if (!isStateOrigin(movementCode(origen)) && !TRANSITION.test(detail)) {
    return detail.replaceAll('_', ' ');
  }
  // "Ajuste | Estado: facturado" gives FACTURADO. Without such a segment the type is tried, but
  // INGRESO is a direction and no state, so no target is shown.
  const target = [STATE_SEGMENT.exec(detail)?.[1] ?? '', tipo]
    .map(spacedWords)
    .find((state) => state && !NO_STATES.includes(state));
  return `Cambio de estado${target ? ` -> ${target}` : ''}${referencia ? ` (${referencia})` : ''}`;
}
