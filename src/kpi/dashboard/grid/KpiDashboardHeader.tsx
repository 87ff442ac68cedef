/*
 * Draws the dashboard's heading and the controls that fit its context. Title, subtitle and icon
 * are derived from one set of heading inputs, while the buttons and tab menus call back into the
 * host's props or the dashboard state. It holds no state of its own, so a choice shows once the
 * parent renders again with the new value.
 */
import { ScreenHeader } from '@/controls/ScreenHeader';
import { type Tab, TabMenu } from '@/controls/TabMenu';
import { ViewIcon } from '@/controls/ViewIcon';
import { KpiEditControls } from '@/kpi/dashboard/edit/KpiEditControls';
import { ChartCategoryMenu } from '@/kpi/dashboard/grid/ChartCategoryMenu';
import {
  dashboardIcon,
  dashboardSubtitle,
  dashboardTitle,
} from '@/kpi/dashboard/grid/dashboardHeading';
import {
  DASHBOARD_VIEWS,
  type KpiDashboardView,
  type KpiViewScope,
  VIEW_ORDER,
} from '@/kpi/dashboard/grid/dashboardViews';
import type { KpiDashboardProps } from '@/kpi/dashboard/grid/KpiDashboard';
import type { DashboardState } from '@/kpi/dashboard/grid/useDashboard';
import { type KpiUiIconKey, kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';
import styles from './KpiDashboard.module.css';

const HEADER_COLOR = '#4F46E5';

/**
 * The record type demands an icon for every view, so adding a view without one fails to compile.
 */
const VIEW_ICONS: Record<KpiDashboardView, KpiUiIconKey> = {
  GLOBAL: 'Globe',
  INICIO: 'Home',
  vendedor: 'User',
  CLIENT: 'Store',
  PROVIDER: 'Truck',
  VENTAS: 'DollarSign',
  CHARTS: 'BarChart',
};

/**
 * A view's `button` text wins over its `name` where it has one. Built once at module level, so the
 * tabs keep their identity between renders.
 */
const VIEW_TABS = VIEW_ORDER.map((id) => ({
  id,
  label: DASHBOARD_VIEWS[id].button ?? DASHBOARD_VIEWS[id].name,
  icon: kpiUiIcons[VIEW_ICONS[id]],
}));

const SCOPE_TABS: readonly Tab<KpiViewScope>[] = [
  { id: 'PERSONAL', label: 'Mi Desempeño', icon: kpiUiIcons.User },
  { id: 'GLOBAL', label: 'Global', icon: kpiUiIcons.Globe },
];

export interface KpiDashboardHeaderProps {
  host: KpiDashboardProps;
  dashboard: DashboardState;
}

export function KpiDashboardHeader({ host, dashboard }: KpiDashboardHeaderProps) {
  const { filterMode, onNavigate } = host;
  const { context, view, viewScope, edit } = dashboard;
  // A `customTitle` replaces only the title; subtitle and icon still follow from these inputs.
  const heading = {
    context,
    filterMode,
    view,
    viewScope,
    contextName: host.forcedContextName,
    username: dashboard.currentUser?.username,
  };
  // Null stands for the client's case and is drawn as the shop icon below.
  const icon = dashboardIcon(heading);
  const isClient = context === 'CLIENT';

  // The chart categories and the view tabs exclude each other through `filterMode`. The edit
  // controls sit inside the view tabs' block, so they need `editable` as well as `mayEdit`. The
  // kardex button appears only for a client whose host passes `onNavigate`.
  return (
    <ScreenHeader
      className={isClient ? styles.clientHeader : styles.header}
      icon={icon ? <ViewIcon name={icon} size={20} /> : kpiUiIcons.Store}
      color={HEADER_COLOR}
      title={host.customTitle || dashboardTitle(heading)}
      subtitle={dashboardSubtitle(heading)}
    >
      {isClient && onNavigate && (
        <button
          type="button"
          className="btn small"
          aria-label="Kardex"
          onClick={() => onNavigate('KARDEX')}
        >
          {dashboard.isPhone ? kpiUiIcons.Store : <>{kpiUiIcons.Clipboard} Kardex</>}
        </button>
      )}
      {isClient && host.showClientCloseButton && (
        <button
          type="button"
          className={`btn small ${styles.close}`}
          aria-label="Cerrar KPI cliente"
          title="Cerrar KPI cliente"
          onClick={host.onBack}
        >
          ×
        </button>
      )}
      {context === 'USER' && (
        <TabMenu<KpiViewScope>
          label="Resultados"
          tabs={SCOPE_TABS}
          active={viewScope}
          onSelect={dashboard.setViewScope}
        />
      )}
      {filterMode === 'CHARTS' && (
        <ChartCategoryMenu active={dashboard.category} onSelect={dashboard.pickCategory} />
      )}
      {filterMode !== 'CHARTS' && dashboard.editable && (
        <div className={styles.arranging}>
          <TabMenu<KpiDashboardView>
            label="Vistas"
            tabs={VIEW_TABS}
            active={view}
            onSelect={dashboard.setView}
          />
          {edit.mayEdit && <KpiEditControls edit={edit} isClientContext={isClient} />}
        </div>
      )}
    </ScreenHeader>
  );
}
