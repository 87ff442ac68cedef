/*
 * Draws the points as a treemap with a legend of buttons below it. The points become items, cut to
 * the panel's limit, and the items become blocks with a place, a rank and colours. Map and legend
 * read the same blocks, so rank and colour agree between them. A click in either selects the
 * block's source point.
 */
import { clamp } from '@/core/functions/clamp';
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import { PanelCard } from '@/kpi/engine/chart/panels/PanelCard';
import { TreemapTile } from '@/kpi/engine/chart/plots/TreemapTile';
import { treemapBlocks, treemapItems } from '@/kpi/engine/chart/plots/treemapItems';
import { toneStyle } from '@/kpi/engine/chart/toneStyle';
import { columnsThatFit, WindowedRows } from '@/kpi/engine/chart/WindowedRows';
import styles from './TreemapChart.module.css';

/** Draws the chart model around it. */
export function TreemapChart() {
  const chart = useChartModel();
  const { displayedPoints, domainNoun, figures, isNarrow, measuredWidth } = chart;
  // The instance id goes into the clip ids, because an SVG reference is looked up in the whole
  // page and two treemaps would otherwise share ids.
  const { chartInstanceId, selectPoint } = chart;
  // A measured width of 0 counts as unknown and becomes 360 or 800. The result is held between 320
  // and 980 units: 1400 measured pixels give 980.
  const width = clamp(measuredWidth || (isNarrow ? 360 : 800), 320, 980);
  const height = isNarrow ? 420 : 440;
  const items = treemapItems(displayedPoints, chart.panelLimits.treemap, domainNoun);
  // The layout must get the same width and height as the view box below, or blocks would run past
  // the drawing or leave part of it blank.
  const blocks = treemapBlocks(items, width, height);
  // The pill counts the displayed points, which can be more than the blocks. The block of gathered
  // points has no source, so its legend row is disabled.
  return (
    <PanelCard
      panel="treemap"
      title="Treemap de participación"
      subtitle="El tamaño de cada bloque representa su peso en el valor total"
      limitName={`Cantidad de ${domainNoun} en Treemap`}
      pill={{ text: `${displayedPoints.length} ${domainNoun}`, tone: 'blue' }}
      isEmpty={!blocks.length}
      emptyText={`No hay ${domainNoun} para construir el Treemap.`}
    >
      <svg className={styles.map} viewBox={`0 0 ${width} ${height}`} aria-label="Gráfico">
        {blocks.map((block) => (
          <TreemapTile
            key={block.rank}
            block={block}
            clipId={`${chartInstanceId}-tree-clip-${block.rank - 1}`}
            largestFontSize={isNarrow ? 8.5 : 9.5}
            figures={figures}
            onSelect={selectPoint}
          />
        ))}
      </svg>
      <section aria-label="Identificación de bloques del Treemap">
        <WindowedRows
          className={styles.legend}
          items={blocks}
          rowHeight={isNarrow ? 40 : 32}
          columns={isNarrow ? 1 : columnsThatFit(measuredWidth, 230, 4)}
          gap={4}
        >
          {({ rank, label, value, color, source }) => (
            <button
              key={rank}
              className={styles.legendRow}
              type="button"
              title={label}
              style={toneStyle(color)}
              disabled={!source}
              onClick={() => source && selectPoint(source)}
            >
              <b>#{rank}</b>
              <span>{label}</span>
              <strong className="num">{figures.formatChartValue(value, true)}</strong>
            </button>
          )}
        </WindowedRows>
      </section>
    </PanelCard>
  );
}
