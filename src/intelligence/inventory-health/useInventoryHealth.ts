/*
 * Gathers the state of the inventory health screen in one object: what the user has chosen and
 * what other hooks derive from the host's data. The derived part is a chain: the host's kpis and
 * the working date give the business days, their start goes to useGapUnits, and the days and the
 * gap units then go to useInventoryRows. The tab and the goal also follow values given by the
 * host, while the other choices start from fixed defaults.
 */
import { use, useState } from 'react';
import { AwaitedListsContext } from '@/controls/app/awaitedLists';
import { useWorkingDate } from '@/controls/useWorkingDate';
import type { AlertListKey } from '@/intelligence/inventory-health/alerts/alertBuckets';
import { useDraftOrder } from '@/intelligence/inventory-health/draft-order/useDraftOrder';
import {
  countCycleBusinessDays,
  resolveInventoryCycle,
} from '@/intelligence/inventory-health/engine/inventoryCycle';
import type { ProductClass } from '@/intelligence/inventory-health/engine/inventoryMatrixRow';
import { useInventoryRows } from '@/intelligence/inventory-health/engine/useInventoryRows';
import { useStrategyExclusions } from '@/intelligence/inventory-health/exclusions/useStrategyExclusions';
import { useGapUnits } from '@/intelligence/inventory-health/goal/useGapUnits';
import type { SaludInventarioProps } from '@/intelligence/inventory-health/inventoryHealthContext';
import type { InventoryHealthTabId } from '@/intelligence/inventory-health/inventoryHealthTabs';

/** Pesos. */
const DEFAULT_GOAL = 50_000_000;
/**
 * Both the number shown at first and the step by which it grows.
 */
const GOAL_ROWS_AT_ONCE = 30;

/** The user's own value, until the host gives another one. */
function useFollowed<T>(given: T | undefined, fallback: T) {
  // The fallback counts only on the first render, and only for a value that is absent: a goal
  // given as 0 stays 0.
  const [value, setValue] = useState(given ?? fallback);
  const [followed, setFollowed] = useState(given);
  // Setting state during render makes React run the component again before it draws the children,
  // so they never see the outdated value. The condition must be false on that second pass, which
  // is why followed is set whatever given is. Object.is also ends the loop for NaN, which !==
  // would find different from itself every time.
  if (!Object.is(given, followed)) {
    setFollowed(given);
    // When the host withdraws its value, the last one stays: 10 followed by undefined leaves 10,
    // not the fallback.
    if (given !== undefined) setValue(given);
  }
  return [value, setValue] as const;
}

function useBusinessDays(kpis: SaludInventarioProps['kpis']) {
  const today = useWorkingDate();
  // The same today serves both calls, so the cycle and the days counted in it can't fall on
  // different dates.
  return countCycleBusinessDays(resolveInventoryCycle(kpis, today), today);
}

/** What the screen shares with its tabs; it outlasts a change of tab. */
export function useInventoryHealth(host: SaludInventarioProps) {
  const [activeTab, setActiveTab] = useFollowed<InventoryHealthTabId>(host.initialModule, 'MATRIX');
  const [selectedClass, setSelectedClass] = useState<ProductClass | null>('ESTRELLA');
  const [searchText, setSearchText] = useState('');
  const [showMargin, setShowMargin] = useState(false);
  const [goalAmount, setGoalAmount] = useFollowed(host.monthlyGoal, DEFAULT_GOAL);
  const [goalView, setGoalView] = useState<'EXECUTION' | 'ALERTS'>('EXECUTION');
  const [goalRowsShown, setGoalRowsShown] = useState(GOAL_ROWS_AT_ONCE);
  const [activeAlertList, setActiveAlertList] = useState<AlertListKey>('LAGGING');

  const awaited = use(AwaitedListsContext);
  const businessDays = useBusinessDays(host.kpis);
  const gap = useGapUnits(businessDays.config.startStr);
  const rows = useInventoryRows(host, businessDays, gap.gapUnits);
  const exclusions = useStrategyExclusions(host.currentUser);
  const draft = useDraftOrder();

  // The spread results come last, so a field of theirs that shares a name with one above would
  // replace it.
  return {
    host,
    activeTab,
    setActiveTab,
    selectedClass,
    setSelectedClass,
    searchText,
    setSearchText,
    showMargin,
    setShowMargin,
    goalAmount,
    setGoalAmount,
    /** False while a goal of 0 only says that the quotas aren't known. */
    hasGoal: goalAmount !== 0 || !awaited.quotas,
    goalView,
    setGoalView,
    goalRowsShown,
    // 30 rows become 60, then 90. The updater form counts each of two quick clicks, even before a
    // redraw.
    showMoreGoalRows: () => setGoalRowsShown((shown) => shown + GOAL_ROWS_AT_ONCE),
    activeAlertList,
    setActiveAlertList,
    businessDays,
    ...gap,
    ...rows,
    ...exclusions,
    ...draft,
  };
}

export type InventoryHealthState = ReturnType<typeof useInventoryHealth>;
