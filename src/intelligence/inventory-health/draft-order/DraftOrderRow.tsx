import { X } from 'lucide-react';
import {
  type DraftPurchaseOrderLine,
  draftLineCost,
} from '@/intelligence/inventory-health/draft-order/draftPurchaseOrder';
import { coverageDays } from '@/intelligence/inventory-health/engine/inventoryHealthEngine';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { CoverageCell } from '@/intelligence/inventory-health/shared/CoverageCell';
import {
  coverageLabel,
  formatPesos,
} from '@/intelligence/inventory-health/shared/inventoryFormats';
import { ProductCell } from '@/intelligence/inventory-health/shared/ProductCell';
import { UnitsField } from '@/intelligence/inventory-health/shared/UnitsField';

export function DraftOrderRow({ line }: { line: DraftPurchaseOrderLine }) {
  const { setDraftOrderQuantity, removeDraftOrderLine } = useInventoryHealthState();
  const newStock = line.stock + line.cantidadAPedir;
  return (
    <tr>
      <ProductCell product={line} namesSku />
      <td className="num">{line.stock}</td>
      <td className="num">{line.ventasMensualesPromedio.toFixed(1)}</td>
      <td className="num">{coverageLabel(line.coberturaDias, line.stock)}</td>
      <td className="num">{formatPesos(line.proyeccionEsperada)}</td>
      <td className="num">{formatPesos(line.costo)}</td>
      <td className="num">
        <UnitsField
          label={`Cantidad de ${line.nombre}`}
          units={line.cantidadAPedir}
          onChange={(units) => setDraftOrderQuantity(line.sku, units)}
        />
      </td>
      <CoverageCell days={coverageDays(newStock, line.dailyRateForCoverage)} stock={newStock} />
      <td className="num">
        <b>{formatPesos(draftLineCost(line))}</b>
      </td>
      <td className="num">
        <button
          className="icon-btn danger"
          type="button"
          aria-label={`Quitar ${line.nombre}`}
          onClick={() => removeDraftOrderLine(line.sku)}
        >
          <X aria-hidden="true" />
        </button>
      </td>
    </tr>
  );
}
