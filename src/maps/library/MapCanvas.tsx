import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { LatLng } from '@/core/rules/geometry';
import { MapContext, useMapEvent } from '@/maps/library/mapContext';
import { fixedOptions, liveOptions, type MapControls } from '@/maps/library/mapControls';
import type { MapObject } from '@/maps/mapLibraryObjects';
import styles from './MapLibrary.module.css';

export interface MapCanvasProps {
  /** Where the map opens; later changes move nothing. */
  center: LatLng;
  zoom: number;
  controls: MapControls;
  isNarrow: boolean;
  /** The map when it is ready, and null when it is gone. */
  onMap(map: MapObject | null): void;
  onDragStart?(): void;
  /** Drawings and what lies over the map; they appear with it. */
  children?: ReactNode;
}

/** A map that fills its positioned parent. The library must be loaded: see `useMapsLibrary`. */
export function MapCanvas(props: MapCanvasProps) {
  const { center, zoom, controls, isNarrow, onMap, onDragStart, children } = props;
  const holder = useRef<HTMLDivElement>(null);
  const [map, setMap] = useState<google.maps.Map | null>(null);

  const create = useEffectEvent(
    (surface: HTMLElement) =>
      new google.maps.Map(surface, { center, zoom, ...fixedOptions(controls, isNarrow) }),
  );
  const announce = useEffectEvent(onMap);
  useEffect(() => {
    // A map can't be taken out of its element again, so each gets one of its own.
    const surface = document.createElement('div');
    holder.current?.append(surface);
    const made = create(surface);
    setMap(made);
    announce(made);
    return () => {
      announce(null);
      surface.remove();
    };
  }, []);

  useEffect(() => map?.setOptions(liveOptions(controls, isNarrow)), [map, controls, isNarrow]);
  useMapEvent(map, 'dragstart', () => onDragStart?.());

  return (
    <section className={`${styles.canvas} no-edge-back`} aria-label="Mapa">
      <div className={styles.surface} ref={holder} />
      {map ? <MapContext value={map}>{children}</MapContext> : null}
    </section>
  );
}
