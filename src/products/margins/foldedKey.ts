import { foldText } from '@/core/text/foldText';

/** The same few names come back for every product and every order of a list. */
const folded = new Map<string, string>();

/** Comparison form of a name: lower case, accents off, only the letters a to z and digits. */
export function foldedKey(value: unknown): string {
  const text = String(value ?? '');
  let key = folded.get(text);
  if (key === undefined) {
    key = foldText(text).replace(/[^a-z0-9]/g, '');
    folded.set(text, key);
  }
  return key;
}
