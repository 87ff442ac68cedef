import { expect, test } from 'vitest';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { pickCommercialCycleKpi, resolveCommercialCycle } from '@/kpi/engine/commercialCycle';

const cycle = (fields: object = {}): SysKpiDefinition => ({
  fieldKey: 'sys_ciclo_comercial',
  label: 'Octubre',
  type: 'NUMBER',
  ...fields,
});

const CHALLENGE = {
  isChallenge: true,
  challengeFieldKey: 'ventas_totales',
  challengeStartDate: '2025-10-10',
  challengeDeadline: '2025-10-24',
  challengeTargetValue: 13_000_000,
};

test.each([
  ['the latest change', { updatedAt: 2000, order: 9 }, { updatedAt: { seconds: 1 } }],
  ['the creation stands in for a change', { createdAt: '2025-10-01' }, { updatedAt: 2000 }],
  ['at equal times the lower order', { id: 'z' }, { id: 'a', order: 1 }],
  ['then the id', { id: 'a' }, { id: 'b' }],
  ['an active one before a newer one', { updatedAt: 1 }, { updatedAt: 2, active: false }],
  ['all off: the newest', { updatedAt: 2, active: false }, { updatedAt: 1, active: false }],
  [
    'the text "true" marks no cycle',
    { fieldKey: 'x', isCommercialCycle: true },
    { fieldKey: 'x', isCommercialCycle: 'true', updatedAt: 9 },
  ],
])('which cycle holds: %s', (_, wins, loses) => {
  const [winner, loser] = [cycle(wins), cycle(loses)];
  expect(pickCommercialCycleKpi([winner, loser])).toBe(winner);
  expect(pickCommercialCycleKpi([loser, winner])).toBe(winner);
});

test('without a definition the cycle is this month, from Monday to Friday', () => {
  expect(resolveCommercialCycle(null, '2025-10-15')).toEqual({
    kpi: null,
    startDate: '2025-10-01',
    endDate: '2025-10-31',
    includeSaturdays: false,
    excludedDates: [],
    label: 'Ciclo Comercial',
    challenge: null,
  });
});

test.each([
  [
    { customStartDate: '2025-09-26', customEndDate: '2025-10-25' },
    { startDate: '2025-09-26', endDate: '2025-10-25' },
  ],
  [{ period: 'CUSTOM' }, { startDate: 'GLOBAL_START', endDate: '2025-10-15' }],
  [
    { includeSaturdays: 'true', excludedDates: '2025-10-24' },
    { includeSaturdays: false, excludedDates: [] },
  ],
  [
    { ...CHALLENGE, includeSaturdays: true, challengeBarHeight: 30, challengeTextAlign: 'justify' },
    { challenge: { includeSaturdays: false, barHeight: 16, textAlign: 'left', showGap: true } },
  ],
  [{ ...CHALLENGE, isChallenge: 'true' }, { challenge: null }],
  [{ ...CHALLENGE, challengeTargetValue: 'mucho' }, { challenge: null }],
  [{ ...CHALLENGE, challengeDeadline: '' }, { challenge: null }],
])('stored %j', (fields, expected) => {
  expect(resolveCommercialCycle([cycle(fields)], '2025-10-15')).toMatchObject(expected);
});
