/*
 * Frames a dashboard screen with the side menu on one side and a header plus the screen's content
 * on the other. All of its state comes from the dashboard context, except the unread count, which
 * a hook supplies. The menu entries are filtered here by the user's permissions, and the rail then
 * reports choices back through the context's callbacks.
 */
import type { ReactNode } from 'react';
import type { DashboardContext } from '@/admin/dashboard/dashboardContext';
import { MenuDashboardRail } from '@/admin/layout/MenuDashboardRail';
import { visibleMenuItems } from '@/admin/registry/adminMenu';
import { screenHeaderInfo, screensWithOwnHeader } from '@/admin/registry/screenHeaders';
import { isSideButtonActive } from '@/admin/registry/screenParents';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { ViewIcon } from '@/controls/ViewIcon';
import { useCrmNotifications } from '@/supervision/notifications/useCrmNotifications';

export interface AdminLayoutShellProps {
  dashboard: DashboardContext;
  /** By the current screen when not given. */
  showUnifiedHeader?: boolean;
  /**
   * Affects wide screens only; the phone panel is still drawn when esMovil is set.
   */
  hideDesktopRail?: boolean;
  children?: ReactNode;
}

/**
 * Kept outside the component, so the rail gets the same function on every render.
 */
const renderIcon = (view: ScreenId, size: number, color: string) => (
  <ViewIcon name={view} size={size} color={color} />
);

/** Side rail and content column around every screen of the dashboard. */
export function AdminLayoutShell({
  dashboard,
  showUnifiedHeader,
  hideDesktopRail = false,
  children,
}: AdminLayoutShellProps) {
  const { props, permissions, navigation, esMovil } = dashboard;
  const { adminView } = props;
  const { noLeidasCount } = useCrmNotifications();
  // A given showUnifiedHeader decides even when it is false, because ?? falls through only on null
  // or undefined. Without it, the header is left out for the screens in screensWithOwnHeader.
  return (
    <div className="admin-layout-shell">
      <MenuDashboardRail
        visibleSideButtons={visibleMenuItems(adminView, permissions.userHasAny)}
        adminView={adminView}
        isMobile={esMovil}
        hideDesktopRail={hideDesktopRail}
        mobileHeaderMenuOpen={props.mobileHeaderMenuOpen}
        onCloseMobileHeaderMenu={props.onCloseMobileHeaderMenu}
        isSideButtonActive={isSideButtonActive}
        onSideMenuNavigate={navigation.onSideMenuNavigate}
        onLogout={props.onLogout}
        renderIcon={renderIcon}
        crmUnreadCount={noLeidasCount}
      />
      <div className="admin-content-with-unified-header">
        {(showUnifiedHeader ?? !screensWithOwnHeader.has(adminView)) && (
          <UnifiedHeader screen={adminView} />
        )}
        {children}
      </div>
    </div>
  );
}

function UnifiedHeader({ screen }: { screen: ScreenId }) {
  const { title, subtitle, color } = screenHeaderInfo(screen);
  // CLIENTE_KPI passes false in place of its subtitle; the other screens pass their text.
  return (
    <ScreenHeader
      icon={<ViewIcon name={screen} size={20} />}
      color={color}
      title={title}
      subtitle={screen !== 'CLIENTE_KPI' && subtitle}
    />
  );
}
