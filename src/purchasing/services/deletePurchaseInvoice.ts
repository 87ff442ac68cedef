/*
 * Deletes a purchase invoice in separate steps: goods out of stock, cost adjustments reverted,
 * product costs updated, and the document last. The first step marks the invoice as not received
 * in the same transaction as the stock change, which lets a repeated deletion pass through without
 * taking the goods out twice. The lines it returns tell the cost step which products to update.
 */
import { type DocumentReference, serverTimestamp } from 'firebase/firestore';
import { transact } from '@/core/documents/transactions';
import {
  isGoodsReceived,
  type PurchaseLine,
  readPurchaseLines,
} from '@/core/records/purchaseRecords';
import { haveSameGoods, skusOfLines } from '@/core/rules/purchaseLines';
import { toTrimmedText } from '@/core/text/trimmedText';
import { updateProductCostsFromLatestPurchases } from '@/purchasing/services/latestPurchaseCosts';
import { buildMovementKey } from '@/purchasing/services/movementKey';
import { revertPurchaseCostAdjustments } from '@/purchasing/services/purchaseCostAdjustments';
import { purchaseInvoiceDocument } from '@/purchasing/services/purchaseDocuments';
import { applyPurchaseStockDeltas } from '@/purchasing/services/purchaseStock';
import type { PurchaseSaveOptions } from '@/purchasing/services/savePurchaseInvoice';

type DeletionOptions = Pick<PurchaseSaveOptions, 'actor' | 'expectedPreviousLineas'>;

const MODIFIED = 'La factura de compra fue modificada por otro usuario. Recarga antes de eliminar.';

/** Leaves the invoice as not received, and gives its lines. */
function takeGoodsOut(
  document: DocumentReference,
  { actor, expectedPreviousLineas }: DeletionOptions,
): Promise<PurchaseLine[]> {
  // Reads the invoice inside the transaction, so the checks and the stock change rest on the same
  // stored state.
  return transact(async (transaction) => {
    const stored = (await transaction.get(document)).data();
    if (!stored) throw new Error('La factura de compra no existe.');
    const lines = readPurchaseLines(stored);
    // Compares with the lines the caller last saw and stops before anything is written. Without
    // expected lines the check is skipped.
    if (expectedPreviousLineas && !haveSameGoods(expectedPreviousLineas, lines)) {
      throw new Error(MODIFIED);
    }
    const number = toTrimmedText(stored.numeroFactura) || document.id;
    // Going from the current lines to none takes the goods out. If they were never received, or an
    // earlier attempt already took them out, both lists are empty and there is nothing to reverse.
    await applyPurchaseStockDeltas(transaction, {
      currentLines: isGoodsReceived(stored) ? lines : [],
      nextLines: [],
      contextLabel: `eliminar_factura_compra ${document.id}`,
      keyParts: [buildMovementKey('ANULACION_COMPRA', document.id, number)],
      movement: {
        origen: 'ANULACION_COMPRA',
        facturaNum: number,
        pedidoId: document.id,
        clienteNombre: toTrimmedText(stored.proveedor),
        usuario: actor?.nombre?.trim() || 'Sistema',
        usuarioId: actor?.id?.trim() ?? '',
        detalle: `Reverso por eliminación de factura compra ${number}`,
      },
    });
    // Stands after the stock step because Firestore rejects reads that follow a write in the same
    // transaction. The pending costing mark stays on the invoice if a later step fails.
    transaction.update(document, {
      mercanciaRecibida: false,
      costeoPendiente: true,
      updatedAt: serverTimestamp(),
    });
    return lines;
  });
}

/**
 * Deletes the invoice with its effect on stock and costs. The document goes last: after a failure it is still listed,
 * and deleting it again finishes the work. Rejects with a text for the user; the caller confirms before.
 */
export async function eliminarFacturaCompra(
  facturaId: string,
  options: DeletionOptions,
): Promise<void> {
  const document = purchaseInvoiceDocument(facturaId);
  const lines = await takeGoodsOut(document, options);
  await revertPurchaseCostAdjustments(document.id);
  // Needs the lines from the first step and runs while the document still exists, so a failure
  // here leaves an invoice that can be deleted again.
  await updateProductCostsFromLatestPurchases(skusOfLines(lines), document.id);
  await transact(async (transaction) => {
    // Reads again, since the cost steps ran outside a transaction. A document that is already gone
    // counts as done; one received again in the meantime is refused, as deleting it would leave
    // its goods in stock.
    const stored = (await transaction.get(document)).data();
    if (!stored) return;
    if (isGoodsReceived(stored)) throw new Error(MODIFIED);
    transaction.delete(document);
  });
}
