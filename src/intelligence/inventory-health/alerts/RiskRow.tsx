import type { InventoryMatrixRow } from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { ActionCell } from '@/intelligence/inventory-health/shared/ActionCell';
import { formatUnits } from '@/intelligence/inventory-health/shared/inventoryFormats';
import { ProductCell } from '@/intelligence/inventory-health/shared/ProductCell';
import cells from '../shared/cells.module.css';

export function RiskRow({ row }: { row: InventoryMatrixRow }) {
  const { addToDraftOrder } = useInventoryHealthState();
  return (
    <tr>
      <ProductCell product={row} />
      <td className="num">{row.stock}</td>
      <td className="num">{formatUnits(row.velocidadRealUnidades)}</td>
      <td className={`num ${cells.weak}`}>{Math.round(row.coberturaDias)} días</td>
      <ActionCell label="Reponer" onClick={() => addToDraftOrder(row)} />
    </tr>
  );
}
