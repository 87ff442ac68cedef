/*
 * Draws the toolbar of a chart: type, order, limit, period, breakdown and reset. It keeps no state
 * of its own; each control shows what the chart model holds and writes back through the model's
 * functions, which brings the new choice round again on the next render.
 */
import {
  ArrowDownUp,
  ArrowDownWideNarrow,
  ArrowUpNarrowWide,
  ChartArea,
  ChartBar,
  ChartColumn,
  ChartLine,
  ChartNoAxesCombined,
  ChartPie,
  ChartSpline,
  Grid3x3,
  LayoutDashboard,
  List,
  RefreshCw,
  Settings2,
} from 'lucide-react';
import { ChartSelect } from '@/kpi/engine/chart/ChartSelect';
import { useChartModel } from '@/kpi/engine/chart/chartModel';
import { periodLabels } from '@/kpi/engine/chart/chartPeriod';
import styles from './ChartFrame.module.css';

/**
 * Type, label and icon, in the order on screen. ChartFrame also has a drawing for 'hidden', which
 * gets no tab here. The const assertion keeps the types literal, so that setChartType can take
 * them.
 */
const TYPE_TABS = [
  ['bar', 'Barras', ChartColumn],
  ['horizontal', 'Horizontal', ChartBar],
  ['line', 'Línea', ChartLine],
  ['area', 'Área', ChartArea],
  ['donut', 'Donut', ChartPie],
  ['simplelist', 'Lista', List],
  ['spline', 'Spline', ChartSpline],
  ['pareto', 'Pareto', ChartNoAxesCombined],
  ['heatmap', 'Mosaico', Grid3x3],
  ['producttrend', 'Lollipop', Settings2],
  ['treemap', 'Treemap', LayoutDashboard],
] as const;

const ORDERS = {
  none: { text: 'Orden', Icon: ArrowDownUp },
  asc: { text: 'Asc', Icon: ArrowUpNarrowWide },
  desc: { text: 'Desc', Icon: ArrowDownWideNarrow },
};

const LIMIT_TABS = [
  ['all', 'Todo'],
  ['topN', 'Top'],
  ['bottomN', 'Bot'],
] as const;

/**
 * ALL_TIME gets its label here; the other periods take theirs from periodLabels.
 */
const PERIOD_OPTIONS = (
  [
    'TODAY',
    'YESTERDAY',
    'WEEK',
    'LAST_WEEK',
    'MONTH',
    'LAST_MONTH',
    'YEAR',
    'LAST_YEAR',
    'ALL_TIME',
  ] as const
).map((filter) => [filter, filter === 'ALL_TIME' ? 'Todo' : periodLabels[filter]] as const);

const BREAKDOWN_OPTIONS = [
  ['AUTO', 'Normal'],
  ['DAILY', 'Diario'],
] as const;

/** The seven usual cuts, with the card's own among them. */
const limitOptions = (chosen: number, ofCard = 0) =>
  [...new Set([5, 10, 15, 20, 50, 100, 150, chosen, Math.trunc(ofCard)])]
    .filter((count) => count > 0)
    .sort((a, b) => a - b)
    .map((count) => [count, String(count)] as const);

/** A narrow bar starts at the type that the chart opens with. */
function showOpenTab(bar: HTMLDivElement | null) {
  // The first pressed button is taken, and other toggles in the bar use aria-pressed too. The type
  // tabs must therefore stay in front of them. The bar is null when React detaches the ref.
  const tab = bar?.querySelector<HTMLElement>('[aria-pressed="true"]');
  // Scrolls only if the tab's right edge lies beyond the visible width. In a bar 300 wide, a tab
  // at 400 starts at the middle after scrolling to 400 - 150 = 250.
  if (bar && tab && tab.offsetLeft + tab.offsetWidth > bar.clientWidth) {
    bar.scrollLeft = tab.offsetLeft - bar.clientWidth / 2;
  }
}

export function ChartControls() {
  const chart = useChartModel();
  const { chartType, setChartType, choose, resetFilters, clearSelection } = chart;
  // A chosen limit stays selectable even if it is no usual cut: with 7 chosen and 12 from the
  // card, the list runs 5, 7, 10, 12, 15 and on. Duplicates and a card limit of 0 drop out.
  const { sortOrder, limitMode, limitN, period, breakdownMode } = chart.chosen;
  // No order is null in the model and 'none' here. A click turns null into asc, then switches
  // between asc and desc, so this button doesn't lead back to null.
  const order = ORDERS[sortOrder ?? 'none'];
  // showOpenTab is the same function on each render, so React calls it on mounting and not after
  // every choice. An inline function would move the bar again with each render.
  return (
    <div ref={showOpenTab} className={`fades-sideways ${styles.controls}`}>
      {TYPE_TABS.map(([type, text, Icon]) => (
        <button
          key={type}
          className={styles.tab}
          type="button"
          aria-pressed={type === chartType}
          onClick={() => setChartType(type)}
        >
          <Icon aria-hidden="true" />
          {text}
        </button>
      ))}
      <span className={styles.divider} />
      <button
        className={styles.tab}
        type="button"
        aria-pressed={sortOrder !== null}
        onClick={() => choose({ sortOrder: sortOrder === 'asc' ? 'desc' : 'asc' })}
      >
        <order.Icon aria-hidden="true" />
        {order.text}
      </button>
      <span className={styles.divider} />
      {LIMIT_TABS.map(([mode, text]) => (
        <button
          key={mode}
          className={styles.tab}
          type="button"
          aria-pressed={mode === limitMode}
          onClick={() => choose({ limitMode: mode })}
        >
          {text}
        </button>
      ))}
      {limitMode === 'all' ? null : (
        <ChartSelect
          name="Cantidad"
          value={limitN}
          options={limitOptions(limitN, chart.props.initialLimitN)}
          onChoose={(count) => choose({ limitN: count })}
        />
      )}
      <span className={styles.divider} />
      <ChartSelect
        name="Periodo"
        value={period.filter}
        options={PERIOD_OPTIONS}
        onChoose={chart.setPeriodFilter}
      />
      {chart.dailyBreakdownAvailable ? (
        <ChartSelect
          name="Desglose del periodo"
          value={breakdownMode}
          options={BREAKDOWN_OPTIONS}
          onChoose={(mode) => choose({ breakdownMode: mode })}
        />
      ) : null}
      <button
        className={`${styles.tab} ${styles.reset}`}
        type="button"
        title="Reiniciar filtros"
        aria-label="Reiniciar filtros"
        onClick={() => {
          // Filters and selected point are reset by separate calls, and this button does both.
          resetFilters();
          clearSelection();
        }}
      >
        <RefreshCw aria-hidden="true" />
      </button>
    </div>
  );
}
