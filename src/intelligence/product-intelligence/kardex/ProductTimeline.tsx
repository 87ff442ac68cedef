/*
 * Shows the movements of a product as a folded timeline, one entry each, with an arrow, a badge,
 * the other party, the document number and the signed units. The list is neither sorted nor
 * filtered here, so the caller's order is the order on screen.
 */
import { ArrowDownLeft, ArrowUpRight, History } from 'lucide-react';
import { formatLongDate } from '@/clients/intelligence/intelligenceFormats';
import { EmptyState } from '@/controls/EmptyState';
import { Section } from '@/intelligence/shared/Section';
import { FoldedList, type Folding } from '../FoldedList';
import styles from '../HistorialProductos.module.css';
import { MOVEMENT_FOLD, MovementBadge, signedUnits } from './movementLook';
import type { KardexMovement } from './productMovements';

export interface ProductTimelineProps extends Folding {
  movements: readonly KardexMovement[];
}

/**
 * On one day the purchase stands above the sale if the list comes from `buildProductMovements`;
 * the kardex table sorts again and shows them the other way round.
 */
export function ProductTimeline({ movements, ...folding }: ProductTimelineProps) {
  return (
    <Section title="Movimientos Recientes" icon={<History aria-hidden="true" />}>
      {movements.length ? (
        <FoldedList list={movements} {...MOVEMENT_FOLD} {...folding}>
          {(shown) => (
            <ol className={styles.timeline}>
              {shown.map((movement) => (
                <TimelineEntry key={movement.id} movement={movement} />
              ))}
            </ol>
          )}
        </FoldedList>
      ) : (
        <EmptyState list={['orders', 'purchases']} message="Sin movimientos registrados" />
      )}
    </Section>
  );
}

function TimelineEntry({ movement }: { movement: KardexMovement }) {
  // Decides both colour class and arrow; whatever isn't an entry is drawn as an exit.
  const isEntry = movement.tipo === 'ENTRADA';
  const Marker = isEntry ? ArrowDownLeft : ArrowUpRight;
  return (
    <li className={isEntry ? styles.entry : styles.exit}>
      <Marker aria-hidden="true" />
      <div>
        <small>
          <MovementBadge movement={movement} /> {formatLongDate(movement.fecha)}
        </small>
        <strong>{movement.entidad}</strong>
        <small>{`#${movement.ref}`}</small>
      </div>
      <b>{signedUnits(movement)}</b>
    </li>
  );
}
