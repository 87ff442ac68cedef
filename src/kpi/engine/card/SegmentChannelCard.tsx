/*
 * Shows the stored text as the card's value with its description beneath. Anything but a string
 * becomes a dash, while an empty string stays empty.
 */
import { CardDescription } from '@/kpi/engine/card/CardDescription';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { ValueText } from '@/kpi/engine/card/ValueText';

/** Segment or channel of a client. */
export function SegmentChannelCard({ view }: CardViewProps) {
  return (
    <>
      <ValueText text={typeof view.val === 'string' ? view.val : '-'} />
      <CardDescription view={view} />
    </>
  );
}
