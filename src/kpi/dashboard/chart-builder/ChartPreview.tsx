/*
 * Draws a sample card from the builder's form, so that colours, size and chart type can be judged
 * before saving. The colours go through the shared chart colour rules, and the sketch for the
 * chosen type receives them ready to draw.
 */
import { Group } from '@/kpi/dashboard/builder/builderFields';
import {
  activeChartColor,
  chartColorForValue,
} from '@/kpi/dashboard/chart-builder/chartColorRules';
import { CHART_SKETCHES } from '@/kpi/dashboard/chart-builder/chartSketches';
import { type KpiChartForm, lineLookOf } from '@/kpi/dashboard/chart-builder/kpiChartForm';
import { KPI_CHART_SIZES, KPI_PERIODS } from '@/kpi/dashboard/definitions/kpiLooks';
import { withAlpha } from '@/kpi/engine/chart/chartColors';
import { kpiCardIcon } from '@/kpi/engine/icons/kpiCardIcons';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';
import styles from './chartBuilder.module.css';

/** A sample card with fixed figures. */
export function ChartPreview({ form }: { form: KpiChartForm }) {
  const color = activeChartColor(form);
  const colorOf = (value: number) => chartColorForValue(form, color, value);
  // An unknown size is drawn at normal scale.
  const scale = KPI_CHART_SIZES.find(({ id }) => id === form.chartSize)?.scale ?? 1;
  const Sketch = CHART_SKETCHES.get(form.chartDisplayType);

  // The sketch gets sample colours for the values 35, 65 and 95, besides colorOf for values of its
  // own. A display type without a sketch leaves the area empty. The icon's background is the chart
  // colour at 32 / 255, about 13% opacity. The drawing is hidden from screen readers, as its
  // figures mean nothing.
  return (
    <Group label="Vista Previa">
      <div
        className={styles.preview}
        style={{ backgroundColor: form.cardBgColor, '--scale': scale }}
      >
        <header>
          {form.showIcon && (
            <i style={{ color, backgroundColor: withAlpha(color, 0x20 / 255) }}>
              {kpiCardIcon(form.iconKey) ?? kpiUiIcons.BarChart}
            </i>
          )}
          <div>
            <b>{form.label || 'Título del Chart'}</b>
            <small>Periodo: {KPI_PERIODS.find(({ id }) => id === form.period)?.label}</small>
          </div>
        </header>
        <div className={styles.sketch} aria-hidden="true">
          {Sketch && (
            <Sketch
              colorOf={colorOf}
              low={colorOf(35)}
              middle={colorOf(65)}
              high={colorOf(95)}
              fades={form.barColorMode === 'gradient'}
              line={lineLookOf(form)}
            />
          )}
        </div>
      </div>
    </Group>
  );
}
