// How a card is carried across the board, by mouse, finger and keyboard.
import {
  type Announcements,
  type CollisionDetection,
  type KeyboardCoordinateGetter,
  KeyboardSensor,
  MouseSensor,
  pointerWithin,
  rectIntersection,
  TouchSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core';
import { findStage } from '@/supervision/crm/pipelineStages';

/** Pixels from one column to the next. */
const COLUMN_STEP = 308;
const STEPS: Readonly<Record<string, number>> = {
  ArrowLeft: -COLUMN_STEP,
  ArrowRight: COLUMN_STEP,
};

const toNeighbourColumn: KeyboardCoordinateGetter = (
  { code },
  { currentCoordinates: { x, y } },
) => {
  const step = STEPS[code];
  return step ? { x: x + step, y } : undefined;
};

const BY_MOUSE = { activationConstraint: { distance: 6 } };
/** Only after a short hold, so that a swipe still scrolls and a tap opens the card. */
const BY_FINGER = { activationConstraint: { delay: 250, tolerance: 8 } };
/** Enter is left to open the card. */
const BY_KEYBOARD = {
  coordinateGetter: toNeighbourColumn,
  keyboardCodes: { start: ['Space'], cancel: ['Escape', 'Tab'], end: ['Space', 'Enter'] },
  scrollBehavior: 'auto' as const,
};

export function useBoardSensors() {
  return useSensors(
    useSensor(MouseSensor, BY_MOUSE),
    useSensor(TouchSensor, BY_FINGER),
    useSensor(KeyboardSensor, BY_KEYBOARD),
  );
}

/** The column under the pointer; for the keyboard the one that the card covers most. */
export const findColumnUnderCard: CollisionDetection = (drag) =>
  drag.pointerCoordinates ? pointerWithin(drag) : rectIntersection(drag);

const announcements: Announcements = {
  onDragStart: () => 'Oportunidad tomada.',
  onDragOver: ({ over }) => (over ? `Sobre la etapa ${findStage(over.id)?.label}.` : undefined),
  onDragEnd: ({ over }) =>
    over ? `Soltada en la etapa ${findStage(over.id)?.label}.` : 'Sin cambios.',
  onDragCancel: () => 'Sin cambios.',
};

export const SPOKEN_HELP = {
  announcements,
  screenReaderInstructions: {
    draggable:
      'Pulsa espacio para tomar la oportunidad, las flechas para cambiar de etapa y espacio para soltarla.',
  },
};
