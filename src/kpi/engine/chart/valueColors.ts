import { mixColors, shadeColor, tintColor } from '@/kpi/engine/chart/chartColors';

export interface ChartColorThreshold {
  threshold: number;
  color: string;
}

export interface ColorRules {
  baseColor: string;
  /** "auto", "single", "gradient" or "custom". */
  barColorMode?: string;
  customBarColor?: string;
  customBarColors?: readonly ChartColorThreshold[];
  kpiField?: string;
  viewContext?: string;
  dailyBreakdown: boolean;
}

/** From the highest threshold down. */
type Steps = readonly (readonly [threshold: number, color: string])[];

/** By the share of the best day. */
const DAY_STEPS: Steps = [
  [0.85, '#10b981'],
  [0.55, '#3b82f6'],
  [0.3, '#38bdf8'],
  [0, '#94a3b8'],
];

/** Pesos of one client. */
const clientSteps = (bestColor: string): Steps => [
  [150_000, bestColor],
  [60_000, '#86efac'],
  [30_000, '#3b82f6'],
  [0, '#ef4444'],
];

/** Pesos of the company. */
const COMPANY_STEPS: Steps = [
  [50_000_000, '#10b981'],
  [40_000_000, '#86efac'],
  [30_000_000, '#3b82f6'],
  [20_000_000, '#f97316'],
  [0, '#ef4444'],
];

/** The lightest and the darkest colour of the mode "gradient". */
export const gradientEnds = (baseColor: string) => ({
  low: tintColor(baseColor, 0.42),
  high: shadeColor(baseColor, 0.24),
});

/** How a chart colours its values; `maxValue` is its largest. */
export function valueColorer(rules: ColorRules, maxValue: number): (value: number) => string {
  const { baseColor, barColorMode: mode, customBarColor, customBarColors } = rules;
  const bySteps = (steps: Steps) => (value: number) =>
    (steps.find(([threshold]) => value >= threshold) ?? steps.at(-1))?.[1] ?? baseColor;

  if (mode === 'single' && customBarColor) return () => customBarColor;
  if (mode === 'gradient') {
    const { low, high } = gradientEnds(baseColor);
    return (value) => mixColors(low, high, value / maxValue);
  }
  if (mode === 'custom' && customBarColors?.length) {
    const steps = customBarColors.map(({ threshold, color }) => [threshold, color] as const);
    return bySteps(steps.sort(([a], [b]) => b - a));
  }
  if (rules.dailyBreakdown) return (value) => bySteps(DAY_STEPS)(value / maxValue);
  if (rules.kpiField === 'cli_historico_compras') return bySteps(clientSteps('#15803d'));
  return bySteps(rules.viewContext === 'CLIENT' ? clientSteps('#10b981') : COMPANY_STEPS);
}
