/*
 * Draws one plan as a list item for the card layout. A press anywhere on the card selects the
 * plan, except on the switch and the buttons, which stop their own clicks.
 */
import { Calendar } from 'lucide-react';
import { mainActionText } from '@/offers/list/mainActionText';
import { PlanButtons, type PlanEntryProps, PlanName, PlanSwitch } from '@/offers/list/PlanControls';
import styles from './OfertasList.module.css';

/**
 * Must be placed in a list, as its root is an `li`. An empty `typeName` draws no badge, and a plan
 * without an end date reads 'Permanente'.
 */
export function PlanCard({ plan, typeName, isSelected, handlers }: PlanEntryProps) {
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the keyboard selects through the name
    <li
      className={`card ${styles.plan} ${isSelected ? styles.selected : ''}`}
      onClick={() => handlers.onSelect(plan)}
    >
      <header>
        <div>
          <PlanName plan={plan} isSelected={isSelected} />
          {typeName ? <span className="badge">{typeName}</span> : null}
        </div>
        <PlanSwitch plan={plan} handlers={handlers} />
      </header>
      <p>{mainActionText(plan)}</p>
      <footer>
        <Calendar size={16} aria-hidden="true" />
        <span>{plan.fecha_fin || 'Permanente'}</span>
        <PlanButtons plan={plan} handlers={handlers} />
      </footer>
    </li>
  );
}
