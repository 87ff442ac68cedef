import { toFiniteNumber } from '@/core/formatting/numbers';
import type { AdminUser } from '@/core/users/adminUsers';

/** What the users are to sell in a month, in pesos; the inventory report measures by it. */
export const monthlyGoalOf = (users: readonly AdminUser[]): number =>
  users.reduce((sum, { salesQuota }) => sum + toFiniteNumber(salesQuota), 0);
