import { useEffect, useState } from 'react';
import type { ChartPointDetail, ChartTransaction } from '@/kpi/engine/chart/chartPoint';
import { getChartDrilldown } from '@/kpi/engine/metrics/series/chartDrilldown';

interface Fetched {
  key: string;
  /** Missing when they can't be had: the point's own figures then stay on show. */
  transactions?: ChartTransaction[];
}

function fetchLines(key: string): Fetched {
  try {
    const transactions = getChartDrilldown(key);
    // Every point has lines; those of a remembered series can't be had before the orders have come.
    return transactions.length ? { key, transactions } : { key };
  } catch (error) {
    console.warn('No se pudo cargar el detalle del punto.', error);
    return { key };
  }
}

const linesKeyOf = (detail: ChartPointDetail | undefined) =>
  detail?.lazyDetailRef && !Array.isArray(detail.transactions) ? String(detail.lazyDetailRef) : '';

/** A point's detail with its sale lines, as a copy: the caller's series never changes. */
export function useSaleLines(own: ChartPointDetail | undefined): {
  detail: ChartPointDetail | undefined;
  detailLoading: boolean;
} {
  const [fetched, setFetched] = useState<Fetched | null>(null);

  // A series worked out anew brings a new detail; until its lines are there the former ones stay.
  useEffect(() => {
    const key = linesKeyOf(own);
    if (!key) return;
    const timer = setTimeout(() => setFetched(fetchLines(key)));
    return () => clearTimeout(timer);
  }, [own]);

  const key = linesKeyOf(own);
  const transactions = fetched?.key === key ? fetched.transactions : undefined;
  return {
    detail: transactions ? { ...own, transactions } : own,
    detailLoading: key !== '' && fetched?.key !== key,
  };
}
