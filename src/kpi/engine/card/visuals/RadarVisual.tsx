/*
 * Shows progress as a hexagon growing over five nested ones, with percentage, caption and value as
 * figures and the goal line below them in the layout call.
 */
import { CardFoot } from '@/kpi/engine/card/CardFoot';
import { wholePercentText } from '@/kpi/engine/card/cardFigures';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { GoalLine } from '@/kpi/engine/card/GoalLine';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import { layoutCardVisual } from '@/kpi/engine/card/layoutCardVisual';
import { ValueText } from '@/kpi/engine/card/ValueText';
import styles from '@/kpi/engine/card/visuals/cardVisuals.module.css';
import { FadingGradient } from '@/kpi/engine/card/visuals/FadingGradient';
import {
  hexagonPoints,
  RADAR_RADIUS,
  radarLevels,
  scaledSize,
} from '@/kpi/engine/card/visuals/visualGeometry';

export function RadarVisual({ view }: CardViewProps) {
  const { barPercent } = view;
  // Gradient ids are shared by the whole page, so the instanceId keeps cards apart.
  const fillId = `radarFill-${view.instanceId}`;
  // radarLevels runs outwards, and SVG paints later shapes on top, so the order is reversed to
  // keep the small hexagons visible over the large. At 70 the levels for 20, 40 and 60 are lit,
  // and the progress hexagon has a radius of 52 * 70 / 100 = 36.4. At 0 it is left out, as it
  // would shrink to a point.
  const radar = (
    <svg
      className={styles.radar}
      width={scaledSize(120, 82, view.scale)}
      viewBox="0 0 120 120"
      aria-hidden="true"
    >
      <FadingGradient id={fillId} from={0.65} to={0.2} />
      {radarLevels(barPercent)
        .reverse()
        .map(({ points, isLit, opacity }) => (
          <polygon key={points} points={points} data-lit={isLit} opacity={opacity} />
        ))}
      {barPercent > 0 && (
        <polygon
          points={hexagonPoints((RADAR_RADIUS * barPercent) / 100)}
          fill={`url(#${fillId})`}
        />
      )}
    </svg>
  );
  const figures = (
    <>
      <ValueText text={wholePercentText(view.percent)} size="1.9rem" />
      <p className={shared.caption}>RADAR KPI</p>
      <ValueText text={view.valueText} size="1.05rem" />
    </>
  );
  return (
    <>
      {layoutCardVisual(view, radar, figures, <GoalLine view={view} />)}
      <CardFoot view={view} />
    </>
  );
}
