/*
 * Holds the choices made on a dashboard and derives from them the scope and the definitions for
 * the grid. Buttons read the immediate values, the grid the deferred ones, so the two can differ
 * for a moment. The deferred values go into the card scope and into the selection of definitions,
 * which is then narrowed by chart category.
 */
import { useDeferredValue, useState } from 'react';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { auth } from '@/core/cloud/cloudClient';
import { useStableList } from '@/core/lists/useStableList';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { CardScope } from '@/kpi/dashboard/card/cardData';
import { cycleConfigOn } from '@/kpi/dashboard/card/kpiCycleConfig';
import { useKpiEditMode } from '@/kpi/dashboard/edit/useKpiEditMode';
import { chartCategoryOf } from '@/kpi/dashboard/grid/chartCategoryOf';
import { findSignedInUser, findViewedUser } from '@/kpi/dashboard/grid/currentUser';
import type { KpiDashboardView, KpiViewScope } from '@/kpi/dashboard/grid/dashboardViews';
import type { KpiDashboardProps } from '@/kpi/dashboard/grid/KpiDashboard';
import { selectVisibleDefinitions } from '@/kpi/dashboard/grid/selectVisibleDefinitions';
import type { ChartDomain } from '@/kpi/engine/chart/chartModel';

const NONE: readonly never[] = [];

/**
 * What is chosen on a dashboard, and the definitions that it shows for it. A pressed button is drawn at once; the grid
 * follows when the browser has time.
 */
export function useDashboard(props: KpiDashboardProps) {
  const { forcedContextType: context = 'GLOBAL', forcedContextId, forcedContextName } = props;
  const { kpis, setKpis, filterMode, adminUsers = NONE, remuneracionRules = NONE } = props;
  const isPhone = useIsMobile(769);
  const day = useWorkingDate();

  const [view, setView] = useState<KpiDashboardView>('GLOBAL');
  const [userScope, setUserScope] = useState<KpiViewScope>('PERSONAL');
  const [ownCategory, setOwnCategory] = useState<ChartDomain>('ventas');
  // The personal or company choice exists on a user's dashboard alone; elsewhere the scope is
  // fixed.
  const viewScope = context === 'USER' ? userScope : 'GLOBAL';
  const category = props.chartCategoryOverride ?? ownCategory;
  const gridView = useDeferredValue(filterMode ?? view);
  const gridScope = useDeferredValue(viewScope);
  const gridCategory = useDeferredValue(category);
  // With `chartCategoryOverride` given, the own category is stored but not shown, so the change
  // becomes visible only when the parent passes a new override.
  const pickCategory = (picked: ChartDomain) => {
    setOwnCategory(picked);
    props.onChartCategoryChange?.(picked);
  };

  // Without `setKpis` there is nowhere to put a change, and a user's dashboard cannot be arranged
  // even with it.
  const editable = setKpis !== undefined && context !== 'USER';
  const edit = useKpiEditMode({
    kpis,
    setKpis: editable ? setKpis : undefined,
    filterMode,
    view,
    isPhone,
    onChartCategoryChange: pickCategory,
  });

  // On a user's dashboard this is the person looked at, not the one signed in. The id also decides
  // below which reserved indicators appear.
  const currentUser =
    context === 'USER' && forcedContextId
      ? findViewedUser(adminUsers, forcedContextId, forcedContextName)
      : findSignedInUser(adminUsers, auth.currentUser);
  // Uses the deferred scope, as `viewScope` below does, so that the user and the scope of the
  // cards change in the same render.
  const isCompanyWide = context === 'GLOBAL' || (context === 'USER' && gridScope === 'GLOBAL');
  const cardScope: CardScope = {
    context,
    forcedContextId,
    forcedContextName,
    viewScope: gridScope,
    user: isCompanyWide ? undefined : currentUser,
    cycle: cycleConfigOn(day, props.allKpisForConfig?.length ? props.allKpisForConfig : kpis),
    remuneracionRules,
    day,
  };

  const visible = selectVisibleDefinitions({
    kpis,
    editable,
    context,
    effectiveFilter: gridView,
    filterMode,
    scope: gridScope,
    editing: edit.editing,
    editOrder: edit.editOrder,
    currentUserId: currentUser?.id,
    isPhone,
    acceptProvidedKpis: props.acceptProvidedKpis ?? false,
  });
  // The selection is a new array on each render, hence the stable list. The category narrows the
  // CHARTS view and no other.
  const shown = useStableList(
    visible.filter((kpi) => gridView !== 'CHARTS' || chartCategoryOf(kpi) === gridCategory),
  );

  // `isCatchingUp` is true between the press and the deferred render: with CHARTS just pressed,
  // `view` is CHARTS while `gridView` is still GLOBAL.
  return {
    context,
    isPhone,
    editable,
    edit,
    currentUser,
    view,
    setView,
    viewScope,
    setViewScope: setUserScope,
    category,
    pickCategory,
    gridView,
    cardScope,
    shown,
    isCatchingUp: gridView !== (filterMode ?? view) || gridCategory !== category,
  };
}

export type DashboardState = ReturnType<typeof useDashboard>;
