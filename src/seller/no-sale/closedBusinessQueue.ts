import { recordOf } from '@/core/documents/fieldKinds';
import type { Cliente } from '@/core/records/cliente';
import { distinctTexts } from '@/core/text/trimmedText';
import { findUserByIdentifier, getUserDisplayName } from '@/core/users/userNames';
import { writeClientUpdates } from '@/routes/services/clientWrites';
import { removeClientsFromRoutes } from '@/routes/services/routeMaintenance';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import { toKnownRoutes } from '@/seller/day-route/sellerRouteCandidates';
import { presentValues } from '@/seller/identity/clientIdentity';
import { USER_FIELDS } from '@/seller/index/sellerOwnership';
import {
  createDeviceQueue,
  QUEUE_ENTRY_KINDS,
  type QueueEntry,
} from '@/seller/route-edits/deviceQueue';

/** A client whose business closed still has to be saved and taken off every route. */
export interface VendedorClosedBusinessSync extends QueueEntry {
  /** Its id and code with the fields to save, and no others: by then the office may have changed the rest. */
  client: Partial<Cliente>;
  /** `YYYY-MM-DD`. */
  closedAtDate: string;
}

const readFields = recordOf<VendedorClosedBusinessSync>(
  { ...QUEUE_ENTRY_KINDS, client: recordOf({}), closedAtDate: 'text' },
  { knownRoutes: [] },
);

export const closedBusinessQueue = createDeviceQueue(
  'vendedor_closed_business_sync_v1',
  (stored) => {
    const entry = readFields(stored);
    return entry?.client ? entry : undefined;
  },
);

async function closeBusiness(entry: VendedorClosedBusinessSync, app: SellerControllerInput) {
  const { id, codigo, ...changes } = entry.client;
  await writeClientUpdates([{ id: id || codigo || '', data: changes }]);
  const seller = findUserByIdentifier(app.adminUsers, entry.userId);
  const known = [...entry.knownRoutes, ...toKnownRoutes(app.vendorRouteHistory)];
  await removeClientsFromRoutes({
    clienteIds: entry.clientIds,
    desdeFecha: entry.closedAtDate,
    vendedorTokens: distinctTexts([
      entry.userId,
      ...presentValues(seller, USER_FIELDS),
      getUserDisplayName(seller, entry.userId),
    ]),
    rutasConocidas: [
      ...new Map(known.map((route) => [`${route.source}:${route.id}`, route])).values(),
    ],
  });
}

/** `app` is asked when the entry's turn has come. Removes the entry when done; rejects when it has to stay. */
export function processClosedBusinessSync(
  entry: VendedorClosedBusinessSync,
  app: () => SellerControllerInput,
): Promise<void> {
  return closedBusinessQueue.process(entry, (present) => closeBusiness(present, app()));
}
