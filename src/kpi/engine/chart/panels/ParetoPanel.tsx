/*
 * Shows how much of the total the largest points make together. Ranking works out each row's share
 * and running total over all displayed points, and only then is the list cut to the panel's limit.
 * The last row kept thus gives the coverage, which feeds the pill and the bar above the list,
 * where a mark stands at the reference share.
 */
import { clamp } from '@/core/functions/clamp';
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import { formatShare } from '@/kpi/engine/chart/chartValueTexts';
import { PanelCard } from '@/kpi/engine/chart/panels/PanelCard';
import { PointButton } from '@/kpi/engine/chart/panels/PointButton';
import {
  barWidth,
  largestValue,
  rankedRows,
  withinLimit,
} from '@/kpi/engine/chart/panels/rankedRows';
import { WindowedRows } from '@/kpi/engine/chart/WindowedRows';
import styles from './ParetoPanel.module.css';

/** Per cent of the total that the few important points make. */
const REFERENCE = 80;

/** Shares and running total of the largest points. Draws the chart model around it. */
export function ParetoPanel() {
  const { displayedPoints, panelLimits, domainNoun, figures, isPeriodTotal } = useChartModel();
  // Values of 50, 30 and 20 give running totals of 50, 80 and 100. Cutting first would shrink the
  // total and make the coverage of any positive list read 100.
  const rows = withinLimit(rankedRows(displayedPoints), panelLimits.pareto);
  // An empty list counts as 0. If the rows kept make 72% of the total, the pill is amber; from 80
  // on it is green.
  const coverage = rows.at(-1)?.cumulative ?? 0;
  // Scales the row bars, so a positive first row of at least 1 fills its track even when its share
  // of the total is small. The leading mark goes by running total instead: with totals of 55 and
  // 85 only the first row has it, as the second passes 80.
  const largest = largestValue(rows);
  return (
    <PanelCard
      panel="pareto"
      title={`Pareto de ${domainNoun}`}
      subtitle="Participación individual y venta acumulada"
      limitName={`Cantidad de ${domainNoun} en Pareto`}
      pill={{
        // The largest twenty are not all that was sold.
        text: `${formatShare(coverage)} ${isPeriodTotal ? 'cubierto' : 'de los mostrados'}`,
        tone: coverage >= REFERENCE ? 'green' : 'amber',
      }}
      isEmpty={!rows.length}
      emptyText={`No hay ${domainNoun} para construir el Pareto.`}
    >
      <div className={styles.coverage}>
        <span className={styles.covered} style={{ width: `${clamp(coverage, 0, 100)}%` }} />
        <span
          className={styles.reference}
          style={{ left: `${REFERENCE}%` }}
          title="Referencia 80%"
        />
      </div>
      <WindowedRows className="pareto-list" items={rows} rowHeight={42}>
        {({ rank, displayLabel, value, percentage, cumulative, source }) => (
          <PointButton
            key={rank}
            point={source}
            className={`pareto-row ${styles.row}`}
            title={displayLabel}
          >
            <span className={styles.label}>
              <b data-leading={cumulative <= REFERENCE}>{rank}</b>
              <span className="cut">{displayLabel}</span>
            </span>
            <span className={styles.shares}>
              <span className="pareto-bar-track">
                <span className="pareto-bar-fill" style={{ width: barWidth(value, largest) }} />
              </span>
              <span>{formatShare(percentage)} individual</span>
              <span>{formatShare(cumulative)} acumulado</span>
            </span>
            <span>{figures.formatChartValue(value, true)}</span>
          </PointButton>
        )}
      </WindowedRows>
    </PanelCard>
  );
}
