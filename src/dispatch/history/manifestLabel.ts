import { readTimestampDate } from '@/core/time/timestamps';
import type { ManifiestoEntrega } from '@/dispatch/manifests/manifestRecords';

/** The manifest's number, else "#" and the last six characters of its id. */
export function getManifestLabel({ numeroManifiesto, id }: ManifiestoEntrega): string {
  return numeroManifiesto || `#${id.slice(-6)}`;
}

const MOMENT = new Intl.DateTimeFormat('es-CO', { dateStyle: 'medium', timeStyle: 'short' });
const DAY = new Intl.DateTimeFormat('es-CO', { dateStyle: 'medium' });

/** Date and time in Colombian form; "" when it can't be read. */
export function showMoment(value: unknown): string {
  const date = readTimestampDate(value);
  return date ? MOMENT.format(date) : '';
}

/** When the manifest was made; older ones hold the day alone. "" when it can't be read. */
export function showManifestDate({ fecha }: ManifiestoEntrega): string {
  if (typeof fecha !== 'string') return showMoment(fecha);
  // A day with hyphens would be read as midnight in London, which here is the day before.
  const date = readTimestampDate(fecha.length === 10 ? fecha.replaceAll('-', '/') : fecha);
  return date ? DAY.format(date) : '';
}
