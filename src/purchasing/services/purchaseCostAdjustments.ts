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
  /** The received lines that these take the place of, in a correction; without them all goods have just arrived. */
  correctedLines?: PurchaseLine[] | null;
}

const ADJUSTMENTS = 'costeo_ajustes_compra';
const OUTFLOWS = 'costeo_salidas_negativas';

const readAdjustments = (invoiceId: string) =>
  readMatching(ADJUSTMENTS, 'facturaCompraId', [invoiceId]);

const queuedAt = ({ data }: HistoricalDocument) =>
  readTimestampMillis(data.createdAt || data.fecha);

/** Takes back what the purchase adjusted. Gives the units by SKU. */
export async function revertPurchaseCostAdjustments(
  facturaCompraId: string,
): Promise<Map<unknown, number>> {
  const units = new Map<unknown, number>();
  // One after another: several may change the same order or manifest.
  for (const { id, data } of await readAdjustments(facturaCompraId)) {
    await takeAdjustmentBack(doc(db, ADJUSTMENTS, id));
    units.set(data.sku, (units.get(data.sku) ?? 0) + roundToCents(data.cantidad));
  }
  return units;
}

/**
 * Gives pending negative outflows the cost of this purchase, the oldest first, in place of what it adjusted before.
 * The difference goes to the orders and manifests concerned.
 */
export async function applyPurchaseCostAdjustments(
  input: PurchaseCostAdjustmentInput,
): Promise<void> {
  const { facturaCompraId, correctedLines } = input;
  const takenBefore = await revertPurchaseCostAdjustments(facturaCompraId);
  const groups = groupPurchaseLinesBySku(normalizePurchaseLines(input.lineas));
  const corrected =
    correctedLines && groupPurchaseLinesBySku(normalizePurchaseLines(correctedLines));
  const outflows = await readMatching(OUTFLOWS, 'sku', groups.keys());
  if (!outflows.length) return;
  // A colleague who saves the same invoice may have costed some since; their units count as taken.
  const adjustments = await readAdjustments(facturaCompraId);
  const costed = new Set(adjustments.map(({ data }) => data.pendingId));

  for (const [sku, group] of groups) {
    const quantity = roundToCents(group.qty);
    // What went below zero since the receipt had none of its goods: a correction gives it only units that it adds.
    const added = Math.max(0, quantity - (corrected?.get(sku)?.qty ?? 0));
    let available = roundToCents(Math.min(quantity, (takenBefore.get(sku) ?? 0) + added));
    const purchase = {
      facturaCompraId,
      numeroFactura: input.numeroFactura || facturaCompraId,
      proveedor: input.proveedor ?? '',
      sku,
      costoRealUnitario: roundToCents(roundToCents(group.value) / quantity),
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
