import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { toTrimmedText } from '@/core/text/trimmedText';
import { shareOf } from '@/kpi/engine/chart/chartFigures';
import type { ChartDomain } from '@/kpi/engine/chart/chartModel';
import { sumAmounts } from '@/kpi/engine/chart/chartPeriod';
import type {
  ChartPointDetail,
  ChartTransaction,
  SegmentShare,
} from '@/kpi/engine/chart/chartPoint';
import { NONE } from '@/kpi/engine/chart/chartValueTexts';
import { storedRecords } from '@/kpi/engine/chart/storedRecords';

export interface SegmentRankingRow extends SegmentShare {
  /** Per cent of all rows. */
  percentage: number;
}

const countDistinct = (values: readonly unknown[]) =>
  new Set(values.map(toTrimmedText).filter(Boolean)).size;

function segmentsOfLines(lines: readonly ChartTransaction[]): SegmentShare[] {
  const groups = new Map<string, { name: string; lines: ChartTransaction[] }>();
  for (const line of lines) {
    const name = toTrimmedText(line.segment);
    if (!name) continue;
    const group = groups.get(name.toLowerCase()) ?? { name, lines: [] };
    group.lines.push(line);
    groups.set(name.toLowerCase(), group);
  }
  return [...groups.values()]
    .map((group) => ({
      name: group.name,
      amount: sumAmounts(group.lines),
      clients: countDistinct(group.lines.map(({ clientId }) => clientId)),
      orders: countDistinct(group.lines.map(({ orderId }) => orderId)),
      topZona: toTrimmedText(group.lines.find(({ zone }) => zone)?.zone) || NONE,
    }))
    .sort((a, b) => b.amount - a.amount);
}

const storedSegments = (detail: ChartPointDetail | undefined): SegmentShare[] =>
  storedRecords(detail?.segmentRanking)
    .map((entry) => ({
      name: toTrimmedText(entry.name),
      amount: toFiniteNumber(entry.amount),
      clients: Math.max(0, toFiniteNumber(entry.clients)),
      orders: toFiniteNumber(entry.orders),
      topZona: toTrimmedText(entry.topZona) || NONE,
    }))
    .filter(({ name }) => name);

/** Of all the point's sale lines, whatever the period; without segments on them, the ranking that it brings. */
export function buildSegmentRanking(detail: ChartPointDetail | undefined): SegmentRankingRow[] {
  const ofLines = segmentsOfLines(storedRecords(detail?.transactions));
  const rows = ofLines.length ? ofLines : storedSegments(detail);
  const total = sumAmounts(rows);
  return rows.map((row) => ({ ...row, percentage: shareOf(row.amount, total) }));
}

const DOMAINS_WITH_SEGMENTS: readonly ChartDomain[] = ['clientes', 'segmentos', 'vendedores'];

const withAmount = (name: string, amount: number) =>
  amount > 0 ? `${name} - ${formatCOP(amount)}` : name;

/** The leading segment, with its amount when it has one; "N/A" when there is none. */
export function topSegmentText(
  domain: ChartDomain,
  detail: ChartPointDetail | undefined,
  [leader]: readonly SegmentRankingRow[],
): string {
  if (!DOMAINS_WITH_SEGMENTS.includes(domain)) return NONE;
  const own = toTrimmedText(detail?.topSegmento) || NONE;
  const linesDecide = domain === 'vendedores' && storedRecords(detail?.transactions).length > 0;
  if (leader && (linesDecide || own === NONE)) return withAmount(leader.name, leader.amount);
  return own === NONE ? NONE : withAmount(own, toFiniteNumber(detail?.topSegmentoMonto));
}
