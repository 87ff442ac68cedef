import { createContext, use } from 'react';

/** The lists that the App holds for its screens, each with its name in a sentence. */
const LISTS = {
  clients: 'Los clientes',
  products: 'Los productos',
  offers: 'Las ofertas',
  orders: 'Los pedidos',
  visits: 'Las visitas',
  purchases: 'Las facturas de compra',
  comments: 'Los comentarios',
  users: 'Los usuarios',
  roles: 'Los roles',
  indicators: 'Los indicadores',
  incentives: 'Los incentivos',
  /** The company's name, NIT and the rest. */
  settings: 'Los ajustes',
  /** Neither the cloud nor this device has told the price lists: no price can be worked out yet. */
  priceLists: 'Las listas de precios',
  /** The pay rules are being read. What they hold is known soon, or never will be. */
  payRules: 'Las reglas de pago',
};

export type AppList = keyof typeof LISTS;

/**
 * Which of the App's lists are still on their way: neither the device nor the cloud has told them, so an empty one means
 * nothing. One that the role may not read, or that the open screen does without, isn't awaited.
 */
export interface AwaitedLists extends Readonly<Record<AppList, boolean>> {
  /**
   * Where they come from: "device" while that restores what it holds, which needs no connection; "nowhere" while the
   * server can't be reached and the device holds nothing.
   */
  source: 'device' | 'server' | 'nowhere';
  /** The sellers' quotas aren't known; for good where the role may not read the pay rules. */
  quotas: boolean;
  /** The products on screen are those that this device remembers: the server may have others by now. */
  rememberedProducts: boolean;
}

export const NOTHING_AWAITED: AwaitedLists = {
  clients: false,
  products: false,
  offers: false,
  orders: false,
  visits: false,
  purchases: false,
  comments: false,
  users: false,
  roles: false,
  indicators: false,
  incentives: false,
  settings: false,
  priceLists: false,
  payRules: false,
  source: 'server',
  quotas: false,
  rememberedProducts: false,
};

export const AwaitedListsContext = createContext(NOTHING_AWAITED);

/** True while one of the lists is on its way: nothing can be said about what they hold. */
export function useIsAwaited(...lists: readonly AppList[]): boolean {
  const awaited = use(AwaitedListsContext);
  return lists.some((list) => awaited[list]);
}

const stillLoading = (list: AppList) =>
  `${LISTS[list]} aún se están cargando. Intenta de nuevo en un momento.`;

/** Why nothing may be written yet on the strength of these lists; null once they are here. */
export function awaitedText(awaited: AwaitedLists, ...lists: readonly AppList[]): string | null {
  const missing = lists.find((list) => awaited[list]);
  return missing ? stillLoading(missing) : null;
}

/** The same, thrown. */
export function requireLists(awaited: AwaitedLists, ...lists: readonly AppList[]): void {
  const text = awaitedText(awaited, ...lists);
  if (text) throw new Error(text);
}

/** For a change of many products at once, which would write what this device remembers over the office's changes. */
export function requireCurrentProducts(awaited: AwaitedLists): void {
  if (awaited.rememberedProducts) throw new Error(stillLoading('products'));
}
