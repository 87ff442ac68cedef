import { expect, test } from 'vitest';
import type { CardScope } from '@/kpi/dashboard/card/cardData';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { computeSalesCard } from '@/kpi/dashboard/sales-view/salesCardResult';
import { aDefinition, aSale, aSeller, standInMidOctober } from '@/testing/sampleIndicators';

standInMidOctober();

const ana = { vendedorId: 'ana', vendedorNombre: 'Ana' };
const orders = [
  aSale('10-02', 3_000_000, ana),
  aSale('10-09', 500_000, { ...ana, estado: 'ANULADO' }),
  aSale('10-14', 1_000_000, { ...ana, estado: 'CANCELADO' }),
  aSale('10-15', 600_000, ana),
];
const records = {
  peds: orders,
  globalPeds: orders,
  adminUsers: [aSeller('Ana', { salesQuota: 22_000_000 })],
};
const october = {
  startDate: '2025-10-01',
  endDate: '2025-10-31',
  includeSaturdays: false,
  excludedDates: ['2025-10-20'],
  challenge: null,
  configured: true,
};
const daily = { label: 'Venta diaria', period: 'DAY' } as const;
const challenge = {
  isChallenge: true,
  challengeTargetValue: 9_000_001,
  challengeStartDate: '2025-10-10',
  challengeDeadline: '2025-10-24',
};

test.each<[string, Partial<SysKpiDefinition>, Partial<CardScope['cycle']>, object]>([
  ['a month stands against the quotas', { targetValue: 5 }, {}, { target: 22_000_000 }],
  ['all time keeps its stored goal', { period: 'ALL_TIME', targetValue: 5 }, {}, { target: 5 }],
  [
    'a day asks for its share of what was missing this morning',
    daily,
    {},
    { target: 18_000_000 / 12 },
  ],
  [
    "a card's own days off replace the cycle's",
    { ...daily, excludedDates: [] },
    {},
    { target: 18_000_000 / 13 },
  ],
  [
    'after the cycle all that is missing is asked',
    daily,
    { endDate: '2025-10-10' },
    { target: 19_000_000 },
  ],
  [
    "today's sales don't shrink a challenge's day",
    { ...daily, ...challenge },
    {},
    { challengeDailyTarget: 8_000_001 / 8 },
  ],
  [
    'the best seller stands against her quota',
    { fieldKey: 'ven_top_vendedor' },
    {},
    { target: 22_000_000 },
  ],
])('%s', async (_, fields, cycle, result) => {
  const scope: CardScope = {
    context: 'GLOBAL',
    viewScope: 'GLOBAL',
    cycle: { ...october, ...cycle },
    remuneracionRules: [],
    day: '2025-10-15',
  };
  expect(await computeSalesCard(aDefinition(fields), scope, records)).toMatchObject(result);
});
