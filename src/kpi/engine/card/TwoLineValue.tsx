/*
 * Shows a value of two lines, the first as a heading and the second as the figure, with the
 * secondary metrics beneath.
 */
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import { SubMetricsBlock } from '@/kpi/engine/card/SubMetricsBlock';
import { ValueText } from '@/kpi/engine/card/ValueText';

export function TwoLineValue({ view }: CardViewProps) {
  // Without a line break the whole text is the heading and the figure stays empty; a third line is
  // dropped.
  const [heading, value = ''] = String(view.val).split('\n');
  return (
    <>
      <p className={shared.heading}>{heading}</p>
      <ValueText text={value} color={view.accentColor} />
      <SubMetricsBlock view={view} />
    </>
  );
}
