import { useEffect } from 'react';

/** The dashboard's own data comes first. */
const START_DELAY = 250;

const fetchService = () => import('@/routes/services/routeSummaries');

/** Keeps the route summaries current for every route screen, as long as the dashboard is shown. */
export function useRouteSummaries(enabled: boolean): void {
  useEffect(() => {
    if (!enabled) return;
    let isEnded = false;
    let stop = () => {};
    const timer = setTimeout(async () => {
      try {
        const { subscribeOptimizedRouteSummaries } = await fetchService();
        if (isEnded) return;
        stop = subscribeOptimizedRouteSummaries((error) => {
          console.warn('[GestorRutas] No fue posible escuchar los resúmenes:', error);
        });
      } catch (error) {
        console.warn('[GestorRutas] No fue posible iniciar la actualización automática:', error);
      }
    }, START_DELAY);
    return () => {
      isEnded = true;
      clearTimeout(timer);
      stop();
    };
  }, [enabled]);
}
