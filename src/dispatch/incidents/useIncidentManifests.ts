import { documentId } from 'firebase/firestore';
import { useEffect } from 'react';
import { useRead } from '@/controls/useRead';
import { readWhereIn } from '@/core/documents/readWhereIn';
import { readStoredManifest } from '@/core/records/storedManifest';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import { getIncidentManifestId } from '@/dispatch/delivery-rules/incidentType';

/** Reads the manifests of the listed incidents, from which the cards take their numbers. */
export function useIncidentManifests(): void {
  const { pendingIncidents, setIncidentManifests } = useControlTower();
  const ids = [...new Set(pendingIncidents.flatMap((order) => getIncidentManifestId(order) || []))];
  const { data } = useRead(
    ids.join('/'),
    async () =>
      (await readWhereIn('manifiestos_entrega', documentId(), ids)).map(readStoredManifest),
    {
      onFailure: (error) =>
        console.warn('[Entregas] No fue posible resolver los manifiestos de novedades.', error),
    },
  );
  useEffect(() => {
    if (data) setIncidentManifests(data);
  }, [data, setIncidentManifests]);
}
