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

const NO_ROWS: never[] = [];

/** Records created in the range: those held in memory at once, then those of the server. */
function useRecords<T>(name: string, prefix: string, { start, end }: AuditRange): T[] {
  const key = buildRangeCacheKey(prefix, start, end);
  const { data } = useRead<T[] | undefined>(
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
  return data ?? getCachedQueryRows<T>(key) ?? NO_ROWS;
}

/** What explains deviations, beside the purchases. */
export function useCostRecords(range: AuditRange) {
  return {
    pendingOutflows: useRecords<CosteoSalidaNegativa>(
      'costeo_salidas_negativas',
      'costeo-pending',
      range,
    ),
    purchaseAdjustments: useRecords<CosteoAjusteCompra>(
      'costeo_ajustes_compra',
      'costeo-adjustments',
      range,
    ),
    changeLog: useRecords<CambioInventario>(CHANGE_LOG, 'cost-audit-logs', range),
  };
}
