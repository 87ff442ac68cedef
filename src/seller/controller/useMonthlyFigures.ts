/*
 * Keeps the signed-in seller's monthly figures fresh while the indicators are shown. One state
 * holds the figures, a failure or null for no answer yet, and the returned values are derived from
 * it. The end of each read changes the loading state, which runs the effect again and sets the
 * next timer.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { showErrorAlert } from '@/core/messages/alertService';
import { getErrorText } from '@/core/messages/errorText';
import {
  getSellerMonthlyMetrics,
  type SellerMonthlyMetrics,
} from '@/seller/controller/sellerMetrics';
import type { SellerMonthApi } from './sellerController';

const REFRESH_MS = 60_000;
/**
 * One shared array, so that an empty list keeps its identity between renders.
 */
const NONE: never[] = [];

/** The seller's month, read when the indicators open and a minute after each answer while they stay open. */
export function useMonthlyFigures(userId: string, isShown: boolean): SellerMonthApi {
  const [figures, setFigures] = useState<SellerMonthlyMetrics | 'failed' | null>(null);
  const [isLoadingKpi, setIsLoading] = useState(false);
  // A ref, because the loading state is only seen after a render and two calls before that would
  // both start a read.
  const isRunning = useRef(false);

  const fetchKpiData = async () => {
    if (isRunning.current) return;
    isRunning.current = true;
    setIsLoading(true);
    // A failure becomes a value, so the lines below still run and release the lock.
    const answer = await getSellerMonthlyMetrics(userId).catch((error) => {
      showErrorAlert('VENDEDOR_KPI_FETCH_ERROR', [getErrorText(error)]);
      return 'failed' as const;
    });
    isRunning.current = false;
    setFigures(answer);
    setIsLoading(false);
  };

  const refresh = useEffectEvent(fetchKpiData);
  useEffect(() => {
    if (!isShown || isLoadingKpi) return;
    // Without an answer the read starts at once. 'failed' counts as an answer, so a retry waits
    // the full minute too.
    const timer = setTimeout(() => refresh(), figures ? REFRESH_MS : 0);
    return () => clearTimeout(timer);
  }, [isShown, isLoadingKpi, figures]);

  const month = figures === 'failed' ? null : figures;
  return {
    kpiMetrics: month?.metrics ?? null,
    kpiIncentives: month?.incentives ?? NONE,
    isLoadingKpi,
    kpiError: figures === 'failed' && !isLoadingKpi,
    fetchKpiData,
  };
}
