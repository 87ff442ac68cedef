/*
 * Shows a card as a horizontal bar with a goal marker on it, the value above and the goal figures
 * below. The fill follows barPercent, while the printed figure comes from percent.
 */
import { CardFoot } from '@/kpi/engine/card/CardFoot';
import { wholePercentText } from '@/kpi/engine/card/cardFigures';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { GoalLine } from '@/kpi/engine/card/GoalLine';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import { SalesDayChip } from '@/kpi/engine/card/SalesDayChip';
import { ValueText } from '@/kpi/engine/card/ValueText';
import styles from '@/kpi/engine/card/visuals/cardVisuals.module.css';
import { goalMarkerPercent, scaledSize } from '@/kpi/engine/card/visuals/visualGeometry';

export function BulletVisual({ view }: CardViewProps) {
  const { hasGoal, scale } = view;
  // At a scale of 0.5 the track would be 15 pixels high, so it gets its floor of 18. For value 50
  // and target 100 the marker sits at 10000 / 110, about 90.9%. Without a goal, marker and figures
  // are both left out.
  return (
    <>
      <ValueText text={view.valueText} />
      <div className={styles.bullet} style={{ height: scaledSize(30, 18, scale) }}>
        <div
          className={shared.fill}
          style={{ width: `${view.barPercent}%`, height: scaledSize(12, 8, scale) }}
        />
        {hasGoal && <i style={{ left: `${goalMarkerPercent(view.numericValue, view.target)}%` }} />}
      </div>
      {hasGoal && (
        <div className={styles.figures}>
          <GoalLine view={view} />
          <b className={shared.accentWord}>{wholePercentText(view.percent)}</b>
        </div>
      )}
      <SalesDayChip view={view} />
      <CardFoot view={view} withDescription />
    </>
  );
}
