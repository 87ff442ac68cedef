/*
 * Draws the company-wide challenge on a card, from the goal's own display settings and a progress
 * computed here. Values, gap and percentage share the footer, and the gap goes before the
 * percentage.
 */
import { CardBar } from '@/kpi/engine/card/CardBar';
import styles from '@/kpi/engine/card/ChallengeArea.module.css';
import { wholePercentText } from '@/kpi/engine/card/cardFigures';
import type { CommercialChallengeGoal } from '@/kpi/engine/card/cardTypes';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { challengeProgress } from '@/kpi/engine/card/challengeProgress';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import { readChallengeBarHeight, readTextAlign } from '@/kpi/engine/commercialCycle';

/** Today's sales against today's share of the company-wide challenge. */
export function CycleChallengeGoalBlock({
  view,
  goal,
}: CardViewProps & { goal: CommercialChallengeGoal }) {
  // Parts show unless switched off; these defaults stand in only for undefined.
  const { showValues = true, showPercentage = true, showGap = true, displayMode } = goal;
  // A goal may bring its own value, 0 included; otherwise the card's figure is measured.
  const value = goal.value ?? view.numericValue;
  const progress = challengeProgress(value, goal.targetValue, goal.type ?? 'CURRENCY');
  const percentText = showPercentage ? wholePercentText(progress.percent) : '';
  // The percentage takes this place once there is no gap text or it is switched off. Against
  // 453,846, sales of 300,000 show the 153,846 missing, while 500,000 show 110%.
  const endText = (showGap && progress.gapText) || percentText;
  return (
    <section
      className={styles.block}
      data-mode={displayMode}
      data-align={readTextAlign(goal.textAlign)}
    >
      <header>
        <p className={styles.title}>
          {view.companyWord}
          {goal.title?.trim() || `Meta del reto · ${goal.label}`}
        </p>
        {showValues && displayMode !== 'compact' && <p>{progress.targetText}</p>}
      </header>
      <CardBar
        percent={progress.percent}
        height={readChallengeBarHeight(goal.barHeight)}
        className={styles.bar}
      />
      <footer>
        {showValues && <span>{progress.valuesText}</span>}
        {!showValues && percentText && <b className={shared.accentWord}>{percentText}</b>}
        {endText && <b className={`${styles.end} ${shared.accentWord}`}>{endText}</b>}
      </footer>
    </section>
  );
}
