import { useEffect, useState } from 'react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { readCalendarDate } from '@/core/calendar/calendarDates';
import { useStableList } from '@/core/lists/useStableList';
import type { KpiRutaDiaria } from '@/routes/services/routeRecords';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import type { SignedInSeller } from '@/seller/identity/signedInSeller';
import {
  type AdvanceStats,
  computeAdvanceStats,
  EMPTY_ADVANCE_STATS,
} from '@/seller/indicators/advanceStats';
import { routesOfPeriod } from '@/seller/indicators/periodRoutes';
import type { GoalBasis } from '@/seller/indicators/salesGoal';
import { dayRecordOwners, readStoredDayRecord } from '@/seller/indicators/storedDayRecord';

export interface AdvanceApi {
  /** What the seller chose, `YYYY-MM-DD` or ''. */
  advanceDateStart: string;
  setAdvanceDateStart(day: string): void;
  advanceDateEnd: string;
  setAdvanceDateEnd(day: string): void;
  /** The days that hold, in order. */
  advanceRangeStart: string;
  advanceRangeEnd: string;
  /** More than one day. */
  isAdvanceRange: boolean;
  advanceStats: AdvanceStats;
}

/** Reads nothing for an empty day. The record names its own day. */
function useStoredDayRecord(seller: SignedInSeller, day: string) {
  const [record, setRecord] = useState<Partial<KpiRutaDiaria>>();
  const owners = useStableList(dayRecordOwners(seller));
  useEffect(() => {
    if (!day) return;
    let isCurrent = true;
    void readStoredDayRecord(owners, day).then((found) => isCurrent && setRecord(found));
    return () => {
      isCurrent = false;
    };
  }, [owners, day]);
  return record;
}

/** The start follows the working date until the seller chooses days. */
function useChosenDays(date: string) {
  const [start, setStart] = useState(date);
  const [end, setEnd] = useState('');
  const [followed, setFollowed] = useState(date);
  if (followed !== date) {
    setFollowed(date);
    if (!end && (!start || start === followed)) setStart(date);
  }
  const one = readCalendarDate(start) || date;
  const other = readCalendarDate(end) || one;
  const isInOrder = one < other;
  return {
    advanceDateStart: start,
    setAdvanceDateStart: setStart,
    advanceDateEnd: end,
    setAdvanceDateEnd: setEnd,
    advanceRangeStart: isInOrder ? one : other,
    advanceRangeEnd: isInOrder ? other : one,
    isAdvanceRange: one !== other,
  };
}

/** The progress screen's days and figures; nothing is read or walked while it isn't shown. */
export function useAdvanceStats(
  input: SellerControllerInput,
  isShown: boolean,
  seller: SignedInSeller,
  basis: GoalBasis,
): AdvanceApi {
  const { selectedDate: today, vendorRouteHistory, displayedRoute, clientes } = input;
  const { vendorDataIndex: index } = input;
  const hasPayRules = !useIsAwaited('payRules');
  const routeName = input.vendorActiveRoute?.nombre_ruta ?? '';
  const days = useChosenDays(today);
  const { advanceRangeStart: start, advanceRangeEnd: end } = days;
  const stored = useStoredDayRecord(seller, isShown && start === end ? start : '');
  if (!isShown) return { ...days, advanceStats: EMPTY_ADVANCE_STATS };

  const range = { start, end };
  const routes = routesOfPeriod(vendorRouteHistory, range);
  // After a start without signal the route of the day is known, and the history isn't.
  if (start <= today && today <= end && !routes.has(today)) {
    routes.set(today, { name: routeName, items: displayedRoute });
  }
  const orders = index?.vendorOrders ?? [];
  const visits = index?.vendorVisits ?? [];
  return {
    ...days,
    advanceStats: computeAdvanceStats({
      range,
      routes,
      clientes,
      orders,
      visits,
      basis,
      hasPayRules,
      stored,
    }),
  };
}
