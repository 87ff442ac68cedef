import { useState } from 'react';
import { isRecord } from '@/core/documents/fieldKinds';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { readScopedJson, writeScopedJson } from '@/core/storage/scopedStorage';
import type { GapUnits } from '@/intelligence/inventory-health/engine/inventoryHealthEngine';

const keyOf = (cycleStart: string) => `strategy_gap_units_${cycleStart}`;

function readSaved(cycleStart: string): { cycleStart: string; units: GapUnits } {
  const stored = readScopedJson(keyOf(cycleStart));
  const entries = Object.entries(isRecord(stored) ? stored : {});
  return {
    cycleStart,
    units: new Map(entries.map(([sku, units]) => [sku, toFiniteNumber(units)])),
  };
}

/** Extra units that the user plans for a cycle. They count as soon as they are typed, and are kept only when saved. */
export function useGapUnits(cycleStart: string) {
  const [gap, setGap] = useState(() => readSaved(cycleStart));
  const [gapEditing, setGapEditing] = useState(false);
  if (gap.cycleStart !== cycleStart) setGap(readSaved(cycleStart));

  return {
    gapUnits: gap.units,
    gapEditing,
    startGapEditing: () => setGapEditing(true),
    setGapUnits: (sku: string, units: number) =>
      setGap((last) => ({ ...last, units: new Map(last.units).set(sku, units) })),
    saveGapUnits: () => {
      writeScopedJson(keyOf(cycleStart), Object.fromEntries(gap.units));
      setGapEditing(false);
    },
  };
}
