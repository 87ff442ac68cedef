import { formatLongDate, formatShortDate } from '@/clients/intelligence/intelligenceFormats';
import { readCalendarDate } from '@/core/calendar/calendarDates';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import { isPointInPolygon, type LatLng } from '@/core/rules/geometry';
import { foldText } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { RutaOptimizada } from '@/routes/services/routeRecords';
import { clientIdentityKeys, orderClientKey, toClientKey } from './clientKeys';
import { validOrdersOf } from './salesOrders';

/** Planned routes or distribution zones. */
export type SalesScopeMode = 'ROUTES_CLOSED' | 'ZONES_REAL';

/** The orders that the screen counts: all of them, or those of one route's or zone's clients. */
export interface SalesScope {
  /** Of the route or zone; "" for all orders. */
  id: string;
  route: RutaOptimizada | null;
  /** Without the voided and deleted ones. */
  validOrders: readonly Pedido[];
  label: string;
  banner: { kind: string; title: string; subtitle: string } | null;
  word: 'ruta seleccionada' | 'zona seleccionada' | 'general';
}

const { compare: compareNames } = new Intl.Collator('es', { sensitivity: 'base' });

/** YYYY-MM-DD, or "". */
const routeDateKey = (route: RutaOptimizada) =>
  readCalendarDate(route.fecha_vigencia || route.fecha || route.fecha_creacion || route.createdAt);

/** The routes with a name, the latest first. */
export function routeChoicesOf(routes: readonly RutaOptimizada[]): RutaOptimizada[] {
  return routes
    .filter(({ nombre_ruta }) => nombre_ruta.trim())
    .map((route) => ({ route, day: routeDateKey(route) }))
    .sort(
      (a, b) =>
        b.day.localeCompare(a.day) || compareNames(a.route.nombre_ruta, b.route.nombre_ruta),
    )
    .map(({ route }) => route);
}

export const zoneChoicesOf = (zones: readonly ZonaDistribucion[]): ZonaDistribucion[] =>
  zones.toSorted((a, b) => compareNames(a.nombre, b.nombre));

/** A number, or a text with a decimal comma or point; null when it can't be read. */
function parseCoordinate(value: unknown): number | null {
  const text = toTrimmedText(value).replace(',', '.');
  return text && Number.isFinite(Number(text)) ? Number(text) : null;
}

function liesWithin(client: Cliente, polygon: readonly LatLng[]): boolean {
  const lat = parseCoordinate(client.lat);
  const lng = parseCoordinate(client.lng);
  return lat !== null && lng !== null && isPointInPolygon({ lat, lng }, polygon);
}

const isAmong = (client: Cliente, keys: ReadonlySet<string>) =>
  clientIdentityKeys(client).some((key) => keys.has(key));

function validOrdersFrom(clientKeys: readonly string[], orders: readonly Pedido[]): Pedido[] {
  const keys = new Set(clientKeys);
  return validOrdersOf(orders).filter((order) => keys.has(orderClientKey(order)));
}

const joinFilled = (parts: readonly string[], separator: string) =>
  parts.filter(Boolean).join(separator);

export const wholeScope = (orders: readonly Pedido[]): SalesScope => ({
  id: '',
  route: null,
  validOrders: validOrdersOf(orders),
  label: '',
  banner: null,
  word: 'general',
});

/** The route's stops, also those that are no client any more, and the clients who bear its name. */
export function routeScope(
  route: RutaOptimizada,
  clientes: readonly Cliente[],
  orders: readonly Pedido[],
): SalesScope {
  const { nombre_ruta: title, clientes_ordenados: stops } = route;
  const stopKeys = new Set(stops.flatMap(clientIdentityKeys));
  const name = foldText(title);
  const clients = clientes.filter(
    (client) => isAmong(client, stopKeys) || (name && foldText(client.ruta) === name),
  );
  const validOrders = validOrdersFrom(
    [...stopKeys, ...clients.flatMap(clientIdentityKeys)],
    orders,
  );
  const day = routeDateKey(route);
  const district = toTrimmedText(route.zona_barrio || route.zona);
  const facts = [
    `${stops.length || clients.length} clientes`,
    `${validOrders.length} pedidos historicos`,
    formatLongDate(day),
    district,
  ];
  return {
    id: route.id,
    route,
    validOrders,
    label: joinFilled([formatShortDate(day) || 'Sin fecha', title, district], ' · '),
    banner: { kind: 'Ruta creada', title, subtitle: joinFilled(facts, ' • ') },
    word: 'ruta seleccionada',
  };
}

/** The clients that the zone lists or whose position lies in it; those that it excludes count too. */
export function zoneScope(
  zone: ZonaDistribucion,
  clientes: readonly Cliente[],
  orders: readonly Pedido[],
): SalesScope {
  const included = new Set(zone.clientes_incluidos.map(toClientKey));
  const clients = clientes.filter(
    (client) => isAmong(client, included) || liesWithin(client, zone.coordenadas),
  );
  const validOrders = validOrdersFrom(clients.flatMap(clientIdentityKeys), orders);
  return {
    id: zone.id,
    route: null,
    validOrders,
    label: zone.nombre,
    banner: {
      kind: 'Zona real',
      title: zone.nombre || 'Zona real',
      subtitle: `${clients.length} clientes • ${validOrders.length} pedidos en esta zona`,
    },
    word: 'zona seleccionada',
  };
}
