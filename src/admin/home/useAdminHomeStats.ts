import { useEffect, useState } from 'react';
import { type AdminHomeStats, computeAdminHomeStats } from '@/admin/home/adminHomeStats';
import { readTabItem, writeTabItem } from '@/admin/home/tabStorage';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Pedido } from '@/orders/record/orderRecord';
import type { VisitaCliente } from '@/routes/services/visitRecords';

const STATS = 'admin-dashboard:stats-v2';

const toStats = (stored: Partial<AdminHomeStats> | null): AdminHomeStats => ({
  ventasMes: toFiniteNumber(stored?.ventasMes),
  countPedidos: toFiniteNumber(stored?.countPedidos),
  ventasHoy: toFiniteNumber(stored?.ventasHoy),
  visitasMes: toFiniteNumber(stored?.visitasMes),
  cumplimiento: toFiniteNumber(stored?.cumplimiento),
});

function readStats(): AdminHomeStats {
  try {
    return toStats(JSON.parse(readTabItem(STATS) ?? 'null'));
  } catch {
    return toStats(null);
  }
}

const isSame = (a: AdminHomeStats, b: AdminHomeStats) => JSON.stringify(a) === JSON.stringify(b);

/** The figures of the last visit at once, those of the lists a frame later. */
export function useAdminHomeStats(
  orders: readonly Pedido[],
  visits: readonly VisitaCliente[],
  monthGoal: number,
  /** Nothing is counted before the first list has come. */
  isReady: boolean,
): AdminHomeStats {
  const [stats, setStats] = useState(readStats);
  useEffect(() => {
    if (!isReady) return;
    const frame = requestAnimationFrame(() => {
      const counted = computeAdminHomeStats(orders, visits, monthGoal);
      setStats((shown) => (isSame(shown, counted) ? shown : counted));
      writeTabItem(STATS, JSON.stringify(counted));
    });
    return () => cancelAnimationFrame(frame);
  }, [orders, visits, monthGoal, isReady]);
  return stats;
}
