/*
 * Checks the value, goal and challenge that computeCardResult gives a card, against a few orders
 * seen from mid-October 2025. The compute helper fills in a definition, scope and records around
 * the few fields a case names, so each test states what differs from the company-wide view. It
 * reads the day from the faked clock when called, so a test that moves the clock must do so first.
 */
import { expect, test, vi } from 'vitest';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { DEFAULT_PAYROLL_RULE } from '@/core/records/remuneracionRule';
import type { CardScope } from '@/kpi/dashboard/card/cardData';
import { computeCardResult } from '@/kpi/dashboard/card/cardResult';
import { cycleConfigOn } from '@/kpi/dashboard/card/kpiCycleConfig';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { aDefinition, aSale, aSeller, standInMidOctober } from '@/testing/sampleIndicators';

// Two tests below move the clock and later ones count on 15 October again, so this must hold for
// each test, not once for the file.
standInMidOctober();

const ana = aSeller('Ana', { salesQuota: 22_000_000 });
const luis = aSeller('Luis');
const byAna = { vendedorId: 'ana', vendedorNombre: 'Ana' };
/**
 * ANULADO counts in none of the figures below. CANCELADO counts in the card's value and in the
 * challenge, but not in the sales taken off the monthly quota.
 */
const orders = [
  aSale('09-30', 9_000_000, byAna),
  aSale('10-02', 3_000_000, byAna),
  aSale('10-09', 500_000, { ...byAna, estado: 'ANULADO' }),
  aSale('10-10', 4_000_000, byAna),
  aSale('10-14', 1_000_000, { ...byAna, estado: 'CANCELADO' }),
  aSale('10-15', 600_000, byAna),
  aSale('10-03', 2_000_000, { vendedorId: 'luis', vendedorNombre: 'Luis' }),
];

const challenge = {
  isChallenge: true,
  challengeFieldKey: 'ventas_totales',
  challengeTargetValue: 13_000_000,
  challengeStartDate: '2025-10-10',
  challengeDeadline: '2025-10-24',
};
const cycle = aDefinition({ fieldKey: 'sys_ciclo_comercial' });
const daily = { fieldKey: 'meta_diaria', period: 'DAY' };

function compute(card: Partial<SysKpiDefinition>, scope: Partial<CardScope> = {}, all = orders) {
  const day = todayLocalISODate();
  const { user } = scope;
  // Narrowed to the user, while globalPeds stays whole so that company figures can still be worked
  // out.
  const peds = user ? all.filter(({ vendedorId }) => vendedorId === user.id) : all;
  return computeCardResult(
    aDefinition(card),
    {
      context: 'GLOBAL',
      viewScope: 'GLOBAL',
      cycle: cycleConfigOn(day, [cycle]),
      remuneracionRules: [],
      day,
      ...scope,
    },
    { peds, globalPeds: all, adminUsers: [ana, luis] },
  );
}

const anaOnSaturdays = {
  user: ana,
  remuneracionRules: [
    { ...DEFAULT_PAYROLL_RULE, roleId: '', userId: 'ANA', excludedDates: ['2025-10-16'] },
  ],
};

// From 15 to 31 October there are 13 weekdays. Before the 15th 3 + 4 + 2 = 9 million were sold, so
// 22 - 9 = 13 million are missing, 1,000,000 a day. Ana alone sold 7 million: 15 / 13 gives
// 1,153,846, and with two Saturdays added and the 16th taken out, 15 / 14 gives 1,071,429.
test.each<[string, Partial<SysKpiDefinition>, Partial<CardScope>, number]>([
  ['the quota replaces the stored goal', { targetValue: 5 }, {}, 22_000_000],
  ['without a quota the stored goal counts', { targetValue: 5 }, { user: luis }, 5],
  ['all time keeps its stored goal', { targetValue: 5, period: 'ALL_TIME' }, {}, 5],
  ['13 million are missing for 13 days', daily, {}, 1_000_000],
  ['the title makes a daily card', { label: 'Mis VENTAS DIÁRIAS' }, {}, 1_000_000],
  ['only her own sales count for a seller', daily, { user: ana }, 1_153_846],
  ['her rule adds two Saturdays and takes a day', daily, anaOnSaturdays, 1_071_429],
  ['a seller without a quota has no daily goal', { ...daily, targetValue: 5 }, { user: luis }, 0],
  ['a cycle card stands against its working days', cycle, {}, 22],
  ['the best seller stands against her quota', { fieldKey: 'ven_top_vendedor' }, {}, 22_000_000],
])('goal: %s', async (_, card, scope, target) => {
  expect((await compute(card, scope)).goals?.target).toBe(target);
});

test('there is no daily goal on a day off or without a cycle', async () => {
  const withoutCycle = await compute(daily, { cycle: cycleConfigOn('2025-10-15', []) });
  // Months count from 0, so this is Monday 13 October, the holiday that leaves 22 of the month's
  // 23 weekdays.
  vi.setSystemTime(new Date(2025, 9, 13, 10));
  const onHoliday = await compute(daily);
  expect([withoutCycle.goals?.target, onHoliday.goals?.target]).toEqual([0, 0]);
});

test('a best seller whose orders spell her otherwise is found by her id', async () => {
  const misspelt = [aSale('10-02', 100, { vendedorId: 'ana', vendedorNombre: 'Ruta 4' })];
  const { goals } = await compute({ fieldKey: 'ven_top_vendedor' }, {}, misspelt);
  expect(goals?.target).toBe(22_000_000);
});

test("a challenge's daily share doesn't shrink with today's sales, and ends with it", async () => {
  const scope = () => ({ cycle: cycleConfigOn('2025-10-15', [{ ...cycle, ...challenge }]) });
  const today = await compute({ ...daily, ...challenge }, scope());
  // The 5,600,000 include today's 600,000, but the daily share leaves those out: 13 - 5 = 8
  // million over the 8 weekdays from the 15th to the 24th.
  expect(today).toMatchObject({
    value: 600_000,
    challengeValue: 5_600_000,
    goals: { challengeDailyTarget: 1_000_000, commercialChallengeGoal: { targetValue: 1_000_000 } },
  });
  vi.setSystemTime(new Date(2025, 9, 27, 10));
  const { goals } = await compute({ ...daily, ...challenge }, scope());
  expect(goals).toMatchObject({ challengeDailyTarget: 0, commercialChallengeGoal: undefined });
});

test("a seller sees the company's challenge with everybody's sales, and a challenge of her own with hers", async () => {
  const challenged = { ...cycle, ...challenge };
  const scope = { user: luis, cycle: cycleConfigOn('2025-10-15', [challenged]) };
  // Luis's one sale, on the 3rd, precedes the challenge, hence his zeros.
  expect(await compute({ ...daily, ...challenge }, scope)).toMatchObject({
    value: 0,
    challengeValue: 0,
    goals: { commercialChallengeGoal: { value: 600_000, targetValue: 1_000_000 } },
  });
  expect(await compute(challenged, scope)).toMatchObject({ challengeValue: 5_600_000 });
});

test('the dates of an earlier custom range count only for that period', async () => {
  const range = { customStartDate: '2025-09-01', customEndDate: '2025-09-30' };
  expect((await compute({ ...range, period: 'CUSTOM' })).value).toBe(9_000_000);
  // 3 + 4 + 1 + 0.6 + 2 million; the leftover September dates would give 9.
  expect((await compute({ ...range, period: 'MONTH' })).value).toBe(10_600_000);
});
