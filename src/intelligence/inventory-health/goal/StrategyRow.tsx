import type { InventoryMatrixRow } from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { isExcluded } from '@/intelligence/inventory-health/goal/goalFigures';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { CoverageCell } from '@/intelligence/inventory-health/shared/CoverageCell';
import {
  classColor,
  formatPesos,
  formatUnits,
  plusSign,
} from '@/intelligence/inventory-health/shared/inventoryFormats';
import { ProductCell } from '@/intelligence/inventory-health/shared/ProductCell';
import { UnitsField } from '@/intelligence/inventory-health/shared/UnitsField';
import cells from '../shared/cells.module.css';
import styles from './goal.module.css';

const toneOf = (difference: number) => (difference < 0 ? cells.bad : cells.good);

export function StrategyRow({ row }: { row: InventoryMatrixRow }) {
  const { excludedSkus, toggleStrategyExclusion, gapUnits, gapEditing, setGapUnits } =
    useInventoryHealthState();
  const { sku, nombre, diarioDineroNecesario, diarioUnidadesNecesarias } = row;
  const isOff = isExcluded(row, excludedSkus);
  const pesosAhead = row.ventaRealMesActual - row.proyeccionEsperada;
  const unitsAhead = row.unidadesVendidasMesActual - row.ventasMensualesPromedio;
  return (
    <tr className={isOff ? styles.excluded : undefined} style={{ '--tint': classColor(row.tipo) }}>
      <td>
        <button
          className={`reach ${styles.switch}`}
          type="button"
          role="switch"
          aria-checked={!isOff}
          aria-label={`Incluir ${nombre}`}
          onClick={() => toggleStrategyExclusion(sku)}
        />
      </td>
      <ProductCell product={row} namesSku>
        <span className={`badge ${cells.tinted}`}>{row.tipo}</span>{' '}
        {isOff && <span className="badge tag-reponer">EXCLUIDO</span>}
      </ProductCell>
      <td className="num">
        {row.stock}
        <small>uds</small>
      </td>
      <CoverageCell days={row.coberturaDias} stock={row.stock} />
      <td className="num">
        <UnitsField
          label={`Gap de ${nombre}`}
          units={gapUnits.get(sku) ?? 0}
          disabled={!gapEditing}
          onChange={(units) => setGapUnits(sku, units)}
        />
      </td>
      <td className="num">
        {formatPesos(row.proyeccionEsperada)}
        <small>{formatUnits(row.ventasMensualesPromedio)} uds</small>
      </td>
      <td className="num">
        {formatPesos(row.ventaRealMesActual)}
        <small>{formatUnits(row.unidadesVendidasMesActual)} uds</small>
      </td>
      <td className="num">
        <b>{diarioDineroNecesario > 0 ? formatPesos(diarioDineroNecesario) : '-'}</b>
        <small>
          {diarioUnidadesNecesarias > 0
            ? `${formatUnits(diarioUnidadesNecesarias)} uds/dia`
            : 'Cumplido'}
        </small>
      </td>
      <td className={`num ${toneOf(pesosAhead)}`}>
        {plusSign(pesosAhead)}
        {formatPesos(pesosAhead)}
        <small>
          <span className={toneOf(unitsAhead)}>
            {plusSign(unitsAhead)}
            {formatUnits(unitsAhead)} uds
          </span>
        </small>
      </td>
    </tr>
  );
}
