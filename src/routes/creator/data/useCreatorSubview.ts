/*
 * Keeps two sub-views in step with the browser's history: one belongs to `useSubview`, the other
 * is a flag held here. Opening the latter enters its history state and sets the flag at once; each
 * `popstate` reads the flag again from history.
 */
import { useEffect, useState } from 'react';
import { enterSubview, isAtSubview, useSubview } from '@/controls/navigation/useSubview';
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
const ZONES = 'ZONE_MANAGER';

export function useCreatorSubview(canEditMasters: boolean): CreatorSubview {
  const noSales = useSubview<Cliente>(MARKER, 'NO_VENTAS');
  const [isAtZones, setIsAtZones] = useState(false);

  useEffect(() => {
    const follow = () => setIsAtZones(isAtSubview(MARKER, ZONES));
    window.addEventListener('popstate', follow);
    return () => window.removeEventListener('popstate', follow);
  }, []);

  return {
    noSaleClient: noSales.shown,
    openNoSales: noSales.open,
    closeNoSales: noSales.close,
    zoneManagerOpen: isAtZones && canEditMasters,
    openZoneManager() {
      enterSubview(MARKER, ZONES);
      setIsAtZones(true);
    },
    // At the zone state, the step back ends in `popstate`, whose listener clears the flag.
    // Elsewhere a step back would undo something else, so just the flag falls.
    closeZoneManager: () => (isAtSubview(MARKER, ZONES) ? history.back() : setIsAtZones(false)),
  };
}
