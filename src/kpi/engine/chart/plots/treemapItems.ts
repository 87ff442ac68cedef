/*
 * Prepares the blocks of a treemap and fits their labels. Points are sorted and cut to a limit,
 * and what is left over is gathered into one item. The layout gives the items their rectangles, to
 * which rank and colours are added. When a block is drawn, fitTileLabel settles line breaks and
 * font size together, since each depends on the other.
 */
import { clamp } from '@/core/functions/clamp';
import { chartContrastText, paletteColor } from '@/kpi/engine/chart/chartColors';
import { splitProductLabel, wrapLabel } from '@/kpi/engine/chart/chartLabels';
import type { PanelLimit } from '@/kpi/engine/chart/chartModel';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';
import { sortByValue } from '@/kpi/engine/chart/displayedPoints';
import { withinLimit } from '@/kpi/engine/chart/panels/rankedRows';
import { layoutTreemap, type TreemapRectangle } from '@/kpi/engine/chart/treemapLayout';

export interface TreemapItem {
  label: string;
  value: number;
  /**
   * What the areas follow, while texts use `value`: values 100 and 4 become 10 and 2, a ratio of 5
   * instead of 25.
   */
  layoutValue: number;
  /** Missing on the block that gathers the smaller points. */
  source?: ChartPoint;
}

export interface TreemapBlock extends TreemapItem, TreemapRectangle {
  /** 1 for the largest. */
  rank: number;
  color: string;
  textColor: string;
}

/** Areas follow the square root, so that small points keep room for a name. */
const itemOf = (label: string, value: number, source?: ChartPoint): TreemapItem => ({
  label,
  value,
  layoutValue: Math.sqrt(Math.max(0, value)),
  source,
});

export function treemapItems(
  points: readonly ChartPoint[],
  limit: PanelLimit,
  noun: string,
): TreemapItem[] {
  const sorted = sortByValue(points, 'desc');
  const items = withinLimit(sorted, limit).map((point) =>
    itemOf(splitProductLabel(point).displayLabel, point.numericValue, point),
  );
  // Counts on withinLimit keeping the first items of the sorted list; otherwise points would be
  // lost or shown twice.
  const rest = sorted.slice(items.length);
  // Negative values lower the sum: 5, 3 and -2 make a block of three points worth 6. A sum of 0 or
  // less gives no block.
  const restValue = rest.reduce((sum, point) => sum + point.numericValue, 0);
  return restValue > 0 ? [...items, itemOf(`Otros ${rest.length} ${noun}`, restValue)] : items;
}

export const treemapBlocks = (
  items: readonly TreemapItem[],
  width: number,
  height: number,
): TreemapBlock[] =>
  layoutTreemap(items, width, height).map((item, index) => {
    // Palette colours go by position; the gathered block has a fixed one that sets it apart.
    const color = item.source ? paletteColor(index) : '#64748B';
    return { ...item, rank: index + 1, color, textColor: chartContrastText(color) };
  });

export const LEAST_FONT_SIZE = 3.2;
export const LINE_HEIGHT = 1.12;

/** The label's lines, and a font size at which they leave room for value and share. */
export function fitTileLabel(
  { label, width, height }: Pick<TreemapBlock, 'label' | 'width' | 'height'>,
  largestSize: number,
): { lines: string[]; size: number } {
  // Padding is taken off first, and at least 8 units remain each way, so the divisions below give
  // a usable size.
  const [across, down] = [Math.max(8, width - 16), Math.max(8, height - 12)];
  let size = clamp(Math.min(across / 12, down / 7), LEAST_FONT_SIZE, largestSize);
  let lines: string[] = [];
  // A smaller font fits more characters on a line, so the label is wrapped anew in each pass. At
  // most four passes run; the last may still shrink the size, and its lines then have room to
  // spare across.
  for (let pass = 0; pass < 4; pass++) {
    lines = wrapLabel(label, Math.max(2, Math.floor(across / (0.58 * size))));
    const needed = 25 + (lines.length * LINE_HEIGHT + 2.5) * size;
    if (needed <= down || size === LEAST_FONT_SIZE) break;
    // Shrinks by the ratio of room to need. For one line at size 5.71 with 40 units down, 45.7 are
    // needed, so the size becomes about 5.0 and is tried again.
    size = Math.max(LEAST_FONT_SIZE, (size * down) / needed);
  }
  return { lines, size };
}
