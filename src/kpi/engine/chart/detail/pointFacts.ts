import type { ChartDomain } from '@/kpi/engine/chart/chartModel';
import { type ChartPeriod, periodTransactions } from '@/kpi/engine/chart/chartPeriod';
import type { ChartPoint, ChartPointDetail } from '@/kpi/engine/chart/chartPoint';
import { mergedPointDetail } from '@/kpi/engine/chart/mergedPointDetail';
import { computeScoreDetails, type ScoreDetails } from '@/kpi/engine/chart/scoreDetails';
import {
  buildSegmentRanking,
  type SegmentRankingRow,
  topSegmentText,
} from '@/kpi/engine/chart/segmentRanking';
import {
  type RankedClient,
  type RankedProduct,
  type RankedSeller,
  summarizeTransactions,
} from '@/kpi/engine/chart/transactionSummary';

export interface DetailContext {
  domain: ChartDomain;
  kpiField: string | undefined;
  isOfClient: boolean;
  baseColor: string;
  isMoneyChart: boolean;
  period: ChartPeriod;
}

/** All that the panel knows about the selected point. */
export interface PointFacts extends DetailContext {
  label: string;
  value: number;
  /** The series says more of the point than its value. */
  isDescribed: boolean;
  /** As the series wrote it. */
  detail: ChartPointDetail;
  /** With the counters of the period. */
  view: ChartPointDetail;
  scores: ScoreDetails;
  topSegment: string;
  lists: {
    clients: readonly RankedClient[];
    salespeople: readonly RankedSeller[];
    products: readonly RankedProduct[];
    segments: readonly SegmentRankingRow[];
  };
}

/** `detail` is the point's first, with its sale lines where they have been fetched. */
export function gatherPointFacts(
  point: ChartPoint,
  detail: ChartPointDetail | undefined,
  context: DetailContext,
): PointFacts {
  const { domain, period, kpiField } = context;
  const summary = summarizeTransactions(detail, periodTransactions(detail, period), period.filter);
  const segments = buildSegmentRanking(detail);
  return {
    ...context,
    label: point.label,
    value: point.numericValue,
    isDescribed: detail !== undefined,
    detail: detail ?? {},
    view: mergedPointDetail(detail, summary, domain, period) ?? {},
    scores: computeScoreDetails(detail, kpiField, period),
    topSegment: topSegmentText(domain, detail, segments),
    lists: {
      clients: summary?.clientsList ?? [],
      salespeople: summary?.salespeopleList ?? [],
      products: summary?.productsList ?? [],
      segments,
    },
  };
}
