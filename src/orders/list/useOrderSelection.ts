import { useState } from 'react';

export interface OrderSelection {
  /** Order ids, as they were ticked. */
  ids: string[];
  has(orderId: string): boolean;
  toggle(orderId: string): void;
  /** In place of what was selected. */
  replace(orderIds: string[]): void;
  clear(): void;
}

/** Outlives paging, filters and changes of the list. */
export function useOrderSelection(): OrderSelection {
  const [ids, setIds] = useState<string[]>([]);
  const known = new Set(ids);
  return {
    ids,
    has: (orderId) => known.has(orderId),
    toggle: (orderId) =>
      setIds((current) =>
        current.includes(orderId) ? current.filter((id) => id !== orderId) : [...current, orderId],
      ),
    replace: setIds,
    clear: () => setIds([]),
  };
}
