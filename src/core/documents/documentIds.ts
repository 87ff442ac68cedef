/** Whether the text names one document, and no other place in the database. */
export const isDocumentId = (id: string): boolean =>
  id !== '' && id !== '.' && id !== '..' && !id.includes('/');

/**
 * The trimmed id when it can name a document; rejects an empty one, ".", ".." and any id that holds "/",
 * which would name another place in the database. For every write to an id that somebody typed.
 */
export function requireDocumentId(id: string): string {
  const trimmed = String(id ?? '').trim();
  if (!trimmed) throw new Error('Falta el código del documento.');
  if (!isDocumentId(trimmed)) {
    throw new Error(
      `El código "${trimmed}" no es válido: no puede contener "/" ni ser solo puntos.`,
    );
  }
  return trimmed;
}
