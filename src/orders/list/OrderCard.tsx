/*
 * Shows one order as a card, with its numbers, client, total, state, details and the same action
 * buttons as `OrderActions` draws elsewhere. What it shows comes ready in `row`, and clicks on its
 * controls go to the callbacks in `actions`. The card keeps no state, and clicks beside its
 * controls travel on to whatever surrounds the list.
 */
import { Phone } from 'lucide-react';
import type { MouseEvent } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { formatCOP } from '@/core/formatting/money';
import { OrderActions, type OrderActionsContext } from '@/orders/list/OrderActions';
import { OrderStatusBadge } from '@/orders/list/OrderStatusBadge';
import { ElectronicNumber } from '@/orders/list/OrdersTable';
import type { OrderRow } from '@/orders/list/orderRow';
import styles from './OrderCard.module.css';

interface OrderCardProps {
  row: OrderRow;
  isSelected: boolean;
  /**
   * Also used by the card itself: the electronic number opens the order through `onView`.
   */
  actions: OrderActionsContext;
}

/** The home around the list may have plans of its own for clicks; those on a control are the control's. */
function keepControlClicks(event: MouseEvent) {
  // `closest` is needed because the target may be the icon inside a button. The control's own
  // handler has already run by the time the card stops the event.
  if (event.target instanceof Element && event.target.closest('a, button')) event.stopPropagation();
}

/** One order on a phone. */
export function OrderCard({ row, isSelected, actions }: OrderCardProps) {
  // The phone is shown as written, but its link drops the spaces: '300 12 34' becomes
  // 'tel:3001234'.
  const { order, phone } = row;
  // While the clients are still awaited, a missing phone may yet arrive, so the card doesn't claim
  // that there is none.
  const noPhone = useIsAwaited('clients') ? '…' : 'Sin Celular';
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: only holds clicks back, the controls are inside
    <article
      className={`card ${styles.card}${isSelected ? ` ${styles.selected}` : ''}`}
      onClick={keepControlClicks}
    >
      <p className={styles.numbers}>
        {row.number}
        {row.electronicNumber ? (
          <ElectronicNumber number={row.electronicNumber} onOpen={() => actions.onView(order.id)} />
        ) : null}
      </p>
      <h2 className={styles.business}>{row.business}</h2>
      {row.contact ? <p className={styles.contact}>{row.contact}</p> : null}
      <b className={styles.total}>{formatCOP(order.total)}</b>
      <div className={styles.state}>
        <OrderStatusBadge state={order.estado} />
      </div>
      <ul className={styles.details}>
        <li>
          {phone ? (
            <a className="reach" href={`tel:${phone.replace(/\s+/g, '')}`}>
              <Phone aria-hidden="true" />
              {phone}
            </a>
          ) : (
            noPhone
          )}
        </li>
        <li>{`${row.lines} items`}</li>
        <li>{row.day}</li>
        <li>{order.hora || '--:--'}</li>
      </ul>
      <div className="card-tools">
        <OrderActions row={row} context={actions} />
      </div>
    </article>
  );
}
