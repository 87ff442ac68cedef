import { type Dispatch, type SetStateAction, useState } from 'react';
import type { SaveShared } from '@/controls/app/handlerTypes';
import { listOf, recordOf } from '@/core/documents/fieldKinds';
import { useConfigDocument } from '@/core/live/useConfigDocument';
import { type ConfigSave, saveConfigField } from '@/shell/data/configSavers';

/** A field of a document of `configuracion` that the screens share. */
export interface SharedConfig<T extends object> {
  documentId: string;
  field: string;
  /** What the screens get while the field is missing or not read yet. */
  fallback: T;
  /** What the screens get for the stored field; the field itself when not given. A list comes with records only. */
  toValue?(stored: object): T;
  /** Followed instead of read once. */
  live?: boolean;
  /** What an earlier visit left in this browser; shown until the document was read. */
  readCache?(): T | null;
  write?(save: ConfigSave<T>): Promise<void>;
}

export interface ConfigState<T> {
  value: T;
  loading: boolean;
  /** The field as it was read; null before. */
  stored: object | null;
  /** In memory only. */
  set: Dispatch<SetStateAction<T>>;
  save: SaveShared<T>;
  retry(): void;
}

const keepRecords = listOf(recordOf({}));

/** The shared value of a configuration field, which follows its document and can be saved. */
export function useConfigState<T extends object>(
  config: SharedConfig<T>,
  user: string | null,
  enabled?: boolean,
): ConfigState<T> {
  const { documentId, field, fallback, toValue, live } = config;
  const { data, loading, readFailed, retry } = useConfigDocument<object>(
    `configuracion/${documentId}`,
    field,
    fallback,
    { enabled: enabled ?? user !== null, live },
  );
  const stored = readFailed ? null : data;
  const toShared = (read: object) => {
    if (read === fallback) return fallback;
    const sound = Array.isArray(fallback) ? keepRecords(read) : read;
    return toValue ? toValue(sound) : (sound as T);
  };
  const beforeReading = () => config.readCache?.() ?? fallback;

  const [held, setHeld] = useState(() => ({ user, stored, value: beforeReading() }));
  if (held.stored !== stored || held.user !== user) {
    const isNewUser = user !== null && held.user !== user;
    const earlier = isNewUser ? beforeReading() : held.value;
    setHeld({ user, stored, value: stored ? toShared(stored) : earlier });
  }

  const set: Dispatch<SetStateAction<T>> = (next) =>
    setHeld((current) => ({
      ...current,
      value: typeof next === 'function' ? (next as (value: T) => T)(current.value) : next,
    }));
  const save: SaveShared<T> = (value, madeFrom) =>
    (config.write ?? saveConfigField)({
      documentId,
      field,
      value,
      setState: set,
      readFailed,
      shown: held.value,
      madeFrom,
      toValue: (read) => (typeof read === 'object' && read ? toShared(read) : fallback),
    });

  return { value: held.value, loading, stored, set, save, retry };
}
