/*
 * Joins live failed deliveries, manual returns and manifests with the orders, customers and users
 * it is given, and derives the incident rows anew on each render. The delivery query leaves out
 * complete deliveries and, as Firestore does for an inequality, documents without estadoFinal.
 * Deliveries alone decide whether the screen reports a failure.
 */
import { collection, query, where } from 'firebase/firestore';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { subscribeDeliveryManifests } from '@/core/live/financeLiveLists';
import { onlineList } from '@/core/live/onlineList';
import { useCollectionListener } from '@/core/live/useCollectionListener';
import { type LiveSource, useLiveSource } from '@/core/live/useLiveSource';
import type { AnalisisDevProps } from '@/deliverer/reports/incidents/AnalisisDev';
import { mergeDeliveryIncidents } from '@/deliverer/reports/incidents/deliveryIncidents';
import { toIncidentRows } from '@/deliverer/reports/incidents/incidentRows';
import { collectManifestNumbers } from '@/deliverer/reports/incidents/manifestNumbers';
import { readStoredReturn } from '@/deliverer/reports/incidents/manualReturn';
import { readStoredDelivery } from '@/deliverer/reports/incidents/storedDelivery';

/** One delivery in ten, mostly. */
const liveFailedDeliveries = onlineList(
  (database) =>
    query(
      collection(database, 'registros_entregas'),
      where('estadoFinal', '!=', 'ENTREGADO_TOTAL'),
    ),
  readStoredDelivery,
  { tellsOffline: true },
);

/**
 * One shared list keeps its identity between renders, which matters to results remembered per
 * list, such as the order ids in collectManifestNumbers.
 */
const NONE: readonly never[] = [];

/**
 * Passes the error on after logging it; otherwise the subscriber would not learn of the failure
 * and would go on waiting.
 */
const logged =
  <T>(source: LiveSource<T>, label: string): LiveSource<T> =>
  (onData, onError) =>
    source(onData, (error) => {
      console.error(label, error);
      onError(error);
    });

/**
 * Wrapped once at module level, so that renders hand the same function to useLiveSource.
 */
const deliveries = logged(liveFailedDeliveries, '[AnalisisDev] ERROR leyendo registros_entregas:');
const manifestList = logged(
  subscribeDeliveryManifests,
  '[AnalisisDev] ERROR leyendo manifiestos_entrega:',
);

/** All incidents, live. */
export function useIncidentRows({ allPedidos, clientes, users }: AnalisisDevProps) {
  const isAwaited = useIsAwaited('orders', 'clients');
  const records = useLiveSource('all', deliveries);
  const returns = useCollectionListener('devoluciones', readStoredReturn, {
    failureLabel: 'Error leyendo devoluciones:',
  });
  const manifests = useLiveSource('all', manifestList);
  // Manifests are not waited for. Until they arrive, rows show the numbers that the incidents and
  // orders hold themselves.
  const numbers = collectManifestNumbers(manifests.data ?? NONE, allPedidos);
  const incidents = mergeDeliveryIncidents(records.data ?? NONE, returns.data, allPedidos, numbers);
  // An error after data has arrived does not count, so the rows already received stay in view. A
  // failure also ends isLoading, so the two flags are not true together.
  const hasFailed = !records.data && records.hasFailed;
  return {
    rows: toIncidentRows(incidents, clientes, users),
    isLoading: !hasFailed && (!records.data || returns.loading || isAwaited),
    hasFailed,
    retry: records.retry,
  };
}
