/*
 * Draws the ring that DonutVisual and PerfectDeliveryRing share.
 */
import { toBarPercent } from '@/kpi/engine/card/cardFigures';
import { Arc } from '@/kpi/engine/card/visuals/Arc';
import styles from '@/kpi/engine/card/visuals/cardVisuals.module.css';
import { RoundDrawing } from '@/kpi/engine/card/visuals/RoundDrawing';
import { scaledSize } from '@/kpi/engine/card/visuals/visualGeometry';

/** The arc stops at a full ring; the figure doesn't. */
export function Ring({ percent, scale }: { percent: number; scale: number }) {
  // RoundDrawing gets percent as it came and Arc gets it through toBarPercent, so callers may pass
  // either a raw or a limited percentage.
  return (
    <RoundDrawing size={scaledSize(140, 84, scale)} percent={percent} figureSize="1.8rem">
      <svg viewBox="-50 -50 100 100" strokeWidth={12} strokeLinecap="round" aria-hidden="true">
        <circle className={styles.groove} r={40} />
        <Arc r={40} percent={toBarPercent(percent)} />
      </svg>
    </RoundDrawing>
  );
}
