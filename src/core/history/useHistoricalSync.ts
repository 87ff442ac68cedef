import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { showWithLists } from '@/core/history/historicalList';
import type { HistoricalCollectionKey } from '@/core/history/historicalRecords';
import {
  type HistoricalSession,
  type HistoricalSyncInput,
  type HistoricalSyncResult,
  type HistoricalSyncState,
  IDLE_STATE,
  startHistoricalSession,
} from '@/core/history/historicalSession';

export type { HistoricalSyncInput, HistoricalSyncResult } from '@/core/history/historicalSession';

export interface HistoricalSync extends HistoricalSyncState {
  /** One run at a time; nothing when the sync isn't enabled. */
  sincronizar(): Promise<HistoricalSyncResult | undefined>;
  asegurarDatos(): Promise<void>;
  /** To be called with the new length after the App changed one of the lists itself. */
  registrarCambioLocal(key: HistoricalCollectionKey, count: number): void;
}

/** Keeps the App's four historical lists complete and current. */
export function useHistoricalSync(input: HistoricalSyncInput): HistoricalSync {
  const { habilitada, identidadSesion } = input;
  const keys = input.claves.join(' ');
  const [state, show] = useState(IDLE_STATE);
  const session = useRef<HistoricalSession | null>(null);
  const latestInput = useRef(input);
  useLayoutEffect(() => {
    latestInput.current = input;
  });

  useEffect(() => {
    if (!habilitada || !identidadSesion) return;
    const started = startHistoricalSession(
      () => latestInput.current,
      // "Ready" is not to overtake the lists and show them as empty.
      (next) => showWithLists(() => show(next)),
    );
    session.current = started;
    return () => {
      started.end();
      session.current = null;
      show(IDLE_STATE);
    };
  }, [habilitada, identidadSesion]);

  useEffect(() => {
    if (!habilitada || !identidadSesion) return;
    session.current?.follow(keys.split(' ').filter(Boolean) as HistoricalCollectionKey[]);
  }, [habilitada, identidadSesion, keys]);

  return {
    ...state,
    sincronizar: async () => session.current?.synchronise(),
    asegurarDatos: async () => session.current?.ensureData(),
    registrarCambioLocal: (key, count) => session.current?.registerLocalChange(key, count),
  };
}
