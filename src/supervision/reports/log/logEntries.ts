/*
 * Turns two kinds of stored records, daily summaries and audits, into one list of log entries with
 * the same shape. buildLog keeps the summaries that are interventions, hands each record to the
 * converter for its kind and sorts the result. Both converters use tracking for the follow-up
 * state and the tones from logTones, so the table and the details need to know little about where
 * an entry came from.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import { readOnce } from '@/core/functions/readOnce';
import type { RegistroAuditoria } from '@/core/records/auditRecord';
import type { ResumenDiario } from '@/core/services/dailySummaries';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';
import type { AdminUser } from '@/core/users/adminUsers';
import { normalizeIdentifier } from '@/core/users/userNames';
import { isIntervention } from '@/supervision/supervisor/fieldForce';
import { formatSupervisorDate, laterDayFirst } from '@/supervision/supervisor/supervisorDates';
import type { SupervisorLogEntry } from '../supervisorLogEntry';
import { moodTone, priorityTone, scoreTone, TRACKING_TONES } from './logTones';

/** By user id. */
export type UserNames = ReadonlyMap<string, string>;

/**
 * Falls back to the id, so a user without any filled name is still listed under something.
 */
export const userNamesOf = (users: readonly AdminUser[]): UserNames =>
  new Map(
    users.map(({ id, displayName, username, name }) => [
      id,
      firstFilledText(displayName, username, name, id),
    ]),
  );

/**
 * Written as normalizeIdentifier is expected to return them, since they are compared with its
 * result.
 */
const CRITICAL_LEVELS = ['alta', 'critica', 'critico'];
/**
 * A score below this is critical; 70 itself isn't. scoreTone has its own limit of 70 between amber
 * and blue, so both must move together if flag and colour are to agree.
 */
const LOWEST_SOUND_SCORE = 70;
const shownDay = readOnce(formatSupervisorDate);

/**
 * Closed wins over a date, and a date over a commitment. With a day and a result it reads
 * "Cerrado"; with the day alone, that day; with a commitment alone, "Con compromiso"; with
 * nothing, "-". The day is kept in seguimientoFecha in each case, so the details can show it even
 * for a closed entry.
 */
function tracking(day: string, commitment: string, isClosed = false) {
  const as = (trackingKind: SupervisorLogEntry['trackingKind'], trackingLabel: string) => ({
    trackingKind,
    trackingLabel,
    trackingStyle: TRACKING_TONES[trackingKind],
    seguimientoFecha: day,
  });
  if (isClosed) return as('CLOSED', 'Cerrado');
  if (day) return as('PENDING', shownDay(day));
  return commitment ? as('PENDING', 'Con compromiso') : as('NONE', '-');
}

function fromIntervention(record: ResumenDiario, names: UserNames): SupervisorLogEntry {
  // For an intervention, the summary's vendedorId holds the supervisor's own id.
  const supervisorId = toTrimmedText(record.vendedorId);
  const prioridad = toTrimmedText(record.supervisionPrioridad);
  const colaboradorNombre = toTrimmedText(record.supervisionColaboradorNombre);
  const clienteNombre = toTrimmedText(record.supervisionClienteNombre);
  const compromiso = toTrimmedText(record.supervisionCompromisoClave);
  const resultadoObservado = toTrimmedText(record.supervisionResultadoObservado);
  // A missing name leaves an empty string that is filtered out below, so the separator stands only
  // between two filled parts. Without either name the coverage falls back to the first filled
  // place, then to "-", which LogTable greys out.
  const named = [
    colaboradorNombre && `Colab: ${colaboradorNombre}`,
    clienteNombre && `Cliente: ${clienteNombre}`,
  ];
  // The prefix keeps ids from the two collections apart, since they serve as row keys and mark the
  // open row. An observed result closes the follow-up. Priority goes before mood for label and
  // colour, but either can make the entry critical: "MEDIA" with the mood "ALERTA" is labelled
  // "MEDIA" and still critical.
  return {
    id: `intervencion_${record.id}`,
    sourceId: record.id,
    sourceCollection: 'resumenes_diarios',
    fecha: record.fecha,
    createdAtMs: readTimestampMillis(record.createdAt),
    supervisorId,
    supervisorNombre: firstFilledText(
      record.usuarioNombre,
      names.get(supervisorId),
      supervisorId,
      'Supervisor',
    ),
    recordType: 'INTERVENCION',
    coverage:
      named.filter(Boolean).join(' · ') ||
      firstFilledText(
        record.zona,
        record.ruta,
        record.zonaNombre,
        record.zona_barrio,
        record.sector,
        record.ciudad,
        '-',
      ),
    statusLabel: firstFilledText(prioridad, record.estadoAnimo, 'Intervención'),
    statusStyle: priorityTone(prioridad) ?? moodTone(record.estadoAnimo),
    ...tracking(
      toTrimmedText(record.supervisionFechaSeguimiento),
      compromiso,
      resultadoObservado !== '',
    ),
    isCritical:
      [...CRITICAL_LEVELS, 'alerta'].includes(normalizeIdentifier(prioridad)) ||
      ['alerta', 'critico'].includes(normalizeIdentifier(record.estadoAnimo)),
    prioridad,
    colaboradorNombre,
    clienteNombre,
    hallazgo: toTrimmedText(record.supervisionHallazgoClave),
    comentarios: firstFilledText(
      record.comentarios,
      record.observaciones,
      record.comentario,
      record.notas,
    ),
    obstaculos: firstFilledText(record.obstaculos, record.retos, record.obstaculo, record.reto),
    accion: toTrimmedText(record.supervisionAccionCorrectiva),
    compromiso,
    resultadoEsperado: toTrimmedText(record.supervisionResultadoEsperado),
    resultadoObservado,
  };
}

function fromAudit(audit: RegistroAuditoria, names: UserNames): SupervisorLogEntry {
  // Everything that isn't "PDV" counts as coaching, an audit without a type included.
  const isShop = audit.tipo === 'PDV';
  const recordType = isShop ? 'AUDITORIA_PDV' : 'COACHING';
  const supervisorId = toTrimmedText(audit.supervisorId);
  const score = toFiniteNumber(audit.puntajeTotal);
  // The label rounds the score, while colour and critical flag use it as it is: 69.6 shows
  // "70/100" in amber and is critical. An audit without an id gets one from its date and
  // supervisor, and an empty sourceId, which LogEntryDetail refuses to delete. The two kinds keep
  // their follow-up date and commitment in different fields, and neither passes isClosed, so an
  // audit is never shown as closed.
  return {
    id: `${recordType.toLowerCase()}_${audit.id ?? `${audit.fecha}_${supervisorId}`}`,
    sourceId: audit.id ?? '',
    sourceCollection: 'registros_auditorias',
    fecha: audit.fecha,
    createdAtMs: readTimestampMillis(audit.createdAt),
    supervisorId,
    supervisorNombre: firstFilledText(names.get(supervisorId), supervisorId, 'Supervisor'),
    recordType,
    coverage: isShop
      ? firstFilledText(audit.clienteNombre, 'Cliente auditado')
      : firstFilledText(audit.vendedorNombre, 'Vendedor acompañado'),
    statusLabel: `${Math.round(score)}/100`,
    statusStyle: scoreTone(score),
    ...(isShop
      ? tracking(
          toTrimmedText(audit.fechaCompromiso),
          firstFilledText(audit.accionCorrectiva, audit.responsableAccion),
        )
      : tracking(
          toTrimmedText(audit.fechaSeguimiento),
          firstFilledText(audit.compromisoClave, audit.planMejora),
        )),
    isCritical:
      CRITICAL_LEVELS.includes(normalizeIdentifier(audit.criticidad)) || score < LOWEST_SOUND_SCORE,
    clienteNombre: toTrimmedText(audit.clienteNombre),
    hallazgo: toTrimmedText(audit.hallazgoClave),
    comentarios: toTrimmedText(audit.comentarios),
    accion: toTrimmedText(audit.accionCorrectiva),
    compromiso: toTrimmedText(isShop ? audit.responsableAccion : audit.compromisoClave),
    resultadoEsperado: toTrimmedText(audit.resultadoEsperado),
    score,
    criticidad: toTrimmedText(audit.criticidad),
    responsable: toTrimmedText(audit.responsableAccion),
    fortaleza: toTrimmedText(audit.fortalezaObservada),
    brecha: toTrimmedText(audit.brechaPrincipal),
    planMejora: toTrimmedText(audit.planMejora),
    fotoUrl: toTrimmedText(audit.fotoUrl),
    checklist: audit.checklist,
  };
}

/** Newest first. */
export function buildLog(
  summaries: readonly ResumenDiario[],
  audits: readonly RegistroAuditoria[],
  names: UserNames,
): SupervisorLogEntry[] {
  // Entries of the same day, where laterDayFirst gives 0, are ordered by creation time. The sort
  // works on the new array, so the lists passed in keep their order.
  return [
    ...summaries.filter(isIntervention).map((record) => fromIntervention(record, names)),
    ...audits.map((audit) => fromAudit(audit, names)),
  ].sort((a, b) => laterDayFirst(a.fecha, b.fecha) || b.createdAtMs - a.createdAtMs);
}
