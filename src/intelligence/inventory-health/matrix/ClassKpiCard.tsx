import type { ClassDescription } from '@/intelligence/inventory-health/matrix/productClasses';
import styles from './matrix.module.css';

interface ClassKpiCardProps {
  productClass: ClassDescription;
  /** Its products. */
  value: number;
  isActive: boolean;
  onClick(): void;
}

export function ClassKpiCard({ productClass, value, isActive, onClick }: ClassKpiCardProps) {
  const { title, subtitle, icon: Icon, color, lightColor } = productClass;
  return (
    <button
      className={styles.card}
      style={{ '--class': color }}
      type="button"
      aria-label={`${title}: ${value}`}
      aria-pressed={isActive}
      onClick={onClick}
    >
      <span className={styles.tile}>
        <Icon aria-hidden="true" color={lightColor} />
      </span>
      <span className={styles.name}>
        <b>{title}</b>
        <small className="cut">{subtitle}</small>
      </span>
      <span className={styles.arrow}>↗</span>
      <strong className={styles.value}>{value}</strong>
      <span className={styles.widePill}>Matriz</span>
      <span className={styles.narrowPill}>{title}</span>
    </button>
  );
}
