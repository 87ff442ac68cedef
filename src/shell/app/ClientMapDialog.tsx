import { lazy, Suspense } from 'react';
import { Modal } from '@/shell/controls/Modal';
import { SectionPlaceholderCard } from '@/shell/controls/SectionPlaceholderCard';
import type { MapModalState } from '@/shell/handlers/useMapModal';

const [load] = Object.values(
  import.meta.glob<Pick<typeof import('@/routes/map/MapModal'), 'default'>>(
    '/src/routes/map/MapModal.tsx',
  ),
);
const MapModal = load ? lazy(load) : null;

/** The App's one map, on the client that somebody asked for. */
export function ClientMapDialog({ map }: { map: MapModalState }) {
  const { client, mode, onClose, onConfirm } = map;
  if (!client) return null;
  if (!MapModal) {
    return (
      <Modal open onClose={onClose} title="Mapa">
        <SectionPlaceholderCard viewName="MapModal" />
      </Modal>
    );
  }
  return (
    <Suspense>
      <MapModal client={client} mode={mode} onClose={onClose} onConfirm={onConfirm} />
    </Suspense>
  );
}
