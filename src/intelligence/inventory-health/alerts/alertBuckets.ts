import { perWorkingDay } from '@/intelligence/inventory-health/engine/inventoryCycle';
import type { GapUnits } from '@/intelligence/inventory-health/engine/inventoryHealthEngine';
import {
  type InventoryMatrixRow,
  stockValue,
} from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { isExcluded } from '@/intelligence/inventory-health/goal/goalFigures';

export type AlertListKey = 'LAGGING' | 'FAST' | 'RISK' | 'OUT' | 'EXCESS' | 'STAGNANT';

/** The most pressing product first. One may stand in a list of pace and in one of stock. */
export type AlertBuckets = Record<AlertListKey, InventoryMatrixRow[]>;

/** Shares of the daily goal. */
const SLOW_PACE = 0.8;
const FAST_PACE = 1.2;
/** Days. */
const SHORT_COVERAGE = 15;
const LONG_COVERAGE = 90;
const QUIET_DAYS = 3;

/** Units to sell in the cycle. */
export const goalUnitsOf = (row: InventoryMatrixRow, gapUnits: GapUnits): number =>
  row.ventasMensualesPromedio + (gapUnits.get(row.sku) ?? 0);

const largestFirst = (rows: InventoryMatrixRow[], figureOf: (row: InventoryMatrixRow) => number) =>
  rows.sort((a, b) => figureOf(b) - figureOf(a));

export function buildAlertBuckets(
  rows: readonly InventoryMatrixRow[],
  excluded: ReadonlySet<string>,
  gapUnits: GapUnits,
  totalBusinessDays: number,
): AlertBuckets {
  const selling = rows.filter(
    (row) => row.ventasMensualesPromedio >= 1 && !isExcluded(row, excluded),
  );
  const stocked = selling.filter((row) => row.stock > 0);
  const paceOf = (row: InventoryMatrixRow) => {
    const dailyGoal = perWorkingDay(goalUnitsOf(row, gapUnits), totalBusinessDays);
    return dailyGoal > 0.01 ? row.velocidadRealUnidades / dailyGoal : 1;
  };
  return {
    LAGGING: largestFirst(
      stocked.filter((row) => paceOf(row) < SLOW_PACE),
      (row) => row.proyeccionEsperada - row.ventaRealMesActual,
    ),
    FAST: largestFirst(
      stocked.filter((row) => paceOf(row) > FAST_PACE),
      (row) => row.velocidadRealUnidades,
    ),
    RISK: largestFirst(
      stocked.filter((row) => row.coberturaDias < SHORT_COVERAGE && row.velocidadRealUnidades > 0),
      (row) => -row.coberturaDias,
    ),
    OUT: largestFirst(
      selling.filter((row) => row.stock <= 0),
      (row) => row.lostMoneyInCycle,
    ),
    EXCESS: largestFirst(
      stocked.filter((row) => row.coberturaDias > LONG_COVERAGE),
      stockValue,
    ),
    STAGNANT: largestFirst(
      rows.filter((row) => row.stock > 0 && row.daysSinceLastSale > QUIET_DAYS),
      (row) => row.daysSinceLastSale,
    ),
  };
}
