/*
 * Draws the cycle as a timeline: the current day, days elapsed and left, a tall bar and a status
 * line, followed by the common foot of the cards. It relies on the cycle days in the view and
 * draws nothing without them.
 */
import { CardBar } from '@/kpi/engine/card/CardBar';
import { CardFoot } from '@/kpi/engine/card/CardFoot';
import styles from '@/kpi/engine/card/CycleViews.module.css';
import { formatFigure, wholePercentText } from '@/kpi/engine/card/cardFigures';
import type { CardViewProps } from '@/kpi/engine/card/cardView';
import shared from '@/kpi/engine/card/KpiCardBody.module.css';
import { kpiUiIcons } from '@/kpi/engine/icons/kpiUiIcons';

/** Per cent from which the fill has room for its figure. */
const ROOM_FOR_FIGURE = 15;

/** The commercial cycle as a bar from its first to its last day. */
export function CycleTimeline({ view }: CardViewProps) {
  if (!view.cycleDays) return null;
  const { percent } = view;
  const { totalWorkingDays, daysElapsed, daysLeft, statusText } = view.cycleDays;
  // Used only below 100 per cent; from there on the check mark replaces it.
  const runningIcon = daysLeft > 0 ? kpiUiIcons.Time : kpiUiIcons.AlertTriangle;
  // The current day is one more than those elapsed, held at the total: 9 of 22 elapsed reads as
  // day 10, and 22 elapsed stays at 22 instead of 23. The figure over the bar sits in a box as
  // wide as the fill, so it is left out while that is too narrow. It is a whole per cent, such as
  // 41%, and the status line gives 40.9%.
  return (
    <>
      <p className={styles.today}>
        {kpiUiIcons.Time}
        DIA {Math.min(daysElapsed + 1, totalWorkingDays)} DE {totalWorkingDays}
      </p>
      <dl className={styles.days}>
        <div>
          <dt className={shared.caption}>TRANSCURRIDOS</dt>
          <dd className={styles.elapsed}>{daysElapsed} dias</dd>
        </div>
        <div>
          <dt className={shared.caption}>QUEDAN</dt>
          <dd>{daysLeft} dias</dd>
        </div>
      </dl>
      <CardBar percent={percent} height={30} className={styles.timeline}>
        {percent > ROOM_FOR_FIGURE && (
          <div className={styles.figure} style={{ width: `${percent}%` }}>
            <b className={shared.onFill}>{wholePercentText(percent)}</b>
          </div>
        )}
      </CardBar>
      <p className={styles.status}>
        {percent >= 100 ? kpiUiIcons.CheckCircle : runningIcon}
        <span>{statusText}</span>
        <b className={shared.accentWord}>{formatFigure(percent, 'PERCENTAGE')}</b>
      </p>
      <CardFoot view={view} withDescription />
    </>
  );
}
