/*
 * Shows a card as one thick bar with the percentage written on it, between the value and the goal
 * line.
 */
import { accentGradient } from '@/kpi/engine/card/accentGradient';
import { CardBar } from '@/kpi/engine/card/CardBar';
import { CardFoot } from '@/kpi/engine/card/CardFoot';
import { wholePercentText } from '@/kpi/engine/card/cardFigures';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { GoalLine } from '@/kpi/engine/card/GoalLine';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import { ValueText } from '@/kpi/engine/card/ValueText';
import styles from '@/kpi/engine/card/visuals/cardVisuals.module.css';
import { scaledSize } from '@/kpi/engine/card/visuals/visualGeometry';

/** Per cent from which the fill reaches under the figure. */
const UNDER_FIGURE = 85;

export function SolidBarVisual({ view }: CardViewProps) {
  // The figure takes the colour for the accent fill only above UNDER_FIGURE: at 85 it is still
  // offFill, at 86 onFill. The choice goes by barPercent, the width of the fill, and not by the
  // percent that is printed.
  return (
    <>
      <ValueText text={view.valueText} />
      <CardBar
        percent={view.barPercent}
        height={scaledSize(18, 12, view.scale)}
        gradient={accentGradient(view.accentColor)}
        className={styles.solid}
      >
        <b className={view.barPercent > UNDER_FIGURE ? shared.onFill : styles.offFill}>
          {wholePercentText(view.percent)}
        </b>
      </CardBar>
      <GoalLine view={view} />
      <CardFoot view={view} />
    </>
  );
}
