/*
 * Builds the rows of the day's route with their visit status, the channel filter over them and the
 * purchase suggestion for the selected client. The day's entries, orders and visits arrive ready
 * in `today`; the last interactions are looked up here and joined to them by withVisitStatus. The
 * filter is state of this hook and thins the card's list only, so routeWithStatus stays whole.
 */
import { useState } from 'react';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import { normalizeClientKey } from '@/seller/identity/clientIdentity';
import { interactionsFromIndex, interactionsFromLists } from '@/seller/indicators/lastInteractions';
import {
  NO_SUGGESTION,
  type PurchaseSuggestion,
  suggestFromHistory,
} from '@/seller/indicators/purchaseSuggestion';
import type { RouteEntryKpi } from '@/seller/indicators/routeEntries';
import {
  filterByChannels,
  type RouteRowWithStatus,
  withVisitStatus,
} from '@/seller/indicators/routeRows';
import type { RouteToday } from '@/seller/indicators/useRouteIndicators';

export interface RouteRowsApi {
  routeWithStatus: RouteRowWithStatus[];
  /** What the channel filter leaves. */
  filteredRouteForCard: RouteRowWithStatus[];
  /** Upper case; empty: no filter. */
  channelFilter: string[];
  /** Adds the channel to the filter, or takes it out. */
  handleChannelFilter(channel: string): void;
  /** Empty outside the screen HISTORIAL. */
  historialData: PurchaseSuggestion;
}

export interface RouteRowsContext {
  input: SellerControllerInput;
  currentScreen: string;
  selected: Cliente;
  clientePedidosHistoricos: readonly Pedido[];
  today: RouteToday;
  /** Codes and ids of clients whose order waits on the device. */
  waitingClients: readonly string[];
}

function useLastInteractions(input: SellerControllerInput, entries: readonly RouteEntryKpi[]) {
  'use memo';
  // The index is used as soon as there is one; until then the interactions are gathered from the
  // raw lists, which also takes the clients.
  const { vendorDataIndex, allPedidos: orders, allVisitas: visits, clientes } = input;
  return vendorDataIndex
    ? interactionsFromIndex(entries, vendorDataIndex)
    : interactionsFromLists(entries, { orders, visits, clientes });
}

function useRowsWithStatus({ input, today, waitingClients }: RouteRowsContext) {
  const { displayedRoute } = input;
  const {
    todayEntries: entries,
    todayOrders: orders,
    todayCompletedVisits: completedVisits,
  } = today;
  const interactions = useLastInteractions(input, entries);
  return withVisitStatus(displayedRoute, {
    entries,
    orders,
    completedVisits,
    interactions,
    waitingClients,
  });
}

export function useRouteRows(context: RouteRowsContext): RouteRowsApi {
  const { clientePedidosHistoricos: orders } = context;
  const { codigo, frecuencia_dias } = context.selected;
  const { catalogo } = context.input;
  const { todayEntries } = context.today;
  // A selected client with an empty code counts as no selection, so suggestFromHistory isn't run
  // for it.
  const showsHistory = context.currentScreen === 'HISTORIAL' && codigo !== '';
  const routeWithStatus = useRowsWithStatus(context);
  const [channelFilter, setChannelFilter] = useState<string[]>([]);

  const handleChannelFilter = (text: string) => {
    // Normalised first, so spellings that give the same key switch the same channel. A text with
    // an empty key changes nothing.
    const channel = normalizeClientKey(text);
    if (!channel) return;
    // Works from the latest state, so two quick taps both count: a tap on A turns ['A', 'B'] into
    // ['B'], and the next one gives ['B', 'A'].
    setChannelFilter((channels) =>
      channels.includes(channel)
        ? channels.filter((other) => other !== channel)
        : [...channels, channel],
    );
  };

  // A client without `frecuencia_dias` goes into the suggestion with 0 days.
  return {
    routeWithStatus,
    filteredRouteForCard: filterByChannels(routeWithStatus, todayEntries, channelFilter),
    channelFilter,
    handleChannelFilter,
    historialData: showsHistory
      ? suggestFromHistory(orders, codigo, frecuencia_dias ?? 0, catalogo)
      : NO_SUGGESTION,
  };
}
