import type { AlertCard } from '@/intelligence/inventory-health/alerts/alertLists';
import styles from './alerts.module.css';

interface AlertKpiCardProps {
  card: AlertCard;
  /** Products in its list. */
  value: number;
  isActive: boolean;
  onClick(): void;
}

export function AlertKpiCard({ card, value, isActive, onClick }: AlertKpiCardProps) {
  const { title, subtitle, icon: Icon, color, bgColor } = card;
  return (
    <button
      className={styles.card}
      style={{ color, background: bgColor }}
      type="button"
      aria-label={`${title}: ${value}`}
      aria-pressed={isActive}
      onClick={onClick}
    >
      <Icon aria-hidden="true" />
      <strong>{value}</strong>
      <span>
        <b>{title}</b>
        <small>{subtitle}</small>
      </span>
    </button>
  );
}
