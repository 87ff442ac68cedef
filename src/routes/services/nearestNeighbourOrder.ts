import { distanceKm, type LatLng } from '@/core/rules/geometry';

/** Place of the nearest point in the list, the first of equals; -1 for an empty list. */
function findNearest(from: LatLng, points: readonly LatLng[]): number {
  const distances = points.map((point) => distanceKm(from, point));
  return distances.indexOf(Math.min(...distances));
}

function getMeanPoint(points: readonly LatLng[]): LatLng {
  const mean = (key: keyof LatLng) =>
    points.reduce((sum, point) => sum + point[key], 0) / points.length;
  return { lat: mean('lat'), lng: mean('lng') };
}

const REFINEMENTS = 3;

/** Groups the clients around `k` centres; empty groups are left out. */
export function clusterClients<C extends LatLng>(
  clients: readonly C[],
  k: number,
): { centre: LatLng; clients: C[] }[] {
  if (clients.length <= k) return clients.map((client) => ({ centre: client, clients: [client] }));
  const step = Math.floor(clients.length / k);
  let centres: LatLng[] = clients.filter((_, index) => index % step === 0).slice(0, k);
  const group = () => {
    const groups = centres.map((centre) => ({ centre, clients: [] as C[] }));
    for (const client of clients) groups[findNearest(client, centres)]?.clients.push(client);
    return groups;
  };
  for (let round = 0; round < REFINEMENTS; round++) {
    centres = group().map(({ centre, clients }) =>
      clients.length ? getMeanPoint(clients) : centre,
    );
  }
  return group().filter(({ clients }) => clients.length);
}

/** One centre for every ten clients, three at most. */
const countClusters = (clients: number) => Math.min(3, Math.ceil(clients / 10));

/**
 * The visiting order computed on the device: cluster by cluster, nearest client next. `km` is the straight-line
 * length of the round trip.
 */
export function orderByNearestNeighbour<C extends LatLng>(
  start: LatLng,
  clients: readonly C[],
): { ordered: C[]; km: number } {
  const clusters = clusterClients(clients, countClusters(clients.length)).sort(
    (one, other) => distanceKm(start, one.centre) - distanceKm(start, other.centre),
  );
  const ordered: C[] = [];
  let km = 0;
  let position = start;
  for (const cluster of clusters) {
    const waiting = [...cluster.clients];
    while (waiting.length) {
      for (const next of waiting.splice(findNearest(position, waiting), 1)) {
        km += distanceKm(position, next);
        position = next;
        ordered.push(next);
      }
    }
  }
  return { ordered, km: km + distanceKm(position, start) };
}
