import { NumberField } from '@/controls/NumberField';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import styles from './goal.module.css';

/** The month's goal, which can be tried with another amount, and the working days left for it. */
export function GoalCard() {
  const { goalAmount, setGoalAmount, hasGoal, businessDays } = useInventoryHealthState();
  const { remainingBusinessDays, totalBusinessDays, elapsedBusinessDays, config } = businessDays;
  return (
    <section className={`card ${styles.figure} ${styles.whole}`}>
      <h2>META MENSUAL</h2>
      <div className={styles.goal}>
        {hasGoal && <span aria-hidden="true">$</span>}
        <NumberField
          aria-label="META MENSUAL"
          placeholder="Sin meta"
          value={goalAmount || (hasGoal ? 0 : '')}
          onKeyDown={({ key, currentTarget }) => key === 'Enter' && currentTarget.blur()}
          onChange={(pesos) => setGoalAmount(Number(pesos))}
        />
      </div>
      <p>
        Dias Habiles: <b>{remainingBusinessDays} restantes</b> / {totalBusinessDays}
      </p>
      <p>
        Transcurridos: {elapsedBusinessDays} |{' '}
        <span className="num">
          Ciclo: {config.startStr} al {config.endStr}
        </span>
      </p>
    </section>
  );
}
