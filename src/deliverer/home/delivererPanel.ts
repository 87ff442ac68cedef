import { doc, getDoc, onSnapshot } from 'firebase/firestore';
import { isDateInRange, todayLocalISODate } from '@/core/calendar/calendarDates';
import { ownsCache } from '@/core/cloud/cacheOwner';
import { db } from '@/core/cloud/cloudClient';
import { listOf, recordOf } from '@/core/documents/fieldKinds';
import type { Incentivo } from '@/core/records/incentivo';
import type { Pedido } from '@/core/records/orderRecord';
import type { ParadaEntrega } from '@/deliverer/home/deliveryStop';
import { registrarRastreo } from '@/dispatch/manifests/deliveryTracking';
import { manifestDocument } from '@/dispatch/manifests/manifestDocuments';
import {
  getActiveManifestWithOrders,
  listAssignedManifests,
} from '@/dispatch/manifests/manifestServices';
import { isIncentiveFor } from '@/kpi/engine/metrics/sales/activeChallenge';

/** The first tab keeps the run on the device, so without a signal only that one can show it. */
export const LOAD_FAILURE = ownsCache
  ? 'Error cargando datos del panel.'
  : 'Error cargando datos del panel. Si no hay señal, sigue en la pestaña que abriste primero: allí está tu ruta.';

/** Milliseconds after the last change of the manifest at which it is loaded again. */
const RELOAD_PAUSE = 400;

const readIncentives = listOf(
  recordOf<Incentivo>({
    id: 'text',
    title: 'text',
    rewardDescription: 'text',
    bonusAmount: 'number',
    startDate: 'day',
    endDate: 'day',
    assignedUserId: 'text',
  }),
);

/** Null when the company has no list of incentives. */
async function readActiveIncentives(userId: string): Promise<Incentivo[] | null> {
  const stored = await getDoc(doc(db, 'configuracion', 'incentivosLista'));
  if (!stored.exists()) return null;
  const today = todayLocalISODate();
  return readIncentives(stored.data().items)
    .filter(({ startDate, endDate }) => isDateInRange(today, startDate, endDate))
    .filter((incentive) => !incentive.assignedUserId || isIncentiveFor(incentive, userId));
}

export async function readDelivererPanel(
  userId: string,
  findLocal: (id: string) => Pedido | undefined,
) {
  // A copy that names no manifest may be older than the dispatch.
  const findDispatched = (id: string) => {
    const order = findLocal(id);
    return order?.manifiestoId ? order : undefined;
  };
  const [active, assigned, incentives] = await Promise.all([
    getActiveManifestWithOrders(userId, [], findDispatched),
    listAssignedManifests(userId),
    readActiveIncentives(userId),
  ]);
  return { active, assigned, incentives };
}

/** Calls back once for each burst of changes to the manifest; gives the function that ends it. */
export function watchManifest(manifestId: string, onChanged: () => void): () => void {
  let isFirstAnswer = true;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const stop = onSnapshot(
    manifestDocument(manifestId),
    () => {
      clearTimeout(timer);
      if (!isFirstAnswer) timer = setTimeout(onChanged, RELOAD_PAUSE);
      isFirstAnswer = false;
    },
    (error) => console.error('[Entregador] Error escuchando manifiesto activo:', error),
  );
  return () => {
    clearTimeout(timer);
    stop();
  };
}

/** Notes in the tracking log that the order is on its way. */
export function trackDeparture(stop: ParadaEntrega, manifestId: string, userId: string): void {
  registrarRastreo({
    pedidoId: stop.id,
    manifiestoId: manifestId,
    entregadorId: userId,
    clienteId: stop.clienteId,
    hito: 'EN_TRANSITO',
    fecha: todayLocalISODate(),
    detalle: `Inicio de la ejecución de la ruta por ${userId}`,
  });
}
