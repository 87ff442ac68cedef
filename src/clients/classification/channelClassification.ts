import type { ChannelBand, InactivityLimits } from '@/clients/classification/channelRules';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { readOnce } from '@/core/functions/readOnce';
import { forEachInSlices } from '@/core/lists/slicedWork';
import type { Cliente } from '@/core/records/cliente';
import { isCalledOffState } from '@/core/records/orderReadings';
import type { Pedido } from '@/core/records/orderRecord';
import { readTimestampMillis } from '@/core/time/timestamps';

/** 30.44 days. */
const MONTH = 2_630_016_000;
const NEVER = 999;

/** What a client has bought. */
interface Purchases {
  count: number;
  /** Pesos. */
  total: number;
  /** Milliseconds; 0 for none. */
  last: number;
}

const toKey = (value: unknown) =>
  String(value ?? '')
    .trim()
    .toUpperCase();

/** The first name that the order gives of its client, as it stands. */
function clientOfOrder(order: Pedido): string | undefined {
  const embedded = typeof order.cliente === 'object' ? order.cliente : undefined;
  return (
    order.clienteId ||
    embedded?.id ||
    embedded?.codigo ||
    order.cliente_id ||
    order.clienteCodigo ||
    order.codigo_cliente
  );
}

function addPurchases(sums: Map<string, Purchases>, key: string, added: Purchases): void {
  const sum = sums.get(key);
  if (!sum) {
    sums.set(key, { ...added });
    return;
  }
  sum.count += added.count;
  sum.total += added.total;
  sum.last = Math.max(sum.last, added.last);
}

/** By the client key that the orders name. */
export type ClientPurchases = ReadonlyMap<string, Purchases>;

export async function sumClientPurchases(
  orders: readonly Pedido[],
  signal: AbortSignal,
): Promise<ClientPurchases> {
  const isVoid = readOnce(isCalledOffState);
  const millisOf = readOnce(readTimestampMillis);
  const keyOf = readOnce(toKey);
  const sums = new Map<string, Purchases>();
  const add = (order: Pedido) => {
    const key = keyOf(clientOfOrder(order));
    if (!key || isVoid(order.estado || order.status)) return;
    addPurchases(sums, key, {
      count: 1,
      total: toFiniteNumber(order.total),
      last: millisOf(order.fecha || order.created_at || order.createdAt),
    });
  };
  await forEachInSlices(orders, add, signal);
  return sums;
}

/** Gives the channel for an average ticket in pesos and a last purchase; moments in milliseconds, 0 for none. */
export function createChannelChoice(
  bands: readonly ChannelBand[],
  limits: InactivityLimits,
  now: number,
): (ticket: number, last: number) => string {
  const highestFirst = bands.toSorted((a, b) => b.minTicket - a.minTicket);
  return (ticket, last) => {
    const months = last ? Math.max(0, (now - last) / MONTH) : NEVER;
    if (months > limits.limiteRecuperar) return 'INACTIVO';
    if (months > limits.limiteActivo) return 'RECUPERAR';
    return highestFirst.find(({ minTicket }) => minTicket <= ticket)?.channel ?? 'DISTRIBUCIÓN';
  };
}

const keysOf = (client: Cliente) => [toKey(client.id), toKey(client.codigo)].filter(Boolean);

/**
 * The clients, in the same order, with `canal`, `ticket_promedio`, `ultimo_visita` and `last_order_date`
 * worked out from their purchases; a channel chosen by hand stays. Nothing is stored.
 */
export function classifyClientChannels(
  clients: Cliente[],
  sums: ClientPurchases,
  bands: readonly ChannelBand[],
  limits: InactivityLimits,
  /** Milliseconds. */
  now: number,
): Cliente[] {
  // A client's id and code are two names of one buyer.
  const canonicalKeys = new Map<string, string>();
  for (const client of clients) {
    const keys = keysOf(client);
    for (const key of keys) canonicalKeys.set(key, keys[0] ?? key);
  }
  const canonical = (key: string) => canonicalKeys.get(key) ?? key;

  const purchases = new Map<string, Purchases>();
  for (const [key, sum] of sums) {
    addPurchases(purchases, canonical(key), sum);
  }

  const channelFor = createChannelChoice(bands, limits, now);

  const dayOf = readOnce((moment: number) => new Date(moment).toISOString().slice(0, 10));
  return clients.map((client) => {
    const bought = keysOf(client)
      .map((key) => purchases.get(canonical(key)))
      .find(Boolean);
    const last =
      bought?.last || readTimestampMillis(client.last_order_date || client.ultimo_visita);
    const ticket = bought
      ? Math.round(bought.total / bought.count)
      : toFiniteNumber(client.ticket_promedio);
    const day = last ? dayOf(last) : undefined;
    const isChosenByHand = client.canal_origen === 'MANUAL' && client.canal?.trim();
    // A spread that adds members takes twenty times as long, half a frame for 5,000 clients.
    return Object.assign({}, client, {
      canal: isChosenByHand ? client.canal : channelFor(ticket, last),
      ticket_promedio: ticket,
      ultimo_visita: day ?? client.ultimo_visita,
      last_order_date: day ?? client.last_order_date,
    });
  });
}
