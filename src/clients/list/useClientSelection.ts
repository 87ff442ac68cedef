import { useState } from 'react';

export interface ClientSelection {
  /** Client codes in the order in which they were ticked. */
  codes: ReadonlySet<string>;
  mark(clientCodes: readonly string[], isTicked: boolean): void;
  clear(): void;
}

const NOBODY: ReadonlySet<string> = new Set();

/** Outlives paging, the search and changes of the list. */
export function useClientSelection(canSelect: boolean): ClientSelection {
  const [codes, setCodes] = useState(NOBODY);
  return {
    codes,
    mark(clientCodes, isTicked) {
      if (!canSelect) return;
      setCodes((current) => {
        const next = new Set(current);
        for (const code of clientCodes) {
          if (isTicked) next.add(code);
          else next.delete(code);
        }
        return next;
      });
    },
    clear: () => setCodes(NOBODY),
  };
}
