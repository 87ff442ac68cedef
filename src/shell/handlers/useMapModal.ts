import { useState } from 'react';
import type {
  MapMode,
  OpenClientMap,
  OpenMap,
  PickedPositionHandler,
} from '@/controls/app/handlerTypes';
import { showWarningAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';

/** The App's one map dialog. */
export interface MapModalState {
  /** Null while closed. */
  client: Partial<Cliente> | null;
  mode: MapMode;
  onConfirm?: PickedPositionHandler;
  onClose(): void;
  onOpenMap: OpenMap;
  handleOpenClientMap: OpenClientMap;
  /** As `handleOpenClientMap`, without an event. */
  onViewLocation(clientCode: string): void;
}

type ShownMap = Pick<MapModalState, 'client' | 'mode' | 'onConfirm'>;

const CLOSED: ShownMap = { client: null, mode: 'view' };

/** Stands for a position that belongs to no stored client. */
function positionAsClient(
  latitude: number | string,
  longitude: number | string,
  mode: MapMode,
): Partial<Cliente> {
  const position = encodeURIComponent(`${latitude},${longitude}`);
  return {
    codigo: 'TEMP_MAP',
    nombre: mode === 'edit' ? 'Ubicación (Editando)' : 'Ubicación (Visualizando)',
    gps_lat: latitude,
    gps_lon: longitude,
    gps_url: `https://www.google.com/maps?q=${position}`,
  };
}

export function useMapModal(clientes: readonly Cliente[]): MapModalState {
  const [shown, show] = useState(CLOSED);
  const onViewLocation = (clientCode: string) => {
    const client = clientes.find(({ codigo }) => codigo === clientCode);
    if (client) show({ client, mode: 'view' });
    else showWarningAlert('CLIENTE_SIN_GPS');
  };
  return {
    ...shown,
    onClose: () => show(CLOSED),
    onOpenMap: (latitude, longitude, mode, onPicked) =>
      show({
        client: positionAsClient(latitude, longitude, mode),
        mode,
        onConfirm: mode === 'edit' ? onPicked : undefined,
      }),
    handleOpenClientMap(event, clientCode) {
      event?.stopPropagation();
      onViewLocation(clientCode);
    },
    onViewLocation,
  };
}
