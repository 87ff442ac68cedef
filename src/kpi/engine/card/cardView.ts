import type { CSSProperties } from 'react';
import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { CommercialChallengeGoal, SubMetric } from '@/kpi/engine/card/cardTypes';
import type { CycleDayProgress } from '@/kpi/engine/card/cycleDays';
import type { MetricResult } from '@/kpi/engine/metrics/kpiContext';

/** Everything that the views of a card draw from, worked out once a render. */
export interface CardView {
  /** YYYY-MM-DD. */
  today: string;
  kpi: SysKpiDefinition;
  val: MetricResult;
  target: number;
  numericValue: number;
  challengeValue: number;
  challengeTarget: number;
  challengeDailyTarget: number;
  commercialChallengeGoal: CommercialChallengeGoal | null;
  /** Begins the title of a challenge that all reach together; "" on the company's own cards. */
  companyWord: string;
  /** Only on the commercial-cycle card. */
  cycleDays: CycleDayProgress | null;
  isMoney: boolean;
  isPct: boolean;
  isClientContext: boolean;
  isChartsAnalysisView: boolean;
  /** A goal above 0, on another card than that of the commercial cycle. */
  hasGoal: boolean;
  valueText: string;
  targetText: string;
  themeColor: string;
  /** `themeColor`, unless a colour rule replaced it. */
  accentColor: string;
  /** The accent colour comes from the definition's colour ranges. */
  rangeColorActive: boolean;
  /** Per cent of the goal, not limited. */
  percent: number;
  /** `percent` between 0 and 100. */
  barPercent: number;
  align: 'left' | 'center' | 'right';
  boxAlign: 'flex-start' | 'center' | 'flex-end';
  gridCols: 1 | 2 | 3;
  /** Factor on the sizes of the drawings. */
  scale: number;
  valueFontSize: string;
  cardTextColor: string;
  targetTextColor: string;
  contentStyle: CSSProperties;
  subMetricsList: readonly SubMetric[];
  zonasDistribucion: readonly ZonaDistribucion[];
  /** Unique on the screen; prefix of the ids of gradients, clips and filters. */
  instanceId: string;
}

/** The one prop of every view of a card. */
export interface CardViewProps {
  view: CardView;
}
