/*
 * Shows a card as two concentric arcs that add up to one full turn, with the percentage in the
 * middle. Value and goal line go to the shared layout beside the drawing.
 */
import { CardFoot } from '@/kpi/engine/card/CardFoot';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { GoalLine } from '@/kpi/engine/card/GoalLine';
import { layoutCardVisual } from '@/kpi/engine/card/layoutCardVisual';
import { ValueText } from '@/kpi/engine/card/ValueText';
import { Arc } from '@/kpi/engine/card/visuals/Arc';
import { FadingGradient } from '@/kpi/engine/card/visuals/FadingGradient';
import { RoundDrawing } from '@/kpi/engine/card/visuals/RoundDrawing';
import { scaledSize } from '@/kpi/engine/card/visuals/visualGeometry';

/** Outside what is reached, inside what is missing. */
export function DualArcVisual({ view }: CardViewProps) {
  // SVG ids count for the whole page, so each carries the instanceId. With equal ids, url(#…) in
  // one card could pick up the gradient of another.
  const outerId = `dualOuterGrad-${view.instanceId}`;
  const innerId = `dualInnerGrad-${view.instanceId}`;
  // At a barPercent of 70 the outer arc covers 70 and the inner one 30. At 100 the inner Arc gets
  // 0 and draws nothing, at 0 the outer one does; the pale circles remain as tracks.
  const arcs = (
    <RoundDrawing
      size={scaledSize(172, 98, view.scale)}
      percent={view.percent}
      figureSize="1.84rem"
      caption="DOBLE ARCO"
    >
      <svg viewBox="-60 -60 120 120" stroke="currentColor" strokeLinecap="round" aria-hidden="true">
        <FadingGradient id={outerId} from={1} to={0.55} />
        <FadingGradient id={innerId} from={0.78} to={0.42} isMirrored />
        <g strokeWidth={9}>
          <circle r={46} opacity={0.16} />
          <Arc r={46} percent={view.barPercent} stroke={`url(#${outerId})`} />
        </g>
        <g strokeWidth={8}>
          <circle r={33} opacity={0.1} />
          <Arc r={33} percent={100 - view.barPercent} stroke={`url(#${innerId})`} />
        </g>
      </svg>
    </RoundDrawing>
  );
  return (
    <>
      {layoutCardVisual(
        view,
        arcs,
        <ValueText text={view.valueText} size="1.14rem" />,
        <GoalLine view={view} />,
      )}
      <CardFoot view={view} />
    </>
  );
}
