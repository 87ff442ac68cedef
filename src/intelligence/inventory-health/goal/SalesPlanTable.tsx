import { Zap } from 'lucide-react';
import { EmptyState } from '@/controls/EmptyState';
import { SpaceRow } from '@/controls/SpaceRow';
import { TABLE_ROW, useListWindow } from '@/controls/useListWindow';
import { buildSalesPlan } from '@/intelligence/inventory-health/goal/goalFigures';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { InventoryTable } from '@/intelligence/inventory-health/shared/InventoryTable';
import { formatPesos } from '@/intelligence/inventory-health/shared/inventoryFormats';
import { ProductCell } from '@/intelligence/inventory-health/shared/ProductCell';

const COLUMNS = ['Producto', 'Acción', 'Unidades', 'Valor', 'Motivo'];

/** A hook of its own, so that scrolling doesn't plan again. */
function useSalesPlan() {
  const { productsData, excludedSkus, goalAmount } = useInventoryHealthState();
  return buildSalesPlan(productsData, excludedSkus, goalAmount);
}

export function SalesPlanTable() {
  const plan = useSalesPlan();
  const { listRef, measureRow, first, end, spaceBefore, spaceAfter } = useListWindow(
    plan.length,
    TABLE_ROW,
  );
  if (!plan.length) {
    return (
      <EmptyState
        list={null}
        icon={<Zap aria-hidden="true" />}
        message="No hay productos por acelerar."
      />
    );
  }
  return (
    <InventoryTable
      label="Alerta Comercial"
      columns={COLUMNS}
      wordColumns={2}
      minWidth={680}
      boxRef={listRef}
      isWindowed={end - first < plan.length}
    >
      <SpaceRow columns={COLUMNS.length} height={spaceBefore} />
      {plan.slice(first, end).map(({ row, units, value }, place) => (
        <tr key={row.sku} ref={measureRow} data-index={first + place}>
          <ProductCell product={row} />
          <td>
            <span className="badge tag-oferta">VENDER</span>
          </td>
          <td className="num">
            <b>{units}</b>
          </td>
          <td className="num">{formatPesos(value)}</td>
          <td className="num">Acelerar venta (Atrasado)</td>
        </tr>
      ))}
      <SpaceRow columns={COLUMNS.length} height={spaceAfter} />
    </InventoryTable>
  );
}
