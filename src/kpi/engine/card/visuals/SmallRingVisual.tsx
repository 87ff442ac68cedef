/*
 * Shows a card as a small ring with the percentage inside, and value, goal line and sales day chip
 * in the shared layout.
 */
import { CardFoot } from '@/kpi/engine/card/CardFoot';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { GoalLine } from '@/kpi/engine/card/GoalLine';
import { layoutCardVisual } from '@/kpi/engine/card/layoutCardVisual';
import { SalesDayChip } from '@/kpi/engine/card/SalesDayChip';
import { ValueText } from '@/kpi/engine/card/ValueText';
import { Arc } from '@/kpi/engine/card/visuals/Arc';
import styles from '@/kpi/engine/card/visuals/cardVisuals.module.css';
import { RoundDrawing } from '@/kpi/engine/card/visuals/RoundDrawing';
import { scaledSize } from '@/kpi/engine/card/visuals/visualGeometry';

/**
 * Half the stroke of 4 lies outside the radius, so the ring ends at 17.9155, just within the 18 of
 * the viewBox. A larger radius or stroke would be cut off.
 */
const RADIUS = 15.9155;

export function SmallRingVisual({ view }: CardViewProps) {
  // Track and Arc must share the radius to cover each other.
  const ring = (
    <RoundDrawing size={scaledSize(80, 54, view.scale)} percent={view.percent} figureSize="0.9rem">
      <svg viewBox="-18 -18 36 36" strokeWidth={4} aria-hidden="true">
        <circle className={styles.groove} r={RADIUS} />
        <Arc r={RADIUS} percent={view.barPercent} />
      </svg>
    </RoundDrawing>
  );
  return (
    <>
      {layoutCardVisual(
        view,
        ring,
        <ValueText text={view.valueText} />,
        <>
          <GoalLine view={view} />
          <SalesDayChip view={view} />
        </>,
      )}
      <CardFoot view={view} />
    </>
  );
}
