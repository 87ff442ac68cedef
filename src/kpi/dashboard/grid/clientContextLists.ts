/*
 * Reads the orders and visits of given client ids and remembers the answers for five minutes per
 * set of ids. A remembered answer is shown at once, but both collections are read again
 * regardless, and the fresh lists are what the promise gives.
 */
import { readWhereIn } from '@/core/documents/readWhereIn';
import { sortNewestFirst } from '@/core/lists/sortNewestFirst';
import { readStoredOrder } from '@/core/records/storedOrder';
import { readStoredVisit } from '@/core/records/storedVisit';
import { readTimestampMillis } from '@/core/time/timestamps';
import type { ScopeLists } from '@/kpi/dashboard/grid/scopeLists';
import { perUser } from '@/kpi/dashboard/perUser';

const LIFETIME_MS = 5 * 60 * 1000;

const recentLists = perUser(() => new Map<string, ScopeLists & { savedAt: number }>());

const newestFirst = <T extends { createdAt?: unknown; fecha?: unknown }>(records: T[]) =>
  sortNewestFirst(records, ({ createdAt, fecha }) => readTimestampMillis(createdAt || fecha));

/**
 * Handles each read's failure separately, so failing visits don't cost the orders: the remembered
 * list stands in, or an empty one.
 */
function fallBackTo<T>(known: readonly T[] | undefined, what: 'pedidos' | 'visitas') {
  return (error: unknown) => {
    console.error(`[KPI] Error cargando ${what} puntuales del cliente:`, error);
    return known ?? [];
  };
}

/** A client's own orders and visits, for the time in which the whole history isn't there yet. */
export async function loadClientContextLists(
  clientIds: readonly string[],
  signal: AbortSignal,
  showMeanwhile: (lists: ScopeLists) => void,
): Promise<ScopeLists> {
  const recent = recentLists();
  for (const [key, { savedAt }] of recent)
    if (Date.now() - savedAt > LIFETIME_MS) recent.delete(key);
  // Sorting a copy gives ["b", "a"] and ["a", "b"] the same key, "a|b", and leaves the caller's
  // array untouched.
  const key = [...clientIds].sort().join('|');
  const known = recent.get(key);
  if (known) showMeanwhile(known);
  const [orders, visits] = await Promise.all([
    readWhereIn('pedidos', 'clienteId', clientIds).then(
      (stored) => newestFirst(stored.map(readStoredOrder)),
      fallBackTo(known?.orders, 'pedidos'),
    ),
    readWhereIn('clientes_visitas', 'clienteCodigo', clientIds).then(
      (stored) => newestFirst(stored.map(readStoredVisit)),
      fallBackTo(known?.visits, 'visitas'),
    ),
  ]);
  // An aborted call still returns its lists but doesn't remember them.
  if (!signal.aborted) recent.set(key, { orders, visits, savedAt: Date.now() });
  return { orders, visits };
}
