import { useRef } from 'react';
import { newRequestId } from '@/core/documents/requestIds';

export interface AttemptId {
  /**
   * The id to send; ask for it in the handler. It stays the same until `settle`. With `values` (compared as
   * JSON) it stays only while they do: other values are another write.
   */
  take(values?: unknown): string;
  /** The write is known to stand, or was given up: the next one gets a new id. */
  settle(): void;
}

/** A write whose answer was lost is sent again under its first id, and so is stored once. */
export function useAttemptId(): AttemptId {
  const open = useRef<{ id: string; content: string | undefined } | null>(null);
  return {
    take(values) {
      const content = JSON.stringify(values);
      if (!open.current || open.current.content !== content) {
        open.current = { id: newRequestId(), content };
      }
      return open.current.id;
    },
    settle() {
      open.current = null;
    },
  };
}
