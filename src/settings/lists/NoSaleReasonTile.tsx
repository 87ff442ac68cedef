import { NoVentaIcon } from '@/controls/NoVentaIcon';
import { contrastTextColor } from '@/controls/noVentaReasons';
import styles from './NoSaleReasonTile.module.css';

/** The button that a seller sees once the reason is selected; without a name the icon alone. */
export function NoSaleReasonTile({
  icon,
  color,
  name,
}: {
  icon: string;
  /** "#RRGGBB". */
  color: string;
  name?: string;
}) {
  return (
    <span
      className={`${styles.tile} ${name ? styles.named : ''}`}
      style={{ background: color, color: contrastTextColor(color) }}
    >
      <NoVentaIcon icon={icon} size={20} />
      {name}
    </span>
  );
}
