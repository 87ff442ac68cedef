import { useIsAwaited } from '@/controls/app/awaitedLists';
import type { OpenMap } from '@/controls/app/handlerTypes';
import { LoadingRows } from '@/controls/LoadingRows';
import { ScreenHeader } from '@/controls/ScreenHeader';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { Producto } from '@/core/records/producto';
import type { AdminUser } from '@/core/users/adminUsers';
import { ControlTowerProvider } from '@/dispatch/control-tower/ControlTowerProvider';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { DispatchIcon } from '@/dispatch/control-tower/DispatchIcon';
import { TowerTabs } from '@/dispatch/control-tower/TowerTabs';
import { TOWER_SCREENS } from '@/dispatch/control-tower/towerScreens';
import { TOWER_VIEWS } from '@/dispatch/control-tower/towerViews';
import { IncidentCommentDialog } from '@/dispatch/incidents/IncidentCommentDialog';

export interface EntregasProps {
  /** Newest first. */
  allPedidos: Pedido[];
  users: AdminUser[];
  clientes: Cliente[];
  catalogo: Producto[];
  currentUser?: AdminUser | null;
  onOpenMap?: OpenMap;
}

/** The delivery control tower: dispatches, incidents, manifests and deliverers' pay. */
export function Entregas({ catalogo, currentUser = null, ...input }: EntregasProps) {
  // Before the role is known everything is denied, and the screen would open on the history for good.
  const { ready } = usePermissions();
  // Without orders every list would look settled, and every manifest empty.
  const awaitsOrders = useIsAwaited('orders');
  if (!ready || awaitsOrders) return <LoadingRows />;
  return (
    <ControlTowerProvider {...input} catalogo={catalogo} currentUser={currentUser}>
      <ControlTower />
    </ControlTowerProvider>
  );
}

function ControlTower() {
  const { view } = useControlTower();
  const { title, subtitle, color, icon } = TOWER_VIEWS[view];
  const Screen = TOWER_SCREENS[view];
  return (
    <>
      <ScreenHeader
        icon={<DispatchIcon name={icon} />}
        color={color}
        title={title}
        subtitle={subtitle}
        hasTabs
      >
        <TowerTabs />
      </ScreenHeader>
      <Screen />
      <IncidentCommentDialog />
    </>
  );
}
