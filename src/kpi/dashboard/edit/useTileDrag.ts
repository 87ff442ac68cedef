/*
 * Lets tiles be rearranged by native drag and drop. One hook call holds the ids of the dragged and
 * hovered tile, and the function it returns builds each tile's props from that shared state. A
 * press is noted first, drag start then either cancels or records the id, and drop hands both ids
 * to the caller.
 */
import { type ComponentProps, type DragEvent, useRef, useState } from 'react';

const CONTROLS = 'button, input, select, textarea, a, [data-no-drag="true"]';

export interface TileDrag extends ComponentProps<'article'> {
  'data-drag'?: 'dragging' | 'drag-over';
}

/** Gives each tile, by its id, what lets it be dragged onto another. */
export function useTileDrag(onDrop: (draggedId: string, targetId: string) => void) {
  const [dragged, setDragged] = useState<string | null>(null);
  const [target, setTarget] = useState<string | null>(null);
  // A drag's own event names the tile, not what was pressed in it.
  const isControlPressed = useRef(false);
  const end = () => {
    setDragged(null);
    setTarget(null);
  };

  return (id: string): TileDrag => {
    const moveOver = (event: DragEvent) => {
      // With no tile of this hook in flight the default stays, so the browser refuses the drop
      // here.
      if (dragged === null) return;
      event.preventDefault();
      event.dataTransfer.dropEffect = 'move';
      setTarget(id);
    };
    const overState = id === target ? 'drag-over' : undefined;
    return {
      draggable: true,
      'data-drag': id === dragged ? 'dragging' : overState,
      onPointerDown({ target: pressed }) {
        isControlPressed.current = pressed instanceof Element && pressed.closest(CONTROLS) !== null;
      },
      onDragStart(event) {
        if (isControlPressed.current) {
          event.preventDefault();
          return;
        }
        event.dataTransfer.effectAllowed = 'move';
        // Some browsers begin no drag that carries nothing.
        event.dataTransfer.setData('text/plain', id);
        setDragged(id);
      },
      onDragEnter: moveOver,
      onDragOver: moveOver,
      onDragLeave({ currentTarget, relatedTarget }) {
        // Crossing between a tile's own children also fires a leave, which must not clear the
        // mark.
        const staysInside = relatedTarget instanceof Node && currentTarget.contains(relatedTarget);
        // Entering the next tile comes before leaving this one, so only this tile's own mark is
        // cleared.
        if (!staysInside) setTarget((marked) => (marked === id ? null : marked));
      },
      onDrop(event) {
        event.preventDefault();
        if (dragged !== null) onDrop(dragged, id);
        end();
      },
      onDragEnd: end,
    };
  };
}
