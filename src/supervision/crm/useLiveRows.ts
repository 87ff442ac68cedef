import { useEffect, useEffectEvent, useState } from 'react';
import type { LiveSource } from '@/supervision/crm/liveRecords';

export interface LiveRows<T> {
  rows: T[];
  loading: boolean;
}

const NO_ROWS: never[] = [];

/** A live list for a screen. `key` names what is read: only another key starts the source anew, and null reads nothing. */
export function useLiveRows<T>(key: string | null, source: LiveSource<T>): LiveRows<T> {
  const [held, setHeld] = useState<{ key: string; rows: T[] } | null>(null);
  const start = useEffectEvent(source);
  useEffect(() => {
    if (key !== null) return start((rows) => setHeld({ key, rows }));
  }, [key]);
  const rows = held?.key === key ? held.rows : null;
  return { rows: rows ?? NO_ROWS, loading: key !== null && rows === null };
}
