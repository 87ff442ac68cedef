/*
 * Checks sales, goals, pay, rankings and highlights by passing metric keys and contexts to
 * `calculate` and comparing the answers with exact figures. Most cases share `orders` and the
 * seller Ana through `company`, while pay and highlights build their own orders with `october`.
 * The expected figures take 2025-10-15 as today, so moving that day or changing an amount in
 * `orders` shifts many of them at once. Amounts are chosen so that a wrongly included or omitted
 * order shows up in the sum.
 */
import { describe, expect, test } from 'vitest';
import { formatCOP } from '@/core/formatting/money';
import type { Incentivo } from '@/core/records/incentivo';
import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import type { AdminUser } from '@/core/users/adminUsers';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { kpiEngine } from '@/kpi/engine/metrics/metricEngine';
import { parseMoneyText } from '@/kpi/engine/metrics/sales/moneyText';
import {
  anIncentive,
  aSale,
  aSeller,
  october,
  standInMidOctober,
} from '@/testing/sampleIndicators';
import { aClient, aVisit } from '@/testing/sampleRecords';

standInMidOctober();
const { calculate } = kpiEngine;

const ana = aSeller('Ana', { salesQuota: 22_000_000 });
const byAna = { vendedorId: 'ana', vendedorNombre: 'Ana' };
/**
 * October holds 8,600,000 that counts as sold: 3,000,000 + 4,000,000 + 1,000,000 + 600,000. The
 * annulled 500,000 stays out, but the cancelled 1,000,000 is in. The order of 09-30 serves the
 * cases on last month and the year, and makes September the month of the first sale.
 */
const orders = [
  aSale('09-30', 9_000_000, byAna),
  aSale('10-02', 3_000_000, { ...byAna, estado: 'FACTURADO' }),
  aSale('10-09', 500_000, { ...byAna, estado: 'ANULADO' }),
  aSale('10-10', 4_000_000, {
    ...byAna,
    entregaInfo: { status: 'ENTREGADO_PARCIAL', entregadorId: 'luis' },
  }),
  aSale('10-14', 1_000_000, { ...byAna, estado: 'CANCELADO' }),
  aSale('10-15', 600_000, { ...byAna, estado: 'PENDIENTE' }),
];
/**
 * The fields of a case are spread last, so an `adminUsers` given there replaces both sellers
 * rather than adding to them.
 */
const company = (fields: KpiContext = {}) =>
  october(orders, { adminUsers: [ana, aSeller('Luis')], ...fields });

// In text the point groups thousands and the comma marks decimals, so '12.5' becomes 125, while
// the number 12.5 passes unchanged. Unreadable or absent amounts give 0.
test.each([
  ['$ 1.234,5', 1234.5],
  ['12.5', 125],
  [12.5, 12.5],
  ['mucho', 0],
  [undefined, 0],
])('the amount %s is %s', (stored, amount) => {
  expect(parseMoneyText(stored)).toBe(amount);
});

describe('sales and goals', () => {
  // The quota was raised to 30,000,000, and the history keeps the earlier 22,000,000, which
  // September must still get.
  const formerQuota = [
    { ...ana, salesQuota: 30_000_000, quotaHistory: [{ val: 22_000_000, until: '2025-10-15' }] },
  ];
  const salesBonus = anIncentive({ metricType: 'SALES_VOLUME', targetValue: 25_000_000 });
  const visitsBonus = anIncentive({ metricType: 'VISITS_COUNT', targetValue: 20 });
  // The amounts 1, 20 and 300 add up differently for each choice of orders. The expected 301
  // proves that the cancelled order is out and that `fechaPedido` outweighs a `fecha` in
  // September.
  const todays = [
    aSale('10-15', 1),
    aSale('10-15', 20, { estado: 'Cancelado' }),
    aSale('09-01', 300, { fechaPedido: '2025-10-15' }),
  ];

  // The year's goal is 2 × 22,000,000, for September and October, and its sales are 9,000,000 +
  // 8,600,000. The mean order is 8,600,000 / 4. The gap to the goal is 22,000,000 − 8,600,000 =
  // 13,400,000, and with the sales challenge 25,000,000 − 8,600,000 = 16,400,000. The keys in
  // capitals and 'this_year' also hold the engine to ignoring case.
  test.each<[string, string, KpiContext, number]>([
    ['only annulled orders are left out', 'ventas_totales', {}, 8_600_000],
    ['the monthly goal card gets the sales', 'META_MENSUAL', {}, 8_600_000],
    [
      'a period keyword replaces the dates',
      'ventas_totales',
      { kpiPeriod: 'LAST_MONTH' },
      9_000_000,
    ],
    [
      "a year's goal is that of its months since the first sale",
      'meta_asignada',
      { kpiPeriod: 'YEAR' },
      44_000_000,
    ],
    ['this year is no month', 'ventas_totales', { kpiPeriod: 'this_year' }, 17_600_000],
    [
      'today goes by the day of ordering, without cancelled orders',
      'meta_diaria',
      { peds: todays },
      301,
    ],
    ['the mean order', 'fin_ticket_promedio', {}, 2_150_000],
    [
      'inactive users count toward the quota',
      'meta_asignada',
      { adminUsers: [ana, aSeller('Eva', { activo: false, salesQuota: 5 })] },
      22_000_005,
    ],
    [
      "without quotas the card's goal holds",
      'meta_asignada',
      { adminUsers: [], targetValue: 7 },
      7,
    ],
    [
      "but not for a user's card",
      'meta_asignada',
      { userContext: aSeller('Luis'), targetValue: 7 },
      0,
    ],
    [
      'last month keeps its quota',
      'meta_asignada',
      { adminUsers: formerQuota, kpiPeriod: 'LAST_MONTH' },
      22_000_000,
    ],
    [
      'a bonus on visits is no sales goal',
      'ven_brecha_meta',
      { achievements: [visitsBonus] },
      13_400_000,
    ],
    [
      'a bonus on sales is',
      'ven_brecha_meta',
      { achievements: [visitsBonus, salesBonus] },
      16_400_000,
    ],
    ['and leaves the quota alone', 'ven_meta_asignada', { achievements: [salesBonus] }, 22_000_000],
    ['an unknown key', 'ven_nada', {}, 0],
  ])('%s', (_, key, fields, expected) => {
    expect(calculate(key, company(fields))).toBe(expected);
  });
});

describe('pay', () => {
  // The rate of the highest tier reached applies to the whole amount sold, not just to the part
  // above the threshold.
  const commissionTiers = [
    { minPercentage: 100, rate: 0.016 },
    { minPercentage: 115, rate: 0.02 },
  ];
  const rule = { salesQuota: 10_000_000, salesCommissionRate: 0.01, commissionTiers };

  // 11,500,000 is exactly 115 % of the quota and earns 2 %, or 230,000. The slow month is paid on
  // the goal: 1,300,000 + 1.6 % of 10,000,000. The fast one is projected at 7,000,000 × 31 / 14 =
  // 15,500,000, of which 2 % is 310,000 on top of the base salary.
  test.each<[string, string, number, Partial<AdminUser>, number]>([
    ['a tier that is reached exactly', 'ven_comisiones', 11_500_000, rule, 230_000],
    ['below every tier', 'ven_comisiones', 9_000_000, rule, 90_000],
    ['tiers need a goal', 'ven_comisiones', 9_000_000, { ...rule, salesQuota: 0 }, 90_000],
    [
      'a rate of 0 is a rate, a salary of 0 is none',
      'ven_sueldo_actual',
      9_000_000,
      { manualBonus: 5, challengesBonus: 2 },
      1_300_007,
    ],
    ['a slow month is projected at its goal', 'ven_sueldo_proyectado', 1_400_000, rule, 1_460_000],
    ['a fast one at its pace', 'ven_sueldo_proyectado', 7_000_000, rule, 1_610_000],
  ])('%s', (_, key, sold, pay, expected) => {
    // Products with fractional rates may miss the whole peso by a rounding error, hence the
    // comparison by closeness.
    expect(
      calculate(key, october([aSale('10-02', sold)], { userContext: aSeller('Marta', pay) })),
    ).toBeCloseTo(expected);
  });

  test('the company pays each by their own rule', () => {
    // Ana reaches 100 % of her quota and gets 1.6 % of 10,000,000, Luis gets 5 % of 100, and
    // together that is 160,005. The base salaries must not enter a sum of commissions.
    const adminUsers = [
      aSeller('Ana', { ...rule, baseSalary: 1_750_000 }),
      aSeller('Luis', { salesCommissionRate: 0.05 }),
      aSeller('Eva', { baseSalary: 900_000, activo: false }),
    ];
    const sold = [aSale('10-02', 10_000_000, byAna), aSale('10-03', 100, { vendedorId: 'luis' })];
    expect(calculate('ven_comisiones', october(sold, { adminUsers }))).toBe(160_005);
  });

  // The accent, the capitals and the trailing space must not keep these visits from being Ana's.
  // The count of 29 matters: in floating point 29 / 50 * 100 is 57.99999999999999, which would
  // miss a threshold of 58.
  const visits = Array.from({ length: 29 }, () =>
    aVisit({ fecha: '2025-10-03', estado: 'Finalizada', vendedorNombre: 'ÁNA ' }),
  );

  // Two October orders are in a sold state, the invoiced 3,000,000 and the partly delivered
  // 4,000,000. That is why a target of 7,000,000 is met and one of 7,000,001 isn't. A start on
  // 10-03 leaves one order of the two needed. Luis sold nothing but delivered one order, so he
  // fails a target on orders and meets the one on deliveries.
  test.each<[string, Partial<Incentivo>, KpiContext, number]>([
    ['sold states alone count', { metricType: 'SALES_VOLUME', targetValue: 7_000_001 }, {}, 0],
    ['a target that is met', { metricType: 'SALES_VOLUME', targetValue: 7_000_000 }, {}, 80_000],
    [
      'also on a card of all time',
      { metricType: 'ORDER_COUNT', targetValue: 2 },
      { kpiPeriod: 'ALL_TIME' },
      80_000,
    ],
    [
      'orders before it began',
      { metricType: 'ORDER_COUNT', targetValue: 2, startDate: '2025-10-03' },
      {},
      0,
    ],
    [
      "a colleague's orders",
      { metricType: 'ORDER_COUNT', targetValue: 1, assignedUserId: 'luis' },
      {},
      0,
    ],
    [
      '29 of 50 visits are 58 %',
      { metricType: 'VISITS_COUNT', targetValue: 50, winningThreshold: 58 },
      { visits, userContext: ana },
      80_000,
    ],
    [
      'a visit that somebody else booked is the one of who made it',
      { metricType: 'VISITS_COUNT', targetValue: 1 },
      {
        visits: [aVisit({ estado: 'Finalizada', fecha: '2025-10-02', mercaderistaId: 'ana' })],
        userContext: ana,
      },
      80_000,
    ],
    [
      'a delivery is the one of who made it',
      { metricType: 'DELIVERIES_COMPLETED', targetValue: 1, assignedUserId: 'luis' },
      {},
      80_000,
    ],
    [
      'without incentives the fixed bonus',
      {},
      { achievements: [], userContext: { ...ana, manualBonus: 9 } },
      9,
    ],
  ])('bonuses won: %s', (_, incentive, fields, expected) => {
    // The case's `fields` come after `achievements`, so the case without incentives can replace
    // this list with an empty one.
    const achievements = [anIncentive({ rewardType: 'MONEY', bonusAmount: 80_000, ...incentive })];
    expect(calculate('inc_bonos_ganados', company({ achievements, ...fields }))).toBe(expected);
  });
});

describe('the rankings of the day', () => {
  test('measure today against what is missing, and one lists sellers without a sale', () => {
    // Before today Ana had sold 8,000,000, which leaves 14,000,000 of her quota. Her 600,000 is 56
    // %, rounded, of 14,000,000 / 13, and there are 13 weekdays from the 15th to the 31st.
    expect(calculate('ven_ranking_diario', company())).toBe(
      `1. Ana (${formatCOP(600_000)}) ::PCT::56\n2. Luis (${formatCOP(0)}) ::PCT::0`,
    );
    expect(calculate('ven_ventas_por_vendedor_hoy', company())).toBe('Ana::600000::PCT::56');
  });

  test('join spellings, clean names, leave out who has left, and give 100 to a goal that is met', () => {
    // The first order alone fills Ana's quota. The one of 5 has her id, so its having been created
    // by Eva, who has left, doesn't drop it, whereas the 99 in Eva's own name goes. Ana's day is
    // therefore 5 + 2 = 7.
    const peds = [
      aSale('10-01', 22_000_000, { vendedorNombre: ' ANA' }),
      aSale('10-15', 5, { vendedorId: 'ana', creadoPor: 'Eva' }),
      aSale('10-15', 2, { vendedorNombre: 'ana ' }),
      aSale('10-15', 9, { vendedorNombre: 'Sur::Norte' }),
      aSale('10-15', 99, { vendedorNombre: 'Eva' }),
    ];
    const context = october(peds, { adminUsers: [ana, aSeller('Eva', { activo: false })] });
    // A '::' inside a name would be read as a field separator, so it is replaced. A seller without
    // a goal gets 0 percent.
    expect(calculate('ven_ventas_por_vendedor_hoy', context)).toBe(
      'Sur - Norte::9::PCT::0\nAna::7::PCT::100',
    );
    expect(calculate('ven_ranking_diario', context)).toContain(`Sur - Norte (${formatCOP(9)})`);
  });
});

describe('highlights', () => {
  // The client id 'constructor' is also a property that plain objects inherit, so sums kept in one
  // without care would go wrong. B and C tie at 40, and the one met first must win.
  const peds = [
    aSale('10-01', 100, { clienteId: 'constructor', vendedorNombre: 'Ana' }),
    aSale('10-04', 50, { clienteId: 'constructor', estado: 'DEVOLUCION' }),
    aSale('10-10', 150, {
      clienteId: 'constructor',
      clienteNombre: 'La Obra',
      vendedorNombre: 'Ana',
    }),
    aSale('10-05', 40, { clienteId: 'B', clienteNombre: 'Primera' }),
    aSale('10-05', 40, { clienteId: 'C', clienteNombre: 'Segunda' }),
  ];

  // The best client has 100 + 50 + 150 = 300 in three orders, a mean of 100, and takes the name on
  // the last of them. The gaps between its orders are 3 and 6 days, whose mean of 4.5 is rounded
  // to 5.
  test.each([
    ['ven_top_vendedor', `Ana - ${formatCOP(250)}`, 'Sin datos'],
    ['ven_mejor_cliente', `La Obra\n${formatCOP(300)}`, 'Sin ventas'],
    ['ven_peor_cliente', `Primera\n${formatCOP(40)}`, 'N/A'],
    ['ven_best_client_invoices', 3, 0],
    ['ven_best_client_returns', 1, 0],
    ['ven_best_client_ticket', 100, 0],
    ['ven_best_client_freq', 5, 0],
  ])('%s', (key, expected, withoutOrders) => {
    expect(calculate(key, october(peds))).toBe(expected);
    expect(calculate(key, october([]))).toBe(withoutOrders);
  });

  // A square from the origin, so the side alone decides which zone is the smaller.
  const aZone = (
    nombre: string,
    side: number,
    clientes_incluidos: string[] = [],
  ): ZonaDistribucion => ({
    id: nombre,
    nombre,
    coordenadas: [
      { lat: 0, lng: 0 },
      { lat: side, lng: 0 },
      { lat: side, lng: side },
      { lat: 0, lng: side },
    ],
    clientes_incluidos,
    clientes_excluidos: [],
    color: '',
    total_clientes: 0,
    venta_proyectada: 0,
    composicion: { ESPECIALIZADO: 0, POTENCIAL: 0, RECUPERAR: 0, INTERMEDIO: 0, DISTRIBUCIÓN: 0 },
    cumple_meta: false,
    actualizado_en: '',
  });
  const zonasDistribucion = [
    aZone('Grande', 9, ['c-1']),
    aZone('Pequeña', 2),
    aZone('Zona General', 0),
  ];

  // The point (1, 1) lies in both squares, and its latitude is text on purpose. The code 'X' is on
  // no zone's list, which leaves the client's own text to decide. That text matches without its
  // accent and is shown as the client has it.
  test.each([
    ['the smallest polygon, before any list', { gps_lat: '1', gps_lon: 1 }, 'Pequeña'],
    ['a list, for a client without a position', {}, 'Grande'],
    ["the client's text when it names a zone", { codigo: 'X', zona: 'pequena' }, 'pequena'],
    ['no other text', { codigo: 'X', zona: 'Norte' }, ''],
    ['and never the general zone', { codigo: 'X', zona: 'Zona General' }, ''],
  ])('the best zone goes by %s', (_, fields, zone) => {
    const client = aClient(fields);
    const context = october([aSale('10-01', 7, { clienteId: client.codigo })], {
      clientes: [client],
      zonasDistribucion,
    });
    expect(calculate('ven_top_zona', context)).toBe(
      zone ? `${zone} - ${formatCOP(7)}` : 'Sin Zona Configurada',
    );
  });
});
