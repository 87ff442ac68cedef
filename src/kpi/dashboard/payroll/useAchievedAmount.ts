import { useIsAwaited } from '@/controls/app/awaitedLists';
import { useRead } from '@/controls/useRead';
import {
  achievedAmount,
  type FieldRecords,
  type Measure,
} from '@/kpi/dashboard/payroll/achievedAmount';
import { runInSlices } from '@/kpi/engine/metrics/slicedMetric';

const NOTHING_YET = { amount: undefined, isMeasuring: true };

/** `amount` is undefined until it was measured once, and that of earlier lists while `isMeasuring`. */
export function useAchievedAmount(measure: Measure, records: FieldRecords) {
  const { metricType, assignedUserId, startDate, endDate } = measure;
  const { data, isLoading } = useRead(
    [metricType, assignedUserId, startDate, endDate].join('|'),
    (signal) => runInSlices(achievedAmount(measure, records), signal),
    { refreshOn: [records.orders, records.visits, records.users] },
  );
  const isAwaited = useIsAwaited('orders', 'visits', 'users');
  return isAwaited ? NOTHING_YET : { amount: data, isMeasuring: isLoading };
}
