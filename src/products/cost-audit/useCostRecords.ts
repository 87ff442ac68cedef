import { collection, orderBy, query } from 'firebase/firestore';
import { useEffect, useState } from 'react';
import { db } from '@/core/cloud/cloudClient';
import {
  buildDateRangeConstraints,
  buildRangeCacheKey,
  getCachedQueryRows,
  loadCachedQuery,
} from '@/core/live/cachedQueries';
import type { AuditRange } from '@/products/cost-audit/auditDates';
import type { CambioInventario } from '@/products/costing/cambioInventario';
import { CHANGE_LOG } from '@/products/costing/changeLog';
import type {
  CosteoAjusteCompra,
  CosteoSalidaNegativa,
} from '@/purchasing/services/purchaseRecords';

const NO_ROWS: never[] = [];

/** Records created in the range: those held in memory at once, then those of the server. */
function useRecords<T>(name: string, prefix: string, { start, end }: AuditRange): T[] {
  const key = buildRangeCacheKey(prefix, start, end);
  const [loaded, setLoaded] = useState<{ key: string; rows: T[] } | null>(null);

  useEffect(() => {
    let isCurrent = true;
    const records = query(
      collection(db, name),
      ...buildDateRangeConstraints('createdAt', start, end),
      orderBy('createdAt', 'desc'),
    );
    loadCachedQuery<T>(key, records, {
      onRows: (rows) => {
        if (isCurrent) setLoaded({ key, rows });
      },
    }).catch((error) => console.warn('[auditoria-costos]', error));
    return () => {
      isCurrent = false;
    };
  }, [key, name, start, end]);

  return loaded?.key === key ? loaded.rows : (getCachedQueryRows<T>(key) ?? NO_ROWS);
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
