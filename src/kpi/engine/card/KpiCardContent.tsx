/*
 * Picks the component that draws a card's content and gives it the card's colours and sizes. A
 * metric with a view of its own comes first, then a series drawn as a chart, then the choice by
 * value, visual and cycle. Except for the chart, the chosen view sits in a box whose custom
 * properties its style sheets can read.
 */
import type { ComponentType, CSSProperties } from 'react';
import { DEFAULT_GOAL_COLOR } from '@/kpi/engine/card/buildCardView';
import { ClientLocationCard } from '@/kpi/engine/card/ClientLocationCard';
import { CycleCountdown } from '@/kpi/engine/card/CycleCountdown';
import { CycleTimeline } from '@/kpi/engine/card/CycleTimeline';
import { PERFECT_DELIVERY_KEY } from '@/kpi/engine/card/cardColors';
import type { CardView, CardViewProps } from '@/kpi/engine/card/cardView';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import { PlainValue } from '@/kpi/engine/card/PlainValue';
import { SegmentChannelCard } from '@/kpi/engine/card/SegmentChannelCard';
import { SeriesChart } from '@/kpi/engine/card/SeriesChart';
import { SeriesList } from '@/kpi/engine/card/SeriesList';
import { drawsSeriesAsChart, isChartLike } from '@/kpi/engine/card/seriesCharts';
import { isSeries } from '@/kpi/engine/card/seriesValue';
import { TopZoneCard } from '@/kpi/engine/card/TopZoneCard';
import { TwoLineValue } from '@/kpi/engine/card/TwoLineValue';
import { CARD_VISUALS } from '@/kpi/engine/card/visuals/cardVisuals';
import { PerfectDeliveryRing } from '@/kpi/engine/card/visuals/PerfectDeliveryRing';

/**
 * The order decides. Series go before the line-break test, which would also catch those of several
 * lines, and the cycle's timeline goes before the general visuals. The visual is looked up exactly
 * as written, so "donut" in lower case finds none and falls through to the views below.
 */
function chooseView({ kpi, val, cycleDays }: CardView): ComponentType<CardViewProps> {
  if (isSeries(val)) return SeriesList;
  if (typeof val === 'string' && val.includes('\n')) return TwoLineValue;
  if (cycleDays && kpi.chartType === 'BULLET') return CycleTimeline;
  const visual = CARD_VISUALS.get(kpi.chartType);
  if (visual) return visual;
  if (kpi.fieldKey === PERFECT_DELIVERY_KEY) return PerfectDeliveryRing;
  return cycleDays ? CycleCountdown : PlainValue;
}

/** Metrics with a content of their own, whatever the visual and the value. */
const OWN_VIEWS = new Map<string, ComponentType<CardViewProps>>([
  ['cli_segmento', SegmentChannelCard],
  ['cli_canal', SegmentChannelCard],
  ['ven_top_zona', TopZoneCard],
  ['cli_datos_ubicacion', ClientLocationCard],
]);

/** Stored colours travel as custom properties, which the sheets use where only a colour can stand. */
function lookOf(view: CardView): CSSProperties {
  // The spread comes first, so the view's alignment wins over one in the stored style. Properties
  // left undefined are not set, which lets the style sheet's own value apply.
  return {
    ...view.contentStyle,
    textAlign: view.align,
    '--box-align': view.boxAlign,
    '--columns': view.gridCols,
    '--value-size': view.valueFontSize,
    '--theme-color': view.themeColor,
    '--accent-color': view.accentColor,
    '--value-color': view.cardTextColor,
    // The builder's default is too pale to read; the sheet has a deeper grey for it.
    '--goal-color': view.targetTextColor === DEFAULT_GOAL_COLOR ? undefined : view.targetTextColor,
  };
}

export function KpiCardContent({ view }: CardViewProps) {
  const { kpi, val } = view;
  const ownView = OWN_VIEWS.get(kpi.fieldKey);
  // A series of no lines is an empty text.
  const isChart = isSeries(val) ? drawsSeriesAsChart(view) : val === '' && isChartLike(view);
  if (!ownView && isChart) return <SeriesChart view={view} />;
  // The capital matters: JSX takes a lower-case tag for an HTML element, not for this variable.
  const View = ownView ?? chooseView(view);
  return (
    <div className={shared.content} style={lookOf(view)}>
      <View view={view} />
    </div>
  );
}
