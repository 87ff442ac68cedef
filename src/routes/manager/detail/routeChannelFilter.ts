import { readTabItem, removeTabItem, writeTabItem } from '@/core/storage/tabStorage';
import { findRouteChannel } from '@/routes/manager/detail/routeDetailChannels';

export const ALL_CHANNELS = 'TODOS';

/** One entry, for the route that was open last. */
const KEY = 'gestor_rutas_canal_filter';

export function readRouteChannelFilter(routeId?: string): string {
  try {
    const kept = JSON.parse(readTabItem(KEY) ?? '{}');
    return (
      (routeId && kept.routeId === routeId && findRouteChannel(kept.canal)?.canal) || ALL_CHANNELS
    );
  } catch {
    return ALL_CHANNELS;
  }
}

export const writeRouteChannelFilter = (routeId: string, canal: string): void =>
  writeTabItem(KEY, JSON.stringify({ routeId, canal }));

export const forgetRouteChannelFilter = (): void => removeTabItem(KEY);
