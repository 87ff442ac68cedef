import { collection, documentId, getDocs, query, where } from 'firebase/firestore';
import { useEffect, useEffectEvent } from 'react';
import { db } from '@/core/cloud/cloudClient';
import { snapshotRecords } from '@/core/documents/snapshotRecords';
import { useStableList } from '@/core/lists/useStableList';
import { readStoredManifest } from '@/core/records/storedManifest';
import { useControlTower } from '@/dispatch/control-tower/controlTowerContext';
import type { ManifiestoEntrega } from '@/dispatch/manifests/manifestRecords';

/** Document ids that one "in" filter takes. */
const IDS_PER_QUERY = 30;

async function readManifests(ids: readonly string[]): Promise<ManifiestoEntrega[]> {
  const manifests = collection(db, 'manifiestos_entrega');
  const reads: Promise<ManifiestoEntrega[]>[] = [];
  for (let start = 0; start < ids.length; start += IDS_PER_QUERY) {
    const ofChunk = where(documentId(), 'in', ids.slice(start, start + IDS_PER_QUERY));
    reads.push(
      getDocs(query(manifests, ofChunk)).then((found) =>
        snapshotRecords(found).map(readStoredManifest),
      ),
    );
  }
  return (await Promise.all(reads)).flat();
}

/** Reads the manifests of the listed incidents, from which the cards take their numbers. */
export function useIncidentManifests(): void {
  const { pendingIncidents, setIncidentManifests } = useControlTower();
  const ids = useStableList([
    ...new Set(pendingIncidents.map(({ manifiestoId }) => manifiestoId?.trim() ?? '')),
  ]);
  const show = useEffectEvent(setIncidentManifests);
  useEffect(() => {
    let isCancelled = false;
    readManifests(ids.filter(Boolean)).then(
      (manifests) => {
        if (!isCancelled) show(manifests);
      },
      (error) => {
        console.warn('[Entregas] No fue posible resolver los manifiestos de novedades.', error);
      },
    );
    return () => {
      isCancelled = true;
    };
  }, [ids]);
}
