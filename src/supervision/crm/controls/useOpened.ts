import { useState } from 'react';

export interface Opened<T> {
  /** Null while the dialog is closed. */
  shown: { subject: T } | null;
  open(subject: T): void;
  /** Closes this opening only: a save that ends late leaves a later one alone. */
  close(): void;
}

/** What a dialog is open for. */
export function useOpened<T>(): Opened<T> {
  const [shown, setShown] = useState<{ subject: T } | null>(null);
  return {
    shown,
    open: (subject) => setShown({ subject }),
    close: () => setShown((latest) => (latest === shown ? null : latest)),
  };
}
