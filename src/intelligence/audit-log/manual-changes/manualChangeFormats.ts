/*
 * Turns an entry of the manual change log into what the table shows: its values as text, a label
 * for its type and a tone for its badge, each chosen from the type code.
 */
import { formatAccountingAmount } from '@/core/formatting/accountingAmounts';
import { formatCount } from '@/core/formatting/numberFormats';
import { toTrimmedText } from '@/core/text/trimmedText';
import { containsAny, underscored, upperText } from '@/intelligence/audit-log/auditValues';
import type { Tone } from '@/intelligence/audit-log/table/badgeTones';

/** An old or new value as text; `kind` is the entry's `tipoCambio`. */
export function fmtVal(value: unknown, kind: string): string {
  const number = Number(value);
  // `Number('')` and `Number(null)` are 0, so blank values are turned away here before they could
  // show as a zero. Text that is no number comes back as it is.
  if (!toTrimmedText(value) || !Number.isFinite(number)) return String(value ?? '');
  const isMoney = containsAny(upperText(kind), 'COSTO', 'PRECIO');
  return isMoney ? formatAccountingAmount(number) : formatCount(number);
}

export const formatManualTypeLabel = (kind: string): string =>
  upperText(kind).replace(/[_\s]+/g, ' ') || '-';

const TONES = new Map<string, Tone>([
  ['STOCK', 'blue'],
  ['COSTO', 'amber'],
  ['NOMBRE', 'indigo'],
  ['CATEGORIA', 'purple'],
  ['PRESENTACION', 'pink'],
  ['MIN_PEDIDO', 'orange'],
  ['VALIDA_STOCK', 'teal'],
  ['EMPAQUE', 'sky'],
]);

export function manualTypeTone(kind: string): Tone {
  const code = underscored(kind);
  // The prefix test lets a price type of any suffix be green without an entry in the map.
  return code.startsWith('PRECIO') ? 'green' : (TONES.get(code) ?? 'grey');
}
