/*
 * Finds the latest order or no-sale visit of the clients on a route. Where an index exists, its
 * latest interaction by client is matched with the route entries; before that, the raw orders and
 * visits are read one by one. Both ways pass through the same comparison of timestamps, so they
 * fill the same kind of map, in which an entry without any interaction is simply absent.
 */
import type { Cliente } from '@/core/records/cliente';
import { isCalledOffState } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { normalizeStatusCode } from '@/core/text/foldText';
import { firstFilledText } from '@/core/text/trimmedText';
import {
  orderClientAliases,
  recordClientNames,
  visitClientAliases,
} from '@/seller/identity/clientIdentity';
import { isNoSaleVisit } from '@/seller/identity/visitRecord';
import {
  ORDER_MOMENT,
  readInteractionMoment,
  VISIT_MOMENT,
} from '@/seller/index/interactionMoments';
import type { InteraccionCliente, VendorDataIndex } from '@/seller/index/vendorDataIndex';
import {
  canonicalIdOf,
  clientFinder,
  entryFinder,
  type RouteEntryKpi,
} from '@/seller/indicators/routeEntries';

/** The last order or no-sale of the route's clients. */
export type LastInteractions = ReadonlyMap<RouteEntryKpi, InteraccionCliente>;

/**
 * On equal timestamps the first one stays. The lists are read with orders first, so an order wins
 * over a no-sale of the same moment.
 */
function keepLatest(
  latest: Map<RouteEntryKpi, InteraccionCliente>,
  entry: RouteEntryKpi,
  interaction: InteraccionCliente,
): void {
  const known = latest.get(entry);
  if (!known || interaction.timestamp > known.timestamp) latest.set(entry, interaction);
}

export function interactionsFromIndex(
  entries: readonly RouteEntryKpi[],
  index: VendorDataIndex,
): LastInteractions {
  const latest = new Map<RouteEntryKpi, InteraccionCliente>();
  const find = entryFinder(entries);
  for (const [clientId, interaction] of Object.entries(index.latestInteractionsByClient)) {
    // Two client ids of the index can lead to one entry, hence the comparison below instead of a
    // plain set.
    const entry = find([clientId]);
    if (entry) keepLatest(latest, entry, interaction);
  }
  return latest;
}

/** Thousands of records name a client alike, so each way of naming is resolved once. */
function createEntryMatcher(entries: readonly RouteEntryKpi[], clientes: readonly Cliente[]) {
  const findEntry = entryFinder(entries);
  // Also keeps undefined, for clients who aren't on the route; that is why `has` is asked before
  // `get`.
  const resolved = new Map<string, RouteEntryKpi | undefined>();
  return (record: Pedido | VisitaCliente, aliasesOf: (record: object) => string[]) => {
    // The code alone is the key, shared by orders and visits: later records with the same code get
    // the first one's entry, even under another name. Records without a code are resolved anew.
    const code = record.clienteId || record.clienteCodigo;
    if (code && resolved.has(code)) return resolved.get(code);
    const aliases = aliasesOf(record);
    const findClient = clientFinder(clientes);
    const client = findClient(aliases) ?? findClient([], recordClientNames(record));
    // A known client is looked up by its canonical id, whatever the record called it; otherwise
    // the record's own aliases are tried.
    const entry = findEntry(client ? [canonicalIdOf(client)] : aliases);
    if (code) resolved.set(code, entry);
    return entry;
  };
}

/** For the time in which there is no index yet. */
export function interactionsFromLists(
  entries: readonly RouteEntryKpi[],
  lists: {
    orders: readonly Pedido[];
    visits: readonly VisitaCliente[];
    clientes: readonly Cliente[];
  },
): LastInteractions {
  const latest = new Map<RouteEntryKpi, InteraccionCliente>();
  if (entries.length === 0) return latest;
  const entryOf = createEntryMatcher(entries, lists.clientes);
  for (const order of lists.orders) {
    const entry = entryOf(order, orderClientAliases);
    // A called-off order is passed over, so an older interaction can remain the latest.
    if (!entry || isCalledOffState(order.estado || order.status)) continue;
    const moment = readInteractionMoment({ ...order }, ORDER_MOMENT);
    if (moment) keepLatest(latest, entry, { type: 'PEDIDO', ...moment });
  }
  for (const visit of lists.visits) {
    const entry = entryOf(visit, visitClientAliases);
    if (!entry || !isNoSaleVisit(visit)) continue;
    // The shortened word matches both CANCELADO and CANCELADA.
    if (normalizeStatusCode(visit.estado).startsWith('CANCELAD')) continue;
    const moment = readInteractionMoment({ ...visit }, VISIT_MOMENT);
    const reason = firstFilledText(visit.motivo, visit.motivoNoVenta, visit.razon);
    if (moment) keepLatest(latest, entry, { type: 'NO VENTA', reason, ...moment });
  }
  return latest;
}
