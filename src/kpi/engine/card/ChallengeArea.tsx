/*
 * Gathers up to two challenge blocks in one box on the card. Each has its own condition, so either
 * can stand alone.
 */
import styles from '@/kpi/engine/card/ChallengeArea.module.css';
import { ChallengeProgressBlock } from '@/kpi/engine/card/ChallengeProgressBlock';
import { CycleChallengeGoalBlock } from '@/kpi/engine/card/CycleChallengeGoalBlock';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { ownChallengeProgress } from '@/kpi/engine/card/challengeProgress';

/** The company-wide challenge, then the card's own; nothing when neither shows. */
export function ChallengeArea({ view }: CardViewProps) {
  const goal = view.commercialChallengeGoal;
  // A target of 0 or less counts as no challenge, since progress could not be measured against it.
  const showsGoal = goal !== null && goal.targetValue > 0;
  const own = ownChallengeProgress(view);
  // Returning null here keeps an empty box off the card.
  if (!showsGoal && !own) return null;
  return (
    <div className={styles.area} data-on-cycle={view.cycleDays !== null}>
      {showsGoal && <CycleChallengeGoalBlock view={view} goal={goal} />}
      {own && <ChallengeProgressBlock view={view} progress={own} />}
    </div>
  );
}
