import { useEffect, useState, useSyncExternalStore } from 'react';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import {
  currentManifestFeed,
  type ManifestHistorySummary,
  PAGE_SIZE,
} from '@/dispatch/manifests/manifestFeed';

export type { ManifestHistorySummary } from '@/dispatch/manifests/manifestFeed';

export interface ManifestHistoryOptions {
  /** While false nothing is read. */
  habilitado: boolean;
  /** Loads every page. */
  requiereColeccionCompleta?: boolean;
  /** Keeps the totals of the whole collection; true when not given. */
  calcularResumenExacto?: boolean;
}

export interface ManifestHistoryResult {
  /** Loaded so far, newest first. */
  manifiestos: ManifiestoEntrega[];
  resumen: ManifestHistorySummary;
  totalExacto: number;
  cargando: boolean;
  cargandoMas: boolean;
  /** "" when there is none. */
  error: string;
  completo: boolean;
  hayMas: boolean;
  /** Settles once at least this many are loaded, or nothing remains. */
  asegurarCantidad(count: number): Promise<void>;
  cargarTodo(): Promise<void>;
}

/** Live feed of all manifests, shared by every screen that uses it. */
export function useManifestHistory({
  habilitado,
  requiereColeccionCompleta = false,
  calcularResumenExacto = true,
}: ManifestHistoryOptions): ManifestHistoryResult {
  const [feed] = useState(currentManifestFeed);
  const state = useSyncExternalStore(feed.subscribe, feed.getState);
  /** Reads of the totals that must have ended before the screen shows any. */
  const [awaitedTotals] = useState(() =>
    habilitado && calcularResumenExacto && feed.hasOldTotals() ? state.totalsReads + 1 : 0,
  );

  useEffect(
    () => (habilitado ? feed.open(calcularResumenExacto) : undefined),
    [feed, habilitado, calcularResumenExacto],
  );

  const { items, completo, livePages, totalsReads } = state;
  const isCollectionAwaited = habilitado && requiereColeccionCompleta && !completo;
  useEffect(() => {
    // A failed read shows through the feed's error; the next live page takes the loading up again.
    if (isCollectionAwaited && livePages) feed.load(Number.POSITIVE_INFINITY).catch(() => {});
  }, [feed, isCollectionAwaited, livePages]);

  // Until the server answers, the device may hold a few manifests that other screens have read.
  const isFirstPageShort = items.length < Math.max(1, Math.min(PAGE_SIZE, state.resumen.total));
  const isFirstPageAwaited = habilitado && !state.hasAnswered && isFirstPageShort;
  const areTotalsAwaited =
    calcularResumenExacto && (state.areTotalsRunning || totalsReads < awaitedTotals);
  return {
    manifiestos: items,
    resumen: state.resumen,
    totalExacto: state.resumen.total,
    cargando: isFirstPageAwaited || areTotalsAwaited || (isCollectionAwaited && !state.error),
    cargandoMas: state.isReadingPage,
    error: state.error,
    completo,
    hayMas: state.hayMas,
    asegurarCantidad: feed.load,
    cargarTodo: () => feed.load(Number.POSITIVE_INFINITY),
  };
}
