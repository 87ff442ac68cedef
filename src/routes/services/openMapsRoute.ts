import type { AppHandlerContext, RutaMostradaStop } from '@/controls/app/appHandlerContext';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { showWarningAlert } from '@/core/messages/alertService';
import type { Cliente } from '@/core/records/cliente';
import type { LatLng } from '@/core/rules/geometry';
import { distinctTexts, toTrimmedText } from '@/core/text/trimmedText';
import { matchPoint } from '@/routes/services/linkPoints';

/** The destination and the nine stops on the way that a link may hold. */
const MAX_POINTS = 10;

const NUMBER = String.raw`([+-]?\d+(?:\.\d+)?)`;

const LINK_FORMS = [
  `@${NUMBER},${NUMBER}`,
  `[?&]q=${NUMBER},${NUMBER}`,
  `[?&]ll=${NUMBER},${NUMBER}`,
  `!3d${NUMBER}!4d${NUMBER}`,
  `place/${NUMBER},${NUMBER}`,
].map((form) => new RegExp(form));

/** A coordinate of 0 stands for one that was never filled in. */
const isFilledIn = ({ lat, lng }: LatLng) => lat !== 0 && lng !== 0;

function clientPoint(client: Cliente): LatLng | null {
  const stored = [
    [client.lat, client.lng],
    [client.gps_lat, client.gps_lon],
    [client.latitud, client.longitud],
  ].map(([lat, lng]) => ({ lat: toFiniteNumber(lat), lng: toFiniteNumber(lng) }));
  return (
    stored.find(isFilledIn) ?? matchPoint(toTrimmedText(client.gps_url), LINK_FORMS, isFilledIn)
  );
}

/** Positions of the route's clients in route order; clients without one are left out. */
function fieldRoutePoints(
  displayedRoute: readonly RutaMostradaStop[],
  clientes: readonly Cliente[],
): LatLng[] {
  const byId = new Map<string, Cliente>();
  for (const client of clientes) {
    for (const id of distinctTexts([client.codigo, client.id])) {
      if (!byId.has(id)) byId.set(id, client);
    }
  }
  return displayedRoute.flatMap((stop) => {
    const client = byId.get(toTrimmedText(stop.cliente_id));
    return (client && clientPoint(client)) ?? [];
  });
}

/** The link has no origin: the maps application starts where the device is. */
function openDirections(points: readonly LatLng[]): void {
  const stops = points.slice(0, MAX_POINTS).map(({ lat, lng }) => `${lat},${lng}`);
  const destination = stops.pop();
  if (!destination) {
    showWarningAlert('No hay clientes con GPS válido para trazar la ruta.');
    return;
  }
  const query = new URLSearchParams({ api: '1', destination, travelmode: 'driving' });
  if (stops.length > 0) query.set('waypoints', stops.join('|'));
  window.open(`https://www.google.com/maps/dir/?${query}`, '_blank', 'noopener,noreferrer');
  if (points.length > MAX_POINTS) {
    showWarningAlert(
      `Google Maps abre máximo ${MAX_POINTS} puntos desde aquí. La ruta tiene ${points.length} clientes con GPS.`,
    );
  }
}

/** Opens the shown route in the maps application, or warns when no stop has a position. */
export function useOpenMapsRoute({
  rutaMostrada,
  clientes,
}: Pick<AppHandlerContext, 'rutaMostrada' | 'clientes'>): () => void {
  'use memo';
  return () => openDirections(fieldRoutePoints(rutaMostrada, clientes));
}
