/*
 * Shows progress as a ring of short radial strokes that light up clockwise from the top, with the
 * percentage and a caption in its centre.
 */
import { CardFoot } from '@/kpi/engine/card/CardFoot';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { GoalLine } from '@/kpi/engine/card/GoalLine';
import { layoutCardVisual } from '@/kpi/engine/card/layoutCardVisual';
import { ValueText } from '@/kpi/engine/card/ValueText';
import styles from '@/kpi/engine/card/visuals/cardVisuals.module.css';
import { RoundDrawing } from '@/kpi/engine/card/visuals/RoundDrawing';
import { ringTicks, scaledSize } from '@/kpi/engine/card/visuals/visualGeometry';

export function SegmentRingVisual({ view }: CardViewProps) {
  // At 50, 16 of the 32 ticks are lit, and their opacity rises from 0.64 towards 1. The viewBox
  // has to stay 120 by 120, because ringTicks places its paths round the point 60,60.
  const ring = (
    <RoundDrawing
      size={scaledSize(170, 98, view.scale)}
      percent={view.percent}
      figureSize="1.9rem"
      caption="ANILLO KPI"
    >
      <svg className={styles.ticks} viewBox="0 0 120 120" aria-hidden="true">
        {ringTicks(view.barPercent).map(({ path, isLit, opacity }) => (
          <path key={path} d={path} data-lit={isLit} opacity={opacity} />
        ))}
      </svg>
    </RoundDrawing>
  );
  return (
    <>
      {layoutCardVisual(
        view,
        ring,
        <ValueText text={view.valueText} size="1.15rem" />,
        <GoalLine view={view} />,
      )}
      <CardFoot view={view} />
    </>
  );
}
