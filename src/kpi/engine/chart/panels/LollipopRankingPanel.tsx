/*
 * Draws a searchable ranking with one bar per row. The displayed points are ranked first, then
 * filtered by the search text, then cut to the panel's limit, and that order decides what the
 * numbers mean. The search text lives in the chart model, so typing updates the model and the rows
 * are worked out again from it.
 */
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import { formatShare } from '@/kpi/engine/chart/chartValueTexts';
import { PanelCard } from '@/kpi/engine/chart/panels/PanelCard';
import { PointButton } from '@/kpi/engine/chart/panels/PointButton';
import {
  barWidth,
  largestValue,
  rankedRows,
  searchRows,
  withinLimit,
} from '@/kpi/engine/chart/panels/rankedRows';
import { WindowedRows } from '@/kpi/engine/chart/WindowedRows';
import styles from './LollipopRankingPanel.module.css';
import panelStyles from './panels.module.css';

/**
 * Colours go by place in the list shown and start over after eight, so place 8 has the colour of
 * place 0. A search can therefore change the colour of a point, though not its rank.
 */
const LIST_PALETTE = [
  '#0F766E',
  '#2563EB',
  '#7C3AED',
  '#EA580C',
  '#DB2777',
  '#0891B2',
  '#65A30D',
  '#DC2626',
];

/** Ranking with search. Draws the chart model around it. */
export function LollipopRankingPanel() {
  const chart = useChartModel();
  const { domainNoun, figures, rankingSearchText, setRankingSearchText } = chart;
  // Ranking before the search keeps rank and share relative to all displayed points: the seventh
  // largest still reads #7 when it is the sole match.
  const found = searchRows(rankedRows(chart.displayedPoints), rankingSearchText);
  // Cutting after the search lets a match far down the ranking appear. With 35 matches and a limit
  // of 20, the pill counts 20 rows while the search bar reports 35 found.
  const rows = withinLimit(found, chart.panelLimits.lollipop);
  // Bars are measured against the first row left, not the overall leader. If that row is 200, a
  // value of 50 fills 25% of the track.
  const largest = largestValue(rows);
  return (
    <PanelCard
      panel="lollipop"
      title="Ranking Lollipop"
      subtitle="Comparación limpia de magnitud, posición y participación"
      limitName={`Cantidad de ${domainNoun} en Lollipop`}
      pill={{ text: `${rows.length} ${domainNoun}`, tone: 'violet' }}
      tools={
        <div className="search-bar">
          <input
            type="search"
            placeholder="Buscar"
            aria-label={`Buscar ${domainNoun} en el ranking`}
            value={rankingSearchText}
            onChange={({ target }) => setRankingSearchText(target.value)}
          />
          <button className="btn small" type="button" onClick={() => setRankingSearchText('')}>
            Todos
          </button>
          <span className={panelStyles.pill}>{found.length} encontrados</span>
        </div>
      }
      isEmpty={!rows.length}
      emptyText="No hay información para construir el ranking."
    >
      <WindowedRows className={styles.list} items={rows} rowHeight={42}>
        {(row, place) => (
          <PointButton
            key={place}
            point={row.source}
            className={styles.row}
            title={row.displayLabel}
            style={{ color: LIST_PALETTE[place % LIST_PALETTE.length] }}
          >
            <span className={styles.label}>
              <b>#{row.rank}</b>
              <span className={styles.words}>
                {row.name}
                {row.presentation ? <small>{row.presentation}</small> : null}
              </span>
            </span>
            <span className={styles.track}>
              <span style={{ width: barWidth(row.value, largest) }} />
            </span>
            <span className={`num ${styles.words}`}>
              <strong>{figures.formatChartValue(row.value, true)}</strong>
              <small>{formatShare(row.percentage)}</small>
            </span>
          </PointButton>
        )}
      </WindowedRows>
    </PanelCard>
  );
}
