import {
  collection,
  type DocumentSnapshot,
  doc,
  getDocsFromServer,
  query,
  where,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { roundToCents } from '@/core/formatting/roundToCents';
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

/** From the server: an offline copy would pass for "none". */
async function readWhere(name: string, field: string, value: string) {
  return (await getDocsFromServer(query(collection(db, name), where(field, '==', value)))).docs;
}

const queuedAt = (outflow: DocumentSnapshot) =>
  readTimestampMillis(outflow.get('createdAt') || outflow.get('fecha'));

/** Takes back what the purchase adjusted. */
export async function revertPurchaseCostAdjustments(facturaCompraId: string): Promise<void> {
  // One after another: several may change the same order or manifest.
  for (const { ref } of await readWhere(ADJUSTMENTS, 'facturaCompraId', facturaCompraId)) {
    await takeAdjustmentBack(ref);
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
  const queues = await Promise.all(
    [...groupPurchaseLinesBySku(normalizePurchaseLines(input.lineas))].map(
      async ([sku, group]) => ({
        sku,
        group,
        outflows: await readWhere('costeo_salidas_negativas', 'sku', sku),
      }),
    ),
  );
  if (queues.every(({ outflows }) => !outflows.length)) return;
  // A colleague who saves the same invoice may have costed some since; their units count as taken.
  const adjustments = await readWhere(ADJUSTMENTS, 'facturaCompraId', facturaCompraId);
  const costed = new Set(adjustments.map((adjustment) => adjustment.get('pendingId')));

  for (const { sku, group, outflows } of queues) {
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
      .filter((each) => costed.has(each.id) || roundToCents(each.get('cantidadPendiente')) > 0)
      .sort((a, b) => queuedAt(a) - queuedAt(b));
    for (const { id, ref } of waiting) {
      if (available <= 0) break;
      const adjustment = doc(db, ADJUSTMENTS, `${facturaCompraId}_${id}`);
      const taken = await costOutflow({ outflow: ref, adjustment }, purchase, available);
      available = roundToCents(available - taken);
    }
  }
}
