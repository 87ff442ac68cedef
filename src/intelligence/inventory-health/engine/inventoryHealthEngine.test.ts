/*
 * Checks the computed inventory rows, and the alerts, goal figures and sales plan built from them,
 * against expected numbers. A frozen clock fixes today, and one helper takes sample products and
 * orders through cycle, working days, sales history and rows, so an expected number depends on
 * these steps together. The table of single products runs on a longer cycle with Saturdays; later
 * tests use June unless they pass another cycle. The last group overwrites fields of a finished
 * row to reach the alert limits, or works on three products with round averages.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import { buildAlertBuckets } from '@/intelligence/inventory-health/alerts/alertBuckets';
import {
  countCycleBusinessDays,
  resolveInventoryCycle,
} from '@/intelligence/inventory-health/engine/inventoryCycle';
import {
  computeInventoryHealth,
  priceCatalog,
} from '@/intelligence/inventory-health/engine/inventoryHealthEngine';
import type { InventoryMatrixRow } from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { startSalesHistory } from '@/intelligence/inventory-health/engine/salesHistory';
import {
  buildSalesPlan,
  computeGoalFigures,
} from '@/intelligence/inventory-health/goal/goalFigures';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { anOrder, anOrderLine, aProduct } from '@/testing/sampleRecords';

// June 2025 has 18 working days; on the 17th 10 are gone. 3 March lies 90 days before it.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2025, 5, 17, 10) }));
afterEach(() => void vi.useRealTimers());

const NO_GAP = new Map<string, number>();
const NOBODY = new Set<string>();

/**
 * Price 10,000 and cost 6,000 leave a margin of 40 %, exactly the share that always counts as
 * high.
 */
const product = (sku: string, more: Partial<Producto> = {}) =>
  aProduct({
    sku,
    costo: 6000,
    stock_disponible: 50,
    precios: { GENERAL: { precio_base: 10_000 } },
    ...more,
  });
/**
 * Fields in `more` come last, so `items` given there replaces the lines built from `units`.
 */
const sale = (fecha: string, units: Record<string, number>, more: Partial<Pedido> = {}) =>
  anOrder({
    fecha,
    items: Object.entries(units).map(([sku, qty]) => anOrderLine({ sku, qty })),
    ...more,
  });
const cycleOf = (fields: Partial<SysKpiDefinition>): SysKpiDefinition[] => [
  {
    id: 'c',
    fieldKey: 'sys_ciclo_comercial',
    label: 'Ciclo',
    type: 'NUMBER',
    active: true,
    order: 1,
    ...fields,
  },
];

/**
 * Day counts and history must come from the same cycle, or sales of one period would be divided by
 * the days of another. Extra units in `gap` are found by the SKU as the product stores it.
 */
function rowsOf(
  products: Producto[],
  orders: Pedido[],
  gap = NO_GAP,
  kpis: SysKpiDefinition[] = [],
) {
  const today = todayLocalISODate();
  const cycle = resolveInventoryCycle(kpis, today);
  const days = countCycleBusinessDays(cycle, today);
  const { sales: history, enter } = startSalesHistory(cycle.startStr, cycle.endStr);
  orders.forEach(enter);
  // The clock stands at 10:00 while sale days are read at noon, so the last day isn't complete: 6
  // to 17 June gives 10 idle days, not 11.
  return computeInventoryHealth(priceCatalog(products), history, days, gap, new Date());
}

/**
 * 300 units sold 90 days before 1 June are spread over three months, an average of 100; the 40
 * fall within the cycle.
 */
const USUAL = [sale('2025-03-03', { A: 300 }), sale('2025-06-06', { A: 40 })];

/** 24 working days from the 1st of June, of which 12 are gone. */
const LONG_CYCLE = cycleOf({
  period: 'CUSTOM',
  customStartDate: '2025-06-01',
  customEndDate: '2025-07-02',
  includeSaturdays: true,
});

// In the first case 60 of the average 100 are missing with 12 days left: 5 a day, or 50,000 pesos,
// and a stock of 50 lasts 10 days. With 120 sold nothing is missing, so the real pace of 10 a day
// gives 5 days. For lost days, the average is 60, or 2.5 for each of 24 days; six of the 12
// elapsed days lie after 9 June, which makes 15 units and 150,000 pesos. A stock of -24 against a
// need of 7.5, rounded up to 8, gives -3.
test.each<[string, Partial<Producto>, Pedido[], Partial<InventoryMatrixRow>]>([
  [
    'a product behind its average is measured against the daily need',
    {},
    USUAL,
    {
      ventasMensualesPromedio: 100,
      proyeccionEsperada: 1_000_000,
      ventaRealMesActual: 400_000,
      diarioDineroNecesario: 50_000,
      diarioUnidadesNecesarias: 5,
      velocidadRealUnidades: 40 / 12,
      cierreProyectadoUnidades: 80,
      cumpleTendencia: false,
      aceleracionNecesaria: 5 - 40 / 12,
      coberturaDias: 10,
      daysSinceLastSale: 10,
    },
  ],
  [
    'once the average is reached, against its real pace',
    {},
    [...USUAL, sale('2025-06-17', { A: 80 })],
    { velocidadRealUnidades: 10, coberturaDias: 5, cumpleTendencia: true, daysSinceLastSale: 0 },
  ],
  [
    'a history counts at least a month, and idle days begin with the cycle',
    {},
    [sale('2025-05-22', { A: 300 })],
    { ventasMensualesPromedio: 300, daysSinceLastSale: 15 },
  ],
  [
    'an order without a day is history but no first sale',
    {},
    [...USUAL, sale('', { A: 30 })],
    { ventasMensualesPromedio: 110 },
  ],
  [
    'voided orders and returns sell nothing',
    {},
    [
      sale('2025-06-10', { A: 500 }, { estado: 'anulado ' }),
      sale('2025-06-10', {}, { items: [anOrderLine({ qty: 30, tag: 'Devolución' })] }),
    ],
    { unidadesVendidasMesActual: 0, coberturaDias: 999 },
  ],
  [
    'older lines name SKU and units otherwise',
    {},
    [sale('2025-06-20', {}, { items: [anOrderLine({ sku: ' a ', qty: 0, unidades: 7 })] })],
    { unidadesVendidasMesActual: 7, daysSinceLastSale: 0 },
  ],
  [
    'without stock the days after the last sale are lost',
    { stock_disponible: 0 },
    [sale('2025-03-03', { A: 180 }), sale('2025-06-09', { A: 1 })],
    { coberturaDias: 0, daysLostInCycle: 6, lostUnitsInCycle: 15, lostMoneyInCycle: 150_000 },
  ],
  [
    'all days are lost when it last sold before the cycle',
    { stock_disponible: -24 },
    [sale('2025-03-03', { A: 270 })],
    { coberturaDias: -3, daysLostInCycle: 12 },
  ],
  [
    'an imported price is a bare number',
    { precios: { GENERAL: 8000 } },
    USUAL,
    { precio: 8000, margenPorcentaje: 25 },
  ],
])('%s', (_, fields, orders, expected) => {
  // Only the fields a case names are compared, but numbers must match exactly: 3.33 in place of 40
  // / 12 would fail.
  expect(rowsOf([product('A', fields)], orders, NO_GAP, LONG_CYCLE)[0]).toMatchObject(expected);
});

test('a cycle without a first day is this month, and one without working days divides by 30', () => {
  expect(resolveInventoryCycle(cycleOf({ period: 'ALL_TIME' }), '2025-06-16')).toMatchObject({
    startStr: '2025-06-01',
    endStr: '2025-06-30',
  });
  // 1 June 2025 is a Sunday, so this one-day cycle has no working day at all.
  const sunday = cycleOf({
    period: 'CUSTOM',
    customStartDate: '2025-06-01',
    customEndDate: '2025-06-01',
  });
  // The average is 30, and a gap of -30 cancels the need; with nothing sold in the cycle there is
  // no pace either. Coverage then falls back to the usual rate, 30 / 30 = 1 a day, and 50 in stock
  // last 50 days.
  const [row] = rowsOf(
    [product('A')],
    [sale('2025-03-03', { A: 90 })],
    new Map([['A', -30]]),
    sunday,
  );
  expect(row).toMatchObject({ dailyRateForCoverage: 1, coberturaDias: 50 });
});

// The sales mean is (100 + 80 + 1) / 3, about 60, so A and B sell well. The margins of A and B, 35
// and 90, average 62.5, which the limit lowers to 40: A misses it, B passes, and C reaches it
// exactly without a sale. D has no price, so it stays out of the margin mean and can't pay well.
test('classes go by the means of what sold; 40 % is always a high margin, and no price never', () => {
  const rows = rowsOf(
    [
      product('A', { costo: 6500 }),
      product('B', { costo: 1000 }),
      product('C'),
      product('D', { precios: {} }),
    ],
    [sale('2025-05-22', { A: 100, B: 80, D: 1 })],
  );
  // C and D both expect 0 pesos; the sort is stable, so they keep their catalogue order.
  expect(rows.map(({ sku, tipo }) => `${sku} ${tipo}`)).toEqual([
    'A GANCHO',
    'B ESTRELLA',
    'C JOYA',
    'D HUESO',
  ]);
});

describe('with the rows', () => {
  // Overwritten fields don't recompute the others, so a case has to set each figure its alert
  // depends on.
  const rowWith = (fields: Partial<InventoryMatrixRow>) =>
    rowsOf([product('A')], USUAL).map((row) => ({ ...row, ...fields }));
  // 180 a month are 10 a working day.
  const CALM = {
    ventasMensualesPromedio: 180,
    velocidadRealUnidades: 10,
    coberturaDias: 30,
    daysSinceLastSale: 3,
  };

  test.each<[string, Partial<InventoryMatrixRow>, string[], string[]?]>([
    ['the lower limits belong to no list', { velocidadRealUnidades: 8, coberturaDias: 15 }, []],
    ['nor do the upper ones', { velocidadRealUnidades: 12, coberturaDias: 90 }, []],
    ['slow and too much', { velocidadRealUnidades: 5, coberturaDias: 120 }, ['LAGGING', 'EXCESS']],
    ['fast and too little', { velocidadRealUnidades: 13, coberturaDias: 8 }, ['FAST', 'RISK']],
    [
      "what doesn't sell doesn't run out",
      { velocidadRealUnidades: 0, coberturaDias: 8 },
      ['LAGGING'],
    ],
    ['sold out has no pace', { stock: 0, velocidadRealUnidades: 0, daysSinceLastSale: 9 }, ['OUT']],
    [
      'less than one a month is only quiet',
      { ventasMensualesPromedio: 0.5, daysSinceLastSale: 4 },
      ['STAGNANT'],
    ],
    [
      'and so is an excluded product',
      { velocidadRealUnidades: 0, daysSinceLastSale: 4 },
      ['STAGNANT'],
      ['A'],
    ],
  ])('alerts: %s', (_, fields, expected, excluded = []) => {
    const buckets = buildAlertBuckets(
      rowWith({ ...CALM, ...fields }),
      new Set(excluded),
      NO_GAP,
      18,
    );
    // Leaves the names of the lists that aren't empty, in the order of the object's keys; a case
    // with two alerts must name them in that order.
    expect(Object.entries(buckets).flatMap(([key, rows]) => (rows.length ? key : []))).toEqual(
      expected,
    );
  });

  // One month of history makes the averages 90, 20 and 10, worth 900,000, 200,000 and 100,000
  // pesos. The lower-case SKU meets its sales through the normalized key.
  const threeProducts = () =>
    rowsOf(
      [product('a', { stock_disponible: 99 }), product('B'), product('C', { stock_disponible: 9 })],
      [sale('2025-05-22', { A: 90, B: 20, C: 10 })],
    );

  test('an excluded product leaves the expectation and keeps its extra units', () => {
    // Gap units go by the stored SKU "a", exclusions by the key "A". "GONE" is in no row: its 5
    // units count in the total of 7 but add no pesos, so the value is 2 × 10,000.
    const gap = new Map([
      ['a', 2],
      ['GONE', 5],
    ]);
    const figuresOf = (sold: number) =>
      computeGoalFigures(threeProducts(), new Set(['A']), gap, 1_000_000, sold);
    // Without "a" 200,000 + 100,000 are expected. The goal of 1,000,000 less these and the 20,000
    // of the gap leaves 680,000; the 100,000 already sold doesn't reduce it further.
    const figures = figuresOf(100_000);
    expect(figures).toMatchObject({
      expectedTotal: 300_000,
      gapValue: 20_000,
      gapUnitsTotal: 7,
      goalShortfall: 680_000,
    });
    // The excluded product comes last although it has the largest expected sales.
    expect(figures.activeListGoal.map(({ sku }) => sku)).toEqual(['B', 'C', 'a']);
    expect(figuresOf(1_200_000).goalShortfall).toBe(-200_000);
  });

  // 90 units of "a" are worth exactly 900,000. At 5,000,000 the plan still stops after B: C has 9
  // in stock against an average of 10 and doesn't appear.
  test.each([
    [0, []],
    [900_000, ['90 a']],
    [5_000_000, ['90 a', '20 B']],
  ])('the sales plan for %d ends at the goal and sells only what is in stock', (goal, expected) => {
    const plan = buildSalesPlan(threeProducts(), NOBODY, goal);
    expect(plan.map(({ units, row }) => `${units} ${row.sku}`)).toEqual(expected);
  });
});
