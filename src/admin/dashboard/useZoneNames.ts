/*
 * Loads the zone names when a screen with a client form is opened, and hands them out from state.
 */
import { useEffect, useState } from 'react';
import type { ScreenId } from '@/controls/navigation/screenIds';
import { loadZoneNames } from '@/routes/zones/zoneNames';

const SCREENS_WITH_CLIENT_FORM: ReadonlySet<ScreenId> = new Set<ScreenId>([
  'CLIENTES_CREATE',
  'CLIENTES_VIEW_ONLY',
  'CLIENTES_VIEW',
  'CLIENTES_EDIT',
  'ADMIN_PEDIDO_CREATE',
  'ADMIN_PEDIDO_EDIT',
]);

/** The distribution zones that the client form offers, read when a form opens and none are known. */
export function useZoneNames(adminView: ScreenId): { id: string; nombre: string }[] {
  const [zoneNames, setZoneNames] = useState<{ id: string; nombre: string }[]>([]);
  // Turns false once names are there, so they aren't loaded again. After an empty or failed load
  // it stays true, and the next try comes when the user leaves these screens and returns.
  const isNeeded = SCREENS_WITH_CLIENT_FORM.has(adminView) && !zoneNames.length;
  useEffect(() => {
    if (!isNeeded) return;
    loadZoneNames().then(setZoneNames, (error) => {
      console.error('Error cargando rutas/zonas de organizador:', error);
    });
  }, [isNeeded]);
  return zoneNames;
}
