import type { InventoryMatrixRow } from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { StrategyRow } from '@/intelligence/inventory-health/goal/StrategyRow';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { InventoryTable } from '@/intelligence/inventory-health/shared/InventoryTable';
import styles from './goal.module.css';

const COLUMNS = [
  'On/Off',
  'Producto',
  'Stock',
  'Cob',
  'Gap',
  'Meta Mes Prom',
  'Real',
  'Meta Diaria',
  'Diferencia',
];

export function StrategyTable({ rows }: { rows: InventoryMatrixRow[] }) {
  const { goalRowsShown, showMoreGoalRows } = useInventoryHealthState();
  const hidden = rows.length - goalRowsShown;
  return (
    <section className="layout-stack-md">
      <InventoryTable
        label="Centro Ejecución"
        className={styles.table}
        columns={COLUMNS}
        wordColumns={2}
        minWidth={1080}
        maxHeight={null}
      >
        {rows.slice(0, goalRowsShown).map((row) => (
          <StrategyRow key={row.sku} row={row} />
        ))}
      </InventoryTable>
      {hidden > 0 && (
        <button className="btn small" type="button" onClick={showMoreGoalRows}>
          Ver más ({hidden} restantes)
        </button>
      )}
    </section>
  );
}
