/*
 * Finds the client of a dashboard and turns it into the texts that the cards show. A client in the
 * list is used directly; otherwise its document is read by code, and the facts are null meanwhile.
 * A document that is missing or cannot be read ends in facts with a message.
 */
import { useRead } from '@/controls/useRead';
import type { Cliente } from '@/core/records/cliente';
import { readStoredClient } from '@/core/records/storedClient';
import { distinctTexts, firstFilledText } from '@/core/text/trimmedText';
import type { CardRecords } from '@/kpi/dashboard/card/cardData';
import { readClientDocument } from '@/kpi/engine/card/clientDocument';

type ClientFacts = Pick<
  CardRecords,
  'clientData' | 'clientSegment' | 'clientChannel' | 'clientLocation'
>;

export interface ContextClient {
  /** Its code and its id, by either of which a record may name it. */
  ids: readonly string[];
  /** Null while the client is being read. */
  facts: ClientFacts | null;
}

const withoutClient = (text: string): ClientFacts => ({
  clientSegment: text,
  clientChannel: text,
  clientLocation: text,
});

const NO_CLIENT = withoutClient('-');

function locationText(client: Cliente): string {
  const city = firstFilledText(client.ciudad, client.city);
  const isOnMap = (client.gps_lat && client.gps_lon) || client.gps_url;
  // Without a city this part is '', which the filter below drops. Address "Calle 1", city "Lima"
  // and a map position give "Calle 1 (Lima) 📍".
  const parts = [firstFilledText(client.direccion, client.address), city && `(${city})`];
  return [...parts, isOnMap && '📍'].filter(Boolean).join(' ') || 'Sin datos de ubicación';
}

const factsOf = (client: Cliente): ClientFacts => ({
  clientData: client,
  clientSegment: firstFilledText(client.segmento, client.segment, client.segments, 'Sin Segmento'),
  clientChannel: firstFilledText(client.canal, client.channel, client.channels, 'Sin Canal'),
  clientLocation: locationText(client),
});

async function readFacts(code: string): Promise<ClientFacts> {
  try {
    const stored = await readClientDocument(code);
    return stored ? factsOf(readStoredClient(stored)) : withoutClient('No encontrado');
  } catch {
    // The failure becomes facts rather than null, because null means still reading and
    // `useCardRecords` would hold its records back.
    return withoutClient('Error');
  }
}

/** The client of a client's dashboard: from the list, else from its document. Without a code there is none. */
export function useContextClient(clients: readonly Cliente[], code = ''): ContextClient {
  const listed = code
    ? clients.find(({ codigo, id }) => codigo === code || id === code)
    : undefined;
  // The key is null when there is no code or the list has the client, so the document is asked for
  // only when needed.
  const { data: read = null } = useRead(code && !listed ? code : null, () => readFacts(code));
  // A listed client with code C7 and id x1 gives both; one that is not listed gives just the code
  // asked for.
  const ids = distinctTexts([listed?.codigo || listed?.id || code, listed?.id]);
  if (!code) return { ids, facts: NO_CLIENT };
  return { ids, facts: listed ? factsOf(listed) : read };
}
