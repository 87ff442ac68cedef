/*
 * Checks how a stored profile is tidied and which pay rule a user ends up with. Each rule has its
 * own base salary, so the figure in the result tells which one was chosen.
 */
import { expect, test } from 'vitest';
import { mergeUserRemuneration, normalizeUser } from '@/core/users/adminUsers';

test('a profile gets a readable name and clean identifiers', () => {
  expect(
    normalizeUser({ id: ' u-1 ', nombre: 'Ana Ruiz', authEmail: ' ANA@X.CO ', authUid: ' ' }),
  ).toMatchObject({
    id: 'u-1',
    username: 'Ana Ruiz',
    displayName: 'Ana Ruiz',
    roleId: '',
    activo: true,
    authEmail: 'ana@x.co',
    authUid: undefined,
  });
  expect(normalizeUser({ id: 'u-2', activo: false })).toMatchObject({ activo: false });
});

const rule = (baseSalary: number, names: { userId?: string; roleId?: string }) => ({
  roleId: '',
  salesCommissionRate: 0,
  salesQuota: 0,
  baseSalary,
  ...names,
});

test.each([
  ['the own rule, by any identifier in any case', { authEmail: 'ana@x.co', roleId: 'vendedor' }, 2],
  ['without one, the rule of the role', { roleId: 'Vendedor' }, 1],
  ['never the own rule of a colleague in the same role', { roleId: 'cartera' }, 0],
])('%s', (_, user, baseSalary) => {
  // The role rule stands before the own rule on purpose: 2 wins only if own rules are sought
  // through the whole list first. The "cartera" rule names u-9, so it can't serve as a role rule
  // and the result is 0.
  const rules = [
    rule(3, { userId: 'u-9', roleId: 'cartera' }),
    rule(1, { roleId: 'vendedor' }),
    rule(2, { userId: 'ANA@x.co', roleId: 'vendedor' }),
  ];
  expect(mergeUserRemuneration([{ id: 'u-1', username: 'ana', ...user }], rules)).toMatchObject([
    { baseSalary, excludedDates: [], commissionTiers: [] },
  ]);
});
