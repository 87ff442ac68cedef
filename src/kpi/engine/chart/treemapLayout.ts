import { clamp } from '@/core/functions/clamp';

export interface TreemapRectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

function splitRectangle(area: TreemapRectangle, share: number) {
  const { x, y, width, height } = area;
  if (width >= height) {
    const left = width * share;
    return [
      { ...area, width: left },
      { ...area, x: x + left, width: width - left },
    ] as const;
  }
  const top = height * share;
  return [
    { ...area, height: top },
    { ...area, y: y + top, height: height - top },
  ] as const;
}

/** The items above 0, largest first, each with its rectangle; areas follow `layoutValue`, else `value`. */
export function layoutTreemap<T extends { value: number; layoutValue?: number }>(
  items: readonly T[],
  width: number,
  height: number,
): (T & TreemapRectangle)[] {
  const sorted = items.filter(({ value }) => value > 0).sort((a, b) => b.value - a.value);
  const runningSums = [0];
  for (const item of sorted) {
    runningSums.push((runningSums.at(-1) ?? 0) + (item.layoutValue ?? item.value));
  }
  const weigh = (from: number, to: number) => (runningSums[to] ?? 0) - (runningSums[from] ?? 0);
  const placed: (T & TreemapRectangle)[] = [];

  function place(from: number, to: number, area: TreemapRectangle) {
    const first = sorted[from];
    if (!first || area.width <= 0 || area.height <= 0) return;
    if (to - from === 1) {
      placed.push({ ...first, ...area });
      return;
    }
    const total = weigh(from, to) || 1;
    const offHalf = (cut: number) => Math.abs(weigh(from, cut) - total / 2);
    let cut = from + 1;
    for (let next = cut + 1; next < to && weigh(from, next - 1) < total / 2; next++) {
      if (offHalf(next) < offHalf(cut)) cut = next;
    }
    const [before, after] = splitRectangle(area, clamp(weigh(from, cut) / total, 0.08, 0.92));
    place(from, cut, before);
    place(cut, to, after);
  }

  place(0, sorted.length, { x: 0, y: 0, width, height });
  return placed;
}
