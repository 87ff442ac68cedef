import type { CardViewProps } from '@/kpi/engine/card/cardView';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';

/** "Meta: …"; nothing without a goal and on the commercial-cycle card. */
export function GoalLine({ view }: CardViewProps) {
  return view.hasGoal && <p className={shared.goal}>Meta: {view.targetText}</p>;
}
