import type { Incentivo } from '@/core/records/incentivo';

export type IncentiveStatus = 'VIGENTE' | 'PRÓXIMO' | 'FINALIZADO';

/** Those assigned to this very user, the latest start first; incentives of "ALL" are not among them. */
export function ownIncentives(incentives: readonly Incentivo[], userId: string): Incentivo[] {
  return incentives
    .filter(({ assignedUserId }) => String(assignedUserId ?? '') === userId)
    .sort((a, b) => String(b.startDate ?? '').localeCompare(String(a.startDate ?? '')));
}

/** The first and the last day count as running. `today` is YYYY-MM-DD. */
export function incentiveStatus({ startDate, endDate }: Incentivo, today: string): IncentiveStatus {
  if (endDate && today > endDate) return 'FINALIZADO';
  return startDate && today < startDate ? 'PRÓXIMO' : 'VIGENTE';
}
