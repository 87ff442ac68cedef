import type { ListaPrecios } from '@/core/records/maestroItem';
import { toTrimmedText } from '@/core/text/trimmedText';

export interface OrderPriceList {
  id: string;
  name: string;
}

/** The list chosen for the order, else the client's, else the first active one; empty texts without any. */
export function findOrderPriceList(
  lists: readonly ListaPrecios[],
  clientList: string | undefined,
  chosenName: string,
): OrderPriceList {
  const clientListName = toTrimmedText(clientList).toLowerCase();
  const list = chosenName
    ? lists.find(({ nombre }) => nombre === chosenName)
    : (lists.find(({ id }) => id === clientList) ??
      lists.find(({ nombre }) => toTrimmedText(nombre).toLowerCase() === clientListName) ??
      lists.find(({ activa }) => activa) ??
      lists[0]);
  return { id: list?.id ?? chosenName, name: list?.nombre ?? chosenName };
}
