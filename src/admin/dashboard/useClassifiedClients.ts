import { useEffect, useState } from 'react';
import { classifyClientChannels } from '@/clients/classification/channelClassification';
import {
  defaultChannelRules,
  defaultInactivityLimits,
  loadChannelRules,
} from '@/clients/classification/channelRules';
import type { ScreenId } from '@/controls/navigation/screenIds';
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
  return SCREENS_WITH_CHANNELS.has(adminView)
    ? classifyClientChannels(clients, orders, bands, limits)
    : clients;
}
