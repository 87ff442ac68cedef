/*
 * Fills the disc of FilledDisc with a slice that grows clockwise from the top, drawn as a thick
 * Arc; at 0 there is no slice.
 */
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { Arc } from '@/kpi/engine/card/visuals/Arc';
import styles from '@/kpi/engine/card/visuals/cardVisuals.module.css';
import { FilledDisc } from '@/kpi/engine/card/visuals/FilledDisc';

export function PieVisual({ view }: CardViewProps) {
  return (
    <FilledDisc view={view}>
      <svg className={styles.pie} viewBox="-16 -16 32 32" aria-hidden="true">
        <Arc r={16} strokeWidth={10} percent={view.barPercent} />
      </svg>
    </FilledDisc>
  );
}
