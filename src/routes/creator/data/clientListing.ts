/*
 * Narrows the creator's pool to the clients that pass the active, assignment, channel, segment,
 * search and zone filters together. Each filter becomes a test of one client, and the choices are
 * split and the zone members collected once per listing, not once per client. A filter left empty
 * lets everybody through.
 */
import type { Cliente } from '@/core/records/cliente';
import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import { isPointInPolygon } from '@/core/rules/geometry';
import {
  ASSISTANT_LIST_ID,
  clientKeyOf,
  isActiveClient,
  segmentOf,
} from '@/routes/creator/data/creatorRecords';
import { splitFilterChoice } from '@/routes/creator/data/filterChoice';
import { toMatchKey } from '@/routes/services/orderFacts';
import { FREED_CLIENT } from '@/routes/services/routeRecords';

export interface CreatorListingInput {
  pool: readonly Cliente[];
  zones: readonly ZonaDistribucion[];
  /** Zone ids; may hold `ASSISTANT_LIST_ID`. */
  zoneChoice: readonly string[];
  /** Keys of the assistant's clients. */
  salesListKeys: ReadonlySet<string>;
  /** Keys of the clients that stand on an open route, trimmed, upper case. */
  assigned: ReadonlySet<string>;
  hideAssigned: boolean;
  /** 'TODOS', one name, or names joined by ','; so too `segment`. */
  channel: string;
  segment: string;
  search: string;
  channelOf(client: Cliente): string;
}

type ClientTest = (client: Cliente) => boolean;

function inChosenZones({ zones, zoneChoice, salesListKeys }: CreatorListingInput): ClientTest {
  // Only an empty choice means no filter. A choice whose ids match no zone lists nobody, unless
  // the assistant's list is chosen too.
  if (zoneChoice.length === 0) return () => true;
  const chosen = zones.filter(({ id }) => zoneChoice.includes(id));
  const members = new Set([
    ...(zoneChoice.includes(ASSISTANT_LIST_ID) ? salesListKeys : []),
    ...chosen.flatMap((zone) => zone.clientes_incluidos),
  ]);
  return (client) => {
    // Membership comes before position, so a client named by a zone or by the assistant's list is
    // found even without coordinates.
    if (members.has(clientKeyOf(client))) return true;
    // A missing or zero coordinate counts as no position, and such a client lies in no polygon.
    if (!client.lat || !client.lng) return false;
    const point = { lat: Number(client.lat), lng: Number(client.lng) };
    return chosen.some(({ coordenadas }) => isPointInPolygon(point, coordenadas));
  };
}

function isAssigned({ ruta, id, codigo }: Cliente, assigned: ReadonlySet<string>): boolean {
  const route = toMatchKey(ruta);
  // The client's own `ruta` is enough to count as assigned; the open routes are consulted only
  // when it is empty or the freed value.
  if (route && route !== FREED_CLIENT.ruta) return true;
  return assigned.has(toMatchKey(id)) || assigned.has(toMatchKey(codigo));
}

/**
 * Names are alternatives: "A,B" passes a client whose name is A or B. The match is exact, case
 * included.
 */
function among(choice: string, nameOf: (client: Cliente) => string): ClientTest {
  const names = splitFilterChoice(choice);
  return (client) => names.length === 0 || names.includes(nameOf(client));
}

const SEARCHED_FIELDS = ['nombre', 'nombre_negocio', 'barrio', 'direccion', 'ciudad'] as const;

/** The active clients that pass every filter, in pool order. */
export function listCreatorClients(input: CreatorListingInput): Cliente[] {
  // Only case is evened out: accents and surrounding spaces in the search text still count.
  const wanted = input.search.toLowerCase();
  const tests: ClientTest[] = [
    isActiveClient,
    (client) => !(input.hideAssigned && isAssigned(client, input.assigned)),
    among(input.channel, input.channelOf),
    among(input.segment, segmentOf),
    (client) =>
      !wanted || SEARCHED_FIELDS.some((field) => client[field]?.toLowerCase().includes(wanted)),
    inChosenZones(input),
  ];
  // `every` stops at the first failed test, so the polygon check, last in the list, runs only for
  // clients that passed the others.
  return input.pool.filter((client) => tests.every((passes) => passes(client)));
}
