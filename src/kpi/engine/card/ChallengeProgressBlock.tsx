/*
 * Draws the progress of a card's own challenge: title and status on top, a bar, then figures and
 * the daily target below. The progress arrives already computed, and the look read from the card's
 * definition decides which parts appear and where. A bar that is still short of its target is
 * striped. On cycle cards the company word goes before the title.
 */
import { formatCOP } from '@/core/formatting/money';
import { CardBar } from '@/kpi/engine/card/CardBar';
import styles from '@/kpi/engine/card/ChallengeArea.module.css';
import { wholePercentText } from '@/kpi/engine/card/cardFigures';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import { type ChallengeProgress, challengeStatus } from '@/kpi/engine/card/challengeProgress';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import { readChallengeLook } from '@/kpi/engine/commercialCycle';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';

/** The card's own challenge. That of the commercial cycle is the company's. */
export function ChallengeProgressBlock({
  view,
  progress,
}: CardViewProps & { progress: ChallengeProgress }) {
  const { kpi, challengeDailyTarget } = view;
  const look = readChallengeLook(kpi);
  // Takes the day from the view rather than from the clock, so the status follows the same date as
  // the rest of the card.
  const status = challengeStatus(kpi, progress.isAchieved, view.today);
  // `||` rather than `??`, so that an empty label also falls through to the next choice.
  const subject = kpi.challengeFieldLabel || kpi.challengeFieldKey || kpi.label || 'Reto';
  // In compact mode the values move from the header to the footer, where they take the place of
  // the percentage. The two are therefore not shown there together.
  const hasValuesBelow = look.showValues && look.displayMode === 'compact';
  return (
    <section className={styles.block} data-mode={look.displayMode} data-align={look.textAlign}>
      <header>
        <div>
          <p className={styles.title}>
            {view.cycleDays && view.companyWord}
            {look.title || `Reto · ${subject}`}
          </p>
          {look.showValues && !hasValuesBelow && <p>{progress.valuesText}</p>}
        </div>
        {look.showStatus && (
          <b
            className={`${styles.status} ${shared.accentWord}`}
            style={{ '--accent-color': status.color }}
          >
            {kpiUiIcons[status.icon]} {status.text}
          </b>
        )}
      </header>
      <CardBar
        percent={progress.percent}
        height={look.barHeight}
        isStriped={!progress.isAchieved}
        className={styles.bar}
      />
      <footer>
        {hasValuesBelow && <span>{progress.valuesText}</span>}
        {!hasValuesBelow && look.showPercentage && (
          <b className={shared.accentWord}>{wholePercentText(progress.percent)}</b>
        )}
        {look.showGap && progress.gapText && (
          <b className={`${styles.end} ${shared.accentWord}`}>{progress.gapText}</b>
        )}
      </footer>
      {look.showDailyTarget && challengeDailyTarget > 0 && (
        <p className={styles.daily}>
          Meta diaria del reto{' '}
          <b className={shared.accentWord}>{formatCOP(challengeDailyTarget)}</b>
        </p>
      )}
    </section>
  );
}
