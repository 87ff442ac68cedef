/*
 * Measures the time from a change of subject to the render in which cards and lists are present,
 * and logs it when the debug flag is set.
 */
import { useEffect, useRef } from 'react';
import { isDebugFlagSet } from '@/core/functions/perfLog';
import type { ScopeLists } from '@/kpi/dashboard/grid/scopeLists';

const isOn = isDebugFlagSet('kpi_perf_debug');

/** Tells the console how long the cards took to stand since the dashboard turned to `subject`. */
export function useRenderLog(subject: string, tarjetas: number, lists: ScopeLists | null): void {
  const started = useRef({ subject: '', at: 0 });
  const pedidosContexto = lists?.orders.length;
  const visitasContexto = lists?.visits.length;
  useEffect(() => {
    // Comes before the early return, so that the clock starts while the lists are still missing.
    // Empty lists have length 0, not undefined, and are logged.
    if (started.current.subject !== subject) started.current = { subject, at: performance.now() };
    if (!isOn || !tarjetas || pedidosContexto === undefined) return;
    const elapsed = Math.round(performance.now() - started.current.at);
    console.info('[KPI-Perf]', `Render KPI listo (${elapsed}ms)`, {
      tarjetas,
      pedidosContexto,
      visitasContexto,
    });
  }, [subject, tarjetas, pedidosContexto, visitasContexto]);
}
