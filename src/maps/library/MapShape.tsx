/*
 * Draws one polygon on the surrounding map, keeps it in step with the props and renders no
 * elements. One effect sets its looks; another sets its path and listens for edits. An edit goes
 * out through onPathChange, comes back as the path prop and is then recognised as what the shape
 * already holds.
 */
import { useEffect, useEffectEvent } from 'react';
import type { LatLng } from '@/core/rules/geometry';
import { useDrawing, useMapEvent } from '@/maps/library/mapContext';
import { useByValue } from '@/maps/library/useByValue';

export interface MapShapeProps {
  /** Three corners or more, not closed. */
  path: readonly LatLng[];
  color: string;
  fillOpacity: number;
  outlineWidth: number;
  zIndex?: number;
  /** With this the shape has handles, and tells its path after each change; without, it takes no presses. */
  onPathChange?(path: LatLng[]): void;
  onCornerClick?(index: number): void;
  onCornerRightClick?(index: number): void;
}

const PATH_EVENTS = ['set_at', 'insert_at', 'remove_at'];

const readPath = (shape: google.maps.Polygon) =>
  shape
    .getPath()
    .getArray()
    .map((corner) => corner.toJSON());

export function MapShape(props: MapShapeProps) {
  const { color, fillOpacity, outlineWidth, zIndex = 0 } = props;
  const { onPathChange, onCornerClick, onCornerRightClick } = props;
  // Copying just lat and lng fixes the key order, so this path and the shape's own can be compared
  // as JSON text. A new array with equal corners doesn't rerun the path effect.
  const path = useByValue(props.path.map(({ lat, lng }) => ({ lat, lng })));
  const editable = onPathChange !== undefined;
  const shape = useDrawing(() => new google.maps.Polygon({ paths: path }));

  useEffect(() => {
    shape?.setOptions({
      fillColor: color,
      strokeColor: color,
      fillOpacity,
      strokeWeight: outlineWidth,
      zIndex,
      editable,
      clickable: editable,
    });
  }, [shape, color, fillOpacity, outlineWidth, zIndex, editable]);

  const report = useEffectEvent((changed: LatLng[]) => onPathChange?.(changed));
  useEffect(() => {
    if (!shape) return;
    // A path that the shape has just reported is its own already.
    if (JSON.stringify(readPath(shape)) !== JSON.stringify(path)) shape.setPath(path);
    // setPath gives the shape another array, so listening starts after it, on the array now in
    // use.
    const listeners = PATH_EVENTS.map((name) =>
      shape.getPath().addListener(name, () => report(readPath(shape))),
    );
    return () => {
      for (const listener of listeners) listener.remove();
    };
  }, [shape, path]);

  // vertex is a number only when the press lands on a corner. Corner 0 counts, hence the type
  // test.
  useMapEvent(shape, 'click', ({ vertex }) => {
    if (typeof vertex === 'number') onCornerClick?.(vertex);
  });
  useMapEvent(shape, 'contextmenu', ({ vertex }) => {
    if (typeof vertex === 'number') onCornerRightClick?.(vertex);
  });
  return null;
}
