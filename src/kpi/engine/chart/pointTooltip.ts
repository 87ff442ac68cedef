/*
 * Builds the four texts of a point's tooltip from the point and its first detail. Score charts
 * name a highlighted aspect or question and format the value as a score. Other charts name the
 * leading client, found by adding up the detail's transactions, and format the value as money or
 * as a decimal.
 */
import { formatCOP } from '@/core/formatting/money';
import { formatDecimal } from '@/core/formatting/numberFormats';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import { longDateLabel } from '@/kpi/engine/chart/chartPeriod';
import type { ChartPoint, ChartPointDetail } from '@/kpi/engine/chart/chartPoint';
import { formatScoreOf100, NONE } from '@/kpi/engine/chart/chartValueTexts';
import { storedRecords } from '@/kpi/engine/chart/storedRecords';
import { UNKNOWN_NAME } from '@/kpi/engine/chart/transactionSummary';

export interface PointTooltipContent {
  title: string;
  valueText: string;
  topClientText: string;
  dateText: string;
}

/** The label, or the point's place when it has none. */
const pointTitle = (point: ChartPoint, index: number): string =>
  point.label || `Punto ${index + 1}`;

function leadingClientText(detail: ChartPointDetail | undefined, isMoneyChart: boolean): string {
  // Lines are added up by client name, so several small sales can beat one large one: 100 and 80
  // for one client outweigh 150 for another. Lines without a name share UNKNOWN_NAME.
  const amounts = new Map<string, number>();
  for (const line of storedRecords(detail?.transactions)) {
    const name = toTrimmedText(line.clientName || line.cliente) || UNKNOWN_NAME;
    amounts.set(name, (amounts.get(name) ?? 0) + toFiniteNumber(line.amount));
  }
  // The sort is stable, so on a tie the client met first leads.
  const [leader] = [...amounts].sort(([, a], [, b]) => b - a);
  // Without transactions the stored top client stands in, with amount 0, so that the name is shown
  // without a sum.
  const [name, amount] = leader ?? [toTrimmedText(detail?.topCliente) || NONE, 0];
  if (name === NONE) return 'Sin cliente destacado';
  return amount > 0 && isMoneyChart ? `${name} · ${formatCOP(amount)}` : name;
}

export function pointTooltipContent(
  point: ChartPoint,
  index: number,
  chart: { isScoreChart: boolean; isMoneyChart: boolean },
): PointTooltipContent {
  const detail = point.details?.[0];
  const title = pointTitle(point, index);
  // The label is the last resort, after both date fields of the detail.
  const dateText = longDateLabel(firstFilledText(detail?.date, detail?.fecha, point.label));
  if (chart.isScoreChart) {
    const topClientText =
      firstFilledText(detail?.mejorAspecto?.label, detail?.topPositivo?.label, detail?.pregunta) ||
      'Sin punto destacado';
    return { title, dateText, topClientText, valueText: formatScoreOf100(point.numericValue) };
  }
  return {
    title,
    dateText,
    topClientText: leadingClientText(detail, chart.isMoneyChart),
    valueText: (chart.isMoneyChart ? formatCOP : formatDecimal)(point.numericValue),
  };
}
