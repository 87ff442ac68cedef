import { useRead } from '@/controls/useRead';
import type { Pedido } from '@/core/records/orderRecord';
import { type FavouriteProduct, type SuggestedProduct, suggestProducts } from './clientProducts';

const NONE: readonly SuggestedProduct[] = [];

/** The client's suggestions; none until they are worked out, and those of before while orders change. */
export function useSuggestedProducts(
  allOrders: readonly Pedido[],
  clientCode: string,
  favourites: readonly FavouriteProduct[],
): readonly SuggestedProduct[] {
  const { data } = useRead(clientCode, () => suggestProducts(allOrders, clientCode, favourites), {
    refreshOn: [allOrders, favourites],
  });
  return data ?? NONE;
}
