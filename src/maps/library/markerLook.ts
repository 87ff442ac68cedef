export interface MarkerLook {
  shape: 'pin' | 'circle';
  /** A circle's radius in pixels; for a pin, pixels to a unit of its 24-unit grid. */
  scale: number;
  fill: string;
  fillOpacity?: number;
  /** White when not given. */
  outline?: string;
  outlineOpacity?: number;
  outlineWidth: number;
}

/** A round head about 12,9 that runs out into the tip at 12,22. */
const PIN = 'M12 22 6.3 13.1A7 7 0 1 1 17.7 13.1Z';

export function toSymbol(look: MarkerLook): google.maps.Symbol {
  const { Point, SymbolPath } = google.maps;
  return {
    ...(look.shape === 'pin'
      ? { path: PIN, anchor: new Point(12, 22), labelOrigin: new Point(12, 9) }
      : { path: SymbolPath.CIRCLE }),
    scale: look.scale,
    fillColor: look.fill,
    fillOpacity: look.fillOpacity ?? 1,
    strokeColor: look.outline ?? '#ffffff',
    strokeOpacity: look.outlineOpacity ?? 1,
    strokeWeight: look.outlineWidth,
  };
}
