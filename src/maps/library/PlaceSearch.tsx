import { useEffect, useEffectEvent, useRef } from 'react';
import type { LatLng } from '@/core/rules/geometry';
import styles from './MapLibrary.module.css';

export interface PlaceSearchProps {
  /** Places it over the map. */
  className?: string;
  onPick(point: LatLng): void;
}

/** A field that suggests places in Colombia. */
export function PlaceSearch({ className = '', onPick }: PlaceSearchProps) {
  const field = useRef<HTMLInputElement>(null);
  const pick = useEffectEvent(onPick);

  useEffect(() => {
    const input = field.current;
    if (!input) return;
    const suggestions = new google.maps.places.Autocomplete(input, {
      componentRestrictions: { country: 'co' },
      fields: ['geometry'],
    });
    const listener = suggestions.addListener('place_changed', () => {
      const location = suggestions.getPlace()?.geometry?.location;
      if (location) pick(location.toJSON());
    });
    return () => {
      listener.remove();
      google.maps.event.clearInstanceListeners(input);
      // The library hangs its list at the end of the page and never takes it away.
      for (const list of document.querySelectorAll('.pac-container')) list.remove();
    };
  }, []);

  return (
    <div className={`${styles.search} ${className}`}>
      <input ref={field} type="text" placeholder="Buscar" aria-label="Buscar lugar" />
    </div>
  );
}
