/*
 * Lays out a card's secondary metrics in the order of the list, one entry each, and leaves no
 * empty box when the list is empty.
 */
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { SubMetricEntry } from '@/kpi/engine/card/SubMetricEntry';
import styles from '@/kpi/engine/card/SubMetricsBlock.module.css';

/** Nothing without secondary metrics. */
export function SubMetricsBlock({ view: { subMetricsList } }: CardViewProps) {
  if (subMetricsList.length === 0) return null;
  // An empty id falls back to the metric's place as its key.
  return (
    <div className={`kpi-submetrics ${styles.block}`}>
      {subMetricsList.map((metric, place) => (
        <SubMetricEntry key={metric.id || place} metric={metric} />
      ))}
    </div>
  );
}
