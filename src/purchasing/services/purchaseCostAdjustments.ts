import { doc } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { roundToCents } from '@/core/formatting/roundToCents';
import type { HistoricalDocument } from '@/core/history/historicalRecords';
import { readMatching } from '@/core/history/serverReads';
import type { PurchaseLine } from '@/core/records/purchaseRecords';
import { groupPurchaseLinesBySku, normalizePurchaseLines } from '@/core/rules/purchaseLines';
import { readTimestampMillis } from '@/core/time/timestamps';
import { costOutflow, takeAdjustmentBack } from '@/purchasing/services/outflowCosting';

export interface PurchaseCostAdjustmentInput {
  facturaCompraId: string;
  lineas: PurchaseLine[];
  numeroFactura?: string;
  proveedor?: string;
  actorId?: string;
  actorNombre?: string;
}

const ADJUSTMENTS = 'costeo_ajustes_compra';
const OUTFLOWS = 'costeo_salidas_negativas';

const readAdjustments = (invoiceId: string) =>
  readMatching(ADJUSTMENTS, 'facturaCompraId', [invoiceId]);

const queuedAt = ({ data }: HistoricalDocument) =>
  readTimestampMillis(data.createdAt || data.fecha);

/** Takes back what the purchase adjusted. */
export async function revertPurchaseCostAdjustments(facturaCompraId: string): Promise<void> {
  // One after another: several may change the same order or manifest.
  for (const { id } of await readAdjustments(facturaCompraId)) {
    await takeAdjustmentBack(doc(db, ADJUSTMENTS, id));
  }
}

/**
 * Gives pending negative outflows the cost of this purchase, the oldest first, in place of what it adjusted before.
 * The difference goes to the orders and manifests concerned.
 */
export async function applyPurchaseCostAdjustments(
  input: PurchaseCostAdjustmentInput,
): Promise<void> {
  const { facturaCompraId } = input;
  await revertPurchaseCostAdjustments(facturaCompraId);
  const groups = groupPurchaseLinesBySku(normalizePurchaseLines(input.lineas));
  const outflows = await readMatching(OUTFLOWS, 'sku', groups.keys());
  if (!outflows.length) return;
  // A colleague who saves the same invoice may have costed some since; their units count as taken.
  const adjustments = await readAdjustments(facturaCompraId);
  const costed = new Set(adjustments.map(({ data }) => data.pendingId));

  for (const [sku, group] of groups) {
    let available = roundToCents(group.qty);
    const purchase = {
      facturaCompraId,
      numeroFactura: input.numeroFactura || facturaCompraId,
      proveedor: input.proveedor ?? '',
      sku,
      costoRealUnitario: roundToCents(roundToCents(group.value) / available),
      usuario: input.actorNombre || 'Sistema',
      usuarioId: input.actorId ?? '',
    };
    const waiting = outflows
      .filter(({ data }) => data.sku === sku)
      .filter(({ id, data }) => costed.has(id) || roundToCents(data.cantidadPendiente) > 0)
      .sort((a, b) => queuedAt(a) - queuedAt(b));
    for (const { id } of waiting) {
      if (available <= 0) break;
      const outflow = doc(db, OUTFLOWS, id);
      const adjustment = doc(db, ADJUSTMENTS, `${facturaCompraId}_${id}`);
      const taken = await costOutflow({ outflow, adjustment }, purchase, available);
      available = roundToCents(available - taken);
    }
  }
}
