import { kpiCardIcons } from '@/kpi/engine/icons/kpiCardIcons';
import { kpiIconLabels } from '@/kpi/engine/icons/kpiIconLabels';
import styles from './builder.module.css';

export interface KpiIconGridProps {
  selected: string;
  /** Marks the selected icon. */
  color: string;
  onPick(iconKey: string): void;
}

export const iconLabel = (key: string): string =>
  (Object.hasOwn(kpiIconLabels, key) && kpiIconLabels[key]) || key;

export function KpiIconGrid({ selected, color, onPick }: KpiIconGridProps) {
  return (
    <div className={styles.icons} style={{ '--mark': color }}>
      {Object.entries(kpiCardIcons).map(([key, icon]) => (
        <button
          key={key}
          type="button"
          className={styles.choice}
          title={iconLabel(key)}
          aria-pressed={key === selected}
          onClick={() => onPick(key)}
        >
          {icon}
        </button>
      ))}
    </div>
  );
}
