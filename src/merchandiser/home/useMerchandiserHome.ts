/*
 * Gathers into one `home` object what the merchandiser's screens share: today's route and
 * progress, the user, the sales policy and the navigation. The route is worked out first, because
 * the navigation needs it to drop a visited client who is no longer on it. On the way the day's
 * progress is handed to the snapshot hook, which is switched on once orders, visits and clients
 * are no longer awaited, so that half-loaded lists aren't recorded as the day's figures.
 */
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { getSellerSalesPolicy } from '@/core/permissions/sellerSalesPolicy';
import { usePermissions } from '@/core/permissions/usePermissions';
import { findUserByIdentifier, getUserDisplayName } from '@/core/users/userNames';
import { computeRouteProgress } from '@/merchandiser/progress/routeProgress';
import { buildTodayVisitRoute } from '@/merchandiser/visits/visitRoute';
import { useRouteDaySnapshot } from '@/seller/route-panels/useRouteDaySnapshot';
import type { MerchandiserHomeProps } from './MerchandiserHome';
import { useMerchandiserNavigation } from './useMerchandiserNavigation';

/**
 * Taken from the hook's return value, so a field added there reaches the screens without a second
 * declaration.
 */
export interface MerchandiserScreenProps {
  home: ReturnType<typeof useMerchandiserHome>;
}

/** A hook of its own, so that all visits and orders are walked only when something has changed. */
function useTodayRoute(props: MerchandiserHomeProps) {
  const { session, adminUsers, allPedidos, allVisitas, clientes } = props;
  const today = useWorkingDate();
  return {
    today,
    route: buildTodayVisitRoute(allVisitas, session, clientes, adminUsers, today),
    progress: computeRouteProgress(adminUsers, allPedidos, allVisitas, clientes, session, today),
  };
}

/** What the merchandiser's screens read and call. */
export function useMerchandiserHome(props: MerchandiserHomeProps) {
  const { session, adminUsers } = props;
  const { has, hasFullAccess } = usePermissions();
  const { today, route, progress } = useTodayRoute(props);
  // The office reads the day from this record, so it follows whatever screen is open. The progress screen adds the goal.
  useRouteDaySnapshot(
    {
      ...progress,
      uid: session.user,
      selectedDate: today,
      visitasPendientes: progress.visitasFaltan,
      goalPending: true,
    },
    !useIsAwaited('orders', 'visits', 'clients'),
  );
  const navigation = useMerchandiserNavigation(props, route);
  const profile = findUserByIdentifier(adminUsers, session.user);
  // Without a matching profile the session's own identifier serves as id. The role uses `||`, not
  // `??`, so an empty role text also falls through, from the profile to `session.roleId` and then
  // to `session.role`.
  const user = {
    id: profile?.id ?? session.user,
    username: getUserDisplayName(profile, session.user),
    roleId: profile?.roleId || session.roleId || session.role,
  };
  const policy = getSellerSalesPolicy(profile, {
    hasFullAccess,
    canSearchAllClientes: has('clientes:ver_todos'),
    canEditDiscount: has('pedidos:editar_descuentos'),
    canEditPrice: has('pedidos:editar_precios'),
    canManageReturns: has('pedidos:gestionar_devoluciones'),
  });
  return { props, profile, user, policy, today, route, progress, navigation };
}
