import { useEffect, useEffectEvent, useState } from 'react';
import { useStableList } from '@/core/lists/useStableList';
import { getErrorText } from '@/core/messages/errorText';

export interface ReadOptions {
  /** Reads again when one of these is another object or value; the data stay meanwhile. */
  refreshOn?: readonly unknown[];
  /** For an alert or a log line; not called for a read that was overtaken. */
  onFailure?(error: unknown): void;
}

export interface Read<T> {
  /** The last answer under this key; undefined before it. Never that of another key. */
  data: T | undefined;
  /** A read is under way, the first or a later one. */
  isLoading: boolean;
  /** Why the last read failed, for `LoadFailure`; "" when it didn't. */
  failure: string;
  /** Reads again: after a failure, or after a write. */
  retry(): void;
  /** Puts a change that was just saved into the data, until the next answer. */
  change(update: (data: T) => T): void;
}

interface Answer<T> {
  /** What was asked: the key, the try and what refreshes it. Null for data that only stand in. */
  question: readonly unknown[] | null;
  key: string;
  data: T | undefined;
  failure: string;
}

/**
 * Reads something for a screen. `key` names what is read (a client's code, a range of days); null reads nothing.
 * An answer that a later read has overtaken is dropped, and its `signal` says so. `showMeanwhile` hands over
 * what a cache holds while the read goes on.
 */
export function useRead<T>(
  key: string | null,
  read: (signal: AbortSignal, showMeanwhile: (data: T) => void) => Promise<T>,
  { refreshOn = [], onFailure }: ReadOptions = {},
): Read<T> {
  const [tries, setTries] = useState(0);
  const [answer, setAnswer] = useState<Answer<T> | null>(null);
  const question = useStableList([key, tries, ...refreshOn]);
  const ask = useEffectEvent(async (signal: AbortSignal, show: (data: T) => void) =>
    read(signal, show),
  );
  const tell = useEffectEvent((error: unknown) => onFailure?.(error));

  useEffect(() => {
    if (key === null) return;
    const reading = new AbortController();
    const show = (data: T, answered: readonly unknown[] | null = null) => {
      if (!reading.signal.aborted) setAnswer({ question: answered, key, data, failure: '' });
    };
    ask(reading.signal, (data) => show(data)).then(
      (data) => show(data, question),
      (error) => {
        if (reading.signal.aborted) return;
        const failure = getErrorText(error);
        setAnswer((last) => ({
          question,
          key,
          data: last?.key === key ? last.data : undefined,
          failure,
        }));
        tell(error);
      },
    );
    return () => reading.abort();
  }, [key, question]);

  const isAnswered = answer !== null && answer.question === question;
  return {
    data: answer?.key === key ? answer.data : undefined,
    isLoading: key !== null && !isAnswered,
    failure: isAnswered ? answer.failure : '',
    retry: () => setTries((count) => count + 1),
    change: (update) =>
      setAnswer((last) =>
        last?.key === key && last.data !== undefined ? { ...last, data: update(last.data) } : last,
      ),
  };
}
