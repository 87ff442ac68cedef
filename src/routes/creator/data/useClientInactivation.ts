/*
 * Makes a client inactive after a confirmation and reports the outcome as a message. The record is
 * updated first, then the tick is removed, then the client is taken off the routes. A shared set
 * of keys keeps a second request for the same client out while the first is running.
 */
import { useRef } from 'react';
import { updateClient } from '@/clients/record/clientPatchService';
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { confirmAction } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import type { Cliente } from '@/core/records/cliente';
import { distinctTexts } from '@/core/text/trimmedText';
import { type CreatorMessage, clientKeyOf } from '@/routes/creator/data/creatorRecords';
import { removeClientsFromRoutes } from '@/routes/services/routeMaintenance';
import { FREED_CLIENT } from '@/routes/services/routeRecords';

async function inactivate(client: Cliente, onStored: () => void): Promise<CreatorMessage> {
  try {
    await updateClient(clientKeyOf(client).trim(), { activo: false, ...FREED_CLIENT });
    // Runs between the two writes, so the client loses its tick even if the removal from the
    // routes then fails and an error is reported.
    onStored();
    // The route is found with the seller held in `client`, the record as it was before the update.
    await removeClientsFromRoutes({
      clienteIds: distinctTexts([client.id, client.codigo, client.nit]),
      desdeFecha: todayLocalISODate(),
      vendedorTokens: distinctTexts([client.vendedor_id, client.vendedor]),
    });
    return { tipo: 'success', texto: 'Cliente inactivado correctamente.' };
  } catch (error) {
    return { tipo: 'error', texto: `No se pudo inactivar el cliente: ${getErrorText(error)}` };
  }
}

/** Asks, makes a client inactive and takes it off its seller's routes from today on. */
export function useClientInactivation(
  deselect: (key: string) => void,
  setMessage: (message: CreatorMessage) => void,
): (client: Cliente) => void {
  // A ref, because the set must outlast renders and be current at once, without causing a render.
  const underWay = useRef(new Set<string>());
  return (client) => {
    const key = clientKeyOf(client);
    if (!key.trim() || underWay.current.has(key)) return;
    const name = client.nombre || client.nombre_negocio || 'este cliente';
    const question = `¿Deseas inactivar a ${name}? Se retirará de las rutas vigentes y futuras.`;
    confirmAction(question, () => {
      // Marked only after the confirmation, so declining leaves the client free to be asked about
      // again.
      underWay.current.add(key);
      // `inactivate` turns its failures into a message instead of rejecting, so the key is
      // released either way.
      void inactivate(client, () => deselect(key)).then((outcome) => {
        underWay.current.delete(key);
        setMessage(outcome);
      });
    });
  };
}
