/*
 * Shows progress as a row of columns of uneven height, lit from the left.
 */
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import styles from '@/kpi/engine/card/visuals/cardVisuals.module.css';
import { Meter } from '@/kpi/engine/card/visuals/Meter';
import { pulseColumns, scaledSize } from '@/kpi/engine/card/visuals/visualGeometry';

export function PulseVisual({ view }: CardViewProps) {
  // At 50, 7 of the 14 columns are lit. At 0 the first one still is, as pulseColumns lights at
  // least one.
  return (
    <Meter view={view}>
      <div className={styles.pulse} style={{ height: scaledSize(88, 56, view.scale) }}>
        {pulseColumns(view.barPercent, view.scale).map(({ place, isLit, height }) => (
          <i key={place} data-lit={isLit} style={{ height }} />
        ))}
      </div>
    </Meter>
  );
}
