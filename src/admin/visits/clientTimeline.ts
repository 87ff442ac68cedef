import { toLocalNoon } from '@/core/calendar/calendarDates';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { readTimestampDate, type TimestampLike } from '@/core/time/timestamps';

export interface TimelineEntry {
  key: string;
  /** Null for an entry without a readable time. */
  moment: Date | null;
  /** Either a visit or a comment. */
  visit?: VisitaCliente;
  comment?: ClienteComentario;
}

const normalCode = (code: unknown) =>
  String(code ?? '')
    .trim()
    .toLowerCase();

/** A plain date is a local day: read as a moment it would be the evening before. */
const readFecha = (fecha: string | undefined) =>
  fecha && /^\d{4}-\d{2}-\d{2}$/.test(fecha) ? toLocalNoon(fecha) : readTimestampDate(fecha);

const momentOf = ({ createdAt, fecha }: { createdAt?: TimestampLike; fecha?: string }) =>
  readTimestampDate(createdAt) ?? readFecha(fecha);

/** A client's visits and comments, newest first; what has no time comes last. */
export function buildClientTimeline(
  clientCode: string,
  visits: readonly VisitaCliente[],
  comments: readonly ClienteComentario[],
): TimelineEntry[] {
  const code = normalCode(clientCode);
  const entries: TimelineEntry[] = [];
  for (const visit of code ? visits : []) {
    if (normalCode(visit.clienteCodigo) !== code) continue;
    entries.push({ key: `visit ${visit.id}`, moment: momentOf(visit), visit });
  }
  for (const comment of comments) {
    if (comment.clienteCodigo !== clientCode) continue;
    entries.push({ key: `comment ${comment.id}`, moment: momentOf(comment), comment });
  }
  return entries.sort((a, b) => Number(b.moment) - Number(a.moment));
}
