import { waitForPendingWrites } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { listOf, recordOf } from '@/core/documents/fieldKinds';
import type { Cliente } from '@/core/records/cliente';
import {
  readScopedItem,
  readScopedJson,
  removeScopedItem,
  writeScopedJson,
} from '@/core/storage/scopedStorage';
import { distinctTexts, toTrimmedText } from '@/core/text/trimmedText';
import type { KnownRouteRef } from '@/routes/services/legacyRouteRecords';

/** Work on a client's routes that has to succeed some time. */
export interface QueueEntry {
  id: string;
  userId: string;
  /** Code, id and tax number of the client. */
  clientIds: string[];
  knownRoutes: KnownRouteRef[];
  /** Milliseconds. */
  createdAt: number;
}

export interface DeviceQueue<Entry> {
  read(): Entry[];
  /** Replaces an entry of the same id. */
  add(entry: Entry): void;
  drop(isDropped: (entry: Entry) => boolean): void;
  /**
   * Does the work in its turn and removes the entry; rejects when it has to stay. A call for an entry that waits or runs
   * already gets that result.
   */
  process(entry: Entry, work: (entry: Entry) => Promise<unknown>): Promise<void>;
}

export const QUEUE_ENTRY_KINDS = {
  id: 'text',
  userId: 'text',
  clientIds: listOf('text'),
  knownRoutes: listOf(recordOf<KnownRouteRef>({ id: 'text', source: 'text' })),
} as const;

export const queueEntryId = (...parts: unknown[]): string =>
  parts.map((part) => encodeURIComponent(toTrimmedText(part))).join('__');

export const clientIdsOf = ({ codigo, id, nit }: Cliente) => distinctTexts([codigo, id, nit]);

/** By user: the writes of somebody who has signed out are never answered. */
const lastTurns = new Map<string, Promise<unknown>>();

/** Entries of all queues read and rewrite whole client lists of the same routes: side by side they undo each other. */
function takeTurn(userId: string, work: () => Promise<void>): Promise<void> {
  const turn = Promise.allSettled([lastTurns.get(userId)])
    .then(() => waitForPendingWrites(db))
    .then(work);
  lastTurns.set(userId, turn);
  return turn;
}

/** A list in the user's scoped storage. `readEntry` gives undefined for what is of no use. */
export function createDeviceQueue<Entry extends QueueEntry>(
  key: string,
  readEntry: (stored: unknown) => Entry | undefined,
): DeviceQueue<Entry> {
  const runs = new Map<string, Promise<void>>();
  /** What a full storage refused; it waits here for as long as the page lives. */
  let unstored: Entry[] | null = null;
  const read = () =>
    unstored ??
    listOf(readEntry)(readScopedJson(key)).filter(({ id, clientIds }) => id && clientIds?.length);
  const write = (entries: Entry[]) => {
    if (entries.length > 0) writeScopedJson(key, entries);
    else removeScopedItem(key);
    const isStored = entries.length === 0 || readScopedItem(key) === JSON.stringify(entries);
    unstored = isStored ? null : entries;
  };
  const drop: DeviceQueue<Entry>['drop'] = (isDropped) =>
    write(read().filter((entry) => !isDropped(entry)));

  return {
    read,
    drop,
    add: (entry) => write([...read().filter(({ id }) => id !== entry.id), entry]),
    process(entry, work) {
      const isEntry = ({ id }: Entry) => id === entry.id;
      const run =
        runs.get(entry.id) ??
        takeTurn(entry.userId, async () => {
          const present = read().find(isEntry);
          if (present) await work(present);
          drop(isEntry);
        }).finally(() => runs.delete(entry.id));
      runs.set(entry.id, run);
      return run;
    },
  };
}
