import { normalizeSkuKey } from '@/core/records/skuKey';
import {
  type GapUnits,
  toWholeUnits,
} from '@/intelligence/inventory-health/engine/inventoryHealthEngine';
import type { InventoryMatrixRow } from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { totalOf } from '@/intelligence/shared/figures';

/** Pesos where nothing else is said. */
export interface GoalFigures {
  /** Of the products that aren't excluded. */
  expectedTotal: number;
  /** Value of the extra units, those of excluded products too. */
  gapValue: number;
  /** Units. */
  gapUnitsTotal: number;
  projectedTotal: number;
  /** Below 0 when the projection exceeds the goal. */
  goalShortfall: number;
  /** Rows of the strategy table: the excluded ones last. */
  activeListGoal: InventoryMatrixRow[];
}

export interface SalesPlanStep {
  row: InventoryMatrixRow;
  units: number;
  /** Pesos. */
  value: number;
}

export const isExcluded = (row: InventoryMatrixRow, excluded: ReadonlySet<string>): boolean =>
  excluded.has(normalizeSkuKey(row.sku));

export function computeGoalFigures(
  rows: readonly InventoryMatrixRow[],
  excluded: ReadonlySet<string>,
  gapUnits: GapUnits,
  goalAmount: number,
  soldTotal: number,
): GoalFigures {
  const active = rows.filter((row) => !isExcluded(row, excluded));
  const expectedTotal = totalOf(active, (row) => row.proyeccionEsperada);
  const gapValue = totalOf(rows, (row) => (gapUnits.get(row.sku) ?? 0) * row.precio);
  const projectedTotal = expectedTotal + gapValue;
  return {
    expectedTotal,
    gapValue,
    gapUnitsTotal: totalOf([...gapUnits.values()], (units) => units),
    projectedTotal,
    // A good month may have outrun its projection already.
    goalShortfall: goalAmount - Math.max(projectedTotal, soldTotal),
    activeListGoal: [...active, ...rows.filter((row) => isExcluded(row, excluded))],
  };
}

/** What to sell of the products that lag behind their average, until the cycle would close on the goal. */
export function buildSalesPlan(
  rows: readonly InventoryMatrixRow[],
  excluded: ReadonlySet<string>,
  goalAmount: number,
): SalesPlanStep[] {
  const active = rows.filter((row) => !isExcluded(row, excluded));
  const lagging = active
    .filter((row) => row.stock > 0 && row.precio > 0 && !row.cumpleTendencia)
    .sort((a, b) => b.aceleracionNecesaria - a.aceleracionNecesaria);
  let missing = goalAmount - totalOf(active, (row) => row.cierreProyectadoUnidades * row.precio);
  const plan: SalesPlanStep[] = [];
  for (const row of lagging) {
    if (missing <= 0) break;
    const units = toWholeUnits(row.ventasMensualesPromedio - row.cierreProyectadoUnidades);
    if (units > row.stock) continue;
    const value = units * row.precio;
    plan.push({ row, units, value });
    missing -= value;
  }
  return plan;
}
