import { useCollectionListener } from '@/core/live/useCollectionListener';
import { readStoredManifest } from '@/core/records/storedManifest';
import type { AnalisisDevProps } from '@/deliverer/reports/incidents/AnalisisDev';
import { mergeDeliveryIncidents } from '@/deliverer/reports/incidents/deliveryIncidents';
import { toIncidentRows } from '@/deliverer/reports/incidents/incidentRows';
import { collectManifestNumbers } from '@/deliverer/reports/incidents/manifestNumbers';
import { readStoredReturn } from '@/deliverer/reports/incidents/manualReturn';
import { readStoredDelivery } from '@/deliverer/reports/incidents/storedDelivery';

/** All incidents, live. */
export function useIncidentRows({ allPedidos, clientes, users }: AnalisisDevProps) {
  const records = useCollectionListener('registros_entregas', readStoredDelivery, {
    failureLabel: '[AnalisisDev] ERROR leyendo registros_entregas:',
  });
  const returns = useCollectionListener('devoluciones', readStoredReturn, {
    failureLabel: 'Error leyendo devoluciones:',
  });
  const manifests = useCollectionListener('manifiestos_entrega', readStoredManifest, {
    failureLabel: '[AnalisisDev] ERROR leyendo manifiestos_entrega:',
  });
  const numbers = collectManifestNumbers(manifests.data, allPedidos);
  const incidents = mergeDeliveryIncidents(records.data, returns.data, allPedidos, numbers);
  return {
    rows: toIncidentRows(incidents, clientes, users),
    isLoading: records.loading || returns.loading,
  };
}
