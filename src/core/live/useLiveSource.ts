import { useEffect, useEffectEvent, useState } from 'react';

export type LiveSource<T> = (
  onData: (data: T) => void,
  onError: (error: unknown) => void,
) => () => void;

export interface Live<T> {
  /** The last delivery, also one of an earlier key; undefined before the first. */
  data: T | undefined;
  /** `data` was delivered under the present key. */
  isCurrent: boolean;
  hasFailed: boolean;
  retry(): void;
}

/** Follows a live source while the screen shows. It is opened anew when `key` changes; null opens none. */
export function useLiveSource<T>(key: string | null, source: LiveSource<T>): Live<T> {
  const [tries, setTries] = useState(0);
  const [delivered, setDelivered] = useState<{ key: string; data: T } | null>(null);
  const [failed, setFailed] = useState('');
  const attempt = `${tries}:${key}`;
  const open = useEffectEvent(source);

  useEffect(() => {
    if (key === null) return;
    return open(
      (data) => {
        setDelivered({ key, data });
        setFailed('');
      },
      () => setFailed(attempt),
    );
  }, [key, attempt]);

  return {
    data: delivered?.data,
    isCurrent: delivered !== null && delivered.key === key,
    hasFailed: failed === attempt,
    retry: () => setTries((count) => count + 1),
  };
}
