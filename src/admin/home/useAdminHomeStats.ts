/*
 * Shows the figures stored in the tab first and replaces them once the lists have been counted.
 * Each count is stored again for the next visit, so the cards needn't start empty.
 */
import { useEffect, useState } from 'react';
import { type AdminHomeStats, computeAdminHomeStats } from '@/admin/home/adminHomeStats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { readTabItem, writeTabItem } from '@/core/storage/tabStorage';

const STATS = 'admin-dashboard:stats-v2';

/**
 * Stored text may lack fields or hold something else, so each figure is made a finite number. Text
 * that isn't JSON gives null, as if nothing were stored.
 */
function readStats(): AdminHomeStats | null {
  try {
    const stored: Partial<AdminHomeStats> | null = JSON.parse(readTabItem(STATS) ?? 'null');
    return (
      stored && {
        ventasMes: toFiniteNumber(stored.ventasMes),
        countPedidos: toFiniteNumber(stored.countPedidos),
        ventasHoy: toFiniteNumber(stored.ventasHoy),
        visitasMes: toFiniteNumber(stored.visitasMes),
        cumplimiento: toFiniteNumber(stored.cumplimiento),
      }
    );
  } catch {
    return null;
  }
}

const isSame = (a: AdminHomeStats | null, b: AdminHomeStats) =>
  JSON.stringify(a) === JSON.stringify(b);

/** The figures of the tab's last visit at once, those of the lists a frame later; null while there are neither. */
export function useAdminHomeStats(
  orders: readonly Pedido[],
  visits: readonly VisitaCliente[],
  monthGoal: number,
  /** Nothing is counted before orders and visits have come. */
  isReady: boolean,
): AdminHomeStats | null {
  // Passed as a function, so the storage is read for the first render only.
  const [stats, setStats] = useState(readStats);
  useEffect(() => {
    if (!isReady) return;
    const frame = requestAnimationFrame(() => {
      const counted = computeAdminHomeStats(orders, visits, monthGoal);
      // Equal figures keep the old object, and React then has nothing to draw again.
      setStats((shown) => (isSame(shown, counted) ? shown : counted));
      writeTabItem(STATS, JSON.stringify(counted));
    });
    // Lists that change before the frame comes call off the outdated count.
    return () => cancelAnimationFrame(frame);
  }, [orders, visits, monthGoal, isReady]);
  return stats;
}
