/** Each type with the words by which a card may ask for it; retired variants of the line are lines. */
const TYPE_WORDS = [
  ['bar', []],
  ['horizontal', ['HORIZONTAL_BAR']],
  ['line', ['RIBBON_WAVE', 'RIBBON', 'TREND_BAND', 'TRENDBAND', 'DOT_AREA', 'DOTAREA']],
  ['area', []],
  ['donut', []],
  ['simplelist', ['SIMPLE_LIST']],
  ['spline', ['SPLINE_PRO']],
  ['pareto', []],
  ['heatmap', ['MAPA_CALOR']],
  ['producttrend', ['PRODUCT_TREND', 'TENDENCIA']],
  ['treemap', []],
  ['hidden', []],
] as const;

export type ChartType = (typeof TYPE_WORDS)[number][0];

const TYPE_BY_WORD = new Map<string, ChartType>(
  TYPE_WORDS.flatMap(([type, words]) =>
    [type.toUpperCase(), ...words].map((word) => [word, type] as const),
  ),
);

/** From a stored chart type or one of its older words; "bar" for any other. */
export function normalizeChartType(name: string | null | undefined): ChartType {
  return TYPE_BY_WORD.get(String(name ?? '').toUpperCase()) ?? 'bar';
}
