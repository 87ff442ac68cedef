import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import { toTrimmedText } from '@/core/text/trimmedText';
import type { FindClient } from '@/dispatch/pay-schemes/routeEstimate';

/** Stays the same function for the same clients: what is worked out with it needs no second time. */
export const finderOf = rememberForList<Cliente, FindClient>((clients) => {
  const index = new Map<string, Cliente>();
  for (const client of clients) {
    for (const key of [toTrimmedText(client.codigo), toTrimmedText(client.id)]) {
      if (key) index.set(key, client);
    }
  }
  return (key) => index.get(toTrimmedText(key));
});
