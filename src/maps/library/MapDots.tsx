/*
 * Keeps a layer of circle markers in step with a list of dots. A key of place and colour decides
 * which markers stay, so an unchanged dot costs no library call.
 */
import { useEffect } from 'react';
import type { LatLng } from '@/core/rules/geometry';
import { useDrawing } from '@/maps/library/mapContext';
import { type MarkerLook, toSymbol } from '@/maps/library/markerLook';

export interface MapDot extends LatLng {
  fill: string;
}

type DotLook = Omit<MarkerLook, 'shape' | 'fill'>;

function createDotLayer(look: DotLook) {
  const markers = new Map<string, google.maps.Marker>();
  let map: google.maps.Map | null = null;
  const show = (dots: readonly MapDot[]) => {
    // Dots with the same place and colour share one marker. A dot that changes colour has a new
    // key, so its marker is replaced, not recoloured.
    const wanted = new Map(dots.map((dot) => [`${dot.lat},${dot.lng},${dot.fill}`, dot]));
    for (const [key, marker] of markers) {
      if (wanted.has(key)) continue;
      marker.setMap(null);
      markers.delete(key);
    }
    for (const [key, { lat, lng, fill }] of wanted) {
      if (markers.has(key)) continue;
      const icon = toSymbol({ ...look, shape: 'circle', fill });
      const marker = new google.maps.Marker({ position: { lat, lng }, icon, clickable: false });
      marker.setMap(map);
      markers.set(key, marker);
    }
  };
  return {
    show,
    // Clears the old map's markers before switching; the new map stays empty until the next
    // `show`.
    setMap(next: google.maps.Map | null) {
      show([]);
      map = next;
    },
  };
}

/** Many plain dots that take no presses. A change touches only those that differ. */
export function MapDots({ dots, look }: { dots: readonly MapDot[]; look: DotLook }) {
  const layer = useDrawing(() => createDotLayer(look));
  useEffect(() => layer?.show(dots), [layer, dots]);
  return null;
}
