import type { ListaPrecios } from '@/core/records/maestroItem';
import { findNamedPriceList } from '@/core/rules/priceLists';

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
  const list = chosenName
    ? lists.find(({ nombre }) => nombre === chosenName)
    : (findNamedPriceList(lists, clientList) ?? lists.find(({ activa }) => activa) ?? lists[0]);
  return { id: list?.id ?? chosenName, name: list?.nombre ?? chosenName };
}
