import { useState } from 'react';
import { useStableList } from '@/core/lists/useStableList';
import type { Cliente } from '@/core/records/cliente';
import { clientKeyOf } from '@/routes/creator/data/creatorRecords';

const NOBODY: ReadonlySet<string> = new Set();

function without(keys: ReadonlySet<string>, key: string): ReadonlySet<string> {
  return new Set([...keys].filter((other) => other !== key));
}

/**
 * The ticked clients and the page, which both begin anew with another filter: with zones chosen all listed clients are
 * ticked, else none. When the clients themselves change, each keeps its tick, for somebody may be in the middle of
 * choosing. `filters` are the values of all filters but the zones.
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
    const isFiltered = seen.zones !== zones || seen.filtered !== filtered;
    const before = new Set(isFiltered ? [] : seen.keys);
    const isTicked = (key: string) => (before.has(key) ? selection.has(key) : zones.length > 0);
    // Zones without anybody leave the choice as it was.
    const isEmptyZone = keys.length === 0 && zones.length > 0 && seen.filtered === filtered;
    if (!isEmptyZone) setSelection(new Set(keys.filter((key) => key && isTicked(key))));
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
