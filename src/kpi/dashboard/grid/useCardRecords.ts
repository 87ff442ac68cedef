/*
 * Gathers what the shown cards compute from into one `records` object. The scope is turned into an
 * owner, whose orders and visits are picked out, and the client's facts and the live lists are
 * added. The object stays null until the awaited lists, the picked-out lists and the facts are
 * there. Live lists do not hold it back: they start empty, and `isAwaitedBy` tells which cards
 * still wait for one.
 */
import { useIsAwaited } from '@/controls/app/awaitedLists';
import type { AdminUser } from '@/core/users/adminUsers';
import type { CardRecords, CardScope } from '@/kpi/dashboard/card/cardData';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { MANIFEST_METRIC_KEYS } from '@/kpi/dashboard/grid/definitionMetricKeys';
import type { KpiDashboardProps } from '@/kpi/dashboard/grid/KpiDashboard';
import type { ListOwner } from '@/kpi/dashboard/grid/scopeLists';
import { useCardSources } from '@/kpi/dashboard/grid/useCardSources';
import { useContextClient } from '@/kpi/dashboard/grid/useContextClient';
import { useRenderLog } from '@/kpi/dashboard/grid/useRenderLog';
import { useScopeLists } from '@/kpi/dashboard/grid/useScopeLists';

/**
 * One shared empty list, so that a missing prop has the same identity on each render.
 */
const NONE: readonly never[] = [];

function ownerOf(
  { context, user }: CardScope,
  clientIds: readonly string[],
  users: readonly AdminUser[],
): ListOwner | null {
  if (context === 'CLIENT') return { kind: 'CLIENT', ids: clientIds };
  // Null stands for no owner, and `useScopeLists` then gives the full lists. A user's dashboard
  // turned to the whole company comes here, because its scope has no user.
  if (context !== 'USER' || !user) return null;
  const userIds = users.map(({ id }) => id);
  return { kind: 'USER', id: user.id, username: user.username, userIds };
}

/** What the shown cards compute from; `records` is null until all of it is there. */
export function useCardRecords(
  props: KpiDashboardProps,
  scope: CardScope,
  shown: readonly SysKpiDefinition[],
) {
  const { allPedidos, allVisitas, filterMode } = props;
  const { clientes = NONE, catalogo = NONE, adminUsers = NONE, gastos = NONE } = props;
  const { achievements = NONE, allComentarios = NONE } = props;
  const { context, forcedContextId, viewScope } = scope;

  const { isAwaitedBy, ...sources } = useCardSources(shown, scope, (key) =>
    MANIFEST_METRIC_KEYS.has(key),
  );

  // Outside a client's dashboard the code is '', which gives placeholder facts at once, so `facts`
  // does not delay `records` there.
  const { ids, facts } = useContextClient(clientes, context === 'CLIENT' ? forcedContextId : '');
  const all = { orders: allPedidos, visits: allVisitas };
  const lists = useScopeLists(ownerOf(scope, ids, adminUsers), all);
  // Without the pay rules every goal would be 0.
  const isAwaited = useIsAwaited('orders', 'visits', 'payRules');
  useRenderLog([filterMode, context, forcedContextId, viewScope].join('|'), shown.length, lists);

  const records: CardRecords | null =
    !isAwaited && lists && facts
      ? {
          peds: lists.orders,
          visits: lists.visits,
          globalPeds: allPedidos,
          globalVisits: allVisitas,
          catalogo,
          clientes,
          adminUsers,
          achievements,
          allComentarios,
          gastos,
          ...sources,
          ...facts,
        }
      : null;
  // The zones are also given apart from `records`, so they can be used while that is still null.
  return { records, zonasDistribucion: sources.zonasDistribucion, isAwaitedBy };
}
