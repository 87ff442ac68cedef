/*
 * Opens the map for a client at the best starting point that its record gives, or passes the
 * client's code to onViewLocation when the caller has no map. The right for the mode is checked
 * before anything else. The map also gets a callback that writes the chosen point to the client's
 * document and then tells the user how that went.
 */
import { clientMapStart } from '@/clients/list/clientListRules';
import { saveClientPosition } from '@/clients/list/clientPositionService';
import type { ClientListRights } from '@/clients/list/useClientListRights';
import type { MapMode, OpenMap } from '@/controls/app/handlerTypes';
import { showErrorAlert, showSuccessAlert, showWarningAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import { ownMapPosition } from '@/maps/clientMapPosition';

interface ClientMapInput {
  rights: ClientListRights;
  onOpenMap?: OpenMap;
  onViewLocation(clientCode: string): void;
}

/**
 * Failures end here in an alert, since the map's callback doesn't wait for this promise and a
 * rejection would go unhandled.
 */
async function storePosition(client: Cliente, latitude: number, longitude: number) {
  try {
    await saveClientPosition(client.id, latitude, longitude);
    showSuccessAlert('Ubicación actualizada correctamente');
  } catch {
    showErrorAlert('Error al guardar la ubicación');
  }
}

/** Opens the map on a client; a point picked in "edit" is stored. */
export function openClientMap(
  client: Cliente,
  mode: MapMode,
  { rights, onOpenMap, onViewLocation }: ClientMapInput,
): void {
  // Without the right for the mode the call ends silently, also where no map is given.
  if (!(mode === 'edit' ? rights.edit : rights.viewDetail)) return;
  if (!onOpenMap) {
    onViewLocation(client.codigo);
    return;
  }
  // The map then marks the centre of the town.
  if (mode === 'view' && !ownMapPosition(client)) showWarningAlert('CLIENTE_SIN_GPS');
  const { lat, lng } = clientMapStart(client);
  onOpenMap(lat, lng, mode, (latitude, longitude) => {
    void storePosition(client, latitude, longitude);
  });
}
