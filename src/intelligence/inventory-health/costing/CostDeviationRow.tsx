import { FileText } from 'lucide-react';
import type { CostAuditRow } from '@/intelligence/inventory-health/costing/purchaseCostAudit';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { ActionCell } from '@/intelligence/inventory-health/shared/ActionCell';
import {
  formatPesos,
  formatUnits,
  plusSign,
} from '@/intelligence/inventory-health/shared/inventoryFormats';
import { ProductCell } from '@/intelligence/inventory-health/shared/ProductCell';

export function CostDeviationRow({ row }: { row: CostAuditRow }) {
  const { onSelectProduct } = useInventoryHealthState().host;
  const { diferencia } = row;
  return (
    <tr>
      <ProductCell product={row} />
      <td className="num">{formatPesos(row.costoActual)}</td>
      <td className="num">{formatPesos(row.costoEsperado)}</td>
      <td className="num">
        <span className={diferencia > 0 ? 'badge tag-reponer' : 'badge tag-base'}>
          {`${plusSign(diferencia)}${formatPesos(diferencia)} (${row.diferenciaPct.toFixed(0)}%)`}
        </span>
      </td>
      <td className="num">
        {row.facturas} / {formatUnits(row.unidadesCompradas)} uds
      </td>
      <td className="num">
        {row.ultimaFactura || '-'}
        <small>{row.ultimaFecha || '-'}</small>
      </td>
      <ActionCell
        label="Revisar"
        icon={FileText}
        title="Ver historial del producto"
        onClick={onSelectProduct && (() => onSelectProduct(row.sku))}
      />
    </tr>
  );
}
