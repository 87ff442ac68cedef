import { Rocket } from 'lucide-react';
import {
  type InventoryMatrixRow,
  stockValue,
} from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { ActionCell } from '@/intelligence/inventory-health/shared/ActionCell';
import { formatPesos } from '@/intelligence/inventory-health/shared/inventoryFormats';
import { ProductCell } from '@/intelligence/inventory-health/shared/ProductCell';

export function StagnantRow({ row }: { row: InventoryMatrixRow }) {
  const { setActiveTab } = useInventoryHealthState();
  return (
    <tr>
      <ProductCell product={row} />
      <td className="num">{row.stock}</td>
      <td className="num">
        <b>{row.daysSinceLastSale} días</b>
      </td>
      <td className="num">{formatPesos(stockValue(row))}</td>
      <ActionCell label="Activar" icon={Rocket} onClick={() => setActiveTab('OFERTAS')} />
    </tr>
  );
}
