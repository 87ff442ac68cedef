import { isDocumentId } from '@/core/documents/documentIds';
import { textOf } from '../../access/person';
import { CallableError, type Value } from '../../contract';

/** What was sent can't be right. */
export const invalid = (message: string) => new CallableError('invalid-argument', message);

/** What was sent doesn't fit what is stored. */
export const refused = (message: string) => new CallableError('failed-precondition', message);

export const trimmedOf = (value: Value | undefined): string => textOf(value).trim();

export { isDocumentId };

/** An id that may go into a path. */
export function requireId(value: Value | undefined, label: string): string {
  const id = trimmedOf(value);
  if (!isDocumentId(id) || id.length > 200) throw invalid(`${label} inválido.`);
  return id;
}

/** YYYY-MM-DD, and in the calendar. */
export function isRealDay(text: string): boolean {
  const moment = new Date(`${text}T00:00:00Z`);
  return !Number.isNaN(moment.getTime()) && moment.toISOString().slice(0, 10) === text;
}

export function requireDay(value: Value | undefined): string {
  const day = trimmedOf(value);
  if (!isRealDay(day)) throw invalid('La fecha no es válida.');
  return day;
}
