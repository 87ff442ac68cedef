/*
 * Checks isHeaderShown and isFixedLanding together: their answers are joined into one string,
 * which the last column of each row names. An empty string means that both are false.
 */
import { expect, test } from 'vitest';
import type { RoleCategory } from '@/core/users/roleCategories';
import { isFixedLanding, isHeaderShown } from '@/shell/app/frameLayout';

test.each<[RoleCategory | null, 'phone' | 'desk', string, string]>([
  [null, 'phone', 'DASHBOARD', ''],
  ['admin', 'desk', 'DASHBOARD', ''],
  ['admin', 'desk', 'PRODUCTOS', 'header'],
  ['admin', 'phone', 'DASHBOARD', 'header landing'],
  ['admin', 'phone', 'PRODUCTOS', 'header'],
  ['vendedor', 'phone', 'DASHBOARD', ''],
  ['mercaderista', 'phone', 'DASHBOARD', 'header landing'],
  ['mercaderista', 'phone', 'KPI', ''],
  ['entregador', 'phone', 'DASHBOARD', 'header landing'],
  ['supervisor', 'desk', 'DASHBOARD', 'header'],
])('%s on a %s, screen %s: "%s"', (category, device, screen, expected) => {
  // One screen name fills both fields. Each function reads only the field that belongs to the
  // category, so the other one can't change the result.
  const state = {
    category,
    isMobile: device === 'phone',
    adminView: screen,
    merchandiserScreen: screen,
  };
  const shown = [isHeaderShown(state) && 'header', isFixedLanding(state) && 'landing'];
  expect(shown.filter(Boolean).join(' ')).toBe(expected);
});
