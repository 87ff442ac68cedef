import { createRecordReader, listOf, recordOf } from '@/core/documents/fieldKinds';
import type { Incentivo } from '@/core/records/incentivo';
import type {
  CommissionTier,
  PaidIncentive,
  QuotaHistoryEntry,
  RemuneracionRule,
} from '@/core/records/remuneracionRule';

/** Pay is added up, so a number that was stored as a text becomes the number. */
function amount(stored: unknown): number | undefined {
  const value = typeof stored === 'string' && stored.trim() ? Number(stored) : stored;
  return typeof value === 'number' && Number.isFinite(value) ? value : undefined;
}

/** Only a missing field takes its default: false and 0 are values. */
export const readPayRule = createRecordReader<RemuneracionRule>(
  {
    userId: 'text',
    roleId: 'text',
    baseSalary: amount,
    salesCommissionRate: amount,
    salesQuota: amount,
    challengesBonus: amount,
    manualBonus: amount,
    advancePercent: amount,
    includeSaturdays: 'flag',
    excludedDates: listOf('text'),
    paymentFrequency: (stored) => (stored === 'QUINCENAL' ? stored : 'MENSUAL'),
    commissionTiers: listOf(
      recordOf<CommissionTier>(
        { minPercentage: amount, rate: amount },
        { minPercentage: 0, rate: 0 },
      ),
    ),
    quotaHistory: listOf(recordOf<QuotaHistoryEntry>({ val: amount, until: 'day' })),
    paidIncentives: listOf(recordOf<PaidIncentive>({ id: 'text' })),
  },
  {
    roleId: '',
    baseSalary: 0,
    salesCommissionRate: 0,
    salesQuota: 0,
    manualBonus: 0,
    commissionTiers: [],
    quotaHistory: [],
    excludedDates: [],
    includeSaturdays: true,
    paymentFrequency: 'MENSUAL',
    advancePercent: 50,
  },
);

export const readIncentive = createRecordReader<Incentivo>(
  {
    id: 'text',
    title: 'text',
    category: 'text',
    metricType: 'text',
    targetValue: amount,
    dailyTargetValue: amount,
    winningThreshold: amount,
    bonusAmount: amount,
    startDate: 'day',
    endDate: 'day',
    rewardDescription: 'text',
    assignedUserId: 'text',
    linkedOfferId: 'text',
    iconName: 'text',
  },
  {
    id: '',
    title: '',
    category: 'BONO',
    targetValue: 0,
    startDate: '',
    endDate: '',
    assignedUserId: '',
  },
);
