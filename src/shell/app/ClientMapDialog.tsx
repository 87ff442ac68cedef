import { lazy, Suspense } from 'react';
import type { MapModalState } from '@/shell/handlers/useMapModal';

const MapModal = lazy(() => import('@/maps/MapModal'));

/** The App's one map, on the client that somebody asked for. */
export function ClientMapDialog({ map }: { map: MapModalState }) {
  const { client, mode, onClose, onConfirm } = map;
  if (!client) return null;

  return (
    <Suspense>
      <MapModal client={client} mode={mode} onClose={onClose} onConfirm={onConfirm} />
    </Suspense>
  );
}
