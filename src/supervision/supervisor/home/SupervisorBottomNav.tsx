/*
 * Navigation bar for a few of the views, which reports a click through onNavigate. The lit entry
 * carries aria-current, and the button's title gives the name from SUPERVISOR_VIEWS behind a short
 * label.
 */
import { ChartColumn, House, ShoppingBag, UserPlus } from 'lucide-react';
import styles from './SupervisorHome.module.css';
import { SUPERVISOR_VIEWS, type SupervisorView } from './supervisorViews';

export interface SupervisorBottomNavProps {
  current: SupervisorView;
  onNavigate(view: SupervisorView): void;
}

const ENTRIES = [
  { view: 'INICIO', label: 'Inicio', Icon: House },
  { view: 'INTERVENCION', label: 'Interv.', Icon: ChartColumn },
  { view: 'AUDITORIA_PDV', label: 'Auditoría', Icon: ShoppingBag },
  { view: 'COACHING', label: 'Coaching', Icon: UserPlus },
] as const;

export function SupervisorBottomNav({ current, onNavigate }: SupervisorBottomNavProps) {
  // A view without an entry lights Inicio: with CRM current, some finds no match and lit becomes
  // INICIO, so one entry is lit whatever the view.
  const lit = ENTRIES.some(({ view }) => view === current) ? current : 'INICIO';
  return (
    <nav className={styles.bar} aria-label="Supervisión">
      {ENTRIES.map(({ view, label, Icon }) => (
        <button
          key={view}
          type="button"
          title={SUPERVISOR_VIEWS[view]}
          aria-current={view === lit ? 'page' : undefined}
          onClick={() => onNavigate(view)}
        >
          <Icon aria-hidden="true" size={22} />
          {label}
        </button>
      ))}
    </nav>
  );
}
