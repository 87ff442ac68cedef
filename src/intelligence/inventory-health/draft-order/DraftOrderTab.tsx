import { ConfirmedOrderCard } from '@/intelligence/inventory-health/draft-order/ConfirmedOrderCard';
import { DraftOrderRow } from '@/intelligence/inventory-health/draft-order/DraftOrderRow';
import { draftOrderTotal } from '@/intelligence/inventory-health/draft-order/draftPurchaseOrder';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { InventoryTable } from '@/intelligence/inventory-health/shared/InventoryTable';
import { formatPesos } from '@/intelligence/inventory-health/shared/inventoryFormats';
import styles from './draftOrder.module.css';

const COLUMNS = [
  'Producto',
  'Stock',
  'Venta / Mes',
  'Cobertura Act.',
  'Fact. Est.',
  'Costo Unit',
  'Cant. Pedir',
  'Nueva Cobertura',
  'Costo Total Item',
  'Acción',
];

export function DraftOrderTab() {
  const { draftLines, confirmedOrders, confirmDraftOrder } = useInventoryHealthState();
  const hasLines = draftLines.length > 0;
  return (
    <>
      <section className="layout-stack-md">
        <InventoryTable
          label="Pedido"
          columns={COLUMNS}
          minWidth={1180}
          maxHeight={600}
          emptyText={
            !hasLines && 'No hay productos en el pedido. Agrega desde la Matriz de Categorías.'
          }
        >
          {draftLines.map((line) => (
            <DraftOrderRow key={line.sku} line={line} />
          ))}
        </InventoryTable>
        {hasLines && (
          <footer className={styles.closing}>
            <p>
              Total Pedido: <strong>{formatPesos(draftOrderTotal(draftLines))}</strong>
            </p>
            <button className="btn primary" type="button" onClick={confirmDraftOrder}>
              Confirmar Pedido
            </button>
          </footer>
        )}
      </section>
      {confirmedOrders.length > 0 && (
        <section className="layout-stack-md">
          <h2 className="card-title on-ground">Pedidos Confirmados ({confirmedOrders.length})</h2>
          <ul className={styles.orders}>
            {confirmedOrders.map((order) => (
              <ConfirmedOrderCard key={order.id} order={order} />
            ))}
          </ul>
        </section>
      )}
    </>
  );
}
