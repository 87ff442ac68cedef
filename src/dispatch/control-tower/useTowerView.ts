import { useState } from 'react';
import type { PermissionId } from '@/core/permissions/permissionCatalog';
import { usePermissions } from '@/core/permissions/usePermissions';
import { takeScopedItem } from '@/core/storage/scopedStorage';
import type { ControlTowerView } from '@/dispatch/control-tower/controlTowerContext';

/** What a view asks for; the others are open to everybody who may open the screen. */
const NEEDED_PERMISSION: Partial<Record<ControlTowerView, PermissionId>> = {
  NUEVO_DESPACHO: 'entregas:crear_manifiesto',
  DESPACHO_VIAJERO: 'entregas:crear_manifiesto',
  NOVEDADES: 'entregas:editar',
  MOVIMIENTO_MANIFIESTO: 'entregas:ver_rastreo',
};

/** Views on which another screen can have the control tower open. */
const OPENING_VIEWS: readonly ControlTowerView[] = [
  'HISTORIAL',
  'NOVEDADES',
  'NUEVO_DESPACHO',
  'DESPACHO_VIAJERO',
];

type HasPermission = (id: PermissionId) => boolean;

function allowedView(view: ControlTowerView, has: HasPermission): ControlTowerView {
  const needed = NEEDED_PERMISSION[view];
  return needed && !has(needed) ? 'HISTORIAL' : view;
}

function openingView(has: HasPermission): ControlTowerView {
  const handedOver = takeScopedItem('entregas_initial_tab');
  const first = allowedView('NUEVO_DESPACHO', has);
  if (first === 'HISTORIAL') return first;
  return OPENING_VIEWS.find((view) => view === handedOver) ?? first;
}

/** The view on the screen; one that the user may not see gives way to the history and stays away. */
export function useTowerView() {
  const { has } = usePermissions();
  const [chosen, choose] = useState(() => openingView(has));
  const view = allowedView(chosen, has);
  if (view !== chosen) choose(view);
  const openView = (target: ControlTowerView) => {
    choose(target);
    window.scrollTo(0, 0);
  };
  return { view, openView };
}
