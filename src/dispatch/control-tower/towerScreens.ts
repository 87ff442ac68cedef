import { type ComponentType, type LazyExoticComponent, lazy } from 'react';
import type { ControlTowerView } from '@/dispatch/control-tower/controlTowerContext';
import { DispatchView } from '@/dispatch/new-dispatch/DispatchView';
import { PayPanels } from '@/dispatch/pay-panels/PayPanels';

type TowerScreen = ComponentType | LazyExoticComponent<ComponentType>;

const files = import.meta.glob<Record<string, ComponentType>>([
  '/src/dispatch/incidents/DeliveryIncidentsView.tsx',
  '/src/dispatch/incidents/IncidentCommentDialog.tsx',
  '/src/dispatch/history/ManifestHistoryView.tsx',
  '/src/dispatch/manifest-edit/ManifestEditView.tsx',
  '/src/dispatch/movement/ManifestMovementView.tsx',
]);

const Nothing = () => null;

/** The component that a file is named after, as soon as there is such a file. */
function fetched(folder: string, name: string): TowerScreen {
  const fetchFile = files[`/src/dispatch/${folder}/${name}.tsx`];
  if (!fetchFile) return Nothing;
  return lazy(async () => ({ default: (await fetchFile())[name] ?? Nothing }));
}

export const CommentDialog = fetched('incidents', 'IncidentCommentDialog');

export const TOWER_SCREENS: Readonly<Record<ControlTowerView, TowerScreen>> = {
  NUEVO_DESPACHO: DispatchView,
  DESPACHO_VIAJERO: DispatchView,
  CONFIG_URBANO: PayPanels,
  CONFIG_VIAJERO: PayPanels,
  NOVEDADES: fetched('incidents', 'DeliveryIncidentsView'),
  HISTORIAL: fetched('history', 'ManifestHistoryView'),
  EDITAR_MANIFIESTO: fetched('manifest-edit', 'ManifestEditView'),
  MOVIMIENTO_MANIFIESTO: fetched('movement', 'ManifestMovementView'),
};
