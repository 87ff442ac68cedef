/*
 * Shows a card as a ring, either of progress or of the value itself, and adds value text and goal
 * line only where the ring alone doesn't tell them.
 */
import { CardFoot } from '@/kpi/engine/card/CardFoot';
import { PERFECT_DELIVERY_KEY } from '@/kpi/engine/card/cardColors';
import { toBarPercent } from '@/kpi/engine/card/cardFigures';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { GoalLine } from '@/kpi/engine/card/GoalLine';
import { layoutCardVisual } from '@/kpi/engine/card/layoutCardVisual';
import { SalesDayChip } from '@/kpi/engine/card/SalesDayChip';
import { ValueText } from '@/kpi/engine/card/ValueText';
import { Ring } from '@/kpi/engine/card/visuals/Ring';

export function DonutVisual({ view }: CardViewProps) {
  const { kpi } = view;
  // Any one of the three marks is enough to treat the value as a percentage.
  const isShare = view.isPct || kpi.type === 'PERCENTAGE' || kpi.fieldKey === PERFECT_DELIVERY_KEY;
  // A share is its own percentage, so the ring says it all.
  const showsValue = !isShare || view.cycleDays !== null;
  // With cycleDays set, even a share is drawn as progress with its value and goal. Otherwise a
  // share of 93 fills the ring by 93, whatever its goal.
  const percent = showsValue ? view.barPercent : toBarPercent(view.numericValue);
  return (
    <>
      {layoutCardVisual(
        view,
        <Ring percent={percent} scale={view.scale} />,
        showsValue && <ValueText text={view.valueText} size="1.5rem" />,
        <>
          {showsValue && <GoalLine view={view} />}
          <SalesDayChip view={view} />
        </>,
      )}
      <CardFoot view={view} withDescription />
    </>
  );
}
