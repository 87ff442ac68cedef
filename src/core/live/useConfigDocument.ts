import {
  type DocumentData,
  type DocumentSnapshot,
  doc,
  getDoc,
  getDocFromServer,
  onSnapshot,
} from 'firebase/firestore';
import { useEffect, useState } from 'react';
import { db } from '@/core/cloud/cloudClient';
import { isUnreachable, keepTrying } from '@/core/live/reachability';

export interface ConfigDocumentOptions {
  /** Takes the value from the document; without it the value is the document's field. */
  select?(data: DocumentData): unknown;
  /** True when not given. */
  enabled?: boolean;
  /** Watches the document instead of reading it once. */
  live?: boolean;
}

export interface ConfigDocumentState<T> {
  data: T;
  loading: boolean;
  /**
   * The document was never read successfully (a missing one counts as read). `data` is then the default
   * and must not be written back: a save reads the document first.
   */
  readFailed: boolean;
  /** Reads again; by itself that happens only at a sign-in and when the browser comes online. */
  retry(): void;
}

interface ReadState {
  path: string;
  /** Null for a missing document, undefined while it was never read. */
  stored: DocumentData | null | undefined;
  loading: boolean;
}

/** The value, or the default where the document holds none of its kind. */
function readValue<T extends object>(
  stored: DocumentData | null | undefined,
  field: string,
  defaultValue: T,
  select: ConfigDocumentOptions['select'],
): T {
  if (!stored) return defaultValue;
  const value: unknown = select ? select(stored) : stored[field];
  const fits =
    typeof value === 'object' &&
    value !== null &&
    (Array.isArray(value) || !Array.isArray(defaultValue));
  return fits ? (value as T) : defaultValue;
}

function logFailure(path: string, live: boolean, error: unknown): void {
  if (isUnreachable(error)) {
    console.warn(`[Firestore] offline fallback in ${path}.`);
  } else {
    console.error(`[Firestore] ${live ? 'onSnapshot' : 'getDoc'} error in ${path}:`, error);
  }
}

/** One field of a configuration document; the default when it is missing or of the wrong kind. */
export function useConfigDocument<T extends object>(
  path: string,
  field: string,
  defaultValue: T,
  { select, enabled = true, live = false }: ConfigDocumentOptions = {},
): ConfigDocumentState<T> {
  const [state, setState] = useState<ReadState>({ path, stored: undefined, loading: true });
  const [attempt, setAttempt] = useState(0);
  const isCurrent = enabled && state.path === path;
  const stored = isCurrent ? state.stored : undefined;

  if (!enabled && state.stored !== undefined) setState({ path, stored: undefined, loading: true });

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new attempt is a new read
  useEffect(() => {
    if (!enabled) return;
    return keepTrying((onFailed) => {
      let isStopped = false;
      const fail = (error: unknown) => {
        if (isStopped) return;
        logFailure(path, live, error);
        // What was read before stays on screen.
        setState((earlier) => ({
          path,
          stored: earlier.path === path ? earlier.stored : undefined,
          loading: false,
        }));
        onFailed(error);
      };
      const take = (document: DocumentSnapshot) => {
        if (isStopped) return;
        if (document.exists() || !document.metadata.fromCache) {
          setState({ path, stored: document.data() ?? null, loading: false });
        } else {
          // That the device holds no copy says nothing about the cloud.
          getDocFromServer(document.ref).then(take, fail);
        }
      };
      let stop = () => {};
      try {
        const reference = doc(db, path);
        if (live) stop = onSnapshot(reference, take, fail);
        else getDoc(reference).then(take, fail);
      } catch (error) {
        fail(error);
      }
      return () => {
        isStopped = true;
        stop();
      };
    });
  }, [path, enabled, live, attempt]);

  return {
    data: readValue(stored, field, defaultValue, select),
    loading: enabled && (!isCurrent || state.loading),
    readFailed: stored === undefined,
    retry() {
      setState((earlier) => ({ ...earlier, loading: true }));
      setAttempt((count) => count + 1);
    },
  };
}
