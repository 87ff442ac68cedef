import { transact } from '@/core/documents/transactions';
import {
  isGoodsReceived,
  type PurchaseLine,
  readPurchaseLines,
} from '@/core/records/purchaseRecords';
import { haveSameGoods, skusOfLines } from '@/core/rules/purchaseLines';
import {
  updateProductCostsFromInvoices,
  updateProductCostsFromLatestPurchases,
} from '@/purchasing/services/latestPurchaseCosts';
import {
  applyPurchaseCostAdjustments,
  type PurchaseCostAdjustmentInput,
  revertPurchaseCostAdjustments,
} from '@/purchasing/services/purchaseCostAdjustments';
import { purchaseInvoiceDocument } from '@/purchasing/services/purchaseDocuments';
import { PurchaseNotice } from '@/purchasing/services/purchaseNotice';

export interface PendingCosting extends PurchaseCostAdjustmentInput {
  /** "justReceived": by this very save. */
  goods: 'justReceived' | 'received' | 'notReceived';
  /** Lines that the invoice had before; their products need a cost from elsewhere. */
  formerLines: readonly PurchaseLine[];
}

async function refreshCosts({ goods, lineas, formerLines }: PendingCosting): Promise<void> {
  const skus = skusOfLines(lineas);
  if (goods !== 'justReceived') {
    return updateProductCostsFromLatestPurchases([...skus, ...skusOfLines(formerLines)]);
  }
  // The invoice is the newest, and the receipt has set its costs: an average only where a SKU stands twice.
  const repeated = skus.filter((sku, place) => skus.indexOf(sku) !== place);
  return updateProductCostsFromInvoices(repeated, [{ lineas, guardadoAt: new Date() }]);
}

/** The mark stays when somebody has changed or withdrawn the goods meanwhile: it is theirs then. */
function clearMark({ facturaCompraId, lineas, goods }: PendingCosting): Promise<void> {
  const document = purchaseInvoiceDocument(facturaCompraId);
  return transact(async (transaction) => {
    const stored = (await transaction.get(document)).data();
    const isAsCosted =
      stored?.costeoPendiente === true &&
      isGoodsReceived(stored) === (goods !== 'notReceived') &&
      haveSameGoods(readPurchaseLines(stored), lineas);
    if (isAsCosted) transaction.update(document, { costeoPendiente: false });
  });
}

/** What follows a save whose invoice is marked `costeoPendiente`; it may run any number of times. */
export async function finishPendingCosting(costing: PendingCosting): Promise<void> {
  try {
    if (costing.goods === 'notReceived')
      await revertPurchaseCostAdjustments(costing.facturaCompraId);
    else await applyPurchaseCostAdjustments(costing);
    await refreshCosts(costing);
    await clearMark(costing);
  } catch (cause) {
    throw new PurchaseNotice(
      'La factura y el inventario quedaron guardados, pero faltó actualizar los costos. Guarda de nuevo.',
      { cause },
    );
  }
}
