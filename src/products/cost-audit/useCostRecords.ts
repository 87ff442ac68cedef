import { collection, orderBy, query } from 'firebase/firestore';
import { useRead } from '@/controls/useRead';
import { db } from '@/core/cloud/cloudClient';
import {
  buildDateRangeConstraints,
  buildRangeCacheKey,
  getCachedQueryRows,
  loadCachedQuery,
} from '@/core/live/cachedQueries';
import type { CosteoAjusteCompra, CosteoSalidaNegativa } from '@/core/records/purchaseRecords';
import type { AuditRange } from '@/products/cost-audit/auditDates';
import type { CambioInventario } from '@/products/costing/cambioInventario';
import { CHANGE_LOG } from '@/products/costing/changeLog';

export interface CostRecords<T> {
  rows: T[];
  /** The server hasn't answered yet. */
  isLoading: boolean;
  hasFailed: boolean;
  retry(): void;
}

const NO_ROWS: never[] = [];

/** Records created in the range: those held in memory at once, then those of the server. */
function useRecords<T>(name: string, prefix: string, { start, end }: AuditRange): CostRecords<T> {
  const key = buildRangeCacheKey(prefix, start, end);
  const { data, isLoading, failure, retry } = useRead<T[] | undefined>(
    key,
    async (_signal, onRows) => {
      const records = query(
        collection(db, name),
        ...buildDateRangeConstraints('createdAt', start, end),
        orderBy('createdAt', 'desc'),
      );
      await loadCachedQuery<T>(key, records, { onRows });
      return getCachedQueryRows<T>(key) ?? undefined;
    },
    { onFailure: (error) => console.warn('[auditoria-costos]', error) },
  );
  const rows = data ?? getCachedQueryRows<T>(key) ?? NO_ROWS;
  return { rows, isLoading, hasFailed: failure !== '', retry };
}

/** Outflows below zero, and what purchases have settled of their cost. */
export function useCostingQueues(range: AuditRange) {
  return {
    outflows: useRecords<CosteoSalidaNegativa>('costeo_salidas_negativas', 'costeo-pending', range),
    adjustments: useRecords<CosteoAjusteCompra>(
      'costeo_ajustes_compra',
      'costeo-adjustments',
      range,
    ),
  };
}

/** What explains deviations, beside the purchases. */
export function useCostRecords(range: AuditRange) {
  const { outflows, adjustments } = useCostingQueues(range);
  const changeLog = useRecords<CambioInventario>(CHANGE_LOG, 'cost-audit-logs', range);
  return {
    pendingOutflows: outflows.rows,
    purchaseAdjustments: adjustments.rows,
    changeLog: changeLog.rows,
  };
}
