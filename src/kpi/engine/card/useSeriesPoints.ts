import { useEffect, useState } from 'react';
import { mapWithYields } from '@/core/lists/slicedWork';
import { parseSeriesValue, readSeriesPoint, seriesLines } from '@/kpi/engine/card/seriesValue';
import type { ChartPoint } from '@/kpi/engine/chart/chartPoint';

/** Characters that are read in a few milliseconds. A year of all products is some ten million. */
const SLICE_LENGTH = 400_000;

async function parseInSlices(text: string, fieldKey: string): Promise<ChartPoint[]> {
  const lines = seriesLines(text);
  const linesInSlice = Math.ceil((lines.length * SLICE_LENGTH) / text.length);
  const points = await mapWithYields(
    lines,
    (line) => readSeriesPoint(line, fieldKey),
    linesInSlice,
  );
  return points.filter((point) => point !== null);
}

/**
 * The same list as long as the text is the same. A long text is read in slices; meanwhile the points of the
 * metric's text before it stand, or null.
 */
export function useSeriesPoints(text: string, fieldKey: string): readonly ChartPoint[] | null {
  const [sliced, setSliced] = useState<{ fieldKey: string; points: ChartPoint[] } | null>(null);
  const isLong = text.length > SLICE_LENGTH;
  if (!isLong && sliced) setSliced(null);

  useEffect(() => {
    if (!isLong) return;
    let isWanted = true;
    void parseInSlices(text, fieldKey).then((points) => {
      if (isWanted) setSliced({ fieldKey, points });
    });
    return () => {
      isWanted = false;
    };
  }, [text, fieldKey, isLong]);

  if (!isLong) return parseSeriesValue(text, fieldKey);
  return sliced?.fieldKey === fieldKey ? sliced.points : null;
}
