import { stripAccents } from '@/core/text/foldText';

function toKeyParts(part: unknown): string[] {
  if (Array.isArray(part)) return part.flatMap(toKeyParts);
  const text = stripAccents(String(part || ''))
    .toUpperCase()
    .replace(/[^A-Z0-9._:-]+/g, '_')
    .replace(/^_+|_+$/g, '');
  return text ? [text] : [];
}

/** Names one stock movement; a part may be a list of parts. The number 0 drops out, the text "0" stays. */
export function buildMovementKey(...parts: unknown[]): string {
  return toKeyParts(parts).join('|');
}

/** Eight hexadecimal digits: "foobar" gives "bf9cf968". */
export function fnv1aHex(text: string): string {
  let hash = 0x811c9dc5;
  for (let place = 0; place < text.length; place++) {
    hash = Math.imul(hash ^ text.charCodeAt(place), 0x01000193);
  }
  return (hash >>> 0).toString(16).padStart(8, '0');
}
