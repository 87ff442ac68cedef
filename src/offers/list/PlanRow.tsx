/*
 * Draws one plan as a table row, with the same parts and the same selecting click as the card.
 */
import { mainActionText } from '@/offers/list/mainActionText';
import { PlanButtons, type PlanEntryProps, PlanName, PlanSwitch } from '@/offers/list/PlanControls';
import styles from './OfertasList.module.css';

/**
 * The five cells follow the order of the headings in `OfertasList`; a column added or moved there
 * must change here too.
 */
export function PlanRow({ plan, typeName, isSelected, handlers }: PlanEntryProps) {
  return (
    <tr
      className={isSelected ? styles.selected : undefined}
      onClick={() => handlers.onSelect(plan)}
    >
      <td>
        <PlanName plan={plan} isSelected={isSelected} />
      </td>
      <td>{typeName}</td>
      <td>{mainActionText(plan)}</td>
      <td>{plan.fecha_fin || 'Permanente'}</td>
      <td>
        <div className={styles.controls}>
          <PlanSwitch plan={plan} handlers={handlers} />
          <PlanButtons plan={plan} handlers={handlers} />
        </div>
      </td>
    </tr>
  );
}
