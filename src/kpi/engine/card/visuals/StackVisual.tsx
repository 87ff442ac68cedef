/*
 * Shows progress as a grid of blocks, lit in order from the first.
 */
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import styles from '@/kpi/engine/card/visuals/cardVisuals.module.css';
import { Meter } from '@/kpi/engine/card/visuals/Meter';
import { litCount, positions, scaledSize } from '@/kpi/engine/card/visuals/visualGeometry';

const BLOCKS = 24;

export function StackVisual({ view }: CardViewProps) {
  // Rounded to whole blocks: 50 lights 12, 1 lights none, and 98 gives 23.52 and so lights all 24.
  const lit = litCount(view.barPercent, BLOCKS);
  return (
    <Meter view={view}>
      <div className={styles.stack} style={{ gridAutoRows: scaledSize(13, 8, view.scale) }}>
        {positions(BLOCKS).map((place) => (
          <i key={place} data-lit={place < lit} />
        ))}
      </div>
    </Meter>
  );
}
