import type { InventoryMatrixRow } from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { formatPesos, formatUnits } from '@/intelligence/inventory-health/shared/inventoryFormats';
import { ProductCell } from '@/intelligence/inventory-health/shared/ProductCell';
import cells from '../shared/cells.module.css';

export function StockoutRow({ row }: { row: InventoryMatrixRow }) {
  return (
    <tr>
      <ProductCell product={row} />
      <td className="num">{formatUnits(row.unidadesVendidasMesActual)} uds</td>
      <td className="num">{row.daysLostInCycle} días</td>
      <td className="num">{formatUnits(row.lostUnitsInCycle)} uds</td>
      <td className={`num ${cells.bad}`}>{formatPesos(row.lostMoneyInCycle)}</td>
    </tr>
  );
}
