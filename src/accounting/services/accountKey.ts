import { stripAccents } from '@/core/text/foldText';

/** Without accents, in upper case, blanks collapsed: for comparing account codes and names. */
export function normalizeAccountKey(value: unknown): string {
  return stripAccents(String(value ?? ''))
    .replace(/\s+/g, ' ')
    .trim()
    .toUpperCase();
}
