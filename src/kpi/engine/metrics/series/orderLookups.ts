/*
 * Turns the loose client, seller and zone texts of an order into one client, one seller and one
 * zone name. The generator first indexes clients by id and code, zones by client and name, and
 * active users by identity token, then hands back resolvers that do map lookups over those
 * indexes. A caller therefore drains it once before its loop over orders and uses the same
 * resolvers again when it writes points and drilldown records. Nothing found is not an error: the
 * resolvers fall back to undefined, 'unknown', 'Sin Asignar' or 'Sin Zona'.
 */
import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { foldText } from '@/core/text/foldText';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import type { AdminUser } from '@/core/users/adminUsers';
import { normalizeIdentifier } from '@/core/users/userNames';
import { compactRecords } from '@/kpi/engine/metrics/recordReaders';
import { buildClientZoneIndex } from '@/kpi/engine/metrics/sales/clientZoneIndex';
import { clientsByIdOrCode } from '@/kpi/engine/metrics/sales/recordLookups';
import type { SalesPreparation } from '@/kpi/engine/metrics/sales/salesPreparation';
import { userIdentityTokens } from '@/kpi/engine/metrics/sales/sellerRoster';
import { entryOf, highestBy } from '@/kpi/engine/metrics/sales/tallies';
import { forEachSliced, rememberSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

export interface OrderSeller {
  id: string;
  name: string;
}

/** Who bought, who sold and where: orders carry these only as loose ids and names. */
export interface OrderLookups {
  /** In any letter case; of several clients with the key, the one that fits the order best. */
  resolveOrderClient(order: Pedido): Cliente | undefined;
  /** The name of a zone. */
  resolveClientZone(client: Cliente | undefined, order: Pedido): string;
  resolveOrderSeller(order: Pedido): OrderSeller;
  /** The first client with exactly that id or code. */
  clientByKey(key: string): Cliente | undefined;
}

/**
 * Orders without a client id share the key 'unknown', so tallies by this key count them together
 * as one client.
 */
export const clientKeyOf = (order: Pedido): string => order.clienteId || 'unknown';

const candidatesByKey = rememberSliced(function* (clients: readonly Cliente[]) {
  const candidates = new Map<string, Cliente[]>();
  yield* forEachSliced(clients, (client) => {
    // The set keeps a client whose id and code normalize to the same key from being listed twice,
    // which would make a single match look like a choice between two.
    for (const key of new Set([client.id, client.codigo].map(normalizeIdentifier))) {
      if (key) entryOf(candidates, key, () => []).push(client);
    }
  });
  return candidates;
});

const NO_SEGMENT_NAMES: readonly string[] = ['', 'general', 'sin segmento', 'n/a'];

/**
 * Either name may contain the other, so a written "Tienda Sol" fits a client "Tienda Sol Norte"
 * and the reverse.
 */
function sharesName(client: Cliente, order: Pedido): boolean {
  const written = foldText(
    order.clienteNombre || (typeof order.cliente === 'string' ? order.cliente : ''),
  );
  // Both sides must be filled: every string includes the empty one, so without that check a client
  // lacking one of these names would fit any order.
  return [client.nombre, client.nombre_negocio, client.cliente, client.razon_social]
    .map(foldText)
    .some((name) => name && written && (name.includes(written) || written.includes(name)));
}

/**
 * Weighs how well one of several clients with the same key fits the order. A match by code that
 * also shares the name gets 5 + 4 = 9 and beats a bare match by id with 6.
 */
function matchScore(client: Cliente, key: string, order: Pedido): number {
  const channel = normalizeIdentifier(order.canal);
  const signs: [boolean, number][] = [
    [normalizeIdentifier(client.id) === key, 6],
    [normalizeIdentifier(client.codigo) === key, 5],
    [sharesName(client, order), 4],
    [channel !== '' && channel === normalizeIdentifier(client.canal), 2],
    [!NO_SEGMENT_NAMES.includes(normalizeIdentifier(client.segmento || client.segment)), 1],
  ];
  return signs.reduce((score, [holds, points]) => (holds ? score + points : score), 0);
}

/**
 * Gives a seller without an id a stable one, the same for any letter case: "Ana" and "ANA" both
 * become "name:ana".
 */
const namedSellerId = (name: string) => `name:${name.toLowerCase()}`;

const sellersByToken = rememberForList((users: readonly AdminUser[]) => {
  const sellers = new Map<string, OrderSeller>();
  for (const user of users) {
    const id = firstFilledText(user.id, user.uid, user.userId);
    const name = firstFilledText(
      user.username,
      user.name,
      user.nombre,
      user.email,
      id,
      'Sin Asignar',
    );
    // Each token of a user leads to the same id and name. When two users share a token, the later
    // one in the list takes it.
    for (const token of userIdentityTokens(user))
      sellers.set(token, { id: id || namedSellerId(name), name });
  }
  return sellers;
});

/**
 * The creator of the order stands in where no seller is written, both for the id and for the name.
 */
function sellerOf(order: Pedido, sellers: ReadonlyMap<string, OrderSeller>): OrderSeller {
  const id = toTrimmedText(order.vendedorId || order.userId || order.creadoPor || order.creado_por);
  const name = toTrimmedText(
    order.vendedorNombre || order.vendedor || order.creado_por || order.creadoPor,
  );
  // The id is tried before the name, so a name that belongs to another user can't override a known
  // id.
  const known = sellers.get(id.toLowerCase()) ?? sellers.get(name.toLowerCase());
  if (known) return known;
  if (id) return { id, name: name || id };
  return name ? { id: namedSellerId(name), name } : { id: 'unknown', name: 'Sin Asignar' };
}

/** Without `usesZoneMap` a zone comes from the texts on client and order alone. */
export function* orderLookups(
  { context, roster }: SalesPreparation,
  { usesZoneMap = true } = {},
): Sliced<OrderLookups> {
  const clients = compactRecords(context.clientes);
  const zones = compactRecords(context.zonasDistribucion);
  const candidates = yield* candidatesByKey(clients);
  // Left undefined when the map isn't wanted or there are no clients; the resolver below then goes
  // straight to the written texts.
  const zoneIndex =
    usesZoneMap && clients.length ? yield* buildClientZoneIndex(zones, clients) : undefined;
  const zoneNames = new Set(zones.map(({ nombre }) => normalizeIdentifier(nombre)));
  const sellers = sellersByToken(roster.activeUsers);
  const byKey = clientsByIdOrCode(clients);
  return {
    resolveOrderClient(order) {
      const key = normalizeIdentifier(clientKeyOf(order));
      const matches = candidates.get(key) ?? [];
      // Scoring runs only when there is a choice; one match is taken as it is, and an empty list
      // gives undefined.
      return matches.length > 1
        ? highestBy(matches, (client) => matchScore(client, key, order))
        : matches[0];
    },
    resolveClientZone(client, order) {
      // The map is asked with the order's own client key, so it can answer even when no client was
      // resolved.
      const mapped = zoneIndex?.get(normalizeIdentifier(clientKeyOf(order)));
      if (mapped) return mapped;
      const written = [client?.zona, client?.ruta, order.zona, order.ruta]
        .map(toTrimmedText)
        .filter(Boolean);
      // A text that names a known zone wins over an earlier one that doesn't: with client zone
      // "Ruta 7" and order zone "Norte", where only "Norte" is a known zone, the result is
      // "Norte".
      return written.find((name) => zoneNames.has(name.toLowerCase())) ?? written[0] ?? 'Sin Zona';
    },
    resolveOrderSeller: (order) => sellerOf(order, sellers),
    clientByKey: (key) => byKey.get(key),
  };
}
