import { toFiniteNumber } from '@/core/formatting/numbers';
import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import type { TimestampLike } from '@/core/time/timestamps';
import type { RutaEntrada } from '@/routes/services/legacyRouteRecords';
import type { CandidatoRuta } from '@/seller/day-route/sellerRouteCandidates';

/** What a row tells of its client. */
interface ClientDetails {
  nombre_negocio: string;
  nombre: string;
  canal: string;
  ciudad: string;
  municipio: string;
  barrio: string;
  direccion: string;
  celular: string;
  last_order_date: TimestampLike;
  ultimo_visita: TimestampLike;
  segmento: string;
  /** Pesos. */
  ticket_promedio: number;
}

/** A row of the seller's route of the day: the client's current values, else those saved in the route. */
export interface VisitaRutaDia extends ClientDetails {
  /** `YYYY-MM-DD`. */
  fecha: string;
  vendedor: string;
  /** The client's code or id, as the route names it. */
  cliente_id: string;
  /** Business name. */
  cliente: string;
  /** The route's name. */
  motivo: string;
}

const ORDER_FIELDS = ['orden', 'order', 'posicion', 'secuencia', 'index'] as const;

type RouteEntry = Pick<RutaEntrada, 'id' | 'codigo' | 'cliente_id' | 'cliente'> &
  Partial<Omit<ClientDetails, 'ticket_promedio'>> &
  Partial<Record<(typeof ORDER_FIELDS)[number] | 'ticket_promedio', unknown>>;

/** Older day routes hold their clients under one of three names. */
function entryList(route: CandidatoRuta): { field: string; entries: readonly RouteEntry[] } {
  if (route._routeSource === 'legacy' && !route.clientes_ordenados) {
    const field = route.clientes ? 'clientes' : 'items';
    return { field, entries: route[field] ?? [] };
  }
  return { field: 'clientes_ordenados', entries: route.clientes_ordenados ?? [] };
}

const entryKey = (entry: RouteEntry) => firstFilledText(entry.id, entry.codigo, entry.cliente_id);

/** By id and by code, in lower case; the first client with a key keeps it. */
const indexClients = rememberForList((clients: readonly Cliente[]) => {
  const byKey = new Map<string, Cliente>();
  for (const client of clients) {
    for (const value of [client.id, client.codigo]) {
      const key = toTrimmedText(value).toLowerCase();
      if (key && !byKey.has(key)) byKey.set(key, client);
    }
  }
  return byKey;
});

const clientOf = (entry: RouteEntry, clients: readonly Cliente[]) =>
  indexClients(clients).get(entryKey(entry).toLowerCase());

function clientDetails(entry: RouteEntry, client: Cliente | undefined): ClientDetails {
  const text = (field: keyof ClientDetails) => firstFilledText(client?.[field], entry[field]);
  const moment = (field: 'last_order_date' | 'ultimo_visita') => {
    const value = client?.[field] || entry[field] || '';
    return typeof value === 'string' ? value.trim() : value;
  };
  return {
    nombre_negocio: text('nombre_negocio'),
    nombre: text('nombre'),
    canal: text('canal'),
    segmento: text('segmento'),
    ciudad: text('ciudad'),
    municipio: text('municipio'),
    barrio: text('barrio'),
    direccion: text('direccion'),
    celular: text('celular'),
    ticket_promedio: toFiniteNumber(client?.ticket_promedio ?? entry.ticket_promedio),
    last_order_date: moment('last_order_date'),
    ultimo_visita: moment('ultimo_visita'),
  };
}

function inRouteOrder(entries: readonly RouteEntry[]): RouteEntry[] {
  return entries
    .map((entry, place) => {
      const stated = firstFilledText(...ORDER_FIELDS.map((field) => entry[field]));
      return { entry, order: stated ? toFiniteNumber(stated, place) : place };
    })
    .sort((a, b) => a.order - b.order)
    .map(({ entry }) => entry);
}

/** In route order, without inactive clients. */
export function buildDayRouteRows(
  route: CandidatoRuta | null,
  clientes: readonly Cliente[],
  date: string,
): VisitaRutaDia[] {
  if (!route) return [];
  return inRouteOrder(entryList(route).entries).flatMap((entry) => {
    const client = clientOf(entry, clientes);
    if (client?.activo === false) return [];
    const names = [client?.nombre_negocio, client?.nombre, entry.nombre_negocio, entry.nombre];
    return {
      fecha: date,
      vendedor: firstFilledText(route.vendedor_asignado, client?.vendedor),
      cliente_id: entryKey(entry),
      cliente: firstFilledText(...names, entry.cliente, 'Cliente'),
      motivo: firstFilledText(route.nombre_ruta, 'Ruta del Día'),
      ...clientDetails(entry, client),
    };
  });
}

/** The route with its clients' present names and addresses, for a start at which there is no client list yet. */
export function withClientDetails(
  route: CandidatoRuta,
  clientes: readonly Cliente[],
): CandidatoRuta {
  const { field, entries } = entryList(route);
  const detailed = entries.map((entry) => {
    const client = clientOf(entry, clientes);
    return client ? { ...entry, ...clientDetails(entry, client) } : entry;
  });
  return { ...route, [field]: detailed };
}
