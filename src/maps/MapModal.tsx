import type { MapClient } from '@/maps/clientMapPosition';
import { ClientMap } from '@/maps/dialog/ClientMap';
import { RouteMap } from '@/maps/dialog/RouteMap';
import { MapKeyNotice } from '@/maps/MapKeyNotice';
import { hasMapsApiKey } from '@/maps/mapSettings';
import { useMapsLibrary } from '@/maps/useMapsLibrary';

export interface MapModalProps {
  /** The client of the modes 'view' and 'edit'. */
  client?: MapClient;
  /** The stops of the mode 'route', in visiting order. */
  clients?: readonly MapClient[];
  /** Default 'view'. */
  mode?: 'view' | 'edit' | 'route';
  /** Title of the mode 'route'. */
  routeName?: string;
  /** Asks to be closed; may be called more than once for one closing. */
  onClose(): void;
  /** Mode 'edit': receives the saved point, just before `onClose`. The dialog doesn't wait for it. */
  onConfirm?(lat: number, lng: number): void;
  /** Mode 'edit': receives every new point while it is being chosen. */
  onPositionChange?(lat: number, lng: number): void;
}

/** Loaded on demand. */
export function MapModal({ mode, clients, routeName, ...props }: MapModalProps) {
  const { isLoaded, loadError } = useMapsLibrary();
  const { onClose } = props;
  if (!hasMapsApiKey || loadError)
    return <MapKeyNotice hasFailed={hasMapsApiKey} onClose={onClose} />;
  return mode === 'route' ? (
    <RouteMap clients={clients ?? []} routeName={routeName} isLoaded={isLoaded} onClose={onClose} />
  ) : (
    <ClientMap {...props} isEditing={mode === 'edit'} isLoaded={isLoaded} />
  );
}

export default MapModal;
