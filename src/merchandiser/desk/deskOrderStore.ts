import { type DeskOrder, startOrder } from '@/merchandiser/desk/deskOrder';

/** Handlers and late answers read the order here, with every change made since the last drawing. */
export interface DeskOrderStore {
  latest(): DeskOrder;
  replace(order: DeskOrder): void;
  change(fields: Partial<DeskOrder>): void;
  subscribe(listener: () => void): () => void;
  /** Request ids whose outcome the merchandiser has been told. */
  announced: Set<string>;
}

export function createDeskOrderStore(): DeskOrderStore {
  let held = startOrder('');
  const listeners = new Set<() => void>();
  const replace = (order: DeskOrder) => {
    held = order;
    for (const listener of listeners) listener();
  };
  return {
    latest: () => held,
    replace,
    change: (fields) => replace({ ...held, ...fields }),
    subscribe(listener) {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    announced: new Set(),
  };
}
