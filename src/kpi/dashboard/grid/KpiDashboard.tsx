import { EmptyState } from '@/controls/EmptyState';
import { SectionErrorBoundary } from '@/controls/SectionErrorBoundary';
import type { Cliente } from '@/core/records/cliente';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import type { GastoGeneral } from '@/core/records/expenseRecord';
import type { Incentivo } from '@/core/records/incentivo';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { RemuneracionRule } from '@/core/records/remuneracionRule';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { AdminUser } from '@/core/users/adminUsers';
import { KpiCard } from '@/kpi/dashboard/card/KpiCard';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { KpiBuilderDialog } from '@/kpi/dashboard/edit/KpiBuilderDialog';
import { KpiEditBanner } from '@/kpi/dashboard/edit/KpiEditBanner';
import { KpiEditTiles } from '@/kpi/dashboard/edit/KpiEditTiles';
import { applyMobileConfig } from '@/kpi/dashboard/grid/applyMobileConfig';
import { ChartCategoryMenu } from '@/kpi/dashboard/grid/ChartCategoryMenu';
import type { KpiDashboardContext, KpiFilterMode } from '@/kpi/dashboard/grid/dashboardViews';
import { KpiCardGrid } from '@/kpi/dashboard/grid/KpiCardGrid';
import { KpiDashboardHeader } from '@/kpi/dashboard/grid/KpiDashboardHeader';
import { useCardRecords } from '@/kpi/dashboard/grid/useCardRecords';
import { useDashboard } from '@/kpi/dashboard/grid/useDashboard';
import type { ChartDomain } from '@/kpi/engine/chart/chartModel';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';
import styles from './KpiDashboard.module.css';

/** Lists are compared by identity: hand in the same ones while nothing changes, or every card computes again. */
export interface KpiDashboardProps {
  /** Called by the client close button. */
  onBack?: () => void;
  allPedidos: readonly Pedido[];
  allVisitas: readonly VisitaCliente[];
  clientes?: readonly Cliente[];
  adminUsers?: readonly AdminUser[];
  kpis: readonly SysKpiDefinition[];
  /** All definitions, for the commercial cycle, when `kpis` is a selection. */
  allKpisForConfig?: readonly SysKpiDefinition[];
  /** Replaces the App's list; lets administrators arrange the dashboard, except a user's own. */
  setKpis?: (kpis: SysKpiDefinition[]) => void;
  catalogo?: readonly Producto[];
  /** "GLOBAL" when missing. */
  forcedContextType?: KpiDashboardContext;
  /** A user's id, a client's code or a provider's id (else its name). */
  forcedContextId?: string;
  forcedContextName?: string;
  achievements?: readonly Incentivo[];
  allComentarios?: readonly ClienteComentario[];
  customTitle?: string;
  remuneracionRules?: readonly RemuneracionRule[];
  /** The screen around it draws the header. */
  hideHeader?: boolean;
  filterMode?: KpiFilterMode;
  /** Called with "KARDEX" by the client's kardex button. */
  onNavigate?: (target: 'KARDEX') => void;
  /** True when missing: a full page; false: embedded, as high as its content. */
  useExternalLayout?: boolean;
  showClientCloseButton?: boolean;
  /** Category of the charts view, chosen by the screen around it. */
  chartCategoryOverride?: ChartDomain;
  onChartCategoryChange?: (category: ChartDomain) => void;
  /** Expenses of the provider. */
  gastos?: readonly GastoGeneral[];
  /** Shows every definition handed in: the screen around it has selected them. */
  acceptProvidedKpis?: boolean;
}

/** The grid of indicators of the company, of one user, one client or one provider. */
export function KpiDashboard(props: KpiDashboardProps) {
  const { filterMode, useExternalLayout: isPage = true } = props;
  const dashboard = useDashboard(props);
  const { edit, shown, cardScope, gridView, isPhone } = dashboard;
  const { records, zonasDistribucion, isAwaitedBy } = useCardRecords(props, cardScope, shown);

  const cards = shown.map((stored, index) => {
    const kpi = applyMobileConfig(stored, isPhone);
    return (
      <SectionErrorBoundary key={kpi.id ?? index} name={kpi.label}>
        <KpiCard
          kpi={kpi}
          index={index}
          scope={cardScope}
          records={isAwaitedBy(stored) ? null : records}
          zonasDistribucion={zonasDistribucion}
          isChartsAnalysisView={gridView === 'CHARTS'}
          priorityRender={filterMode === 'INICIO'}
        />
      </SectionErrorBoundary>
    );
  });

  return (
    <div className={isPage ? `layout-page ${styles.page}` : 'layout-page'}>
      {props.hideHeader || <KpiDashboardHeader host={props} dashboard={dashboard} />}
      {edit.editing && dashboard.context !== 'CLIENT' && (
        <KpiEditBanner edit={edit} isPhone={isPhone} />
      )}
      {gridView === 'CHARTS' && !filterMode && (
        <ChartCategoryMenu
          className={styles.categories}
          active={dashboard.category}
          onSelect={dashboard.pickCategory}
          spellsOut
        />
      )}
      {shown.length ? (
        <KpiCardGrid isCatchingUp={dashboard.isCatchingUp} isCovered={edit.builder !== null}>
          {edit.editing ? (
            <KpiEditTiles
              edit={edit}
              shown={shown}
              view={gridView}
              scope={cardScope}
              isPhone={isPhone}
            />
          ) : (
            cards
          )}
        </KpiCardGrid>
      ) : (
        <EmptyState
          list="indicators"
          icon={kpiUiIcons.BarChart}
          message="No hay indicadores en esta vista."
        />
      )}
      <KpiBuilderDialog
        edit={edit}
        view={dashboard.view}
        adminUsers={props.adminUsers}
        remuneracionRules={props.remuneracionRules}
      />
    </div>
  );
}
