/*
 * Lists the first points as a table built from CSS grids, with a value, a progress bar and, for
 * products, presentation, units and stars. listRows prepares the figures and tableLayout picks the
 * column widths from the space there is. The head decides once for the whole table whether to show
 * the product columns, while each row decides for itself.
 */
import { formatDecimal } from '@/core/formatting/numberFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { presentationOf, unitsOf } from '@/kpi/engine/chart/chartLabels';
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import { formatScore, formatShare } from '@/kpi/engine/chart/chartValueTexts';
import { PointButton } from '@/kpi/engine/chart/panels/PointButton';
import { listRows, shareStars, tableLayout } from '@/kpi/engine/chart/panels/tableRows';
import { toneStyle } from '@/kpi/engine/chart/toneStyle';
import panelStyles from './panels.module.css';
import styles from './SimpleListTable.module.css';

/** Points as a table. Draws the chart model around it. */
export function SimpleListTable() {
  const chart = useChartModel();
  const { figures, isScoreChart, isProductDomain } = chart;
  // The rows keep the order of the displayed points and stop at twelve; nothing is sorted here.
  const rows = listRows(chart.displayedPoints, figures, isScoreChart);
  const layout = tableLayout(chart.isNarrow, chart.measuredWidth);
  // Outside the product domain, a single listed row with product data is enough to give the head
  // its two extra columns.
  const hasProducts = isProductDomain || rows.some((row) => row.hasProductData);
  // The number of grid columns must match the cells drawn: five with product data, three without.
  // A cell added to the head or a row needs a column in every layout of tableLayout.
  const columns = (isProduct: boolean) => ({
    gridTemplateColumns: isProduct ? layout.product : layout.plain,
  });
  return (
    <div className={`fades-sideways ${styles.table}`} data-products={hasProducts}>
      <div className={styles.head} style={columns(hasProducts)}>
        <span>Item</span>
        {hasProducts ? (
          <>
            <span>Presentación</span>
            <span className="num">Cant.</span>
          </>
        ) : null}
        <span className="num">{isScoreChart ? 'Puntaje' : 'Valor'}</span>
        <span className="num">{isScoreChart ? 'Score / Prog.' : '% / Prog.'}</span>
      </div>
      {rows.length ? null : <p className={panelStyles.empty}>Sin datos para listar</p>}
      {rows.map(({ point, position, pct, color, hasProductData }) => {
        // In the product domain each row has the product cells, even without details; a missing
        // presentation then shows a fallback text.
        const isProduct = isProductDomain || hasProductData;
        // Only the first detail is read, the same one that listRows tests for product data.
        const detail = point.details?.[0];
        // The bar has a floor of 3% so that it stays visible: a pct of 0.4 is written as it is but
        // drawn as 3. Stars need both a product row and a pct above 0, so a row at 0 has a short
        // bar and no stars.
        return (
          <PointButton
            key={position}
            point={point}
            className={styles.row}
            title={point.label}
            style={{ ...toneStyle(color), ...columns(isProduct) }}
          >
            <span className={styles.item}>
              <b>{position}</b>
              {point.label}
            </span>
            {isProduct ? (
              <>
                <span className="muted">{presentationOf(detail) || 'Sin presentacion'}</span>
                <span className="num">{formatDecimal(toFiniteNumber(unitsOf(detail)))} Und</span>
              </>
            ) : null}
            <strong className="num">{figures.formatChartValue(point.numericValue, true)}</strong>
            <span className={styles.progress}>
              {isScoreChart ? formatScore(pct) : formatShare(pct)}
              <span className={styles.bar} style={{ width: layout.bar }}>
                <span style={{ width: `${Math.max(3, pct)}%` }} />
              </span>
              {isProduct && pct > 0 ? (
                <span
                  className={styles.stars}
                  title={`Nivel de participacion: ${formatShare(pct)}`}
                >
                  {shareStars(pct)}
                </span>
              ) : null}
            </span>
          </PointButton>
        );
      })}
    </div>
  );
}
