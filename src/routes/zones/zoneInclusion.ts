import type { Cliente } from '@/core/records/cliente';
import {
  REMOVED_BY_HAND,
  type ZoneExclusion,
  type ZoneInclusion,
} from '@/core/records/zoneRecords';
import { classifyClientSegment, estimateRouteRevenue } from '@/core/rules/clientSegment';
import { isPointInPolygon, type LatLng } from '@/core/rules/geometry';
import { type Corrections, clientIdOf, resolveClientGps } from '@/routes/zones/clientGps';

/** Pesos of projected sale. */
const GOAL = 3_000_000;
const KM_A_DEGREE = 111;

export type ZoneClient = ZoneInclusion['clientesDentro'][number];

function reasonOutside(point: LatLng | null, polygon: readonly LatLng[]): string {
  if (!point) return 'Sin GPS válido';
  const square = Math.min(
    ...polygon.map(({ lat, lng }) => (lat - point.lat) ** 2 + (lng - point.lng) ** 2),
  );
  return `GPS fuera de zona (${(Math.sqrt(square) * KM_A_DEGREE).toFixed(2)}km)`;
}

/** Which clients a polygon holds. The manual lists hold client ids; an id on both ends inside. */
export function computeZoneInclusion(
  polygon: readonly LatLng[],
  pool: readonly Cliente[],
  manualInclusions: readonly string[],
  manualExclusions: readonly string[],
  corrections: Corrections,
  now: Date,
): ZoneInclusion {
  const clients = new Map(
    polygon.length < 3
      ? []
      : pool.map((client, place) => [clientIdOf(client) || `IDX_${place}`, client]),
  );
  const inside = new Map<string, ZoneClient>();
  const outside = new Map<string, ZoneExclusion>();
  for (const [id, cliente] of clients) {
    const point = resolveClientGps(cliente, corrections);
    if (point && isPointInPolygon(point, polygon))
      inside.set(id, { ...cliente, ...point, origen_ubicacion: 'GPS_EXACTO' });
    else outside.set(id, { cliente, razon: reasonOutside(point, polygon) });
  }
  for (const id of manualExclusions) {
    const cliente = clients.get(id);
    inside.delete(id);
    if (cliente) outside.set(id, { cliente, razon: REMOVED_BY_HAND });
  }
  const mean = (axis: keyof LatLng) =>
    polygon.reduce((sum, corner) => sum + corner[axis], 0) / polygon.length;
  for (const id of manualInclusions) {
    const cliente = clients.get(id);
    outside.delete(id);
    if (!cliente || inside.has(id)) continue;
    const point = resolveClientGps(cliente, corrections) ?? { lat: mean('lat'), lng: mean('lng') };
    inside.set(id, { ...cliente, ...point, origen_ubicacion: 'MANUAL' });
  }

  const clientesDentro = [...inside.values()];
  const composicion = {
    ESPECIALIZADO: 0,
    POTENCIAL: 0,
    RECUPERAR: 0,
    INTERMEDIO: 0,
    DISTRIBUCIÓN: 0,
  };
  for (const client of clientesDentro) {
    const segment = classifyClientSegment(client, now);
    composicion[segment === 'INACTIVO' ? 'DISTRIBUCIÓN' : segment] += 1;
  }
  const ventaProyectada = estimateRouteRevenue(clientesDentro, now);
  return {
    clientesDentro,
    total: inside.size,
    ventaProyectada,
    composicion,
    cumpleMeta: ventaProyectada >= GOAL,
    clientesExcluidos: [...outside.values()],
  };
}
