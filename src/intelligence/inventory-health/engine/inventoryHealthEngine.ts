import { daysBetween, toLocalNoon } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { readOnce } from '@/core/functions/readOnce';
import type { ListaPrecios } from '@/core/records/maestroItem';
import type { Producto } from '@/core/records/producto';
import { normalizeSkuKey } from '@/core/records/skuKey';
import {
  type CycleBusinessDays,
  countCycleDays,
  DAYS_IN_A_MONTH,
  perWorkingDay,
} from '@/intelligence/inventory-health/engine/inventoryCycle';
import type {
  InventoryMatrixRow,
  ProductClass,
} from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import {
  NEVER_SOLD,
  type SalesHistory,
  type SkuHistory,
} from '@/intelligence/inventory-health/engine/salesHistory';
import { DAY_MILLIS } from '@/intelligence/shared/figures';
import { getPriceListStats } from '@/products/margins/priceArithmetic';

/** What the catalogue alone says of a row. */
export type PricedProduct = Pick<
  InventoryMatrixRow,
  'sku' | 'nombre' | 'presentacion' | 'stock' | 'precio' | 'costo' | 'margenPorcentaje'
>;

/** Extra units of the goal, by the SKU as the catalogue stores it. */
export type GapUnits = ReadonlyMap<string, number>;

/** The coverage of stock that doesn't move. */
export const ENDLESS_COVERAGE = 999;

const ON_TREND_SHARE = 0.98;
/** Percent that is high whatever the other products leave. */
const HIGH_MARGIN = 40;

/** The rest of a division that should be none doesn't ask for one more unit. */
export const toWholeUnits = (units: number): number => Math.ceil(units - 1e-9) || 0;

/** Days that a stock lasts at so many units a day. */
export const coverageDays = (stock: number, dailyRate: number): number =>
  dailyRate > 0 ? stock / dailyRate : ENDLESS_COVERAGE;

export function priceCatalog(
  catalogo: readonly Producto[],
  listas?: ListaPrecios[],
): PricedProduct[] {
  return catalogo.map((product) => {
    const { averageUnitPrice, marginPercentage } = getPriceListStats(product, listas);
    return {
      sku: product.sku || product.id,
      nombre: product.nombre || 'Sin Nombre',
      presentacion: product.presentacion ?? '',
      stock: toFiniteNumber(product.stock_disponible),
      precio: averageUnitPrice,
      costo: toFiniteNumber(product.costo),
      margenPorcentaje: marginPercentage,
    };
  });
}

/** What follows from a day of sale; thousands of products share a few days. */
function readSaleDays({ config: cycle, elapsedBusinessDays }: CycleBusinessDays, now: Date) {
  return {
    monthsOfHistory: readOnce((firstSale: string) =>
      Math.max(1, daysBetween(firstSale, cycle.startStr) / DAYS_IN_A_MONTH || 1),
    ),
    daysSince: readOnce((lastSale: string) => {
      const since = lastSale > cycle.startStr ? toLocalNoon(lastSale) : cycle.startDate;
      return Math.max(0, Math.floor((now.getTime() - since.getTime()) / DAY_MILLIS) || 0);
    }),
    workingDaysAfter: readOnce((lastSale: string) => {
      const daysWithSales = lastSale ? countCycleDays(cycle, cycle.startStr, lastSale) : 0;
      return Math.max(0, elapsedBusinessDays - daysWithSales);
    }),
  };
}

function buildRow(
  product: PricedProduct,
  sales: SkuHistory,
  extraUnits: number,
  days: CycleBusinessDays,
  saleDays: ReturnType<typeof readSaleDays>,
): InventoryMatrixRow {
  const { stock, precio } = product;
  const average = sales.unitsBefore / saleDays.monthsOfHistory(sales.firstSaleDay);
  const sold = sales.unitsInCycle;
  const dailyNeed = (Math.max(0, average - sold) + extraUnits) / days.remainingBusinessDaysForCalc;
  const dailyUnits = toWholeUnits(dailyNeed);
  const velocity = sold / days.elapsedBusinessDaysForCalc;
  const projectedClose = velocity * days.totalBusinessDays;
  const usualRate = perWorkingDay(average, days.totalBusinessDays);
  // What the goal still asks for a day, or the real pace once it is reached.
  const coverageRate = [dailyUnits, velocity].find((rate) => rate > 0) ?? usualRate;
  const daysLost = stock > 0 ? 0 : saleDays.workingDaysAfter(sales.lastSaleDay);
  return {
    sku: product.sku,
    nombre: product.nombre,
    presentacion: product.presentacion,
    stock,
    precio,
    costo: product.costo,
    margenPorcentaje: product.margenPorcentaje,
    tipo: 'HUESO',
    ventasMensualesPromedio: average,
    unidadesVendidasMesActual: sold,
    ventaRealMesActual: sold * precio,
    proyeccionEsperada: average * precio,
    facturacionMensualPromedio: average * precio,
    diarioDineroNecesario: dailyNeed * precio,
    diarioUnidadesNecesarias: dailyUnits,
    velocidadRealUnidades: velocity,
    cierreProyectadoUnidades: projectedClose,
    cumpleTendencia: projectedClose >= ON_TREND_SHARE * average,
    aceleracionNecesaria: Math.max(0, dailyUnits - velocity),
    accionRecomendada: '',
    dailyRateForCoverage: coverageRate,
    coberturaDias: stock === 0 ? 0 : coverageDays(stock, coverageRate),
    daysSinceLastSale: saleDays.daysSince(sales.lastSaleDay),
    daysLostInCycle: daysLost,
    lostUnitsInCycle: usualRate * daysLost,
    lostMoneyInCycle: usualRate * daysLost * precio,
  };
}

const meanOf = (values: number[]) =>
  values.reduce((sum, value) => sum + value, 0) / (values.length || 1);

/** Each product is measured against those that sold before the cycle. */
function createClassifier(rows: InventoryMatrixRow[]): (row: InventoryMatrixRow) => ProductClass {
  const selling = rows.filter((row) => row.ventasMensualesPromedio > 0);
  const salesMean = meanOf(selling.map((row) => row.ventasMensualesPromedio));
  const marginMean = meanOf(
    selling.filter((row) => row.precio > 0).map((row) => row.margenPorcentaje),
  );
  return (row) => {
    const paysWell = row.precio > 0 && row.margenPorcentaje >= Math.min(marginMean, HIGH_MARGIN);
    if (row.ventasMensualesPromedio >= salesMean) return paysWell ? 'ESTRELLA' : 'GANCHO';
    return paysWell ? 'JOYA' : 'HUESO';
  };
}

/** One row a product, largest expected sales first. It walks no orders, so it may run at every key. */
export function computeInventoryHealth(
  products: readonly PricedProduct[],
  history: SalesHistory,
  days: CycleBusinessDays,
  gapUnits: GapUnits,
  now: Date,
): InventoryMatrixRow[] {
  const saleDays = readSaleDays(days, now);
  const rows = products.map((product) => {
    const sales = history.bySku.get(normalizeSkuKey(product.sku)) ?? NEVER_SOLD;
    return buildRow(product, sales, gapUnits.get(product.sku) ?? 0, days, saleDays);
  });
  const classOf = createClassifier(rows);
  for (const row of rows) row.tipo = classOf(row);
  return rows.sort((a, b) => b.proyeccionEsperada - a.proyeccionEsperada);
}
