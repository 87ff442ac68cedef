import { useEffect, useState } from 'react';
import {
  defaultChannelRules,
  defaultInactivityLimits,
  loadChannelRules,
} from '@/clients/classification/channelRules';
import { useWorkingMoment } from '@/controls/useWorkingDate';
import type { Cliente } from '@/core/records/cliente';
import {
  classifySellerClients,
  type SellerChannelRules,
  type StatsByClient,
} from '@/seller/channels/classifySellerClients';

const BUILT_IN_RULES = { bands: defaultChannelRules, limits: defaultInactivityLimits };

/**
 * The clients with average ticket and last visit computed from their sales, and with a channel where their record has
 * none; the list itself while there are no statistics. Nothing is stored.
 */
export function useSellerClientChannels(
  clientes: Cliente[],
  stats: StatsByClient | null,
): Cliente[] {
  const now = useWorkingMoment().getTime();
  const [rules, setRules] = useState<SellerChannelRules>(BUILT_IN_RULES);
  useEffect(() => {
    loadChannelRules().then(setRules);
  }, []);
  return stats ? classifySellerClients(clientes, stats, rules, now) : clientes;
}
