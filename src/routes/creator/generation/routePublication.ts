/*
 * Builds the records for an ordered route without storing them. A draft keeps all stops of the
 * ordering; a publication takes the clients' present data, drops those that can't be routed any
 * more and adds one update per client left. Both start from the same common fields, whose sale and
 * zone text depend on the clients passed in. Clients are matched by keys from `toMatchKey`, so
 * both sides of a lookup have to go through it.
 */
import { todayLocalISODate } from '@/core/calendar/calendarDates';
import type { Cliente } from '@/core/records/cliente';
import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import { estimateRouteRevenue } from '@/core/rules/clientSegment';
import { isPointInPolygon, type LatLng } from '@/core/rules/geometry';
import { foldText } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import {
  createChannelClassifier,
  type ReglasCanales,
} from '@/routes/creator/channel-rules/channelRules';
import { purchasesOf } from '@/routes/creator/data/clientOrderFigures';
import {
  type ClientOrderFigures,
  type CreatorSeller,
  clientKeyOf,
  isActiveClient,
  isPayee,
} from '@/routes/creator/data/creatorRecords';
import { toMatchKey } from '@/routes/services/orderFacts';
import type { RouteDraft } from '@/routes/services/routeOrdering';
import type { RoutePublication } from '@/routes/services/routePersistence';
import { toClienteRuta } from '@/routes/services/routeProjection';
import { UNASSIGNED_ROUTE } from '@/routes/services/routeRecords';

/** What the draft and the publication of a processed route have in common. */
export interface RouteSaveInput {
  processed: RouteDraft<Cliente>;
  /** The clients as they are now. */
  clients: readonly Cliente[];
  zones: readonly ZonaDistribucion[];
  /** Zone ids; may hold `ASSISTANT_LIST_ID`. */
  zoneChoice: readonly string[];
  seller: CreatorSeller | null;
  /** `YYYY-MM-DD`; '' gives today. */
  date: string;
  cycle: 1 | 2;
  author: string;
  now: Date;
}

export interface RoutePublicationInput extends RouteSaveInput {
  figures: ReadonlyMap<string, ClientOrderFigures>;
  rules: ReglasCanales;
  /** A fresh random part of the publication's identity. */
  uuid: string;
}

const NO_ZONE = 'SIN ZONA';

const matchKeyOf = (client: Cliente) => toMatchKey(clientKeyOf(client));
const isRoutable = (client: Cliente) => isActiveClient(client) && !isPayee(client);
/**
 * Folds the text and turns each run of white space into one hyphen: 'SALADO LUNES' gives
 * 'salado-lunes'.
 */
const slug = (text: string) => foldText(text).replace(/\s+/g, '-');

function zoneText({ zones, zoneChoice }: RouteSaveInput, [first]: readonly Cliente[]): string {
  // Names follow the order of `zones`, not of picking, and a chosen id without a zone is passed
  // over. With no name left, the first counted client's city or district steps in, and with no
  // client the text is empty.
  const names = zones.filter(({ id }) => zoneChoice.includes(id)).map(({ nombre }) => nombre);
  return names.join(', ') || (first ? first.ciudad || first.barrio || 'Zona General' : '');
}

/** `counted`: the clients from which the sale and the zone text come. */
function commonFields(input: RouteSaveInput, counted: readonly Cliente[]) {
  const { processed, seller, now } = input;
  // Replaces the `fecha` that the processed route brings along, since the spread of `processed`
  // comes first in the result.
  const day = input.date || todayLocalISODate(now);
  return {
    ...processed,
    ...(seller ? { vendedor_asignado: seller.nombre, vendedor_id: seller.id } : UNASSIGNED_ROUTE),
    zona_barrio: zoneText(input, counted),
    creado_por: input.author,
    venta_proyectada: estimateRouteRevenue(counted, now),
    zona: 'IBAGUE',
    fecha: day,
    fecha_vigencia: day,
    fecha_creacion: now,
    ciclo: input.cycle,
    es_visita_refuerzo: false,
    visita_numero: 1,
  };
}

/** Its figures come from the route's clients, never from the selection, which a live change may have emptied. */
export function buildRouteDraftRecord(input: RouteSaveInput): RoutePublication['route'] {
  const stops = input.processed.clientes_ordenados;
  // Stops whose client is gone or inactive stay in the draft but don't count. With stops A to D
  // and D inactive, the projected sale covers three clients.
  const routed = new Set(stops.map(matchKeyOf));
  const counted = input.clients.filter(
    (client) => routed.has(matchKeyOf(client)) && isRoutable(client),
  );
  return {
    ...commonFields(input, counted),
    clientes_ordenados: stops.map(toClienteRuta),
    estado: 'borrador',
    activa: false,
  };
}

/** Gives the name of the first zone that lists a client, else of the first that holds its position, else its own. */
function createZoneNaming(zones: readonly ZonaDistribucion[]) {
  // Built once for all clients. Each set has the same index as its zone, on which the lookup by
  // `place` relies.
  const lists = zones.map((zone) => new Set(zone.clientes_incluidos.map(toMatchKey)));
  return (client: Cliente & LatLng): string => {
    // Empty keys are dropped, as otherwise a client without a code could match an empty entry in a
    // zone's list.
    const keys = [client.id, client.codigo].map(toMatchKey).filter(Boolean);
    // All lists are tried before any polygon. A client inside zone 'Drawn' but listed by 'Listed'
    // therefore gets 'Listed', even if 'Drawn' comes first.
    const zone =
      zones.find((_, place) => keys.some((key) => lists[place]?.has(key))) ??
      zones.find(({ coordenadas }) => isPointInPolygon(client, coordenadas));
    if (zone) return zone.nombre;
    const own = toTrimmedText(client.zona);
    return own && own.toUpperCase() !== NO_ZONE ? own : NO_ZONE;
  };
}

/** Null when no active client is left. */
export function buildRoutePublication(input: RoutePublicationInput): RoutePublication | null {
  const { processed, seller, figures } = input;
  const present = new Map(input.clients.map((client) => [matchKeyOf(client), client]));
  // Takes the client's present fields but keeps the position used for the ordering. A stop no
  // longer among the clients is judged by its own older data.
  const published = processed.clientes_ordenados
    .map((stop) => ({ ...(present.get(matchKeyOf(stop)) ?? stop), lat: stop.lat, lng: stop.lng }))
    .filter(isRoutable);
  if (published.length === 0) return null;

  const common = commonFields(input, published);
  // Zone ids are sorted in a copy, so picking z9 then a1 gives the same 'a1,z9' as the reverse.
  // Without a choice the zone text takes their place, and `uuid` keeps otherwise equal
  // publications apart.
  const identity = [
    processed.nombre_ruta,
    input.zoneChoice.toSorted().join(',') || common.zona_barrio,
    common.fecha,
    seller?.id ?? 'sin-asignar',
    `ciclo-${input.cycle}`,
    input.uuid,
  ];
  const zoneNameOf = createZoneNaming(input.zones);
  const classify = createChannelClassifier(input.rules, input.now);
  return {
    route: {
      ...common,
      clientes_ordenados: published.map(toClienteRuta),
      metricas: { ...processed.metricas, total_clientes: published.length },
      estado: 'asignada',
      activa: true,
      asignacion_ruta_id: identity.map(slug).join('|'),
    },
    clientUpdates: published.map((client) => ({
      id: clientKeyOf(client).trim(),
      data: {
        ruta: processed.nombre_ruta,
        zona: zoneNameOf(client),
        canal: classify(purchasesOf(client, figures.get(clientKeyOf(client)))),
        ...(seller && { vendedor: seller.nombre, vendedor_id: seller.id }),
      },
    })),
  };
}
