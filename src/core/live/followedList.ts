import {
  collection,
  type DocumentReference,
  limit,
  orderBy,
  type QueryConstraint,
  query,
  Timestamp,
  where,
} from 'firebase/firestore';
import { countDocuments, readWholeCollection } from '@/core/history/serverReads';
import { mapWithYields } from '@/core/lists/slicedWork';
import { onlineList } from '@/core/live/onlineList';
import type { LiveSource } from '@/core/live/useLiveSource';

/** Milliseconds between the time that a write bears and its becoming visible, at most. */
const WRITE_UNDER_WAY = 30_000;
const BETWEEN_COUNTS = 60_000;
const BETWEEN_TRIES = 5_000;

interface FollowedListOptions {
  /** The documents that others delete every day: they go at once, and may only be few. */
  deletable?: QueryConstraint;
  /** More of them come in one answer. */
  isShort?: boolean;
}

const openLists = new Set<(path: string) => void>();

/** To be told after this device's own deletions, which the lists would otherwise find by counting. */
export function noteDeletion({ path }: DocumentReference): void {
  for (const take of openLists) take(path);
}

const isRefusal = (error: unknown) =>
  (error as { code?: unknown } | null)?.code === 'permission-denied';

/** What isn't visible yet will have a later `updatedAt`. Never past the latest change: this device's clock may be ahead. */
function findCursor(latest: unknown): Timestamp {
  if (!(latest instanceof Timestamp)) return Timestamp.fromMillis(0);
  const settled = Date.now() - WRITE_UNDER_WAY;
  return latest.toMillis() < settled ? latest : Timestamp.fromMillis(settled);
}

/**
 * A live list of tens of thousands that is needed only with a connection, in no certain order. Even in memory a live
 * query of them holds the page for seconds. So they are read once, in pages, and a short query follows what has changed
 * since: every writer sets `updatedAt` to the server's time. Deletions by others show by the count, in two minutes.
 */
export function followedList<T extends { id: string }>(
  path: string,
  read: (stored: unknown) => T,
  { deletable, isShort }: FollowedListOptions = {},
): LiveSource<T[]> {
  return (onData, onError) => {
    let whole: T[] | null = null;
    /** By query; they replace what was read once, also by being gone. */
    const followed = new Map<QueryConstraint, T[] | null>();
    const replaced = new Set<string>();
    const stops: (() => void)[] = [];
    let isStopped = false;
    let lastDifference = 0;

    const merge = () => {
      const newer = new Map(
        [...followed.values()].flatMap((list) => list ?? []).map((record) => [record.id, record]),
      );
      return [...(whole ?? []).filter(({ id }) => !replaced.has(id)), ...newer.values()];
    };
    const deliver = () => {
      const isComplete = whole && [...followed.values()].every((list) => list !== null);
      if (isComplete && !isStopped) onData(merge());
    };
    const listen = <R>(
      constraints: QueryConstraint[],
      readOne: (stored: unknown) => R,
      onList: (list: R[]) => void,
    ) => {
      const stop = onlineList(
        (database) => query(collection(database, path), ...constraints),
        readOne,
      )(onList, onError);
      stops.push(stop);
      return stop;
    };
    const follow = (constraint: QueryConstraint) => {
      followed.set(constraint, null);
      listen([constraint], read, (list) => {
        for (const { id } of list) replaced.add(id);
        followed.set(constraint, list);
        deliver();
      });
    };

    const readWhole = async () => {
      const documents = await readWholeCollection(path, { areShort: isShort });
      whole = await mapWithYields(documents, ({ id, data }) => read({ ...data, id }));
      deliver();
    };
    const readUntilDone = (): Promise<void> =>
      readWhole().catch((error) => {
        if (isRefusal(error)) onError(error);
        else if (!isStopped) setTimeout(readUntilDone, BETWEEN_TRIES);
      });
    /** Somebody may write between the two counts: only a difference that stays means a deletion. */
    const recount = async () => {
      if (!whole) return;
      const difference = (await countDocuments(path)) - merge().length;
      const hasStayed = difference !== 0 && difference === lastDifference;
      lastDifference = hasStayed ? 0 : difference;
      if (hasStayed) await readWhole();
    };

    // Waits for a connection, where a read would fail.
    const stopWaiting = listen(
      [orderBy('updatedAt', 'desc'), limit(1)],
      (stored) => stored as { updatedAt?: unknown },
      ([latest]) => {
        stopWaiting();
        if (deletable) follow(deletable);
        follow(where('updatedAt', '>', findCursor(latest?.updatedAt)));
        void readUntilDone();
      },
    );
    // Without a connection the next count makes up for it.
    const counting = setInterval(() => recount().catch(() => {}), BETWEEN_COUNTS);
    const drop = (deleted: string) => {
      if (!deleted.startsWith(`${path}/`)) return;
      replaced.add(deleted.slice(path.length + 1));
      deliver();
    };
    openLists.add(drop);
    return () => {
      isStopped = true;
      clearInterval(counting);
      openLists.delete(drop);
      for (const stop of stops) stop();
    };
  };
}
