import type { ReactNode } from 'react';
import type { Pedido } from '@/core/records/orderRecord';
import { devicePesos } from '@/dispatch/control-tower/devicePesos';
import styles from './OrderRow.module.css';

interface OrderWorthProps {
  order: Pedido;
  /** The pill with the order's state. */
  children: ReactNode;
}

/** What an order comes to and how it stands, in a row of a list. */
export function OrderWorth({ order, children }: OrderWorthProps) {
  return (
    <p className={styles.worth}>
      {devicePesos(order.total)}
      {children}
    </p>
  );
}
