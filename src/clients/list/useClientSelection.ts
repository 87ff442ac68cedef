import { useState } from 'react';
import type { Cliente } from '@/core/records/cliente';

export interface ClientSelection {
  /** Client codes in the order in which they were ticked. */
  codes: ReadonlySet<string>;
  mark(clientCodes: readonly string[], isTicked: boolean): void;
  clear(): void;
}

const NOBODY: ReadonlySet<string> = new Set();

/** Without those who were deleted since: one of them fails the whole batch. */
function existingCodes(ticked: ReadonlySet<string>, clientes: readonly Cliente[]) {
  if (ticked.size === 0) return ticked;
  const listed = new Set(clientes.map(({ codigo }) => codigo));
  return new Set([...ticked].filter((code) => listed.has(code)));
}

/** Outlives paging, the search and changes of the list. */
export function useClientSelection(
  canSelect: boolean,
  clientes: readonly Cliente[],
): ClientSelection {
  const [ticked, setCodes] = useState(NOBODY);
  return {
    codes: existingCodes(ticked, clientes),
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
