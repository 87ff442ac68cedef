import type { LucideIcon } from 'lucide-react';
import styles from './RouteSteps.module.css';

export interface RouteStep {
  Icon: LucideIcon;
  label: string;
  value: string | number;
  subtitle?: string;
  tooltip?: string;
}

/** Four figures of a route, joined by a line in the colour `--route`. */
export function RouteSteps({ steps }: { steps: readonly RouteStep[] }) {
  return (
    <span className={styles.steps}>
      {steps.map(({ Icon, label, value, subtitle, tooltip }) => (
        <span key={label} className={styles.step} title={tooltip}>
          <i>
            <Icon size={16} aria-hidden="true" />
          </i>
          <small>{label}</small> <b>{value}</b> {subtitle && <em>{subtitle}</em>}
        </span>
      ))}
    </span>
  );
}
