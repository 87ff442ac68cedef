/*
 * Frames a drawing passed as children as a round card visual, and sets the percentage over it;
 * LiquidVisual and PieVisual supply the fill.
 */
import type { ReactNode } from 'react';
import { CardFoot } from '@/kpi/engine/card/CardFoot';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { layoutCardVisual } from '@/kpi/engine/card/layoutCardVisual';
import { ValueText } from '@/kpi/engine/card/ValueText';
import { RoundDrawing } from '@/kpi/engine/card/visuals/RoundDrawing';
import { scaledSize } from '@/kpi/engine/card/visuals/visualGeometry';

/** A disc that fills up, with the value beside it. */
export function FilledDisc({ view, children }: CardViewProps & { children: ReactNode }) {
  // The figure shrinks with the scale but not below 1.1rem: 1.8 at scale 1, 1.1 instead of 0.9 at
  // 0.5. Its colour switches once the fill passes half, at 51 but not at 50.
  const disc = (
    <RoundDrawing
      size={scaledSize(140, 84, view.scale)}
      percent={view.percent}
      figureSize={`${Math.max(1.1, 1.8 * view.scale)}rem`}
      isOnFill={view.barPercent > 50}
    >
      {children}
    </RoundDrawing>
  );
  return (
    <>
      {layoutCardVisual(view, disc, <ValueText text={view.valueText} size="1.5rem" />)}
      <CardFoot view={view} />
    </>
  );
}
