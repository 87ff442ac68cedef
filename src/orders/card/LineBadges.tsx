import type { ItemPedido } from '@/core/records/orderRecord';
import { foldText } from '@/core/text/foldText';
import { InventoryReturnBadge } from '@/orders/card/InventoryReturnBadge';
import styles from '@/orders/card/LineBadges.module.css';
import { getLineDeliveryBadge, getTagBadgeClass } from '@/orders/card/orderLineRules';

export interface LineBadgesProps {
  line: ItemPedido;
  /** Label of the offer that made the line. */
  offerLabel?: string;
}

/** What kind of line it is, and what became of it. */
export function LineBadges({ line, offerLabel }: LineBadgesProps) {
  const { tag, bloqueado, esBonificacion } = line;
  const tagClass = getTagBadgeClass(tag);
  const delivery = getLineDeliveryBadge(line);
  return (
    <>
      {esBonificacion && (
        <span className={`badge ${styles.amber}`}>🎁 {tag || offerLabel || 'BONIFICACIÓN'}</span>
      )}
      {bloqueado && !esBonificacion && tag && <span className="badge tag-oferta">{tag}</span>}
      {tagClass && !bloqueado && !esBonificacion && (
        <span className={`badge ${tagClass}`}>{tag}</span>
      )}
      {foldText(tag).includes('devolucion') && (
        <InventoryReturnBadge reintegrarInventario={line.reintegrarInventario} />
      )}
      {delivery && (
        <span className={`badge ${delivery === 'PARCIAL' ? styles.amber : 'tag-reponer'}`}>
          {delivery}
        </span>
      )}
    </>
  );
}
