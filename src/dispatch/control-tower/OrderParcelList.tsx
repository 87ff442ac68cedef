import { EmptyState } from '@/controls/EmptyState';
import { useListWindow } from '@/controls/useListWindow';
import type { Pedido } from '@/core/records/orderRecord';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { OrderParcel } from '@/dispatch/control-tower/OrderParcel';

const ROW = { height: 86 };
const PHONE_ROW = { height: 113 };

interface OrderParcelListProps {
  orders: readonly Pedido[];
  pickedIds?: readonly string[];
  onToggle(orderId: string): void;
  /** Shown in place of an empty list. */
  none: string;
  className?: string;
}

/**
 * Orders to choose from, of which only those in sight are drawn. It is drawn anew at each turn of the wheel: what
 * looks for the orders belongs outside.
 */
export function OrderParcelList({
  orders,
  pickedIds,
  onToggle,
  none,
  className = '',
}: OrderParcelListProps) {
  const { isNarrow } = useControlTower();
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } =
    useListWindow<HTMLOListElement>(orders.length, isNarrow ? PHONE_ROW : ROW);
  if (!orders.length) return <EmptyState list="orders" message={none} />;
  const picked = new Set(pickedIds);
  return (
    <ol ref={listRef} className={`list ${className}`}>
      {spaceBefore > 0 ? <li aria-hidden="true" style={{ height: spaceBefore }} /> : null}
      {orders.slice(first, end).map((order, place) => (
        <OrderParcel
          key={order.id}
          order={order}
          index={first + place}
          isPicked={picked.has(order.id)}
          onToggle={onToggle}
          measure={measureRow}
        />
      ))}
      {spaceAfter > 0 ? <li aria-hidden="true" style={{ height: spaceAfter }} /> : null}
    </ol>
  );
}
