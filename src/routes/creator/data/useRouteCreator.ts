/*
 * Gathers the state of a screen on which clients are filtered and picked for a route, and returns
 * it as one object. Data flows one way: the sources and rules give each client its channel,
 * channels and filters give the list, the list feeds the selection, and the totals are counted
 * from these. Helper hooks report through the shared `setMessage`, so a later message replaces an
 * earlier one.
 */
import { useState } from 'react';
import { useSettledText } from '@/controls/useSettledText';
import { useWorkingMoment } from '@/controls/useWorkingDate';
import { usePermissions } from '@/core/permissions/usePermissions';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import type { LatLng } from '@/core/rules/geometry';
import type { AdminUser } from '@/core/users/adminUsers';
import type { Usuario } from '@/core/users/userRecords';
import {
  createChannelClassifier,
  type ReglasCanales,
} from '@/routes/creator/channel-rules/channelRules';
import { useChannelRules } from '@/routes/creator/channel-rules/useChannelRules';
import { listCreatorClients } from '@/routes/creator/data/clientListing';
import { purchasesOf } from '@/routes/creator/data/clientOrderFigures';
import { type CreatorMessage, clientKeyOf } from '@/routes/creator/data/creatorRecords';
import { countCreatorTotals } from '@/routes/creator/data/creatorTotals';
import { ALL_CHOICE } from '@/routes/creator/data/filterChoice';
import { useClientInactivation } from '@/routes/creator/data/useClientInactivation';
import { useClientSelection } from '@/routes/creator/data/useClientSelection';
import { useCreatorSources } from '@/routes/creator/data/useCreatorSources';
import { useCreatorSubview } from '@/routes/creator/data/useCreatorSubview';
import { useRouteParameters } from '@/routes/creator/data/useRouteParameters';
import { findLinkPoint } from '@/routes/services/linkPoints';

export interface RouteCreatorProps {
  /** Called after a route was saved. */
  onBack(): void;
  clientes: readonly Cliente[];
  pedidos: readonly Pedido[];
  allVisitas: readonly VisitaCliente[];
  currentUser?: Partial<Usuario>;
  vendedores: readonly AdminUser[];
  /** Receives the client's `id`, else its `codigo`. */
  onViewClientKPI(clientKey: string): void;
  onViewClientInvoices(clientKey: string): void;
}

interface CreatorFilters {
  /** 'TODOS', one name, or names joined by ','; so too `segment`. */
  channel: string;
  segment: string;
  /** Zone ids in the order of picking; may hold `ASSISTANT_LIST_ID`. */
  zoneChoice: readonly string[];
  /** As typed. */
  search: string;
  hideAssigned: boolean;
}

/**
 * These values narrow nothing by channel, zone or text, but clients already assigned stay hidden
 * until `hideAssigned` is switched off.
 */
const FIRST_FILTERS: CreatorFilters = {
  channel: ALL_CHOICE,
  segment: ALL_CHOICE,
  zoneChoice: [],
  search: '',
  hideAssigned: true,
};

/** Milliseconds after the last letter. */
const SEARCH_PAUSE = 300;

type Sources = ReturnType<typeof useCreatorSources>;

/** A hook of its own, so that the pool isn't classified again for each filter. */
function useChannelByKey({ pool, figures }: Sources, rules: ReglasCanales) {
  const classify = createChannelClassifier(rules, useWorkingMoment());
  // Two clients with the same key share one entry, and the later one's channel stands.
  return new Map(
    pool.map((client) => {
      const key = clientKeyOf(client);
      // A client without counted orders has no figures, so `purchasesOf` must cope with undefined
      // here.
      return [key, classify(purchasesOf(client, figures.get(key)))];
    }),
  );
}

/**
 * Destructures just what the list and the parameters need; `useRouteGeneration` takes
 * `currentUser` and `onBack` from the same props.
 */
export function useRouteCreator({ clientes, pedidos, vendedores }: RouteCreatorProps) {
  const { has } = usePermissions();
  // Seeing a client's KPI needs two rights together; the other entries rest on one each.
  const permissions = {
    canBuild: has('visitas:crear'),
    canEditClients: has('clientes:editar'),
    canEditMasters: has('ajustes:editar_maestros'),
    canViewKpi: has('clientes:ver_kpi') && has('kpi:ver_cliente'),
    canViewNoSales: has('clientes:ver_seguimiento'),
    canViewInvoices: has('clientes:ver_facturas'),
  };
  const [message, setMessage] = useState<CreatorMessage | null>(null);
  const [filters, setFilters] = useState(FIRST_FILTERS);
  // Corrections stay apart from the client records. `useRouteGeneration` hands them to
  // `findRoutePosition` when it places the picked clients.
  const [gpsCorrections, setGpsCorrections] = useState<ReadonlyMap<string, LatLng>>(new Map());
  const sources = useCreatorSources(clientes, pedidos);
  const rules = useChannelRules({ canEdit: permissions.canEditMasters, setMessage });
  const channelByKey = useChannelByKey(sources, rules.rules);
  const parameters = useRouteParameters(vendedores);
  const subview = useCreatorSubview(permissions.canEditMasters);

  const { pool, figures, zones, salesListKeys, assigned } = sources;
  const { channel, segment, zoneChoice, hideAssigned } = filters;
  // `filters.search` follows each letter so that the input stays responsive, while the list waits
  // until typing has paused for 300 ms.
  const search = useSettledText(filters.search, SEARCH_PAUSE);
  // A client whose key has no channel is listed under the empty channel.
  const listed = listCreatorClients({
    pool,
    zones,
    zoneChoice,
    salesListKeys,
    assigned,
    hideAssigned,
    channel,
    segment,
    search,
    channelOf: (client) => channelByKey.get(clientKeyOf(client)) ?? '',
  });
  // Gets the settled `search` from which `listed` was made, not the typed one, so that the list
  // and the filter values passed beside it belong together.
  const picking = useClientSelection(listed, zoneChoice, [channel, segment, search, hideAssigned]);
  const { selection } = picking;
  // Takes `deselect` from the selection, which is why it has to come after `picking`.
  const inactivateClient = useClientInactivation(picking.deselect, setMessage);

  return {
    ...sources,
    ...picking,
    permissions,
    /** What the filters leave. */
    listed,
    channelByKey,
    filters,
    // Merges into the latest state, so several calls in one event add up. From the first filters,
    // `{ segment: 'BAR' }` changes the segment and leaves `hideAssigned` true.
    setFilter: (part: Partial<CreatorFilters>) => setFilters((now) => ({ ...now, ...part })),
    parameters,
    totals: countCreatorTotals({ pool, listed, selection, figures, channelByKey }),
    /** By client key; held only while the screen is open. */
    gpsCorrections,
    // Text without a readable point changes nothing. Otherwise the map is copied, since React
    // would skip the render if the same map were changed in place and set again.
    repairPosition: (key: string, text: string) => {
      const point = findLinkPoint([text]);
      if (point) setGpsCorrections((now) => new Map(now).set(key, point));
    },
    inactivateClient,
    message,
    setMessage,
    rules,
    subview,
  };
}

export type RouteCreator = ReturnType<typeof useRouteCreator>;
