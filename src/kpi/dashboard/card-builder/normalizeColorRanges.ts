/*
 * Cleans stored or edited colour ranges of unknown shape into a sorted list that is never empty
 * unless the defaults are.
 */
import { isRecord } from '@/core/documents/fieldKinds';
import { defaultColorRanges } from '@/kpi/dashboard/definitions/colorRanges';
import { isHexColor } from '@/kpi/dashboard/definitions/hexColors';
import type { KpiColorRange } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { DEFAULT_CARD_COLOR } from '@/kpi/engine/commercialCycle';

/** Usable ranges by `min`, ascending; the defaults of the mode when none is left. */
export function normalizeColorRanges(ranges: unknown, mode: string): KpiColorRange[] {
  const entries: unknown[] = Array.isArray(ranges) ? ranges : [];
  const usable = entries.flatMap((entry, place) => {
    if (!isRecord(entry)) return [];
    // A missing `min` falls back to `threshold`, then 0; "50" becomes 50, while "abc" gives NaN
    // and drops the entry.
    const min = Number(entry.min ?? entry.threshold ?? 0);
    const color = entry.color || DEFAULT_CARD_COLOR;
    if (!Number.isFinite(min) || !isHexColor(color)) return [];
    // The place counts dropped entries too, so a first usable entry at place 2 gets an id ending
    // in "-2".
    return { id: String(entry.id || `${mode}-${place}`), min, color };
  });
  return usable.length ? usable.sort((a, b) => a.min - b.min) : defaultColorRanges(mode);
}
