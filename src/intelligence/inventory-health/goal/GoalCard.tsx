import { useState } from 'react';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { useInventoryHealthState } from '@/intelligence/inventory-health/inventoryHealthContext';
import { formatPesos } from '@/intelligence/inventory-health/shared/inventoryFormats';
import styles from './goal.module.css';

/** The month's goal, which can be tried with another amount, and the working days left for it. */
export function GoalCard() {
  const { goalAmount, setGoalAmount, hasGoal, businessDays } = useInventoryHealthState();
  const { remainingBusinessDays, totalBusinessDays, elapsedBusinessDays, config } = businessDays;
  const [isFocused, setIsFocused] = useState(false);
  return (
    <section className={`card ${styles.figure} ${styles.whole}`}>
      <h2>META MENSUAL</h2>
      <input
        className={`input ${styles.goal}`}
        type={isFocused ? 'number' : 'text'}
        inputMode="numeric"
        aria-label="META MENSUAL"
        placeholder={hasGoal ? '0' : 'Sin meta'}
        value={isFocused || !hasGoal ? goalAmount || '' : formatPesos(goalAmount)}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        onKeyDown={({ key, currentTarget }) => key === 'Enter' && currentTarget.blur()}
        onChange={({ target }) => setGoalAmount(toFiniteNumber(target.value))}
      />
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
