import { collection, onSnapshot } from 'firebase/firestore';
import { useEffect, useState } from 'react';
import { db } from '@/core/cloud/cloudClient';
import { isRecord } from '@/core/documents/fieldKinds';
import { subscribeSupervisorAudits } from '@/core/live/fieldReportLists';
import {
  subscribeDeliveryManifests,
  subscribeDeliveryManifestsSince,
} from '@/core/live/financeLiveLists';
import { subscribeSharedSource, tenantSourceKey } from '@/core/live/sharedSources';
import type { ManifiestoEntrega } from '@/core/records/manifestRecords';
import { readStoredManifest } from '@/core/records/storedManifest';
import { readZone, type ZonaDistribucion } from '@/core/records/zoneRecords';
import { readCachedList } from '@/core/storage/cachedList';
import { writeScopedItem } from '@/core/storage/scopedStorage';
import { perUser } from '@/kpi/dashboard/perUser';
import { entryOf } from '@/kpi/engine/metrics/sales/tallies';

// Lists that only some indicators need. Each has one listener for all screens, which outlives the last of them for a
// while, and the page remembers its last answer.

/** Gives the function that ends the subscription. */
type Subscribe<T> = (onData: (list: T[]) => void, onError: (error: unknown) => void) => () => void;

export interface KpiLiveSource<T> {
  /** The last list that this user has had; null before the first. */
  last(): readonly T[] | null;
  follow(onData: (list: readonly T[]) => void): () => void;
}

interface BrowserCopy<T> {
  key: string;
  read(stored: unknown): T;
}

const NONE: readonly never[] = [];
const MAX_STORED_CHARACTERS = 500_000;

/** As many of the first records as fit; unsent orders need the browser's storage more. */
function storeBeginning(key: string, list: readonly unknown[]): void {
  const texts: string[] = [];
  let room = MAX_STORED_CHARACTERS - 1;
  for (const record of list) {
    const text = JSON.stringify(record);
    room -= text.length + 1;
    if (room < 0) break;
    texts.push(text);
  }
  writeScopedItem(key, `[${texts.join(',')}]`);
}

function liveSource<T>(name: string, subscribe: Subscribe<T>, copy?: BrowserCopy<T>) {
  const kept = perUser<{ list: readonly T[] | null }>(() => {
    const copied = copy ? readCachedList(copy.key).map(copy.read) : NONE;
    return { list: copied.length ? copied : null };
  });
  const follow: KpiLiveSource<T>['follow'] = (onData) => {
    const own = kept();
    let isListening = false;
    const stop = subscribe(
      (list) => {
        // A listener that has only just opened hands out an empty list, which says nothing yet.
        if (!isListening && !list.length) return;
        if (copy && list !== own.list && own === kept()) storeBeginning(copy.key, list);
        own.list = list;
        onData(list);
      },
      (error) => {
        console.error(`[KPI] Error cargando ${name}:`, error);
        // Nobody waits for a list that may not be read.
        own.list ??= NONE;
        onData(own.list);
      },
    );
    isListening = true;
    return stop;
  };
  return { last: () => kept().list, follow } satisfies KpiLiveSource<T>;
}

/** Collection zonas_distribucion, live. */
const subscribeDistributionZones: Subscribe<ZonaDistribucion> = (onData, onError) =>
  subscribeSharedSource<ZonaDistribucion[]>(
    {
      key: tenantSourceKey(':kpi:zonas_distribucion'),
      initialData: [],
      keepAliveMs: 90_000,
      start: (deliver, fail) =>
        onSnapshot(
          collection(db, 'zonas_distribucion'),
          (snapshot) => {
            // Offline, and the device has none: that is no reason to forget the zones of the last visit.
            if (snapshot.empty && snapshot.metadata.fromCache) return;
            deliver(snapshot.docs.map((zone) => readZone(zone.id, zone.data())));
          },
          fail,
        ),
    },
    onData,
    onError,
  );

export const zonesSource = liveSource('zonas_distribucion', subscribeDistributionZones, {
  key: 'kpi_zonas_distribucion_cache_v1',
  read: (stored) => (isRecord(stored) ? readZone(String(stored.id), stored) : readZone('', {})),
});

const manifestSources = new Map<string, KpiLiveSource<ManifiestoEntrega>>();

/** From that day on, YYYY-MM-DD; all of them for "". Taking in years of manifests holds the page for seconds. */
export function manifestsSource(firstDay: string): KpiLiveSource<ManifiestoEntrega> {
  const subscribe: Subscribe<ManifiestoEntrega> = firstDay
    ? (onData, onError) => subscribeDeliveryManifestsSince(firstDay, onData, onError)
    : subscribeDeliveryManifests;
  const copy = { key: 'kpi_manifiestos_cache_v2', read: readStoredManifest };
  return entryOf(manifestSources, firstDay, () =>
    liveSource('manifiestos_entrega', subscribe, copy),
  );
}

export const auditsSource = liveSource('registros_auditorias', subscribeSupervisorAudits);

/** Listens only while `isNeeded`; afterwards the list stays as it was. Null while a needed list is on its way. */
export function useKpiSource<T>(source: KpiLiveSource<T>, isNeeded: boolean): readonly T[] | null {
  const [list, setList] = useState<readonly T[]>();
  useEffect(() => (isNeeded ? source.follow(setList) : undefined), [source, isNeeded]);
  return list ?? (isNeeded ? source.last() : NONE);
}
