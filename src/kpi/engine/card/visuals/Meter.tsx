/*
 * Lays out a wide drawing, passed as children, with its figures and goal line; the pointer, pulse
 * and stack visuals share it.
 */
import type { ReactNode } from 'react';
import { CardFoot } from '@/kpi/engine/card/CardFoot';
import { wholePercentText } from '@/kpi/engine/card/cardFigures';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { GoalLine } from '@/kpi/engine/card/GoalLine';
import { layoutCardVisual } from '@/kpi/engine/card/layoutCardVisual';
import { ValueText } from '@/kpi/engine/card/ValueText';
import styles from '@/kpi/engine/card/visuals/cardVisuals.module.css';

/** A drawing as wide as its column, with value, percentage and goal. */
export function Meter({ view, children }: CardViewProps & { children: ReactNode }) {
  // The percentage is made from percent, not barPercent, so the text doesn't depend on the measure
  // that those three visuals use for their drawings.
  const figures = (
    <div className={styles.figures}>
      <ValueText text={view.valueText} size="1.08rem" />
      <ValueText text={wholePercentText(view.percent)} size="1.16rem" />
    </div>
  );
  return (
    <>
      {layoutCardVisual(view, children, figures, <GoalLine view={view} />)}
      <CardFoot view={view} />
    </>
  );
}
