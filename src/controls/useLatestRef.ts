import { type RefObject, useLayoutEffect, useRef } from 'react';

/** The value of the last drawing, for handlers that stay the same while the host's handlers change. */
export function useLatestRef<T>(value: T): RefObject<T> {
  const latestRef = useRef(value);
  useLayoutEffect(() => {
    latestRef.current = value;
  });
  return latestRef;
}
