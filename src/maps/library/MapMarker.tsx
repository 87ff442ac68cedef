/*
 * Puts one marker on the map and keeps it in step with its props. Position and appearance are
 * updated apart, so moving the marker doesn't build its icon and label again. Map events go to
 * whichever handlers the props hold.
 */
import { useEffect } from 'react';
import type { LatLng } from '@/core/rules/geometry';
import { useDrawing, useMapEvent } from '@/maps/library/mapContext';
import { type MarkerLook, toSymbol } from '@/maps/library/markerLook';
import { useByValue } from '@/maps/library/useByValue';

export interface MapMarkerProps {
  position: LatLng;
  look: MarkerLook;
  /** White and bold; `size` in pixels. */
  label?: { text: string; size: number };
  title?: string;
  zIndex?: number;
  /** Enters with the drop animation. */
  drops?: boolean;
  /** Presses go through it to the map. */
  isInert?: boolean;
  onClick?(): void;
  onRightClick?(): void;
  onDrag?(point: LatLng): void;
  /** The marker can be dragged when this is given. */
  onDragEnd?(point: LatLng): void;
}

/**
 * `onDragEnd` alone makes the marker draggable; `onDrag` without it does nothing. An inert marker
 * is neither clickable nor draggable.
 */
function appearanceOf(props: MapMarkerProps) {
  const { look, label, title = '', zIndex = 0, isInert = false, onDragEnd } = props;
  return { look, label, title, zIndex, clickable: !isInert, draggable: !isInert && !!onDragEnd };
}

/**
 * A null label, rather than an omitted one, clears a label set earlier.
 */
function toOptions({ look, label, ...rest }: ReturnType<typeof appearanceOf>) {
  return {
    ...rest,
    icon: toSymbol(look),
    label: label
      ? { text: label.text, fontSize: `${label.size}px`, fontWeight: 'bold', color: '#ffffff' }
      : null,
  } satisfies google.maps.MarkerOptions;
}

export function MapMarker(props: MapMarkerProps) {
  const { position, drops, onClick, onRightClick, onDrag, onDragEnd } = props;
  // As plain numbers these compare by value, so a new object for the same point doesn't set the
  // position again.
  const { lat, lng } = position;
  const appearance = useByValue(appearanceOf(props));
  // `drops` is read only at creation; a later change of it starts no animation.
  const marker = useDrawing(
    () =>
      new google.maps.Marker({
        ...toOptions(appearance),
        position: { lat, lng },
        animation: drops ? google.maps.Animation.DROP : null,
      }),
  );

  useEffect(() => marker?.setPosition({ lat, lng }), [marker, lat, lng]);
  useEffect(() => marker?.setOptions(toOptions(appearance)), [marker, appearance]);
  useMapEvent(marker, 'click', () => onClick?.());
  useMapEvent(marker, 'contextmenu', () => onRightClick?.());
  // The event's point may be missing, and `toJSON` turns the library's object into a plain
  // `lat`/`lng` pair.
  useMapEvent(marker, 'drag', ({ latLng }) => latLng && onDrag?.(latLng.toJSON()));
  useMapEvent(marker, 'dragend', ({ latLng }) => latLng && onDragEnd?.(latLng.toJSON()));
  return null;
}
