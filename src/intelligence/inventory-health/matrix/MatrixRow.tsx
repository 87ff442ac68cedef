import { Plus, ShoppingCart } from 'lucide-react';
import {
  type InventoryMatrixRow,
  stockValue,
} from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { CoverageCell } from '@/intelligence/inventory-health/shared/CoverageCell';
import { formatPesos, formatUnits } from '@/intelligence/inventory-health/shared/inventoryFormats';
import { ProductCell } from '@/intelligence/inventory-health/shared/ProductCell';
import cells from '../shared/cells.module.css';
import styles from './matrix.module.css';

interface MatrixRowProps {
  row: InventoryMatrixRow;
  place: number;
  showMargin: boolean;
  measure(element: Element | null): void;
  onAdd(row: InventoryMatrixRow): void;
}

function salesTone(units: number) {
  if (units >= 100) return cells.good;
  return units >= 50 ? cells.weak : cells.bad;
}

function marginTone({ precio, margenPorcentaje }: InventoryMatrixRow) {
  if (precio <= 0) return cells.bad;
  if (margenPorcentaje >= 45) return cells.good;
  return margenPorcentaje >= 40 ? cells.fair : cells.weak;
}

export function MatrixRow({ row, place, showMargin, measure, onAdd }: MatrixRowProps) {
  return (
    <tr ref={measure} data-index={place}>
      <ProductCell product={row} namesSku />
      <td className={`num ${row.stock > 0 ? '' : cells.bad}`}>{row.stock}</td>
      <td className={`num ${salesTone(row.ventasMensualesPromedio)}`}>
        {row.ventasMensualesPromedio.toFixed(1)}
      </td>
      {showMargin && (
        <td className={`num ${marginTone(row)}`}>
          {row.precio > 0 ? `${formatUnits(row.margenPorcentaje)}%` : 'Sin precio'}
        </td>
      )}
      <CoverageCell days={row.coberturaDias} stock={row.stock} />
      <td className="num">
        <b>{formatPesos(row.facturacionMensualPromedio)}</b>
      </td>
      <td className="num">{formatPesos(stockValue(row))}</td>
      <td className="num">
        <button
          className={`btn small ${styles.add}`}
          type="button"
          title="Añadir a Pedido"
          onClick={() => onAdd(row)}
        >
          <ShoppingCart aria-hidden="true" />
          <Plus aria-hidden="true" />
        </button>
      </td>
    </tr>
  );
}
