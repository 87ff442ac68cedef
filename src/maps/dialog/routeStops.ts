import type { LatLng } from '@/core/rules/geometry';
import { clientMapPosition, type MapClient } from '@/maps/clientMapPosition';

export interface RouteStop {
  /** Its place among the located stops, from 1. */
  number: number;
  name: string;
  position: LatLng;
  color: string;
}

/** The clients that have a position: the first green, the last red. */
export function locatedStops(clients: readonly MapClient[]): RouteStop[] {
  return clients
    .flatMap((client) => {
      const position = clientMapPosition(client);
      return position ? { position, name: client.nombre_negocio || client.nombre || '' } : [];
    })
    .map((stop, place, { length }) => {
      const later = place === length - 1 ? '#dc2626' : '#2563EB';
      return { ...stop, number: place + 1, color: place === 0 ? '#16a34a' : later };
    });
}
