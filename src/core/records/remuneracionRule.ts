/** A former monthly quota. */
export interface QuotaHistoryEntry {
  /** Whole pesos. */
  val: number;
  /** The first day on which the quota no longer held, YYYY-MM-DD; a time part may follow. */
  until: string;
}

/** From `minPercentage` per cent of the quota on, the commission is `rate`. */
export interface CommissionTier {
  minPercentage: number;
  /** A fraction: 0.05 is 5 %. */
  rate: number;
}

/** An incentive whose bonus was loaded into payroll; with other dates it can be won again. */
export interface PaidIncentive {
  id: string;
  /** YYYY-MM-DD or "". */
  startDate: string;
  /** YYYY-MM-DD or "". */
  endDate: string;
}

/** Entry of `rules` in document configuracion/remuneracionRules. Amounts in whole pesos. */
export interface RemuneracionRule {
  /** Absent in a rule that holds for a whole role. */
  userId?: string;
  /** "" for a user without a role. */
  roleId: string;
  /** A month. */
  baseSalary: number;
  /** A fraction: 0.05 is 5 %. Holds when no tier applies. */
  salesCommissionRate: number;
  /** Sales goal of a month. */
  salesQuota: number;
  visitBonus?: number;
  /** Sum of the incentive bonuses loaded into payroll. */
  challengesBonus?: number;
  /** The incentives that `challengesBonus` holds. */
  paidIncentives?: PaidIncentive[];
  manualBonus?: number;
  areaName?: string;
  /** In the order entered. */
  commissionTiers?: CommissionTier[];
  quotaHistory?: QuotaHistoryEntry[];
  /** A missing one counts as true. */
  includeSaturdays?: boolean;
  /** The collaborator's days off, YYYY-MM-DD. */
  excludedDates?: string[];
  paymentFrequency?: 'MENSUAL' | 'QUINCENAL';
  /** Share of the base salary paid on day 15, whole per cent; 50 when missing. */
  advancePercent?: number;
}

/** What a rule added in the payroll screen starts with, beside `userId` and `roleId`. */
export const DEFAULT_PAYROLL_RULE: Readonly<
  Required<Omit<RemuneracionRule, 'userId' | 'roleId' | 'paidIncentives'>>
> = {
  baseSalary: 0,
  salesCommissionRate: 0,
  salesQuota: 0,
  visitBonus: 0,
  challengesBonus: 0,
  manualBonus: 0,
  areaName: '',
  commissionTiers: [],
  quotaHistory: [],
  includeSaturdays: true,
  excludedDates: [],
  paymentFrequency: 'MENSUAL',
  advancePercent: 50,
};

/** What a rule is known by in its list: `userId`, else `roleId`, else "". */
export function ruleKey({ userId, roleId }: Pick<RemuneracionRule, 'userId' | 'roleId'>): string {
  return userId || roleId || '';
}
