/*
 * Draws one legend entry of the donut: numbered name, bar, value and share, in the colour of its
 * slice. The product domain adds a line with presentation and units.
 */
import { formatDecimal } from '@/core/formatting/numberFormats';
import { cutLabel, presentationOf, unitsOf } from '@/kpi/engine/chart/chartLabels';
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import { formatShare } from '@/kpi/engine/chart/chartValueTexts';
import { type DonutSlice, donutLabelMax } from '@/kpi/engine/chart/plots/donutSlices';
import { toneStyle } from '@/kpi/engine/chart/toneStyle';
import styles from './DonutChart.module.css';

export function DonutLegendRow({ slice, index }: { slice: DonutSlice; index: number }) {
  const { figures, measuredWidth, compactMode, isProductDomain } = useChartModel();
  const { label, numericValue, details } = slice.point;
  // Only the first detail counts. Without a unit count the point's own value is shown as units,
  // whereas a count of 0 stays 0.
  const detail = details?.[0];
  // The slice's pct is a fraction, so 0.25 reads as 25%. At 0.01 the text says 1% but the bar is
  // drawn at 3%.
  return (
    <li className={styles.row} title={label} style={toneStyle(slice.color)}>
      <div>
        <span className={styles.name}>
          {index + 1}. {cutLabel(label, donutLabelMax(measuredWidth, compactMode, isProductDomain))}
        </span>
        {isProductDomain ? (
          <small>
            {presentationOf(detail) || 'Sin presentacion'} •{' '}
            {formatDecimal(unitsOf(detail) ?? numericValue)} Und
          </small>
        ) : null}
        <span className={styles.bar}>
          <span style={{ width: `${Math.max(3, slice.pct * 100)}%` }} />
        </span>
      </div>
      <div className="num">
        <b>{figures.formatChartValue(numericValue, true)}</b>
        <small>{formatShare(slice.pct * 100)}</small>
      </div>
    </li>
  );
}
