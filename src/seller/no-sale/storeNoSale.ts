import { doc, serverTimestamp } from 'firebase/firestore';
import { clientPatchWrite } from '@/clients/record/clientPatchService';
import { db } from '@/core/cloud/cloudClient';
import type { DocumentWrite } from '@/core/documents/writeAtomically';
import { writeForLater } from '@/core/documents/writeForLater';
import type { SellerControllerInput } from '@/seller/controller/sellerController';
import { toKnownRoutes } from '@/seller/day-route/sellerRouteCandidates';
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

function visitWrite(noSale: NoSaleInput): DocumentWrite {
  const { id, ...fields } = buildNoSaleRecord(noSale);
  const times = { createdAt: serverTimestamp(), updatedAt: serverTimestamp() };
  const document = doc(db, 'clientes_visitas', id);
  return { action: 'merge', document, fields: { ...fields, ...times } };
}

async function closeBusiness(noSale: NoSaleInput, app: () => SellerControllerInput): Promise<void> {
  const { client, userId, date } = noSale;
  const entry = {
    id: queueEntryId(userId, client.codigo, date),
    userId,
    clientIds: clientIdsOf(client),
    client: { id: client.id, codigo: client.codigo, ...clientAfterNoSale(noSale) },
    closedAtDate: date,
    knownRoutes: toKnownRoutes(app().vendorRouteHistory),
    createdAt: Date.now(),
  };
  dropRouteCleanups(client.codigo, date);
  closedBusinessQueue.add(entry);
  if (navigator.onLine) await processClosedBusinessSync(entry, app);
}

/** Also without a connection. The visit stands by itself: it is no less true when the client can't be changed. */
export function storeNoSale(
  noSale: NoSaleInput,
  app: () => SellerControllerInput,
  onRefused: (error: unknown) => void,
): void {
  const { client, reason } = noSale;
  writeForLater([visitWrite(noSale)], onRefused);
  const change = clientPatchWrite(client.id || client.codigo, clientAfterNoSale(noSale));
  writeForLater([change], onRefused);
  if (isClosedBusinessReason(reason)) closeBusiness(noSale, app).catch(onRefused);
}
