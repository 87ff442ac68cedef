import {
  collection,
  type DocumentReference,
  doc,
  getAggregateFromServer,
  getDocs,
  query,
  serverTimestamp,
  sum,
  where,
} from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { transact } from '@/core/documents/transactions';
import { writeAtomically } from '@/core/documents/writeAtomically';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { roundToCents } from '@/core/formatting/roundToCents';
import type { CosteoSalidaNegativa } from '@/core/records/purchaseRecords';
import { normalizeSkuKey } from '@/core/records/skuKey';
import { readTimestampMillis } from '@/core/time/timestamps';
import { pendingOutflowState } from '@/purchasing/services/pendingOutflowState';

export interface ManualStockChange {
  sku: string;
  producto?: string;
  presentacion?: string;
  actor?: { id?: string; nombre?: string };
  /** Stock before the change. */
  stockActual: number;
  /** Stock after the change. */
  stockNuevo: number;
  /** The product's unit cost at that moment, pesos. */
  costoProvisionalUnitario?: number;
  /** "AJUSTE-INVENTARIO-" and the SKU for the inventory list. */
  referencia?: string;
}

const MANUAL_ORIGIN = 'INVENTARIO_MANUAL';

const outflows = () => collection(db, 'costeo_salidas_negativas');

const manualOutflowsOf = (sku: string) =>
  query(outflows(), where('sku', '==', sku), where('origen', '==', MANUAL_ORIGIN));

async function queueOutflow(sku: string, units: number, change: ManualStockChange): Promise<void> {
  const reference = (change.referencia || `INV-MANUAL-${sku}`).trim();
  const unitCost = roundToCents(change.costoProvisionalUnitario);
  const fields = {
    sku,
    producto: change.producto || sku,
    presentacion: change.presentacion || '',
    pedidoId: reference,
    facturaNum: reference,
    clienteNombre: '',
    cantidadOriginal: units,
    cantidadPendiente: units,
    cantidadResuelta: 0,
    costoProvisionalUnitario: unitCost,
    costoProvisionalTotal: roundToCents(unitCost * units),
    estado: pendingOutflowState(units, 0),
    origen: MANUAL_ORIGIN,
    usuario: change.actor?.nombre?.trim() || 'Sistema',
    usuarioId: change.actor?.id?.trim() ?? '',
    fecha: new Date(),
    createdAt: serverTimestamp(),
    updatedAt: serverTimestamp(),
    stockAntes: roundToCents(change.stockActual),
    stockDespues: roundToCents(change.stockNuevo),
  };
  await writeAtomically([{ action: 'create', document: doc(outflows()), fields }]);
}

/**
 * Takes units off one record and gives their number. It reads the record anew, since a purchase may be settling it at
 * the same moment.
 */
function settleOutflow(record: DocumentReference, units: number): Promise<number> {
  return transact(async (transaction) => {
    const stored = (await transaction.get(record)).data();
    const pending = roundToCents(stored?.cantidadPendiente);
    const settled = Math.min(pending, units);
    if (settled <= 0) return 0;
    const cantidadPendiente = roundToCents(pending - settled);
    const cantidadResuelta = roundToCents(toFiniteNumber(stored?.cantidadResuelta) + settled);
    transaction.update(record, {
      cantidadPendiente,
      cantidadResuelta,
      estado: pendingOutflowState(cantidadPendiente, cantidadResuelta),
      updatedAt: serverTimestamp(),
    });
    return settled;
  });
}

/** Oldest first. */
async function settleOutflows(sku: string, units: number): Promise<void> {
  const { docs } = await getDocs(manualOutflowsOf(sku));
  const waiting = docs
    .map((document) => ({ document, data: document.data() as CosteoSalidaNegativa }))
    .filter(({ data }) => roundToCents(data.cantidadPendiente) > 0)
    .map(({ document, data }) => ({
      record: document.ref,
      time: readTimestampMillis(data.updatedAt || data.createdAt || data.fecha),
    }))
    .sort((one, other) => one.time - other.time);
  let remaining = units;
  for (const { record } of waiting) {
    if (remaining <= 0) return;
    remaining = roundToCents(remaining - (await settleOutflow(record, remaining)));
  }
}

/**
 * After a manual change of stock: queues what went below zero, settles what came back. It compares totals, so the same
 * change may be told again after a failure.
 */
export async function syncManualNegativeStockCosting(change: ManualStockChange): Promise<void> {
  const sku = normalizeSkuKey(change.sku);
  if (!sku) return;
  const missing = roundToCents(Math.max(0, -toFiniteNumber(change.stockNuevo)));
  const total = await getAggregateFromServer(manualOutflowsOf(sku), {
    pending: sum('cantidadPendiente'),
  });
  const difference = roundToCents(missing - roundToCents(total.data().pending));
  if (difference > 0) await queueOutflow(sku, difference, change);
  if (difference < 0) await settleOutflows(sku, -difference);
}
