import {
  type InventoryMatrixRow,
  stockValue,
} from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { ActionCell } from '@/intelligence/inventory-health/shared/ActionCell';
import { formatPesos } from '@/intelligence/inventory-health/shared/inventoryFormats';
import { ProductCell } from '@/intelligence/inventory-health/shared/ProductCell';

export function OverstockRow({ row }: { row: InventoryMatrixRow }) {
  const { host } = useInventoryHealthState();
  return (
    <tr>
      <ProductCell product={row} />
      <td className="num">{row.stock} uds</td>
      <td className="num">{Math.round(row.coberturaDias)} días</td>
      <td className="num">
        <b>{formatPesos(stockValue(row))}</b>
      </td>
      <ActionCell label="Liquidar" onClick={host.onNavigateToOffers} />
    </tr>
  );
}
