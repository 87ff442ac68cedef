import { useRef, useState } from 'react';
import { type HeldOrder, NO_ORDER, toDraft } from '@/seller/order/heldOrder';
import { removeOrderDraft, writeOrderDraft } from '@/seller/order/orderDraft';

/** Keeps its identity. */
export interface OrderHolder {
  /** For handlers: with every change made since the last drawing. */
  latest(): HeldOrder;
  /** Puts another order on the card. */
  replace(order: HeldOrder): void;
  /** Changes the order on the card; the draft of a new one follows, and goes with its last line. */
  change(fields: Partial<HeldOrder>): void;
}

export function useHeldOrder(): [HeldOrder, OrderHolder] {
  const [held, show] = useState(NO_ORDER);
  const latestRef = useRef(NO_ORDER);

  const replace = (order: HeldOrder) => {
    latestRef.current = order;
    show(order);
  };
  const change = (fields: Partial<HeldOrder>) => {
    const order = { ...latestRef.current, ...fields };
    replace(order);
    if (order.saved || !order.userId || !order.clientId) return;
    if (order.lines.length > 0) writeOrderDraft(toDraft(order));
    else if (fields.lines) removeOrderDraft(order.userId, order.clientId, order.date);
  };
  return [held, { latest: () => latestRef.current, replace, change }];
}
