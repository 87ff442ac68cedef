import { useEffect, useState } from 'react';
import { isRecord } from '@/core/documents/fieldKinds';
import type { Cliente } from '@/core/records/cliente';

/** Sub-views that the browser's back gesture closes first. */
export interface CreatorSubview {
  noSaleClient: Cliente | null;
  openNoSales(client: Cliente): void;
  closeNoSales(): void;
  /** Never true without the right to edit master data. */
  zoneManagerOpen: boolean;
  openZoneManager(): void;
  closeZoneManager(): void;
}

const MARKER = '__organizadorRutasSubview';

type Subview = 'NO_VENTAS' | 'ZONE_MANAGER';

const isAt = (subview: Subview) => isRecord(history.state) && history.state[MARKER] === subview;

function enter(subview: Subview): void {
  if (!isAt(subview)) history.pushState({ ...history.state, [MARKER]: subview }, document.title);
  window.scrollTo(0, 0);
}

export function useCreatorSubview(canEditMasters: boolean): CreatorSubview {
  const [noSaleClient, setNoSaleClient] = useState<Cliente | null>(null);
  const [isAtZones, setIsAtZones] = useState(false);

  useEffect(() => {
    const follow = () => {
      if (!isAt('NO_VENTAS')) setNoSaleClient(null);
      setIsAtZones(isAt('ZONE_MANAGER'));
    };
    window.addEventListener('popstate', follow);
    return () => window.removeEventListener('popstate', follow);
  }, []);

  return {
    noSaleClient,
    openNoSales(client) {
      enter('NO_VENTAS');
      setNoSaleClient(client);
    },
    closeNoSales: () => (isAt('NO_VENTAS') ? history.back() : setNoSaleClient(null)),
    zoneManagerOpen: isAtZones && canEditMasters,
    openZoneManager() {
      enter('ZONE_MANAGER');
      setIsAtZones(true);
    },
    closeZoneManager: () => (isAt('ZONE_MANAGER') ? history.back() : setIsAtZones(false)),
  };
}
