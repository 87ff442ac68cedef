/*
 * Shows progress as a bar with a pointer at the end of its fill and a labelled scale.
 */
import { CardBar } from '@/kpi/engine/card/CardBar';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import styles from '@/kpi/engine/card/visuals/cardVisuals.module.css';
import { Meter } from '@/kpi/engine/card/visuals/Meter';
import { scaledSize } from '@/kpi/engine/card/visuals/visualGeometry';

/**
 * Each mark is both label and position in per cent, so 25 stands a quarter along, on the same
 * measure as bar and pointer.
 */
const MARKS = [0, 25, 50, 75, 100];

export function PointerVisual({ view }: CardViewProps) {
  return (
    <Meter view={view}>
      <div className={styles.scale} aria-hidden="true">
        <CardBar
          percent={view.barPercent}
          height={scaledSize(10, 7, view.scale)}
          gradient="var(--fade-right)"
        />
        <i style={{ left: `${view.barPercent}%` }} />
        {MARKS.map((mark) => (
          <span key={mark} style={{ left: `${mark}%` }}>
            {mark}
          </span>
        ))}
      </div>
    </Meter>
  );
}
