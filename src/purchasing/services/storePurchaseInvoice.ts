import { type DocumentData, getDocFromServer } from 'firebase/firestore';
import type { AppHandlerContext } from '@/controls/app/appHandlerContext';
import {
  type FacturaCompra,
  isGoodsReceived,
  isVoidedInvoice,
  readPurchaseLines,
} from '@/core/records/purchaseRecords';
import { haveSameGoods } from '@/core/rules/purchaseLines';
import { toTrimmedText } from '@/core/text/trimmedText';
import { purchaseInvoiceDocument } from '@/purchasing/services/purchaseDocuments';
import {
  saveFacturaCompraConInventario,
  saveFacturaCompraEncabezado,
} from '@/purchasing/services/savePurchaseInvoice';
import type { PurchaseSaveRequest } from '@/purchasing/services/useSavePurchaseInvoice';

type NameOf = AppHandlerContext['resolveActorName'];

/** The stored creator stays, under the name that they go by today. */
function creatorOf(stored: DocumentData | undefined, editorId: string, nameOf: NameOf) {
  const storedId = toTrimmedText(stored?.creadoPorId);
  const storedName = toTrimmedText(stored?.creadoPorNombre);
  const creadoPorNombre = storedName ? nameOf(storedId, storedName) : nameOf(editorId);
  return {
    creadoPorId: storedId || editorId,
    creadoPorNombre,
    creadoPor: toTrimmedText(stored?.creadoPor) || creadoPorNombre,
  };
}

function movesStock(
  invoice: Partial<FacturaCompra>,
  stored: DocumentData | undefined,
  { processInventory = true, saveId }: PurchaseSaveRequest,
): boolean {
  if (!stored) return processInventory;
  if (!isGoodsReceived(stored)) return processInventory && !isVoidedInvoice(stored);
  // Lines that were typed back after an unconfirmed try look unchanged to the form, but that try has moved goods.
  const undoesOwnTry =
    stored.ultimoGuardadoId === saveId &&
    !haveSameGoods(readPurchaseLines(stored), readPurchaseLines(invoice));
  return processInventory || undoesOwnTry;
}

/** Names creator and editor, and takes the save with or without stock. */
export async function storePurchaseInvoice(
  invoice: Partial<FacturaCompra>,
  request: PurchaseSaveRequest,
  editorId: string,
  nameOf: NameOf,
): Promise<void> {
  const document = purchaseInvoiceDocument(invoice.id || `FC-${Date.now()}`);
  const stored = (await getDocFromServer(document)).data();
  const save = movesStock(invoice, stored, request)
    ? saveFacturaCompraConInventario
    : saveFacturaCompraEncabezado;
  await save(
    { ...invoice, id: document.id, ...creatorOf(stored, editorId, nameOf) },
    {
      actor: { id: editorId, nombre: nameOf(editorId) },
      opened: request.opened,
      expectedPreviousLineas: request.opened && readPurchaseLines(request.opened),
      expectedFacturaExists: request.opened !== null,
      saveId: request.saveId,
    },
  );
}
