/*
 * Builds the view of a card from its props and the working date, and draws it with or without
 * motion. Chart-like cards skip the motion wrapper; the others move when the signature of their
 * content changes.
 */
import { useId } from 'react';
import { useWorkingDate } from '@/controls/useWorkingDate';
import { buildCardView } from '@/kpi/engine/card/buildCardView';
import { ContentMotion } from '@/kpi/engine/card/ContentMotion';
import type { KpiCardBodyProps } from '@/kpi/engine/card/cardTypes';
import { contentSignature } from '@/kpi/engine/card/contentSignature';
import { KpiCardContent } from '@/kpi/engine/card/KpiCardContent';
import { isChartLike } from '@/kpi/engine/card/seriesCharts';

export type { KpiCardBodyProps };

/** Value, goal, challenge, secondary metrics or chart of one card, without its frame and title. */
export function KpiCardBody(props: KpiCardBodyProps) {
  // The hooks run here, ahead of the early return below, because React needs them called in the
  // same order on each draw.
  const view = buildCardView(props, useWorkingDate(), useId());
  const content = <KpiCardContent view={view} />;
  if (isChartLike(view)) return content;
  return <ContentMotion signature={contentSignature(view)}>{content}</ContentMotion>;
}
