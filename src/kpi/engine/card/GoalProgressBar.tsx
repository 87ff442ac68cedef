/*
 * Draws the bar towards the goal with its percentage beside it. They read separate fields of the
 * view: CardBar holds the fill between 0 and 100, while the text is not held here.
 */
import { accentGradient } from '@/kpi/engine/card/accentGradient';
import { CardBar } from '@/kpi/engine/card/CardBar';
import { wholePercentText } from '@/kpi/engine/card/cardFigures';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';

export function GoalProgressBar({ view }: CardViewProps) {
  return (
    <div className={`kpi-progress-row ${shared.goalBar}`}>
      <CardBar percent={view.barPercent} gradient={accentGradient(view.accentColor)} />
      <span className="kpi-progress-value">{wholePercentText(view.percent)}</span>
    </div>
  );
}
