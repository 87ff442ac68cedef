import { createChannelChoice } from '@/clients/classification/channelClassification';
import type { ChannelBand, InactivityLimits } from '@/clients/classification/channelRules';
import { readCalendarDate } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Cliente } from '@/core/records/cliente';
import { toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';
import { normalizeClientKey } from '@/seller/identity/clientIdentity';
import type { ClientCommercialStats } from '@/seller/index/vendorDataIndex';

export type StatsByClient = Readonly<Record<string, ClientCommercialStats>>;

export interface SellerChannelRules {
  bands: readonly ChannelBand[];
  limits: InactivityLimits;
}

type Figures = Pick<Cliente, 'canal' | 'ticket_promedio' | 'ultimo_visita'>;

const lastCopies = new WeakMap<Cliente, Cliente>();

/** The copy of last time while its figures hold, so that a sale draws the row of one client again and not all. */
function withFigures(client: Cliente, figures: Figures): Cliente {
  const last = lastCopies.get(client);
  const isUnchanged =
    last !== undefined &&
    last.canal === figures.canal &&
    last.ticket_promedio === figures.ticket_promedio &&
    last.ultimo_visita === figures.ultimo_visita;
  if (isUnchanged) return last;
  const copy = Object.assign({}, client, figures);
  lastCopies.set(client, copy);
  return copy;
}

const keysOf = ({ id, codigo }: Cliente) => [id, codigo].map(normalizeClientKey).filter(Boolean);

/** Average ticket and last visit from each client's sales; a channel only where the client has none of its own. */
export function classifySellerClients(
  clients: readonly Cliente[],
  stats: StatsByClient,
  { bands, limits }: SellerChannelRules,
  /** Milliseconds. */
  now: number,
): Cliente[] {
  const channelFor = createChannelChoice(bands, limits, now);
  const keyed = clients.map((client) => ({ client, keys: keysOf(client) }));
  const firstKeys = new Map<string, string | undefined>();
  for (const { keys } of keyed) for (const key of keys) firstKeys.set(key, keys[0]);

  return keyed.map(({ client, keys }) => {
    const sales =
      keys.map((key) => stats[key]).find(Boolean) ??
      keys.map((key) => stats[firstKeys.get(key) ?? key]).find(Boolean);
    const last = [sales?.lastDate, client.last_order_date, client.ultimo_visita].find(
      readTimestampMillis,
    );
    const ticket = sales?.count
      ? Math.round(sales.total / sales.count)
      : toFiniteNumber(client.ticket_promedio);
    return withFigures(client, {
      canal: toTrimmedText(client.canal) || channelFor(ticket, readTimestampMillis(last)),
      ticket_promedio: ticket,
      ultimo_visita: last ? readCalendarDate(last) : client.ultimo_visita,
    });
  });
}
