import { goalUnitsOf } from '@/intelligence/inventory-health/alerts/alertBuckets';
import { perWorkingDay } from '@/intelligence/inventory-health/engine/inventoryCycle';
import type { InventoryMatrixRow } from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { CoverageCell } from '@/intelligence/inventory-health/shared/CoverageCell';
import { formatUnits } from '@/intelligence/inventory-health/shared/inventoryFormats';
import { ProductCell } from '@/intelligence/inventory-health/shared/ProductCell';
import cells from '../shared/cells.module.css';

export function TrendingRow({ row }: { row: InventoryMatrixRow }) {
  const { gapUnits, businessDays } = useInventoryHealthState();
  const dailyGoal = perWorkingDay(goalUnitsOf(row, gapUnits), businessDays.totalBusinessDays);
  const growth = dailyGoal ? (row.velocidadRealUnidades / dailyGoal) * 100 : 0;
  return (
    <tr>
      <ProductCell product={row} />
      <td className="num">{formatUnits(dailyGoal)}</td>
      <td className="num">{formatUnits(row.velocidadRealUnidades)}</td>
      <td className={`num ${cells.good}`}>+{Math.round(growth - 100)}%</td>
      <CoverageCell days={row.coberturaDias} stock={row.stock} />
    </tr>
  );
}
