const COMBINING_MARKS = /\p{M}+/gu;

/** The text without accents and other combining marks; case and blanks stay. */
export function stripAccents(text: string): string {
  return text.normalize('NFD').replace(COMBINING_MARKS, '');
}

/**
 * Text of the value without accents, in lower case and trimmed, for comparing and searching; "" for a missing value.
 */
export function foldText(value: unknown): string {
  return stripAccents(String(value ?? ''))
    .toLowerCase()
    .trim();
}

/** Code of a state for comparing: upper case, no accents, blanks as "_"; "En ruta" gives "EN_RUTA". */
export function normalizeStatusCode(value: unknown): string {
  return stripAccents(String(value ?? ''))
    .toUpperCase()
    .trim()
    .replace(/\s+/g, '_');
}
