import { useEffect, useState } from 'react';
import {
  type ClientPurchases,
  classifyClientChannels,
  sumClientPurchases,
} from '@/clients/classification/channelClassification';
import {
  defaultChannelRules,
  defaultInactivityLimits,
  loadChannelRules,
} from '@/clients/classification/channelRules';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { useSlicedResult } from '@/controls/useSlicedResult';
import { useWorkingMoment } from '@/controls/useWorkingDate';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';

const SCREENS_WITH_CHANNELS: ReadonlySet<ScreenId> = new Set<ScreenId>([
  'CLIENTE_KPI',
  'PROVEEDOR_KPI',
  'VISITAS',
  'ORGANIZADOR_RUTAS',
  'GESTOR_RUTAS',
  'CLIENTES_LIST',
  'CLIENTES_CREATE',
  'CLIENTES_VIEW_ONLY',
  'CLIENTES_VIEW',
  'CLIENTES_EDIT',
]);

const NO_PURCHASES: ClientPurchases = new Map();

/** The clients with the channel that their purchases give, on the screens that show it. */
export function useClassifiedClients(
  adminView: ScreenId,
  clients: Cliente[],
  orders: Pedido[],
): Cliente[] {
  const [{ bands, limits }, setRules] = useState({
    bands: [...defaultChannelRules],
    limits: { ...defaultInactivityLimits },
  });
  useEffect(() => {
    loadChannelRules().then(setRules);
  }, []);
  const now = useWorkingMoment().getTime();
  const showsChannels = SCREENS_WITH_CHANNELS.has(adminView);
  // Once on any screen, so that those with channels open with them; only there does every change count again.
  const [counted, setCounted] = useState(orders);
  if (counted !== orders && (showsChannels || !counted.length)) setCounted(orders);
  const purchases = useSlicedResult((signal) => sumClientPurchases(counted, signal));
  return showsChannels
    ? classifyClientChannels(clients, purchases ?? NO_PURCHASES, bands, limits, now)
    : clients;
}
