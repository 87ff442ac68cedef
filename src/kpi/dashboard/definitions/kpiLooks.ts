/*
 * Lists the choices that the builders offer for the look and period of cards and charts, and turns
 * two kinds of stored word into something that can be drawn. The lists are plain data in display
 * order, each pairing a stored id with a Spanish label. `normalizeVisualType` brings older words
 * to ids of `KPI_VISUAL_TYPES`, and `chartPaletteColor` resolves an id of `KPI_CHART_PALETTES` to
 * a colour. Neither function throws on an unknown word: the first passes it on, the second falls
 * back to the default colour.
 */
import type { KpiColorMode } from '@/kpi/dashboard/definitions/colorRanges';
import { isHexColor } from '@/kpi/dashboard/definitions/hexColors';
import { DEFAULT_CARD_COLOR } from '@/kpi/engine/commercialCycle';

/** A choice of a builder; the id is what a definition stores. */
export interface KpiLookOption {
  /**
   * Renaming an id leaves stored definitions with a word that its list no longer knows, which then
   * needs a translation such as that in `normalizeVisualType`. Labels can change freely.
   */
  id: string;
  label: string;
}

export interface KpiDescribedOption extends KpiLookOption {
  description: string;
}

/** Visuals of a number card. */
export const KPI_VISUAL_TYPES: readonly KpiLookOption[] = [
  { id: 'NUMBER', label: 'Dato Simple' },
  { id: 'DONUT', label: 'Circular Completo' },
  { id: 'SOLID_BAR', label: 'Barra Sólida' },
  { id: 'LIQUID', label: 'Líquido (Ola)' },
  { id: 'RADAR_HEX', label: 'Radar Hexagonal' },
  { id: 'SEGMENT_RING', label: 'Anillo Segmentado' },
  { id: 'TARGET_POINTER', label: 'Escala con Puntero' },
  { id: 'STACK_METER', label: 'Bloques KPI' },
  { id: 'DUAL_ARC', label: 'Doble Arco' },
];

/**
 * The ids are typed as `KpiColorMode`, so a misspelt one doesn't compile; the ids of the other
 * lists are plain strings and have no such check.
 */
export const KPI_COLOR_MODES: readonly { id: KpiColorMode; label: string }[] = [
  { id: 'FIXED', label: 'Fijo (Icono)' },
  { id: 'PERCENTAGE', label: 'Por % Cumplimiento' },
  { id: 'VALUE', label: 'Por Valor Métrica' },
];

/** Their drawings are in `chartTypeIcons`. */
export const KPI_CHART_TYPES: readonly KpiDescribedOption[] = [
  { id: 'BAR', label: 'Barras', description: 'Comparación vertical' },
  { id: 'HORIZONTAL_BAR', label: 'Barras H.', description: 'Comparación horizontal' },
  { id: 'LINE', label: 'Líneas', description: 'Tendencias' },
  { id: 'AREA', label: 'Área', description: 'Volumen acumulado' },
  { id: 'DONUT', label: 'Donut', description: 'Participación por categoría' },
  { id: 'SIMPLE_LIST', label: 'Lista', description: 'Lista simple por valor' },
  { id: 'SPLINE_PRO', label: 'Spline Pro', description: 'Curva suave con glow' },
  { id: 'PARETO', label: 'Pareto', description: 'Participación y acumulado 80/20' },
  { id: 'HEATMAP', label: 'Mosaico', description: 'Tarjetas de intensidad comparables' },
  {
    id: 'PRODUCT_TREND',
    label: 'Lollipop',
    description: 'Ranking profesional con líneas y puntos',
  },
  { id: 'TREEMAP', label: 'Treemap', description: 'Composición proporcional de valores' },
];

/** Retired chart types, read as "LINE". */
export const LEGACY_LINE_CHART_TYPES: readonly string[] = ['RIBBON_WAVE', 'TREND_BAND', 'DOT_AREA'];

/** `scale` is the factor on the chart and its texts. */
export const KPI_CHART_SIZES: readonly (KpiLookOption & { scale: number })[] = [
  { id: 'mini', label: 'Mini', scale: 0.6 },
  { id: 'compact', label: 'Pequeño', scale: 0.8 },
  { id: 'normal', label: 'Normal', scale: 1 },
  { id: 'large', label: 'Grande', scale: 1.35 },
  { id: 'xlarge', label: 'XL', scale: 1.7 },
];

/** A card's visual comes in the sizes of a chart. */
export const KPI_CARD_SIZES: readonly KpiLookOption[] = KPI_CHART_SIZES;

/**
 * 'CUSTOM' is the one choice whose id names no span of time by itself.
 */
export const KPI_PERIODS: readonly KpiLookOption[] = [
  { id: 'TODAY', label: 'Hoy' },
  { id: 'YESTERDAY', label: 'Ayer' },
  { id: 'WEEK', label: 'Esta Semana' },
  { id: 'LAST_WEEK', label: 'Semana Pasada' },
  { id: 'MONTH', label: 'Mes Actual' },
  { id: 'LAST_MONTH', label: 'Mes Pasado' },
  { id: 'YEAR', label: 'Año Actual' },
  { id: 'LAST_YEAR', label: 'Año Pasado' },
  { id: 'ALL_TIME', label: 'Todo el Historial' },
  { id: 'CUSTOM', label: 'Personalizado' },
];

/** The last one, "custom", stands for a free colour. */
export const KPI_CHART_PALETTES: readonly (KpiLookOption & { color: string })[] = [
  { id: 'green', label: 'Verde', color: '#10b981' },
  { id: 'blue', label: 'Azul', color: '#3b82f6' },
  { id: 'purple', label: 'Púrpura', color: '#8b5cf6' },
  { id: 'orange', label: 'Naranja', color: '#f59e0b' },
  { id: 'red', label: 'Rojo', color: '#ef4444' },
  { id: 'teal', label: 'Teal', color: '#14b8a6' },
  { id: 'pink', label: 'Rosa', color: '#ec4899' },
  { id: 'slate', label: 'Gris', color: '#64748b' },
  { id: 'custom', label: 'Personalizado', color: '#3b82f6' },
];

/**
 * These lower-case ids are a different set from `KPI_COLOR_MODES` and can't be passed off as one:
 * `normalizeColorMode` would turn 'gradient' into 'FIXED'. The id 'custom' also occurs in
 * `KPI_CHART_PALETTES`, where it means a free colour and not thresholds.
 */
export const KPI_CHART_COLOR_MODES: readonly KpiDescribedOption[] = [
  { id: 'auto', label: 'Automático', description: 'Colores según valor del grafico' },
  { id: 'single', label: 'Color Único', description: 'Un solo color para todo el grafico' },
  { id: 'gradient', label: 'Gradiente', description: 'Gradiente basado en el color del grafico' },
  { id: 'custom', label: 'Personalizado', description: 'Define umbrales de color del grafico' },
];

/** The id is the colour itself. */
export const KPI_CHART_SWATCHES: readonly KpiLookOption[] = [
  { id: '#10b981', label: 'Verde' },
  { id: '#3b82f6', label: 'Azul' },
  { id: '#8b5cf6', label: 'Púrpura' },
  { id: '#f59e0b', label: 'Naranja' },
  { id: '#ef4444', label: 'Rojo' },
  { id: '#14b8a6', label: 'Teal' },
  { id: '#ec4899', label: 'Rosa' },
  { id: '#64748b', label: 'Gris' },
  { id: '#06b6d4', label: 'Cyan' },
  { id: '#84cc16', label: 'Lima' },
];

/** Maps the two older words "THERMOMETER" and "STEP_PROGRESS"; any other comes back unchanged. */
export function normalizeVisualType(word: string): string {
  // The comparison is exact, so 'thermometer' in lower case comes back as it is. The result isn't
  // checked against `KPI_VISUAL_TYPES`, so a caller must be ready for a word that the list doesn't
  // hold.
  if (word === 'THERMOMETER') return 'TARGET_POINTER';
  return word === 'STEP_PROGRESS' ? 'STACK_METER' : word;
}

/** The colour of a palette, or for "custom" the chart's own; blue when there is no such colour. */
export function chartPaletteColor(paletteId: string | undefined, customColor?: string): string {
  // 'custom' is settled before the lookup, since its row in the list has a colour of its own that
  // would otherwise hide the chart's. With '#abc' the result is '#abc'; with 'red' or nothing it
  // is the default.
  if (paletteId === 'custom') return isHexColor(customColor) ? customColor : DEFAULT_CARD_COLOR;
  // A missing or unknown id finds no row, and the default stands in.
  return KPI_CHART_PALETTES.find(({ id }) => id === paletteId)?.color ?? DEFAULT_CARD_COLOR;
}
