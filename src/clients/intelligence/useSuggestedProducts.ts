import { useEffect, useState } from 'react';
import type { Pedido } from '@/orders/record/orderRecord';
import { type FavouriteProduct, type SuggestedProduct, suggestProducts } from './clientProducts';

interface Suggestions {
  clientCode: string;
  products: readonly SuggestedProduct[];
}

const NONE: readonly SuggestedProduct[] = [];

/** The client's suggestions; none until they are worked out, and those of before while orders change. */
export function useSuggestedProducts(
  allOrders: readonly Pedido[],
  clientCode: string,
  favourites: readonly FavouriteProduct[],
): readonly SuggestedProduct[] {
  const [suggestions, setSuggestions] = useState<Suggestions>({ clientCode, products: NONE });

  useEffect(() => {
    let isCurrent = true;
    void suggestProducts(allOrders, clientCode, favourites).then((products) => {
      if (isCurrent) setSuggestions({ clientCode, products });
    });
    return () => {
      isCurrent = false;
    };
  }, [allOrders, clientCode, favourites]);

  return suggestions.clientCode === clientCode ? suggestions.products : NONE;
}
