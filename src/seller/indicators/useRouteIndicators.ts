/*
 * Works out the seller's figures for the working date: route entries, orders, completed visits,
 * and sales against the goal. The seller is described first, because the visits, the pay rule and
 * the stored day record are looked up by that identity. The day's lists feed the indicators and
 * are also handed on, so that the route rows needn't gather them again. The progress screen's days
 * and figures come from useAdvanceStats and are merged into the same result.
 */
import type { VisitaCliente } from '@/core/records/visitRecords';
import { percentOfGoal } from '@/kpi/engine/metrics/goalArithmetic';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import { describeSeller, type SignedInSeller } from '@/seller/identity/signedInSeller';
import type { IndexedOrder } from '@/seller/index/vendorDataIndex';
import { completedVisitsOn } from '@/seller/indicators/completedVisits';
import {
  buildRouteEntries,
  countVisited,
  type RouteEntryKpi,
} from '@/seller/indicators/routeEntries';
import {
  channelsOf,
  type RouteIndicators,
  sumValidSales,
  toRouteIndicators,
} from '@/seller/indicators/routeIndicators';
import {
  buildGoalBasis,
  cycleSales,
  findPayRule,
  goalOfToday,
  isQuotaMet,
} from '@/seller/indicators/salesGoal';
import { type AdvanceApi, useAdvanceStats } from '@/seller/indicators/useAdvanceStats';

export interface RouteIndicatorsApi extends RouteIndicators, AdvanceApi {
  /** Whole percent. */
  goalProgressPercent: number;
  /** Pesos. */
  cycleAccumulatedSales: number;
}

/** For the order and the route's rows. */
export interface RouteToday {
  todayEntries: RouteEntryKpi[];
  /** The seller's own, in any state. */
  todayOrders: IndexedOrder[];
  todayCompletedVisits: VisitaCliente[];
}

export interface RouteIndicatorsContext {
  input: SellerControllerInput;
  currentScreen: string;
  localVisits: readonly VisitaCliente[];
}

// Each of these walks a long list. As hooks of their own they are worked out again for their own inputs only.

function useSeller({ session, adminUsers }: SellerControllerInput) {
  'use memo';
  return describeSeller(session, adminUsers);
}

function useTodayEntries({ displayedRoute, clientes }: SellerControllerInput) {
  'use memo';
  return buildRouteEntries(displayedRoute, clientes);
}

function useTodayOrders({ vendorDataIndex, selectedDate }: SellerControllerInput) {
  'use memo';
  // Without an index the list is empty rather than undefined, so the sums and counts made from it
  // still work. Dates match as whole strings.
  return (vendorDataIndex?.vendorOrders ?? []).filter(({ date }) => date === selectedDate);
}

function useTodayVisits(
  input: SellerControllerInput,
  seller: SignedInSeller,
  local: readonly VisitaCliente[],
) {
  'use memo';
  // Three sources go in side by side: the index, the full history and the visits handed over in
  // the context. A missing index empties the first and leaves the other two.
  const { vendorDataIndex, allVisitas: history, selectedDate } = input;
  const indexed = vendorDataIndex?.vendorVisits ?? [];
  return completedVisitsOn(selectedDate, seller, { indexed, history, local });
}

function useGoalBasis(input: SellerControllerInput, seller: SignedInSeller) {
  'use memo';
  const { kpis, remuneracionRules, vendorDataIndex, selectedDate } = input;
  const rule = findPayRule(remuneracionRules, seller);
  // All indexed orders go in, not just today's: cycleSales later gets nothing but this basis, so
  // earlier days have to be in it.
  return buildGoalBasis(selectedDate, kpis, rule, vendorDataIndex?.vendorOrders ?? []);
}

export function useRouteIndicators(
  context: RouteIndicatorsContext,
): RouteIndicatorsApi & RouteToday {
  const { input, currentScreen, localVisits } = context;
  const date = input.selectedDate;
  const seller = useSeller(input);
  const todayEntries = useTodayEntries(input);
  const todayOrders = useTodayOrders(input);
  const todayCompletedVisits = useTodayVisits(input, seller, localVisits);
  const basis = useGoalBasis(input, seller);
  // The hook has to run on every render; the flag, true on the screen RUTA_KPI alone, decides
  // whether it computes figures.
  const advance = useAdvanceStats(input, currentScreen === 'RUTA_KPI', seller, basis);

  const sold = sumValidSales(todayOrders);
  const goal = goalOfToday(basis);
  // Later spreads win, so a key found both in `advance` and in the route's indicators takes the
  // indicators' value. The same `sold` and `goal` go into the indicators and the percentage, which
  // keeps the two in step.
  return {
    ...advance,
    ...toRouteIndicators({
      ...countVisited(todayEntries, { orders: todayOrders, visits: todayCompletedVisits }),
      total: todayEntries.length,
      channels: channelsOf(todayEntries),
      sold,
      goal,
    }),
    goalProgressPercent: percentOfGoal(sold, goal, isQuotaMet(date, basis.primary, basis)),
    cycleAccumulatedSales: cycleSales(basis),
    todayEntries,
    todayOrders,
    todayCompletedVisits,
  };
}
