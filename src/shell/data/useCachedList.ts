import type { DocumentData } from 'firebase/firestore';
import { type Dispatch, type SetStateAction, useState } from 'react';
import { useCollectionListener } from '@/core/live/useCollectionListener';

export interface CachedListInput<T> {
  collectionName: string;
  /** Documents without this field are not part of the list. */
  orderByField?: string;
  normalize(document: { id: string } & DocumentData): T;
  /** The order on the device, where the database can't give it. */
  arrange?(list: readonly T[]): T[];
  /**
   * What an earlier visit left in this browser; shown until the server has answered. Such a list outlives an empty
   * answer, any other is empty with it.
   */
  readCache?(): T[];
  user: string | null;
  enabled: boolean;
}

export interface CachedList<T> {
  list: T[];
  /** As the database sent it; empty before. */
  received: T[];
  loading: boolean;
  /** Neither the database nor this browser has told it yet. */
  isAwaited: boolean;
  /** Nor will they before the server can be reached. */
  isCutOff: boolean;
  /** The server has confirmed the list: it isn't only what this device remembers. */
  isCurrent: boolean;
  /** In memory only. */
  set: Dispatch<SetStateAction<T[]>>;
}

/** Live list that is on screen before the server answers. */
export function useCachedList<T>(input: CachedListInput<T>): CachedList<T> {
  const { collectionName, orderByField, normalize, user, enabled } = input;
  const {
    data: received,
    loading,
    isCutOff,
    isCurrent,
  } = useCollectionListener(collectionName, normalize, {
    orderByField,
    enabled,
    arrange: input.arrange,
  });
  const readCache = () => input.readCache?.() ?? [];
  const [held, setHeld] = useState(() => ({ user, received, list: readCache() }));
  if (held.received !== received || held.user !== user) {
    const isNewUser = user !== null && held.user !== user;
    const earlier = isNewUser ? readCache() : held.list;
    const replaces = received.length > 0 || !input.readCache;
    setHeld({ user, received, list: replaces ? received : earlier });
  }
  const set: Dispatch<SetStateAction<T[]>> = (next) =>
    setHeld((current) => ({
      ...current,
      list: typeof next === 'function' ? next(current.list) : next,
    }));
  const isAwaited = loading && !held.list.length;
  return {
    list: held.list,
    received,
    loading,
    isAwaited,
    isCutOff: isAwaited && isCutOff,
    isCurrent,
    set,
  };
}
