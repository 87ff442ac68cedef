import type { ReactNode } from 'react';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { nameOrderClient } from '@/dispatch/control-tower/orderClientNames';
import styles from './OrderRow.module.css';

interface OrderClientProps {
  order: Pedido;
  client: Cliente | undefined;
  /** What tells this order from the client's others. */
  children: ReactNode;
}

/** Whom an order goes to and where, in a row of a list. */
export function OrderClient({ order, client, children }: OrderClientProps) {
  const { business, contact } = nameOrderClient(order, client);
  const address = [
    order.ciudad || client?.ciudad,
    client?.direccion,
    client?.celular || client?.telefono,
  ];
  return (
    <div className={styles.about}>
      <b>{business}</b>
      {contact && contact !== business ? <small>{contact}</small> : null}
      <small>{children}</small>
      <small>{address.map((part) => part || '-').join(' · ')}</small>
    </div>
  );
}
