import { createContext } from 'react';

/** The App's lists whose first answer hasn't come. A screen asks before it says that one of them is empty. */
export interface AwaitedLists {
  indicators: boolean;
  incentives: boolean;
  products: boolean;
  /** The sellers' quotas; for good where the role may not read the pay rules. */
  quotas: boolean;
}

export const AwaitedListsContext = createContext<AwaitedLists>({
  indicators: false,
  incentives: false,
  products: false,
  quotas: false,
});
