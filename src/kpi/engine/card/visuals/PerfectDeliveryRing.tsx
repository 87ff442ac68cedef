/*
 * Shows a card as a ring of its percentage, with goal line and sales day chip.
 */
import { CardFoot } from '@/kpi/engine/card/CardFoot';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { GoalLine } from '@/kpi/engine/card/GoalLine';
import { layoutCardVisual } from '@/kpi/engine/card/layoutCardVisual';
import { SalesDayChip } from '@/kpi/engine/card/SalesDayChip';
import { Ring } from '@/kpi/engine/card/visuals/Ring';

export function PerfectDeliveryRing({ view }: CardViewProps) {
  // Ring gets the plain percent, since it limits the arc by itself. The null leaves the value's
  // place in the layout empty.
  return (
    <>
      {layoutCardVisual(
        view,
        <Ring percent={view.percent} scale={view.scale} />,
        null,
        <>
          <GoalLine view={view} />
          <SalesDayChip view={view} />
        </>,
      )}
      <CardFoot view={view} withDescription />
    </>
  );
}
