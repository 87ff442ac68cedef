/*
 * Puts the admin home together from the side menu, the month's cards, the indicator board and a
 * section that may come last. The indicator definitions give both the board's list and the month's
 * goal; the goal then goes with orders and visits into the figures of the cards. So the indicators
 * have to be worked out before the figures. When it mounts, the screen also asks its owner for the
 * full data.
 */
import { lazy, Suspense, useEffect, useEffectEvent } from 'react';
import { visibleHomeMenu } from '@/admin/home/adminHomeMenu';
import { MonthCards } from '@/admin/home/MonthCards';
import { useAdminHomeStats } from '@/admin/home/useAdminHomeStats';
import { useDeferredSection } from '@/admin/home/useDeferredSection';
import { useHomeIndicators } from '@/admin/home/useHomeIndicators';
import { AdminSideMenu } from '@/admin/layout/AdminSideMenu';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { ViewIcon } from '@/controls/ViewIcon';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { Rol } from '@/core/records/rol';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { AdminUser } from '@/core/users/adminUsers';
import { useIsMobile } from '@/core/viewport/viewportStore';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { KpiDashboard } from '@/kpi/dashboard/grid/KpiDashboard';
import { useCrmNotifications } from '@/supervision/notifications/useCrmNotifications';
import styles from './AdminInicioView.module.css';

export interface AdminInicioViewProps {
  setAdminView(view: ScreenId): void;
  allPedidos: Pedido[];
  allVisitas: VisitaCliente[];
  /**
   * All definitions, not just those marked for the home. While this is empty, the indicators
   * remembered from an earlier visit take their place.
   */
  kpis: SysKpiDefinition[];
  clientes: Cliente[];
  catalogo: Producto[];
  adminUsers: AdminUser[];
  currentUser: AdminUser;
  roles: Rol[];
  /** Signs out. */
  onSwitchRole(): void;
  onEnsureFullData(): void;
}

/**
 * The code is fetched when the element is first drawn, which waits for `isComplete`; the null
 * fallback shows nothing in the meantime.
 */
const MarketIntelPlaceholder = lazy(() => import('@/admin/home/MarketIntelPlaceholder'));

/** The screen "DASHBOARD". */
export function AdminInicioView(props: AdminInicioViewProps) {
  const { setAdminView, currentUser, onSwitchRole } = props;
  const { allPedidos: orders, allVisitas: visits, kpis: definitions } = props;
  // An awaited list can be empty just because it hasn't come. Counting it then would show a month
  // without sales as if it were a fact.
  const isReady = !useIsAwaited('orders', 'visits');

  const { indicators, monthGoal } = useHomeIndicators(definitions);
  const stats = useAdminHomeStats(orders, visits, monthGoal, isReady);
  const { noLeidasCount } = useCrmNotifications();
  const isNarrow = useIsMobile();
  const isComplete = useDeferredSection();

  // Calls the newest callback from the props without making it a dependency. As a dependency, a
  // callback that the parent creates on each render would repeat the request each time.
  const ensureFullData = useEffectEvent(() => props.onEnsureFullData());
  useEffect(() => {
    ensureFullData();
  }, []);

  // The board is drawn only with at least one indicator, and its configuration list falls back to
  // the shown indicators while the definitions are empty, so it doesn't get an empty list either.
  return (
    <div className={styles.home}>
      {isNarrow || (
        <AdminSideMenu
          buttons={visibleHomeMenu(currentUser.roleId, props.roles)}
          onSelectView={setAdminView}
          renderIcon={(view) => <ViewIcon name={view} size={16} />}
          userName={currentUser.displayName || currentUser.username || currentUser.id}
          roleId={currentUser.roleId}
          onSwitchRole={onSwitchRole}
          crmUnreadCount={noLeidasCount}
        />
      )}
      <div className={`layout-page ${styles.content}`}>
        <MonthCards stats={stats} onOpenIndicators={() => setAdminView('KPI_VIEW')} />
        {indicators.length > 0 && (
          <KpiDashboard
            allPedidos={orders}
            allVisitas={visits}
            clientes={props.clientes}
            catalogo={props.catalogo}
            adminUsers={props.adminUsers}
            kpis={indicators}
            allKpisForConfig={definitions.length ? definitions : indicators}
            hideHeader
            filterMode="INICIO"
            acceptProvidedKpis
            useExternalLayout={false}
          />
        )}
        {isComplete && (
          <Suspense fallback={null}>
            <MarketIntelPlaceholder className="market-intel-fullbleed" />
          </Suspense>
        )}
      </div>
    </div>
  );
}
