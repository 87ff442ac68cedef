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
  /**
   * Locks the new order of this request id until the returned function is called, also when it comes back from its
   * draft: the stored order will replace it, and with it whatever was changed meanwhile.
   */
  lockWhileSent(requestId: string): () => void;
  isBeingSent(requestId: string): boolean;
}

export function useHeldOrder(): [HeldOrder, OrderHolder] {
  const [held, show] = useState(NO_ORDER);
  const latestRef = useRef(NO_ORDER);
  const sentRequestRef = useRef<string>(null);

  const replace = (given: HeldOrder) => {
    const needsLock = given.requestId === sentRequestRef.current && !given.isLocked;
    const order = needsLock ? { ...given, isLocked: true } : given;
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
  const lockWhileSent = (requestId: string) => {
    sentRequestRef.current = requestId;
    replace(latestRef.current);
    return () => {
      sentRequestRef.current = null;
      const shown = latestRef.current;
      if (shown.requestId === requestId) replace({ ...shown, isLocked: false });
    };
  };
  const isBeingSent = (requestId: string) => sentRequestRef.current === requestId;
  const latest = () => latestRef.current;
  return [held, { latest, replace, change, lockWhileSent, isBeingSent }];
}
