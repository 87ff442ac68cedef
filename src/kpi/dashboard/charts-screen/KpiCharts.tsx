/*
 * Shows the dashboard's charts under a header with a menu of categories. The picked category is
 * the only state kept here; it goes to the menu as the active entry and to the dashboard as its
 * override. The data props pass through unchanged, and all of them are required from the caller.
 */
import { useState, useTransition } from 'react';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import { ChartCategoryMenu } from '@/kpi/dashboard/grid/ChartCategoryMenu';
import { KpiDashboard, type KpiDashboardProps } from '@/kpi/dashboard/grid/KpiDashboard';
import type { ChartDomain } from '@/kpi/engine/chart/chartModel';
import styles from './KpiCharts.module.css';

/** Handed on to the dashboard. */
export type KpiChartsProps = Required<
  Pick<
    KpiDashboardProps,
    | 'allPedidos'
    | 'allVisitas'
    | 'clientes'
    | 'adminUsers'
    | 'kpis'
    | 'setKpis'
    | 'catalogo'
    | 'allComentarios'
    | 'remuneracionRules'
    | 'achievements'
  >
>;

/** Screen KPI_CHARTS. */
export function KpiCharts(props: KpiChartsProps) {
  const [category, setCategory] = useState<ChartDomain>('ventas');
  // In one transition, so that the tab and its charts change together.
  const [isSwitching, startSwitch] = useTransition();
  // `|| undefined` leaves the `data-switching` attribute out when no switch is running; a plain
  // false would be written as the text "false" and still match a selector for the attribute. The
  // dashboard's own header is hidden because this screen draws one.
  return (
    <div className="layout-page">
      <ScreenHeader
        icon={<ViewIcon name="KPI_CHARTS" size={20} />}
        color="#06B6D4"
        title="Gráficos KPI"
        subtitle="Visualización y análisis de métricas"
        hasTabs
      >
        <ChartCategoryMenu
          active={category}
          onSelect={(picked) => startSwitch(() => setCategory(picked))}
        />
      </ScreenHeader>
      <div className={styles.charts} data-switching={isSwitching || undefined}>
        <KpiDashboard
          {...props}
          hideHeader
          filterMode="CHARTS"
          useExternalLayout={false}
          chartCategoryOverride={category}
        />
      </div>
    </div>
  );
}
