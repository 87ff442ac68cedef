/*
 * Decides which colour the builder's preview gives a value, and which colours go into the saved
 * record. Both start from the active colour, taken from the palette or the free colour. For custom
 * bands both use the same sorting, so the preview and the record agree on their order.
 */
import { toFiniteNumber } from '@/core/formatting/numbers';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { KpiChartForm } from '@/kpi/dashboard/chart-builder/kpiChartForm';
import { chartPaletteColor, KPI_CHART_COLOR_MODES } from '@/kpi/dashboard/definitions/kpiLooks';
import type { KpiBarColorThreshold } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import {
  DEFAULT_CHART_COLOR,
  mixColors,
  shadeColor,
  tintColor,
} from '@/kpi/engine/chart/chartColors';

type BarColors = Pick<KpiChartForm, 'barColorMode' | 'customBarColor' | 'customBarColors'>;

/** For the preview's percentages; the real chart has bands in pesos. */
const AUTO_BANDS: readonly KpiBarColorThreshold[] = [
  { threshold: 100, color: '#10b981' },
  { threshold: 70, color: '#3b82f6' },
  { threshold: 40, color: '#f59e0b' },
  { threshold: 0, color: '#ef4444' },
];

/**
 * `map` builds a new list first, so sorting leaves the form's own list alone. Bands with equal
 * thresholds keep their order, and one without a colour takes the spare colour.
 */
const highestFirst = (bands: readonly KpiBarColorThreshold[], spareColor: string) =>
  bands
    .map(({ threshold, color }) => ({
      threshold: toFiniteNumber(threshold),
      color: toTrimmedText(color) || spareColor,
    }))
    .sort((a, b) => b.threshold - a.threshold);

/** The colour of the chosen palette, or the free colour. */
export const activeChartColor = (
  form: Pick<KpiChartForm, 'chartColorPreset' | 'customChartColor'>,
): string => chartPaletteColor(form.chartColorPreset, form.customChartColor.trim());

/** The colour in which the preview draws a value. */
export function chartColorForValue(form: BarColors, activeColor: string, value: number): string {
  const mode = form.barColorMode;
  if (mode === 'single') return form.customBarColor || activeColor;
  if (mode === 'gradient') {
    // The scale runs from a lighter to a darker shade of the active colour, with 100 at the dark
    // end. Values of -5 and 120 get the end colours.
    return mixColors(tintColor(activeColor, 0.42), shadeColor(activeColor, 0.24), value / 100);
  }
  if (mode !== 'auto' && mode !== 'custom') return activeColor;
  const bands = mode === 'auto' ? AUTO_BANDS : highestFirst(form.customBarColors, activeColor);
  // Relies on the highest band coming first: with bands at 80 and 50, 90 takes the 80 band and 60
  // the 50 band. 35 reaches neither and takes the last, and an empty list gives the active colour.
  return (bands.find(({ threshold }) => threshold <= value) ?? bands.at(-1))?.color ?? activeColor;
}

/** The colour fields as they are saved. */
export function cleanChartColors(
  form: KpiChartForm,
): BarColors & Pick<KpiChartForm, 'customChartColor' | 'cardIconColor'> {
  const color = activeChartColor(form);
  // The default is needed for a bar colour made of spaces only, which passes the `||` and is empty
  // after trimming.
  const customBarColor = (form.customBarColor || color).trim() || DEFAULT_CHART_COLOR;
  const isKnownMode = KPI_CHART_COLOR_MODES.some(({ id }) => id === form.barColorMode);
  return {
    barColorMode: isKnownMode ? form.barColorMode : 'auto',
    customBarColor,
    customBarColors: highestFirst(form.customBarColors, customBarColor),
    customChartColor: color,
    cardIconColor: color,
  };
}
