import { useAction } from '@/controls/useAction';
import type { ConfirmedPurchaseOrder } from '@/intelligence/inventory-health/draft-order/draftPurchaseOrder';
import { shareConfirmedOrder } from '@/intelligence/inventory-health/draft-order/purchaseOrderShare';
import { exportConfirmedOrder } from '@/intelligence/inventory-health/draft-order/purchaseOrderWorkbook';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { formatPesos } from '@/intelligence/inventory-health/shared/inventoryFormats';
import styles from './draftOrder.module.css';

export function ConfirmedOrderCard({ order }: { order: ConfirmedPurchaseOrder }) {
  const { editConfirmedOrder, deleteConfirmedOrder } = useInventoryHealthState();
  const exporting = useAction();
  const saveWorkbook = () =>
    exporting.run(() => exportConfirmedOrder(order), 'No fue posible generar el archivo Excel.');
  return (
    <li className={`card ${styles.order}`}>
      <p>
        <b>{order.id}</b>
        <small>{order.date}</small>
      </p>
      <p className="num">
        <strong>{formatPesos(order.total)}</strong>
        <small>{order.items.length} productos</small>
      </p>
      <div className={styles.tools}>
        <button className="btn small" type="button" onClick={() => editConfirmedOrder(order)}>
          Editar
        </button>
        <button className="btn small" type="button" onClick={() => shareConfirmedOrder(order)}>
          WhatsApp
        </button>
        <button
          className="btn small"
          type="button"
          aria-disabled={exporting.isBusy}
          onClick={saveWorkbook}
        >
          Excel
        </button>
        <button
          className={`btn small ${styles.remove}`}
          type="button"
          onClick={() => deleteConfirmedOrder(order.id)}
        >
          Eliminar
        </button>
      </div>
    </li>
  );
}
