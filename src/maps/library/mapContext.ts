import { createContext, use, useEffect, useEffectEvent, useState } from 'react';

export const MapContext = createContext<google.maps.Map | null>(null);

/** The map of the `MapCanvas` around the component. */
export function useMap(): google.maps.Map {
  const map = use(MapContext);
  if (!map) throw new Error('Drawings belong inside a MapCanvas.');
  return map;
}

interface Drawing {
  setMap(map: google.maps.Map | null): void;
}

/** Makes a drawing once and keeps it on the map while the component is there; null at the first draw. */
export function useDrawing<T extends Drawing>(create: () => T): T | null {
  const map = useMap();
  const [drawing, setDrawing] = useState<T | null>(null);
  const make = useEffectEvent(create);
  useEffect(() => {
    const made = make();
    made.setMap(map);
    setDrawing(made);
    return () => made.setMap(null);
  }, [map]);
  return drawing;
}

/** Hears an event of the map or of a drawing. */
export function useMapEvent(
  source: google.maps.MVCObject | null,
  eventName: string,
  handler: (event: google.maps.PolyMouseEvent) => void,
): void {
  const handle = useEffectEvent(handler);
  useEffect(() => {
    const listener = source?.addListener(eventName, (event: google.maps.PolyMouseEvent) =>
      handle(event),
    );
    return () => listener?.remove();
  }, [source, eventName]);
}
