import { doc, serverTimestamp, setDoc } from 'firebase/firestore';
import { updateClient } from '@/clients/record/clientPatchService';
import { db } from '@/core/cloud/cloudClient';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import { toKnownRoutes } from '@/seller/day-route/sellerRouteCandidates';
import { toClientChange } from '@/seller/identity/clientChange';
import {
  closedBusinessQueue,
  processClosedBusinessSync,
} from '@/seller/no-sale/closedBusinessQueue';
import {
  buildNoSaleRecord,
  clientAfterNoSale,
  isClosedBusinessReason,
  type NoSaleInput,
} from '@/seller/no-sale/noSaleRecord';
import { clientIdsOf, queueEntryId } from '@/seller/route-edits/deviceQueue';
import { dropRouteCleanups } from '@/seller/route-edits/routeCleanupQueue';

async function writeVisit(noSale: NoSaleInput): Promise<void> {
  const { id, ...fields } = buildNoSaleRecord(noSale);
  const times = { createdAt: serverTimestamp(), updatedAt: serverTimestamp() };
  await setDoc(doc(db, 'clientes_visitas', id), { ...fields, ...times }, { merge: true });
}

async function closeBusiness(noSale: NoSaleInput, app: () => SellerControllerInput): Promise<void> {
  const { client, userId, date } = noSale;
  const entry = {
    id: queueEntryId(userId, client.codigo, date),
    userId,
    clientIds: clientIdsOf(client),
    client: toClientChange(client, clientAfterNoSale(noSale)),
    closedAtDate: date,
    knownRoutes: toKnownRoutes(app().vendorRouteHistory),
    createdAt: Date.now(),
  };
  dropRouteCleanups(client.codigo, date);
  closedBusinessQueue.add(entry);
  if (navigator.onLine) await processClosedBusinessSync(entry, app);
}

/**
 * Without a connection the writes wait in the SDK, where the live lists see them, also after a reload. Rejects with the
 * first failure once all have answered.
 */
export async function storeNoSale(
  noSale: NoSaleInput,
  app: () => SellerControllerInput,
): Promise<void> {
  const { client, reason } = noSale;
  const results = await Promise.allSettled([
    writeVisit(noSale),
    updateClient(client.id || client.codigo, clientAfterNoSale(noSale)),
    isClosedBusinessReason(reason) && closeBusiness(noSale, app),
  ]);
  const failure = results.find((result) => result.status === 'rejected');
  if (failure) throw failure.reason;
}
