import type { LucideIcon } from 'lucide-react';
import styles from './cells.module.css';

interface ActionCellProps {
  label: string;
  /** A phone shows it without the label. */
  icon?: LucideIcon;
  title?: string;
  /** Without one the button is switched off. */
  onClick?(): void;
}

export function ActionCell({ label, icon: Icon, title, onClick }: ActionCellProps) {
  return (
    <td className="num">
      <button
        className="btn small"
        type="button"
        title={title ?? label}
        aria-label={label}
        disabled={!onClick}
        onClick={() => onClick?.()}
      >
        {Icon && <Icon aria-hidden="true" />}
        <span className={Icon && styles.wideOnly}>{label}</span>
      </button>
    </td>
  );
}
