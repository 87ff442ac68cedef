/*
 * Draws a polyline through the map library and renders nothing itself. The line is created bare,
 * and an effect then gives it its path and look.
 */
import { useEffect } from 'react';
import type { LatLng } from '@/core/rules/geometry';
import { useDrawing } from '@/maps/library/mapContext';

export interface MapLineProps {
  /** Drawn again when it is another list. */
  path: readonly LatLng[];
  color: string;
  width: number;
  opacity?: number;
  zIndex?: number;
  /** White arrows along it show the direction. */
  hasArrows?: boolean;
}

/**
 * A function, because `google.maps.SymbolPath` exists only after the library has loaded; a
 * constant would be evaluated on import.
 */
const arrows = (): google.maps.IconSequence => ({
  icon: {
    path: google.maps.SymbolPath.FORWARD_CLOSED_ARROW,
    scale: 2.1,
    fillColor: '#ffffff',
    fillOpacity: 1,
    strokeColor: '#ffffff',
  },
  offset: '24px',
  repeat: '96px',
});

export function MapLine({ path, color, width, opacity = 1, zIndex = 0, hasArrows }: MapLineProps) {
  const line = useDrawing(() => new google.maps.Polyline({ geodesic: true, clickable: false }));
  useEffect(() => {
    // The path is copied since the prop is read-only. The empty icon list takes away arrows set
    // earlier.
    line?.setOptions({
      path: [...path],
      strokeColor: color,
      strokeWeight: width,
      strokeOpacity: opacity,
      zIndex,
      icons: hasArrows ? [arrows()] : [],
    });
  }, [line, path, color, width, opacity, zIndex, hasArrows]);
  return null;
}
