import { Rocket } from 'lucide-react';
import { goalUnitsOf } from '@/intelligence/inventory-health/alerts/alertBuckets';
import type { InventoryMatrixRow } from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { ActionCell } from '@/intelligence/inventory-health/shared/ActionCell';
import { formatPesos, formatUnits } from '@/intelligence/inventory-health/shared/inventoryFormats';
import { ProductCell } from '@/intelligence/inventory-health/shared/ProductCell';
import cells from '../shared/cells.module.css';

export function LaggingRow({ row }: { row: InventoryMatrixRow }) {
  const { gapUnits, setActiveTab } = useInventoryHealthState();
  const goal = goalUnitsOf(row, gapUnits);
  const sold = row.unidadesVendidasMesActual;
  return (
    <tr>
      <ProductCell product={row} />
      <td className="num">{formatUnits(goal)} uds</td>
      <td className={`num ${cells.bad}`}>-{formatPesos((goal - sold) * row.precio)}</td>
      <td className="num">{goal ? Math.round((sold / goal) * 100) : 0}%</td>
      <ActionCell label="Impulsar" icon={Rocket} onClick={() => setActiveTab('OFERTAS')} />
    </tr>
  );
}
