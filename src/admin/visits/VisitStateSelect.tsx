import styles from './ClientVisitsPanel.module.css';

export interface VisitStateSelectProps {
  state: string;
  onChange(state: string): void;
}

const VISIT_STATUS_OPTIONS = ['Pendiente', 'Aceptada', 'Iniciada', 'Finalizada', 'Cancelada'];

const LOOKS = new Map([
  ['Pendiente', styles.waiting],
  ['Cancelada', styles.cancelled],
  ['Realizada', styles.done],
  ['Finalizada', styles.done],
  ['Aceptada', styles.underWay],
  ['Iniciada', styles.underWay],
]);

/** Shows the stored state until a change has been stored. */
export function VisitStateSelect({ state, onChange }: VisitStateSelectProps) {
  return (
    <select
      className={`${styles.state} ${LOOKS.get(state) ?? ''}`}
      aria-label="Estado de la visita"
      value={state}
      onChange={(event) => onChange(event.target.value)}
    >
      {/* Other screens have more states. */}
      {!VISIT_STATUS_OPTIONS.includes(state) && (
        <option value={state} disabled>
          {state}
        </option>
      )}
      {VISIT_STATUS_OPTIONS.map((option) => (
        <option key={option}>{option}</option>
      ))}
    </select>
  );
}
