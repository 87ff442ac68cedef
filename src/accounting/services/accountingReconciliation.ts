/*
 * Both exports call one server function, and `modo` tells it whether to preview or to synchronise.
 * The company id is checked before the first call, so an unusable one throws without reaching the
 * server. A synchronisation goes through the kinds of source one after another and adds the counts
 * of its answers into a single total.
 */
import { COMPANY_ID_LABEL, requireAccountingId } from '@/accounting/services/accountingPaths';
import type {
  ReconciliationPreview,
  ReconciliationTotals,
} from '@/accounting/services/accountingRecords';
import { callFunction } from '@/core/documents/callables';
import { toFiniteNumber } from '@/core/formatting/numbers';

const RECONCILE = 'conciliarIngresosManifiestos';
const IDS_A_CALL = 80;
const COUNTS = ['procesados', 'actualizados', 'sinCambios', 'incidencias'] as const;

/** Changes nothing. */
export async function previewManifestIncomeReconciliation(
  companyId: string,
): Promise<ReconciliationPreview> {
  requireAccountingId(companyId, COMPANY_ID_LABEL);
  return callFunction(RECONCILE, { companyId, modo: 'PREVISUALIZAR' });
}

/**
 * Orders, then purchases, payments and expenses, 80 a call, one call after another; what was sent before a failure stays
 * done.
 */
export async function syncAccountingSources(
  companyId: string,
  orderIds: string[],
  purchaseIds: string[] = [],
  paymentIds: string[] = [],
  expenseIds: string[] = [],
): Promise<ReconciliationTotals> {
  requireAccountingId(companyId, COMPANY_ID_LABEL);
  const totals = { procesados: 0, actualizados: 0, sinCambios: 0, incidencias: 0 };
  const kinds = [
    ['PEDIDOS', 'Identificador de pedido', orderIds],
    ['COMPRAS', 'Identificador de factura de compra', purchaseIds],
    ['PAGOS', 'Identificador de pago a proveedor', paymentIds],
    ['GASTOS', 'Identificador de gasto', expenseIds],
  ] as const;
  for (const [tipoLote, label, given] of kinds) {
    // A kind's ids are checked together just before its own calls, so a bad purchase id throws
    // when the orders have already been sent. Repeats are dropped after trimming: "a" and " a" go
    // once.
    const ids = [...new Set(given.map((id) => requireAccountingId(id, label)))];
    // 170 ids go as 80, 80 and 10; an empty list makes no call.
    for (let start = 0; start < ids.length; start += IDS_A_CALL) {
      const answer = await callFunction<Partial<ReconciliationTotals> | null>(RECONCILE, {
        companyId,
        modo: 'SINCRONIZAR',
        tipoLote,
        sourceIds: ids.slice(start, start + IDS_A_CALL),
      });
      // The answer may be null or lack a count; the conversion then receives undefined.
      for (const count of COUNTS) totals[count] += toFiniteNumber(answer?.[count]);
    }
  }
  return totals;
}
