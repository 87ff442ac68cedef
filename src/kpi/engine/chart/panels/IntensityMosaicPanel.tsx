/*
 * Turns the displayed points into a grid of coloured cards, largest first. The points are ranked,
 * then cut to the panel's limit, and WindowedRows gets the kept rows with a function that draws
 * one card. A card's base colour comes from its place, and the depth of that colour from its value
 * against the largest row. The colours travel as CSS custom properties, so the style sheet decides
 * where they appear.
 */
import type { CSSProperties } from 'react';
import { clamp } from '@/core/functions/clamp';
import {
  chartContrastText,
  mosaicColor,
  shadeColor,
  tintColor,
} from '@/kpi/engine/chart/chartColors';
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import { formatShare } from '@/kpi/engine/chart/chartValueTexts';
import { PanelCard } from '@/kpi/engine/chart/panels/PanelCard';
import { PointButton } from '@/kpi/engine/chart/panels/PointButton';
import { largestValue, rankedRows, withinLimit } from '@/kpi/engine/chart/panels/rankedRows';
import { toneStyle } from '@/kpi/engine/chart/toneStyle';
import { columnsThatFit, WindowedRows } from '@/kpi/engine/chart/WindowedRows';
import styles from './IntensityMosaicPanel.module.css';

/**
 * The muted tone is picked by comparing with this exact string, so a contrast colour spelt another
 * way, such as '#fff', would get the dark muted text.
 */
const WHITE = '#FFFFFF';

/** Places in the palette that always carry white words. */
const WHITE_SLOTS = [4, 6, 8, 10, 12, 14];

/** `intensity` is 0 to 1; a larger value gives a deeper card. */
function cardColors(place: number, intensity: number): CSSProperties {
  // Intensity moves just the two ends of the card's colour: from 0 to 1 the start tint falls from
  // 0.07 to 0.045 and the end shade grows from 0.025 to 0.05.
  const color = mosaicColor(place);
  // The slots repeat every 20 places: place 24 gives 4 and takes white, while place 19 gets the
  // contrast text for its colour.
  const text = WHITE_SLOTS.includes(place % 20) ? WHITE : chartContrastText(color);
  return {
    '--mosaic-color': shadeColor(color, 0.1),
    '--mosaic-text': text,
    '--mosaic-muted': text === WHITE ? 'rgba(255,255,255,.82)' : 'rgba(23,32,51,.7)',
    '--mosaic-start': tintColor(color, 0.07 - 0.025 * intensity),
    '--mosaic-end': shadeColor(color, 0.025 + 0.025 * intensity),
  };
}

/** Points as coloured cards. Draws the chart model around it. */
export function IntensityMosaicPanel() {
  const chart = useChartModel();
  const { domainNoun, figures } = chart;
  const rows = withinLimit(rankedRows(chart.displayedPoints), chart.panelLimits.mosaic);
  // With 400 as the largest, a value of 100 gets intensity 0.25. The floor of 1 keeps the division
  // off zero, and the clamp turns a negative value into 0.
  const largest = largestValue(rows);
  return (
    <PanelCard
      panel="mosaic"
      title={`Mosaico de ${domainNoun}`}
      subtitle={`Comparación visual directa de ${domainNoun}: mayor intensidad significa mayor valor`}
      limitName={`Cantidad de ${domainNoun} en el mosaico`}
      pill={{ text: `${rows.length} ${domainNoun}`, tone: 'blue' }}
      isEmpty={!rows.length}
      emptyText="No hay información para construir el mosaico."
    >
      <WindowedRows
        className={styles.mosaic}
        items={rows}
        rowHeight={76}
        columns={chart.isNarrow ? 2 : columnsThatFit(chart.measuredWidth, 190, 6)}
        gap={6}
      >
        {(row, place) => (
          <PointButton
            key={place}
            point={row.source}
            className={styles.card}
            title={row.displayLabel}
            style={cardColors(place, clamp(row.value / largest, 0, 1))}
          >
            <b className={styles.rank}>#{row.rank}</b>
            <span className={styles.name}>
              {row.name}
              {row.presentation ? <small>{row.presentation}</small> : null}
            </span>
            <span className={styles.figures}>
              <strong>{figures.formatChartValue(row.value, true)}</strong>
              <small>{formatShare(row.percentage)} del total</small>
            </span>
          </PointButton>
        )}
      </WindowedRows>
      <p className={styles.legend}>
        Menor <span style={toneStyle(chart.baseColor)} /> Mayor
      </p>
    </PanelCard>
  );
}
