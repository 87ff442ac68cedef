import { createContext } from 'react';

/**
 * The App's short lists whose first answer hasn't come. A screen asks before it says that one of them is empty.
 *
 * The long ones (orders, visits, purchases) have the prop `historicalDataReady` beside them: nearly every figure needs
 * it, and the type check sees where it is forgotten.
 */
export interface AwaitedLists {
  indicators: boolean;
  incentives: boolean;
  products: boolean;
  /** Neither the cloud nor this device has told the price lists: no price can be worked out yet. */
  priceLists: boolean;
  /** The sellers' quotas; for good where the role may not read the pay rules. */
  quotas: boolean;
  /** The pay rules are being read. What they hold is known soon, or never will be. */
  payRules: boolean;
}

export const NOTHING_AWAITED: AwaitedLists = {
  indicators: false,
  incentives: false,
  products: false,
  priceLists: false,
  quotas: false,
  payRules: false,
};

export const AwaitedListsContext = createContext(NOTHING_AWAITED);
