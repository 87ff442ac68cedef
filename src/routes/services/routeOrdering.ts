import {
  type ClientPosition,
  type PositionedClient,
  resolveClientPosition,
} from '@/routes/services/clientPosition';
import { buildDirectionsUrl } from '@/routes/services/directionsLink';
import { orderByNearestNeighbour } from '@/routes/services/nearestNeighbourOrder';
import { fetchOsrmTrip } from '@/routes/services/osrmTrip';
import type { MetricasRuta } from '@/routes/services/routeRecords';

/** A client's record with the position that the ordering used. */
type OrderedClient<C extends object> = Omit<C, 'lat' | 'lng' | 'gps_source'> & {
  lat: number;
  lng: number;
  gps_source: string;
};

/** An ordered route that isn't saved yet; its clients keep all their fields. */
export interface RouteDraft<C extends object> {
  /** ISO instant of the ordering. */
  fecha: string;
  nombre_ruta: string;
  /** In visiting order, each with the position that the ordering used. */
  clientes_ordenados: OrderedClient<C>[];
  metricas: MetricasRuta;
  /** '' without clients. */
  google_maps_url: string;
  advertencias: string[];
}

const MINUTES_PER_VISIT = 15;
/** In town, where only the straight-line distance is known. */
const KM_PER_HOUR = 20;

/**
 * Orders the clients into a round trip from the start point. Clients without coordinates are placed by their
 * address or town. An unreachable service doesn't reject: the order is then computed on the device.
 */
export async function optimizeRoute<C extends object>(
  clients: readonly C[],
  startLat: number,
  startLng: number,
  routeName: string,
): Promise<RouteDraft<C>> {
  const advertencias: string[] = [];
  const counts: Record<ClientPosition['confidence'], number> = { HIGH: 0, MEDIUM: 0, LOW: 0 };
  const positioned = await Promise.all(
    clients.map(async (client): Promise<OrderedClient<C>> => {
      const known: PositionedClient & { nombre?: unknown } = client;
      const { lat, lng, source, confidence } = await resolveClientPosition(known);
      counts[confidence]++;
      if (confidence === 'LOW') {
        advertencias.push(`⚠️ ${known.nombre ?? ''}: Ubicación aproximada (${source})`);
      }
      return { ...client, lat, lng, gps_source: source };
    }),
  );
  if (counts.LOW) {
    advertencias.unshift(`⚠️ ${counts.LOW} cliente(s) con ubicación aproximada`);
  }

  const start = { lat: startLat, lng: startLng };
  const trip = await fetchOsrmTrip(start, positioned);
  const { ordered, km } = trip ?? orderByNearestNeighbour(start, positioned);
  const drivingMinutes = trip ? trip.minutes : (km / KM_PER_HOUR) * 60;
  return {
    fecha: new Date().toISOString(),
    nombre_ruta: routeName,
    clientes_ordenados: ordered,
    metricas: {
      km_totales: Math.round(km * 100) / 100,
      tiempo_estimado_minutos: Math.round(drivingMinutes + MINUTES_PER_VISIT * ordered.length),
      total_clientes: ordered.length,
      clientes_gps_original: counts.HIGH,
      clientes_geocodificados: counts.MEDIUM,
      clientes_aproximados: counts.LOW,
    },
    google_maps_url: buildDirectionsUrl(startLat, startLng, ordered),
    advertencias,
  };
}
