import type { Pedido } from '@/core/records/orderRecord';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { DispatchIcon } from '@/dispatch/control-tower/DispatchIcon';
import { OrderClient } from '@/dispatch/control-tower/OrderClient';
import { OrderWorth } from '@/dispatch/control-tower/OrderWorth';
import { nameOrderClient } from '@/dispatch/control-tower/orderClientNames';
import { orderStateColor } from '@/dispatch/control-tower/orderStateColor';
import styles from './OrderParcel.module.css';

/** The day as it was written, DD/MM/YYYY: a date object would move it to the device's time zone. */
function showInvoice({ facturaNum, fecha }: Pedido): string {
  if (!facturaNum) return '-';
  const day = String(fecha ?? '').split('T')[0] ?? '';
  return `#${facturaNum} - ${day.split('-').reverse().join('/')}`;
}

export interface OrderParcelProps {
  order: Pedido;
  /** Place in the list, from 0. */
  index: number;
  isPicked: boolean;
  onToggle(orderId: string): void;
  /** For rows of a list that draws only what is in sight. */
  measure?(row: Element | null): void;
}

/** An order that can be put on a manifest or taken off. */
export function OrderParcel({ order, index, isPicked, onToggle, measure }: OrderParcelProps) {
  const { findClient, isBusy } = useControlTower();
  const client = findClient(order.clienteId);
  const { business } = nameOrderClient(order, client);
  const stateColor = {
    '--state-color': orderStateColor(order.estado),
  };
  return (
    <li
      ref={measure}
      data-index={index}
      className={isPicked ? `${styles.parcel} ${styles.picked}` : styles.parcel}
    >
      <span className={styles.place}>{index + 1}</span>
      <OrderClient order={order} client={client}>
        {showInvoice(order)}
        {order.entregaInfo?.reprogramado === true ? (
          <span className={`badge ${styles.resent}`}>REENVÍO</span>
        ) : null}
      </OrderClient>
      <OrderWorth order={order}>
        <span
          className={`pill ${order.estado === 'FACTURADO' ? 'ok' : ''} ${styles.state}`}
          style={stateColor}
        >
          {order.estado || 'N/A'}
        </span>
      </OrderWorth>
      <button
        type="button"
        className={styles.toggle}
        title={isPicked ? 'Quitar pedido del manifiesto' : 'Agregar pedido al manifiesto'}
        aria-label={`${isPicked ? 'Quitar' : 'Agregar'} ${business}`}
        disabled={isBusy}
        onClick={() => onToggle(order.id)}
      >
        <DispatchIcon name={isPicked ? 'close' : 'plus'} size={20} />
      </button>
    </li>
  );
}
