/*
 * Lists the pending stops and lets them be dragged by mouse, finger or keyboard. Each stop is
 * wrapped in a sortable list item that holds its card and a grip. When a drag ends, the ids of the
 * dragged item and of its target go to `moveStop`, and the resulting list goes to
 * `home.reorderStops`. The order is kept in `home` and not here, so the new queue appears when
 * `home.pending` changes.
 */
import {
  type Announcements,
  closestCenter,
  DndContext,
  type DragEndEvent,
  KeyboardSensor,
  MouseSensor,
  TouchSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core';
import {
  SortableContext,
  sortableKeyboardCoordinates,
  useSortable,
  verticalListSortingStrategy,
} from '@dnd-kit/sortable';
import { GripHorizontal } from 'lucide-react';
import type { ReactNode } from 'react';
import type { DelivererHome } from '@/deliverer/home/delivererHome';
import { type ParadaEntrega, stopNames } from '@/deliverer/home/deliveryStop';
import { StopCard } from '@/deliverer/route/StopCard';
import { moveStop } from '@/deliverer/route/stopOrder';
import styles from './Route.module.css';

/**
 * The mouse must travel 6 pixels before a drag begins, so a plain click still reaches the buttons
 * on the card.
 */
const MOUSE = { activationConstraint: { distance: 6 } };
/** A finger holds a card before it drags it: a swipe scrolls, a tap selects. */
const FINGER = { activationConstraint: { delay: 250, tolerance: 8 } };
const KEYBOARD = { coordinateGetter: sortableKeyboardCoordinates };

const announcements: Announcements = {
  onDragStart: () => 'Pedido tomado.',
  // The sortable index counts from zero, so index 0 is announced as "Posición 1.". With no target
  // under the item nothing is announced.
  onDragOver: ({ over }) =>
    over ? `Posición ${Number(over.data.current?.sortable?.index) + 1}.` : undefined,
  onDragEnd: () => 'Pedido soltado.',
  onDragCancel: () => 'Movimiento cancelado.',
};

const ACCESSIBILITY = {
  announcements,
  screenReaderInstructions: {
    draggable: 'Espacio toma y suelta el pedido, las flechas lo mueven y Escape cancela.',
  },
};

export interface StopQueueProps {
  home: DelivererHome;
  onDeliver(stop: ParadaEntrega): void;
}

/** The pending stops, which can be dragged into another order. */
export function StopQueue({ home, onDeliver }: StopQueueProps) {
  // Mouse and touch have separate sensors because each needs its own condition for starting a
  // drag.
  const sensors = useSensors(
    useSensor(MouseSensor, MOUSE),
    useSensor(TouchSensor, FINGER),
    useSensor(KeyboardSensor, KEYBOARD),
  );
  const drop = ({ active, over }: DragEndEvent) => {
    // Works on the full `home.stops` and not on the pending ones shown, because `reorderStops` is
    // given the whole list, here as in the optimize button. Without a target the order stays as it
    // is.
    if (over) home.reorderStops(moveStop(home.stops, String(active.id), String(over.id)));
  };

  return (
    <DndContext
      sensors={sensors}
      collisionDetection={closestCenter}
      accessibility={ACCESSIBILITY}
      onDragEnd={drop}
    >
      <SortableContext items={home.pending} strategy={verticalListSortingStrategy}>
        <ol className={styles.queue} aria-label="Pedidos en Cola">
          {home.pending.map((stop) => (
            <SortableStop key={stop.id} id={stop.id} name={stopNames(stop, home.clientIndex).name}>
              <StopCard stop={stop} home={home} onDeliver={onDeliver} />
            </SortableStop>
          ))}
        </ol>
      </SortableContext>
    </DndContext>
  );
}

/** Is drawn again all through a drag; the card inside it is not. */
function SortableStop({ id, name, children }: { id: string; name: string; children: ReactNode }) {
  // The listeners sit on the whole item, so the card can be dragged from anywhere on it. The grip
  // is registered as the activator, so the keyboard sensor reacts only to keys pressed on the grip
  // and Space on another button of the card keeps its normal effect.
  const {
    attributes,
    listeners,
    setNodeRef,
    setActivatorNodeRef,
    transform,
    transition,
    isDragging,
  } = useSortable({
    id,
    attributes: { roleDescription: 'ordenable' },
  });
  // Only the vertical shift is applied, in whole pixels; sideways movement and scaling are
  // ignored. `children` stays the same element while this component alone renders again, which
  // lets React skip the card.
  return (
    <li
      ref={setNodeRef}
      className={isDragging ? styles.dragged : undefined}
      style={{
        transform: transform ? `translateY(${Math.round(transform.y)}px)` : undefined,
        transition,
      }}
      aria-label={name}
      {...listeners}
    >
      {children}
      <button
        ref={setActivatorNodeRef}
        type="button"
        className={`icon-btn ${styles.grip}`}
        aria-label="Mover en la cola"
        {...attributes}
      >
        <GripHorizontal aria-hidden="true" />
      </button>
    </li>
  );
}
