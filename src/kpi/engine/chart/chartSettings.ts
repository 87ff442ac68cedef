import type { CSSProperties } from 'react';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { clamp } from '@/core/functions/clamp';
import { DEFAULT_CHART_COLOR } from '@/kpi/engine/chart/chartColors';
import type { ChartDomain, KpiChartProps } from '@/kpi/engine/chart/chartModel';

/** What follows from a chart's props alone. */
export interface ChartSettings {
  baseColor: string;
  chartDomain: ChartDomain;
  /** Scores of 0 to 100. */
  isScoreChart: boolean;
  isProductDomain: boolean;
  /** Plural for captions: "productos", "vendedores", …, "elementos". */
  domainNoun: string;
  showControls: boolean;
  showDetailPanel: boolean;
  /** Controls or detail panel are hidden. */
  compactMode: boolean;
  /** Pixels on the screen for one pixel of the chart. */
  zoom: number;
  contentStyleWithZoom: CSSProperties;
  lineWidth: number;
  showPoints: boolean;
  pointStroke: number;
  showFill: boolean;
  fillSizePct: number;
}

/** The first word that the key holds decides: "chart_clientes_segmentos" is about segments. */
const DOMAINS: readonly (readonly [word: string, domain: ChartDomain, noun?: string])[] = [
  ['segment', 'segmentos', 'segmentos'],
  ['pdv', 'pdv'],
  ['producto', 'productos', 'productos'],
  ['vendedor', 'vendedores', 'vendedores'],
  ['cliente', 'clientes', 'clientes'],
  ['entrega', 'entregas', 'entregas'],
  ['venta', 'ventas'],
];

const SIZE_FACTORS = new Map([
  ['mini', 0.6],
  ['compact', 0.8],
  ['small', 0.8],
  ['pequeno', 0.8],
  ['pequeño', 0.8],
  ['large', 1.35],
  ['grande', 1.35],
  ['xlarge', 1.7],
  ['xl', 1.7],
]);

export function chartDomainOf(
  metricKey: string | undefined,
): Pick<ChartSettings, 'chartDomain' | 'domainNoun'> {
  const [, chartDomain = 'general', domainNoun = 'elementos'] =
    DOMAINS.find(([word]) => metricKey?.includes(word)) ?? [];
  return { chartDomain, domainNoun };
}

export function readChartSettings(props: KpiChartProps): ChartSettings {
  const { kpiField, chartSize, contentStyle, showControls = true, showDetailPanel = true } = props;
  const { chartDomain, domainNoun } = chartDomainOf(kpiField);
  const ownZoom = toFiniteNumber(contentStyle?.zoom);
  const sizeFactor = SIZE_FACTORS.get(chartSize?.trim().toLowerCase() ?? '') ?? 1;
  const zoom = (ownZoom > 0 ? ownZoom : 1) * sizeFactor;
  return {
    baseColor: props.baseColor || DEFAULT_CHART_COLOR,
    chartDomain,
    isScoreChart: chartDomain === 'pdv',
    isProductDomain: chartDomain === 'productos',
    domainNoun,
    showControls,
    showDetailPanel,
    compactMode: !showControls || !showDetailPanel,
    zoom,
    contentStyleWithZoom: { ...contentStyle, zoom: Math.abs(zoom - 1) > 0.001 ? zoom : undefined },
    lineWidth: clamp(toFiniteNumber(props.lineStrokeWidth) || 3.4, 1, 10),
    showPoints: props.showLinePoints !== false,
    pointStroke: clamp(toFiniteNumber(props.pointStrokeWidth) || 2, 0.8, 6),
    showFill: props.showLineFill !== false,
    fillSizePct: clamp(toFiniteNumber(props.lineFillSize) || 100, 10, 100),
  };
}
