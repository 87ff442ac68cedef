/*
 * Shows two figures in a dialog: how many achievements there are and the total that
 * `summarizeGoals` finds in the plans, as money. It keeps no state and changes nothing; both
 * figures follow from the props at each render.
 */
import { TrendingUp, Trophy } from 'lucide-react';
import { Modal } from '@/controls/Modal';
import { formatCOP } from '@/core/formatting/money';
import type { Logro } from '@/core/records/logro';
import { summarizeGoals } from '@/offers/goals/goalsSummary';
import type { Oferta } from '@/offers/record/oferta';
import styles from './GoalsDashboard.module.css';

export interface AchievementsModalProps {
  onClose: () => void;
  ofertas: Oferta[];
  /** Only their number is shown. */
  logros: readonly Logro[];
}

/**
 * `open` is fixed on the modal, so the parent shows and hides this dialog by mounting and
 * unmounting it. `onClose` has to lead to that unmounting, or the dialog stays on screen.
 */
export function AchievementsModal({ onClose, ofertas, logros }: AchievementsModalProps) {
  return (
    <Modal open onClose={onClose} title="Logros y Superación" maxWidth="700px" useSheetMobile>
      <div className={styles.pair}>
        <section className={`card ${styles.tile}`}>
          <h3 className={styles.title}>
            <Trophy size={18} aria-hidden="true" /> Logros Alcanzados
          </h3>
          <b className={styles.figure}>{logros.length}</b>
          <p className="muted">Retos completados por la fuerza de ventas.</p>
        </section>
        <section className={`card ${styles.tile}`}>
          <h3 className={styles.title}>
            <TrendingUp size={18} aria-hidden="true" /> Metas de Superación
          </h3>
          <b className={styles.figure}>{formatCOP(summarizeGoals(ofertas).total)}</b>
          <p className="muted">Valor total en metas generales activas.</p>
        </section>
      </div>
    </Modal>
  );
}
