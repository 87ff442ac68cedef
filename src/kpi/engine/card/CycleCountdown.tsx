/*
 * Draws the cycle as a countdown: time left and share consumed on top, a bar, then days elapsed
 * and total. The figures come ready from the view; only the finished state is decided here, and it
 * changes both the caption and the colour.
 */
import { CardBar } from '@/kpi/engine/card/CardBar';
import { CardDescription } from '@/kpi/engine/card/CardDescription';
import { ChallengeArea } from '@/kpi/engine/card/ChallengeArea';
import styles from '@/kpi/engine/card/CycleViews.module.css';
import { SIGNAL } from '@/kpi/engine/card/cardColors';
import { wholePercentText } from '@/kpi/engine/card/cardFigures';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import { ValueText } from '@/kpi/engine/card/ValueText';

/** The working days left in the commercial cycle. */
export function CycleCountdown({ view }: CardViewProps) {
  if (!view.cycleDays) return null;
  const { totalWorkingDays, daysElapsed, daysLeft } = view.cycleDays;
  // A cycle without working days also has 0 left, so the total is checked to keep it from reading
  // as finished.
  const isOver = daysLeft === 0 && totalWorkingDays > 0;
  // Green marks a finished cycle unless a range colour is active, which goes first. Undefined sets
  // nothing, so the accent colour of the surrounding content is inherited.
  return (
    <div style={{ '--accent-color': isOver && !view.rangeColorActive ? SIGNAL.green : undefined }}>
      <div className={styles.countdown}>
        <div>
          <p className={shared.caption}>{isOver ? 'PERIODO FINALIZADO' : 'TIEMPO RESTANTE'}</p>
          <ValueText text={view.valueText} size="2rem" />
        </div>
        <div>
          <b className={shared.accentWord}>{wholePercentText(view.percent)}</b>
          <p className={shared.caption}>CONSUMIDO</p>
        </div>
      </div>
      <CardBar percent={view.percent} />
      <dl className={styles.cells}>
        <div>
          <dt>Transcurridos</dt>
          <dd>{daysElapsed}</dd>
        </div>
        <div>
          <dt>Total Mes</dt>
          <dd>{totalWorkingDays}</dd>
        </div>
      </dl>
      <ChallengeArea view={view} />
      <CardDescription view={view} />
    </div>
  );
}
