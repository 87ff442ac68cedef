import type { ComponentType } from 'react';
import type { ControlTowerView } from '@/dispatch/control-tower/controlTowerContext';
import { ManifestHistoryView } from '@/dispatch/history/ManifestHistoryView';
import { DeliveryIncidentsView } from '@/dispatch/incidents/DeliveryIncidentsView';
import { ManifestEditView } from '@/dispatch/manifest-edit/ManifestEditView';
import { ManifestMovementView } from '@/dispatch/movement/ManifestMovementView';
import { DispatchView } from '@/dispatch/new-dispatch/DispatchView';
import { PayPanels } from '@/dispatch/pay-panels/PayPanels';

/** They come together: a view must open when the connection has gone in the meantime. */
export const TOWER_SCREENS: Readonly<Record<ControlTowerView, ComponentType>> = {
  NUEVO_DESPACHO: DispatchView,
  DESPACHO_VIAJERO: DispatchView,
  CONFIG_URBANO: PayPanels,
  CONFIG_VIAJERO: PayPanels,
  NOVEDADES: DeliveryIncidentsView,
  HISTORIAL: ManifestHistoryView,
  EDITAR_MANIFIESTO: ManifestEditView,
  MOVIMIENTO_MANIFIESTO: ManifestMovementView,
};
