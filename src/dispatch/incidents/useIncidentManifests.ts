import { documentId } from 'firebase/firestore';
import { useEffect } from 'react';
import { readWhereIn } from '@/core/documents/readWhereIn';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import type { ManifiestoEntrega } from '@/dispatch/manifests/manifestRecords';
import { useRead } from '@/shell/controls/useRead';

/** Reads the manifests of the listed incidents, from which the cards take their numbers. */
export function useIncidentManifests(): void {
  const { pendingIncidents, setIncidentManifests } = useControlTower();
  const ids = [
    ...new Set(pendingIncidents.flatMap(({ manifiestoId }) => manifiestoId?.trim() || [])),
  ];
  const { data } = useRead(
    ids.join('/'),
    () => readWhereIn<ManifiestoEntrega>('manifiestos_entrega', documentId(), ids),
    {
      onFailure: (error) =>
        console.warn('[Entregas] No fue posible resolver los manifiestos de novedades.', error),
    },
  );
  useEffect(() => {
    if (data) setIncidentManifests(data);
  }, [data, setIncidentManifests]);
}
