import { formatDay, formatMoment } from '@/core/formatting/dateFormats';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';

/** The manifest's number, else "#" and the last six characters of its id. */
export function getManifestLabel({ numeroManifiesto, id }: ManifiestoEntrega): string {
  return numeroManifiesto || `#${id.slice(-6)}`;
}

/** When the manifest was made; older ones hold the day alone. "" when it can't be read. */
export function showManifestDate({ fecha }: ManifiestoEntrega): string {
  return typeof fecha === 'string' ? formatDay(fecha, 'medium') : formatMoment(fecha, 'medium');
}
