/*
 * Shows three clickable tiles: the first goals with their count, the number of achievements, and
 * the sum of the goals. Count, sum and lines come from one call of `summarizeGoals`. While the
 * offers are still awaited, the goal figures give way to an ellipsis. What a click opens is up to
 * the parent's three callbacks.
 */
import { TrendingUp, Trophy } from 'lucide-react';
import { useIsAwaited } from '@/controls/app/awaitedLists';
import { formatCount } from '@/core/formatting/numberFormats';
import type { Logro } from '@/core/records/logro';
import { summarizeGoals } from '@/offers/goals/goalsSummary';
import { PlanIcon } from '@/offers/goals/PlanIcon';
import type { Oferta } from '@/offers/record/oferta';
import styles from './GoalsDashboard.module.css';

export interface GoalsDashboardProps {
  ofertas: Oferta[];
  /** Only their number is shown. */
  logros: readonly Logro[];
  onLogrosClick: () => void;
  onSuperacionClick: () => void;
  onRetosActivosClick: () => void;
}

const SHOWN_GOALS = 3;

/** Three tiles that sum up the general goals of all plans. */
export function GoalsDashboard({
  ofertas,
  logros,
  onLogrosClick,
  onSuperacionClick,
  onRetosActivosClick,
}: GoalsDashboardProps) {
  // Keeps an early zero from passing for a result. The achievements tile doesn't look at this flag
  // and shows the length of `logros` at once.
  const isAwaited = useIsAwaited('offers');
  const { count, total, lines } = summarizeGoals(ofertas);
  const shown = lines.slice(0, SHOWN_GOALS).map((line) => `• ${line}`);
  // The rest is counted from `count`, not from the lines: with 5 goals three are listed, followed
  // by "... y 2 más". With 3 or fewer nothing is added.
  const more = count > SHOWN_GOALS ? [`... y ${count - SHOWN_GOALS} más`] : [];

  // The lines are joined to one text, whose emptiness then selects the loading or the no-goals
  // message. The sum is rounded by its size and given its sign back, because `Math.round` takes
  // halves upwards: -2.5 becomes -3 here, not -2.
  return (
    <div className={styles.tiles}>
      <button type="button" className={`card ${styles.tile}`} onClick={() => onRetosActivosClick()}>
        <span className={styles.title}>
          <PlanIcon name="reglas" size={18} /> RETOS ACTIVOS
        </span>
        <span className={styles.lines}>
          {[...shown, ...more].join('\n') || (isAwaited ? 'Cargando...' : 'Sin retos activos.')}
        </span>
        <span className={styles.total}>
          Total <b>{isAwaited ? '…' : count}</b>
        </span>
      </button>
      <button type="button" className={`card ${styles.tile}`} onClick={() => onLogrosClick()}>
        <span className={styles.title}>
          <Trophy size={18} aria-hidden="true" /> LOGROS
        </span>
        <b className={styles.figure}>{logros.length}</b>
        <span className="muted">Retos cumplidos</span>
      </button>
      <button type="button" className={`card ${styles.tile}`} onClick={() => onSuperacionClick()}>
        <span className={styles.title}>
          <TrendingUp size={18} aria-hidden="true" /> SUPERACIÓN
        </span>
        <b className={styles.figure}>
          {isAwaited ? '…' : formatCount(Math.sign(total) * Math.round(Math.abs(total)))}
        </b>
        <span className="muted">Meta Global</span>
      </button>
    </div>
  );
}
