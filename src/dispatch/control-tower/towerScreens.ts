import type { ComponentType } from 'react';
import { fetchedScreen } from '@/admin/registry/fetchedScreen';
import type { ControlTowerView } from '@/dispatch/control-tower/controlTowerContext';

const files = import.meta.glob<Record<string, ComponentType>>([
  '/src/dispatch/incidents/DeliveryIncidentsView.tsx',
  '/src/dispatch/incidents/IncidentCommentDialog.tsx',
  '/src/dispatch/history/ManifestHistoryView.tsx',
  '/src/dispatch/manifest-edit/ManifestEditView.tsx',
  '/src/dispatch/movement/ManifestMovementView.tsx',
  '/src/dispatch/new-dispatch/DispatchView.tsx',
  '/src/dispatch/pay-panels/PayPanels.tsx',
]);

/** The component that a file is named after, as soon as there is such a file. */
function screenOf(path: string) {
  const fetchFile = files[`/src/dispatch/${path}.tsx`];
  const name = path.slice(path.lastIndexOf('/') + 1);
  if (!fetchFile) return { draw: () => null };
  return fetchedScreen(async () => (await fetchFile())[name] as ComponentType);
}

const dispatch = screenOf('new-dispatch/DispatchView');
const payPanels = screenOf('pay-panels/PayPanels');

export const commentDialog = screenOf('incidents/IncidentCommentDialog');

export const towerScreens: Readonly<Record<ControlTowerView, ReturnType<typeof screenOf>>> = {
  NUEVO_DESPACHO: dispatch,
  DESPACHO_VIAJERO: dispatch,
  CONFIG_URBANO: payPanels,
  CONFIG_VIAJERO: payPanels,
  NOVEDADES: screenOf('incidents/DeliveryIncidentsView'),
  HISTORIAL: screenOf('history/ManifestHistoryView'),
  EDITAR_MANIFIESTO: screenOf('manifest-edit/ManifestEditView'),
  MOVIMIENTO_MANIFIESTO: screenOf('movement/ManifestMovementView'),
};
