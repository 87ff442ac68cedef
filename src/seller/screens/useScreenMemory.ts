import { useState } from 'react';
import { useRead } from '@/controls/useRead';
import { loadZoneNames } from '@/routes/zones/zoneNames';

export type ZoneChoices = Awaited<ReturnType<typeof loadZoneNames>>;

/** What the order and client screens keep while another screen shows. */
export interface ScreenMemory {
  /** The order that stands above the orders list; '' for none. */
  viewedOrderId: string;
  setViewedOrderId(orderId: string): void;
  historyProductFilterByClient: ReadonlyMap<string, string>;
  setHistoryFilter(clientKey: string, text: string): void;
  /** Empty until they are read. */
  zones: ZoneChoices;
}

const NO_ZONES: ZoneChoices = [];

/** For the home itself. The zones are read when the client editor opens, until that has worked once. */
export function useScreenMemory(showsClientEditor: boolean): ScreenMemory {
  const [viewedOrderId, setViewedOrderId] = useState('');
  const [filters, setFilters] = useState<ReadonlyMap<string, string>>(new Map());
  const [zones, setZones] = useState(NO_ZONES);
  const { data } = useRead(
    showsClientEditor && zones === NO_ZONES ? 'zones' : null,
    loadZoneNames,
    {
      onFailure: (error) =>
        console.error('Error cargando rutas/zonas para ClientesView (vendedor):', error),
    },
  );
  if (data && data !== zones) setZones(data);

  return {
    viewedOrderId,
    setViewedOrderId,
    historyProductFilterByClient: filters,
    setHistoryFilter: (clientKey, text) => setFilters((held) => new Map(held).set(clientKey, text)),
    zones,
  };
}
