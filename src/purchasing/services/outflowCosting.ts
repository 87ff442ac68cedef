import {
  type DocumentData,
  type DocumentReference,
  type DocumentSnapshot,
  serverTimestamp,
  type Transaction,
} from 'firebase/firestore';
import { documentNamedBy } from '@/core/documents/documentNamedBy';
import { transact } from '@/core/documents/transactions';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { roundToCents } from '@/core/formatting/roundToCents';
import type { CosteoAjusteCompra } from '@/core/records/purchaseRecords';
import { toTrimmedText } from '@/core/text/trimmedText';
import { pendingOutflowState } from '@/purchasing/services/pendingOutflowState';

// One outflow, its adjustment, its order and that order's manifest change together, and at most once.

/** What an adjustment tells of the purchase. */
export type CostingPurchase = Pick<
  CosteoAjusteCompra,
  | 'facturaCompraId'
  | 'numeroFactura'
  | 'proveedor'
  | 'sku'
  | 'costoRealUnitario'
  | 'usuario'
  | 'usuarioId'
>;

interface CostBearers {
  order: DocumentSnapshot | null;
  manifest: DocumentSnapshot | null;
}

const MANIFEST_COSTS = ['costoMercanciaFinal', 'costoMercancia', 'costoAjustesNegativos'];

const holds = (document: DocumentSnapshot, field: string) =>
  toTrimmedText(document.get(field)) !== '';

async function readExisting(transaction: Transaction, collection: string, id: unknown) {
  const document = documentNamedBy(collection, id);
  const found = document && (await transaction.get(document));
  return found?.exists() ? found : null;
}

async function readCostBearers(
  transaction: Transaction,
  outflow: DocumentData | undefined,
  orderId: unknown,
): Promise<CostBearers> {
  // A manual outflow holds a reference in place of an order.
  const isManual = outflow?.origen === 'INVENTARIO_MANUAL';
  const order = isManual ? null : await readExisting(transaction, 'pedidos', orderId);
  const manifestId = order?.get('manifiestoId');
  return { order, manifest: await readExisting(transaction, 'manifiestos_entrega', manifestId) };
}

function addCost(transaction: Transaction, { order, manifest }: CostBearers, pesos: number): void {
  if (!pesos) return;
  // On a manifest without a stored cost the adjustment would pass for its whole cost.
  const hasCost = manifest && MANIFEST_COSTS.some((field) => holds(manifest, field));
  for (const bearer of [order, hasCost ? manifest : null]) {
    if (!bearer) continue;
    const raised = (field: string) => roundToCents(toFiniteNumber(bearer.get(field)) + pesos);
    transaction.update(bearer.ref, {
      costoAjustesNegativos: raised('costoAjustesNegativos'),
      ...(holds(bearer, 'costoMercanciaFinal') && {
        costoMercanciaFinal: raised('costoMercanciaFinal'),
      }),
      updatedAt: serverTimestamp(),
    });
  }
}

/** Negative units go back to pending. */
function resolveUnits(transaction: Transaction, outflow: DocumentSnapshot, units: number): void {
  const cantidadPendiente = roundToCents(roundToCents(outflow.get('cantidadPendiente')) - units);
  const resolved = roundToCents(roundToCents(outflow.get('cantidadResuelta')) + units);
  const cantidadResuelta = Math.max(0, resolved);
  transaction.update(outflow.ref, {
    cantidadPendiente,
    cantidadResuelta,
    estado: pendingOutflowState(cantidadPendiente, cantidadResuelta),
    updatedAt: serverTimestamp(),
  });
}

/** Gives up to `available` units of the outflow their real cost. Answers how many this purchase has taken of it. */
export function costOutflow(
  documents: { outflow: DocumentReference; adjustment: DocumentReference },
  purchase: CostingPurchase,
  available: number,
): Promise<number> {
  return transact(async (transaction) => {
    const [outflow, earlier] = await Promise.all([
      transaction.get(documents.outflow),
      transaction.get(documents.adjustment),
    ]);
    if (earlier.exists()) return roundToCents(earlier.get('cantidad'));
    const cantidad = Math.min(available, roundToCents(outflow.get('cantidadPendiente')));
    if (cantidad <= 0) return 0;

    const pedidoId = toTrimmedText(outflow.get('pedidoId'));
    const bearers = await readCostBearers(transaction, outflow.data(), pedidoId);
    const provisional = roundToCents(outflow.get('costoProvisionalUnitario'));
    const ajusteTotal = roundToCents((purchase.costoRealUnitario - provisional) * cantidad);
    resolveUnits(transaction, outflow, cantidad);
    addCost(transaction, bearers, ajusteTotal);
    transaction.set(documents.adjustment, {
      ...purchase,
      pendingId: outflow.id,
      pedidoId,
      manifiestoId: toTrimmedText(bearers.order?.get('manifiestoId')) || null,
      cantidad,
      costoProvisionalUnitario: provisional,
      ajusteTotal,
      fecha: new Date(),
      createdAt: serverTimestamp(),
    });
    return cantidad;
  });
}

/** The amount comes off the manifest that carries the order now, which took it over at the dispatch. */
export function takeAdjustmentBack(adjustment: DocumentReference): Promise<void> {
  return transact(async (transaction) => {
    const stored = (await transaction.get(adjustment)).data();
    if (!stored) return;
    const outflow = await readExisting(transaction, 'costeo_salidas_negativas', stored.pendingId);
    const bearers = await readCostBearers(transaction, outflow?.data(), stored.pedidoId);
    const units = roundToCents(stored.cantidad);
    if (outflow && units > 0) resolveUnits(transaction, outflow, -units);
    addCost(transaction, bearers, -roundToCents(stored.ajusteTotal));
    transaction.delete(adjustment);
  });
}
