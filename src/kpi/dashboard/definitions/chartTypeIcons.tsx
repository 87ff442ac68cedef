/*
 * Holds one small line drawing per chart type, for the type buttons of the chart builder. The
 * elements are created once when the module loads and reused wherever they are shown. A lookup
 * with an unknown id gives undefined, which the type of the record makes callers allow for.
 */
import type { ReactElement } from 'react';
import { LineDrawing } from '@/controls/LineDrawing';

/**
 * Enough for icons made of a single path. Those that need circles, rectangles or a filled part are
 * written out in full below, with the same size of 20.
 */
const drawing = (lines: string) => (
  <LineDrawing size={20}>
    <path d={lines} />
  </LineDrawing>
);

/** By the ids of `KPI_CHART_TYPES`, 20 pixels square. */
export const chartTypeIcons: Readonly<Record<string, ReactElement | undefined>> = {
  BAR: drawing('M6 20v-7M12 20V4M18 20V9'),
  HORIZONTAL_BAR: drawing('M4 6h16M4 12h8M4 18h12'),
  LINE: drawing('M2 13h4l3-8 6 14 3-6h4'),
  AREA: drawing('M3 3v18h18M7 16l4-6 4 3 5-7'),
  DONUT: (
    <LineDrawing size={20}>
      <circle cx="12" cy="12" r="9" />
      <circle cx="12" cy="12" r="3" />
      <path d="M12 3a9 9 0 0 1 9 9h-6a3 3 0 0 0-3-3z" fill="currentColor" />
    </LineDrawing>
  ),
  SIMPLE_LIST: drawing('M4 6h.01M9 6h11M4 12h.01M9 12h11M4 18h.01M9 18h11'),
  SPLINE_PRO: drawing('M2 15C5 4 9 4 12 12s7 8 10-4'),
  PARETO: drawing('M5 21v-9M10 21v-6M15 21v-4M20 21v-2M4 8c4-4 10-5 17-5'),
  HEATMAP: (
    <LineDrawing size={20}>
      {[2, 9.75, 17.5].flatMap((x) =>
        [5, 13.5].map((y) => (
          <rect key={`${x} ${y}`} x={x} y={y} width="4.5" height="5.5" rx="1" />
        )),
      )}
    </LineDrawing>
  ),
  PRODUCT_TREND: (
    <LineDrawing size={20}>
      <path d="M3 6h15M3 12h10M3 18h5" />
      <circle cx="19.5" cy="6" r="1.5" />
      <circle cx="14.5" cy="12" r="1.5" />
      <circle cx="9.5" cy="18" r="1.5" />
    </LineDrawing>
  ),
  TREEMAP: (
    <LineDrawing size={20}>
      <rect x="3" y="3" width="18" height="18" rx="2" />
      <path d="M12 3v18M12 11h9M3 15h9M16.5 11v10" />
    </LineDrawing>
  ),
};
