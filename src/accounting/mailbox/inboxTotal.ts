import type { FacturaElectronicaInbox } from '@/accounting/mailbox/inboxRecord';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { roundToCents } from '@/core/formatting/roundToCents';

/** A label may end a longer one, so "total" also finds "valor total" and "gran total". */
const LABEL = String.raw`total(?:\s*(?:a\s*pagar|factura|documento|general|neto|venta))?|(?:valor|saldo)\s*a\s*pagar|amount\s*due`;
const CURRENCY = String.raw`COP|COL\$|\$`;
/** It ends with its line: a file called "20418.pdf" adds no digits to the subject's amount. */
const AMOUNT = String.raw`\d[\d .,']{2,}`;

const LABELLED_AMOUNT = new RegExp(
  String.raw`(?:${LABEL})\s*[:-]?\s*(?:${CURRENCY})?\s*(${AMOUNT})`,
  'gi',
);
const CURRENCY_AMOUNT = new RegExp(String.raw`(?:${CURRENCY})\s*(${AMOUNT})`, 'gi');

/** An amount in any usual way of writing; a last mark with one or two digits behind it is the decimal one. 0 for none. */
export function parseLooseAmount(text: string): number {
  const kept = text.replace(/[^\d.,-]/g, '');
  if (kept.includes('-')) return 0;
  const [, whole, mark, cents] = /^(.*)([.,])(\d{1,2})$/.exec(kept) ?? [];
  if (mark && whole?.includes(mark)) return 0;
  return roundToCents(`${(whole ?? kept).replace(/[.,]/g, '')}.${cents ?? 0}`);
}

function largestAmount(text: string, pattern: RegExp): number {
  let largest = 0;
  for (const [, amount = ''] of text.matchAll(pattern)) {
    // The full stop of a sentence would turn "119.000,00." into a hundred times as much.
    largest = Math.max(largest, parseLooseAmount(amount.replace(/\D+$/, '')));
  }
  return largest;
}

/** Pesos: the total that the server read, else the largest that the mail names; 0 without one. */
export function readInboxTotal(record: FacturaElectronicaInbox): number {
  const stored = toFiniteNumber(record.total);
  if (stored > 0) return stored;
  const text = [record.asuntoCorreo, record.snippet, ...(record.attachmentNames ?? [])]
    .map((line) => line?.replace(/\s+/g, ' ').trim())
    .filter(Boolean)
    .join('\n');
  return largestAmount(text, LABELLED_AMOUNT) || largestAmount(text, CURRENCY_AMOUNT);
}
