import { isRecord } from '@/core/documents/fieldKinds';
import { foldText } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';

/** The text shown for a visit and the class that colours it. */
export interface RouteVisitStatus {
  /** 'COMPRO', 'VISITADO', 'NO VENTA', 'POR VISITAR', 'SIN ENVIAR' or 'FUERA DE RUTA'. */
  status: string;
  class: 'ok' | 'visited' | 'no-venta' | 'muted' | 'por-visitar-blue' | 'unsent';
}

export const VISIT_STATUS = {
  bought: { status: 'COMPRO', class: 'ok' },
  visited: { status: 'VISITADO', class: 'visited' },
  noSale: { status: 'NO VENTA', class: 'no-venta' },
  outside: { status: 'FUERA DE RUTA', class: 'muted' },
  pending: { status: 'POR VISITAR', class: 'por-visitar-blue' },
  /** An order waits on the device; until it is sent the day counts nothing. */
  unsent: { status: 'SIN ENVIAR', class: 'unsent' },
} as const satisfies Record<string, RouteVisitStatus>;

const STATUS_BY_WORD = new Map<string, RouteVisitStatus>([
  ['completed', VISIT_STATUS.bought],
  ['visited', VISIT_STATUS.visited],
  ['no-venta', VISIT_STATUS.noSale],
  ['no venta', VISIT_STATUS.noSale],
  ['fuera de ruta', VISIT_STATUS.outside],
]);

/** Reads a status record or a bare text. */
export function normalizeVisitStatus(value: unknown): RouteVisitStatus {
  const { pending } = VISIT_STATUS;
  if (!isRecord(value) || typeof value.class !== 'string') {
    return STATUS_BY_WORD.get(toTrimmedText(value).toLowerCase()) ?? pending;
  }
  const name = value.class.trim();
  const known = Object.values(VISIT_STATUS).find((status) => status.class === name) ?? pending;
  return { status: toTrimmedText(value.status) || pending.status, class: known.class };
}

/** The class that a row is drawn in: what the text says of a sale counts as much as the class. */
export function shownVisitClass(visit: RouteVisitStatus): RouteVisitStatus['class'] {
  const words = foldText(visit.status);
  if (visit.class === 'ok' || /compro|facturado|pedido/.test(words)) return 'ok';
  if (visit.class === 'no-venta' || /no[ -]venta/.test(words)) return 'no-venta';
  return words.includes('visitado') ? 'visited' : visit.class;
}
