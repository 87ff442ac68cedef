import { useState } from 'react';
import { useStableList } from '@/core/lists/useStableList';
import type { Cliente } from '@/core/records/cliente';
import { clientKeyOf } from '@/routes/creator/data/creatorRecords';

const NOBODY: ReadonlySet<string> = new Set();

function without(keys: ReadonlySet<string>, key: string): ReadonlySet<string> {
  return new Set([...keys].filter((other) => other !== key));
}

/**
 * The ticked clients and the page, which both begin anew when the list shows other clients: with zones chosen all of
 * them are ticked, else none. `filters` are the values of all other filters.
 */
export function useClientSelection(
  listed: readonly Cliente[],
  zoneChoice: readonly string[],
  filters: readonly unknown[],
) {
  // The clients come as a new list with every order; only their keys tell whether it is another.
  const keys = useStableList(listed.map(clientKeyOf));
  const zones = useStableList(zoneChoice);
  const filtered = useStableList(filters);
  const [seen, setSeen] = useState({ keys, zones, filtered });
  const [selection, setSelection] = useState(NOBODY);
  const [page, setPage] = useState(1);

  if (seen.keys !== keys || seen.zones !== zones || seen.filtered !== filtered) {
    setSeen({ keys, zones, filtered });
    setPage(1);
    if (zones.length > 0 && keys.length > 0) setSelection(new Set(keys.filter(Boolean)));
    else if (zones.length === 0 || seen.filtered !== filtered) setSelection(NOBODY);
  }

  const isAllSelected = selection.size === keys.length;
  return {
    selection,
    isAllSelected,
    toggleAll: () => setSelection(isAllSelected ? NOBODY : new Set(keys.filter(Boolean))),
    toggleClient: (key: string) =>
      setSelection((now) => (now.has(key) ? without(now, key) : new Set([...now, key]))),
    deselect: (key: string) => setSelection((now) => without(now, key)),
    /** From 1. */
    page,
    setPage,
  };
}
