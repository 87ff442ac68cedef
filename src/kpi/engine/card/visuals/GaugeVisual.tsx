/*
 * Shows a card as a half-ring gauge with the percentage as text, and hands it to the shared layout
 * with value and sales day chip.
 */
import { CardFoot } from '@/kpi/engine/card/CardFoot';
import { wholePercentText } from '@/kpi/engine/card/cardFigures';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { layoutCardVisual } from '@/kpi/engine/card/layoutCardVisual';
import { SalesDayChip } from '@/kpi/engine/card/SalesDayChip';
import { ValueText } from '@/kpi/engine/card/ValueText';
import { Arc } from '@/kpi/engine/card/visuals/Arc';
import styles from '@/kpi/engine/card/visuals/cardVisuals.module.css';
import { scaledSize } from '@/kpi/engine/card/visuals/visualGeometry';

/** The upper half of a ring, filled from the left. */
export function GaugeVisual({ view }: CardViewProps) {
  // Arc measures a whole circle, so the percentage is halved: 60 becomes 30, which is 60% of the
  // upper half. Its transform replaces Arc's own and moves the start to the left end. The viewBox
  // goes 6.25 below the centre line, because the round ends of a stroke 12 wide reach 6 below it.
  const gauge = (
    <div className={styles.gauge} style={{ width: scaledSize(160, 98, view.scale) }}>
      <svg viewBox="-50 -50 100 56.25" strokeWidth={12} strokeLinecap="round" aria-hidden="true">
        <path className={styles.groove} d="M-40 0a40 40 0 0 1 80 0" />
        <Arc r={40} percent={view.barPercent / 2} transform="rotate(180)" />
      </svg>
      <b>{wholePercentText(view.percent)}</b>
    </div>
  );
  return (
    <>
      {layoutCardVisual(
        view,
        gauge,
        <ValueText text={view.valueText} size="1.4rem" />,
        <SalesDayChip view={view} />,
      )}
      <CardFoot view={view} withDescription />
    </>
  );
}
