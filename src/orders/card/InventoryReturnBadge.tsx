import styles from '@/orders/card/LineBadges.module.css';

export interface InventoryReturnBadgeProps {
  /** False: the returned goods don't go back to stock. */
  reintegrarInventario?: boolean | null;
}

export function InventoryReturnBadge({ reintegrarInventario }: InventoryReturnBadgeProps) {
  return reintegrarInventario === false ? (
    <span className={`badge tag-reponer ${styles.inventory}`}>NO REINTEGRA INVENTARIO</span>
  ) : (
    <span className={`badge tag-base ${styles.inventory}`}>SÍ REINTEGRA INVENTARIO</span>
  );
}
