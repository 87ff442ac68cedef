/*
 * Holds the places that the local cloud knows: a few fixed addresses, and the barrios and towns of
 * the demo clients. The client file is read at the first call of knownAreas, and later calls get
 * the same object. An area has no position of its own in the file, so it is put at the mean of its
 * clients.
 */
import { readFileSync } from 'node:fs';
import type { Cliente } from '@/core/records/cliente';
import type { LatLng } from '@/core/rules/geometry';
import { materialPath } from '../../demo/material/demoFiles';

export interface Place extends LatLng {
  name: string;
  /** '' for a town itself. */
  town: string;
}

export interface Address extends Place {
  barrio: string;
  /** Only the neighbourhood is known, which is too coarse for a client. */
  isArea?: boolean;
}

const inIbague = (name: string, barrio: string, lat: number, lng: number): Address => ({
  name,
  barrio,
  town: 'Ibagué',
  lat,
  lng,
});

export const KNOWN_ADDRESSES: readonly Address[] = [
  inIbague('Calle 12 # 13-18 Sur', 'Ricaurte', 4.42812, -75.23495),
  inIbague('Carrera 38 Sur # 1-27', 'Boquerón', 4.41126, -75.26538),
  inIbague('Carrera 4 # 11-58', 'Centro', 4.44464, -75.2418),
  { ...inIbague('Carrera 7 Sur # 32-51', 'Las Ferias', 4.4231, -75.2219), isArea: true },
];

/**
 * An empty list would give NaN; gather passes groups of at least one point.
 */
const mean = (values: readonly number[]) =>
  Number((values.reduce((sum, value) => sum + value, 0) / values.length).toFixed(5));

/** One place for each name, at the mean of its points. */
function gather(points: readonly Place[]): Place[] {
  // The town is part of the key, so barrios of the same name in two towns stay apart.
  const nameOf = ({ name, town }: Place) => `${name}|${town}`;
  return [...new Map(points.map((point) => [nameOf(point), point])).values()].map((place) => {
    const members = points.filter((point) => nameOf(point) === nameOf(place));
    return {
      ...place,
      lat: mean(members.map(({ lat }) => lat)),
      lng: mean(members.map(({ lng }) => lng)),
    };
  });
}

function readAreas(): { barrios: Place[]; towns: Place[] } {
  const clients: Cliente[] = JSON.parse(readFileSync(materialPath('clients.json'), 'utf8'));
  // Clients without a town, or with a coordinate that is missing, zero or no number, are left out,
  // as they would pull the means away.
  const shops = clients.flatMap(({ barrio = '', ciudad, lat, lng }) =>
    ciudad && Number(lat) && Number(lng)
      ? { name: barrio, town: ciudad, lat: Number(lat), lng: Number(lng) }
      : [],
  );
  // A client without a barrio still counts for its town. Towns get '' as their own town, so they
  // are grouped by name alone.
  return {
    barrios: gather(shops.filter(({ name }) => name && name !== 'Sin Barrio')),
    towns: gather(shops.map((shop) => ({ ...shop, name: shop.town, town: '' }))),
  };
}

let areas: ReturnType<typeof readAreas> | undefined;

/** The barrios and towns in which the demo company has clients. */
export function knownAreas() {
  areas ??= readAreas();
  return areas;
}
