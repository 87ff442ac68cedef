import type { MaestroItem } from '@/core/records/maestroItem';
import { foldedKey } from '@/core/text/foldedKey';

/** Id of the payment term that a sheet calls by its name or its id; undefined for a term that the company hasn't got. */
export function findPaymentTermId(
  terms: readonly MaestroItem[],
  text: string | undefined,
): string | undefined {
  const key = foldedKey(text);
  return key
    ? terms.find(({ id, nombre }) => id === text || foldedKey(nombre) === key)?.id
    : undefined;
}
