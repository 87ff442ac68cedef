import { readOnce } from '@/core/functions/readOnce';
import { foldText } from '@/core/text/foldText';

/**
 * Comparison form of a name: lower case, accents off, only the letters a to z and digits. The same few names come back
 * for every product and every order of a list.
 */
export const foldedKey: (value: unknown) => string = readOnce((value: unknown) =>
  foldText(value).replace(/[^a-z0-9]/g, ''),
);
