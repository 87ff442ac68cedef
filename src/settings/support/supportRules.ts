/*
 * Works out when a ticket is due and how it stands against that time, and words moments and spans
 * in Spanish. A stored due time goes before one computed from creation and priority. The state
 * then follows from the margin between the due time and either the resolution or the current
 * moment, which the caller passes in. Label, colours and flags are built together in one result.
 */
import { formatMoment } from '@/core/formatting/dateFormats';
import { readTimestampMillis } from '@/core/time/timestamps';
import type { SoporteIncidencia, SoporteTicket } from '@/settings/support/supportRecords';
import {
  SUPPORT_TONES,
  type SupportStyle,
  slaHoursForPriority,
} from '@/settings/support/supportVocabulary';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
/**
 * The limit itself still counts as due soon.
 */
const DUE_SOON = 4 * HOUR;

export const formatSupportDateTime = (value: unknown): string =>
  formatMoment(value, {
    year: 'numeric',
    month: 'short',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
  }) || 'Sin fecha';

/** When a ticket or an incident was last changed, as text. */
export const formatLastChange = ({
  updatedAt,
  createdAt,
}: SoporteTicket | SoporteIncidencia): string => formatSupportDateTime(updatedAt || createdAt);

/** Without "#". */
export const ticketShortCode = (ticketId: string): string => ticketId.slice(0, 8).toUpperCase();

/**
 * Adds plain elapsed hours; nights and weekends count like any other time.
 */
export const slaDueDate = (priority: string, from: Date): Date =>
  new Date(from.getTime() + slaHoursForPriority(priority) * HOUR);

/**
 * Drops the sign, so the caller's wording has to say whether time is left or exceeded. The unit is
 * chosen before rounding: 36 hours give "2d", 23.6 hours give "24h". Less than a minute is shown
 * as "1m".
 */
function formatSlaDuration(millis: number): string {
  const span = Math.abs(millis);
  if (span >= DAY) return `${Math.round(span / DAY)}d`;
  if (span >= HOUR) return `${Math.round(span / HOUR)}h`;
  return `${Math.max(1, Math.round(span / MINUTE))}m`;
}

export interface SlaState extends SupportStyle {
  detail: string;
  isOverdue: boolean;
  isDueSoon: boolean;
  /** 0 without a due time. */
  dueAtMillis: number;
}

type TimedTicket = Partial<Pick<SoporteTicket, 'resolvedAt' | 'slaDueAt' | 'createdAt'>> & {
  priority: string;
};

/**
 * Without a creation time the result stays 0; adding the hours to 0 would produce a due time in
 * 1970.
 */
function readDueMillis({ slaDueAt, createdAt, priority }: TimedTicket): number {
  const created = readTimestampMillis(createdAt);
  return (
    readTimestampMillis(slaDueAt) || (created && created + slaHoursForPriority(priority) * HOUR)
  );
}

/** Goes by the time of resolution alone, whatever the ticket's status. */
export function computeSlaState(ticket: TimedTicket, now: Date): SlaState {
  const dueAtMillis = readDueMillis(ticket);
  const resolvedAt = readTimestampMillis(ticket.resolvedAt);
  // Resolution stops the clock: from then on the margin no longer depends on `now`. Negative means
  // late.
  const margin = dueAtMillis - (resolvedAt || now.getTime());
  const span = formatSlaDuration(margin);
  // Both flags are derived from the tone, so they cannot disagree with the colours. A ticket
  // resolved late is red and therefore counts as overdue too.
  const state = (label: string, detail: string, tone: keyof typeof SUPPORT_TONES): SlaState => ({
    label,
    detail,
    ...SUPPORT_TONES[tone],
    isOverdue: tone === 'red',
    isDueSoon: tone === 'amber',
    dueAtMillis,
  });

  // Has to come before the margin is judged, because a due time of 0 would look decades late.
  if (!dueAtMillis) return state('Sin SLA', 'Sin objetivo', 'grey');
  if (resolvedAt) {
    return margin < 0
      ? state('Resuelto fuera de SLA', `Venció por ${span}`, 'red')
      : state('Cumplido', `Resuelto con ${span} de margen`, 'green');
  }
  if (margin < 0) return state('SLA vencido', `Vencido hace ${span}`, 'red');
  return margin <= DUE_SOON
    ? state('Por vencer', `Vence en ${span}`, 'amber')
    : state('En SLA', `Vence en ${span}`, 'blue');
}
