/*
 * Completes records with the contact and business names of their clients, as stored in the clients
 * collection. Within one call every distinct id is looked up once, and a failed lookup counts as
 * no client, so the record falls back on the names it carries.
 */
import { collection, doc, getDoc, getDocs, limit, query, where } from 'firebase/firestore';
import { db } from '@/core/cloud/cloudClient';
import { isDocumentId } from '@/core/documents/documentIds';
import type { Cliente } from '@/core/records/cliente';
import { readStoredClient } from '@/core/records/storedClient';
import { toTrimmedText } from '@/core/text/trimmedText';

export interface ClientNamedRecord {
  clienteId?: string;
  clienteNombre?: string;
  clienteContactoNombre?: string;
  clienteNegocioNombre?: string;
}

/** By its document's id, else by its code. */
async function findClient(id: string): Promise<Cliente | null> {
  // An id that can't name a document, such as one with a slash, goes straight to the search by
  // code.
  const byId = isDocumentId(id) ? await getDoc(doc(db, 'clientes', id)) : null;
  if (byId?.exists()) return readStoredClient(byId.data());
  const byCode = query(collection(db, 'clientes'), where('codigo', '==', id), limit(1));
  const [first] = (await getDocs(byCode)).docs;
  return first ? readStoredClient(first.data()) : null;
}

/** The same records in their order, contact and business name completed; never rejects. */
export function enrichOrdersWithClientNames<T extends ClientNamedRecord>(
  records: T[],
): Promise<T[]> {
  // Holds promises and not results: the records are worked on concurrently, so a second one with
  // the same id must find the lookup while it is still under way.
  const lookups = new Map<string, Promise<Cliente | null>>();
  const clientOf = (id: string) => {
    // Without its client a record still has a name of its own.
    const lookup = lookups.get(id) ?? findClient(id).catch(() => null);
    lookups.set(id, lookup);
    return lookup;
  };

  return Promise.all(
    records.map(async (record) => {
      const { clienteNombre, clienteContactoNombre, clienteNegocioNombre } = record;
      // A record with both names is returned as it is, without a read.
      if (clienteContactoNombre && clienteNegocioNombre) return record;
      const id = toTrimmedText(record.clienteId);
      const client = id ? await clientOf(id) : null;
      const contact = toTrimmedText(client?.nombre);
      const business = toTrimmedText(client?.nombre_negocio);
      // An empty text falls through like a missing one. The record's own name comes last for the
      // contact, but before the client's contact name for the business.
      return {
        ...record,
        clienteContactoNombre: clienteContactoNombre || contact || business || clienteNombre,
        clienteNegocioNombre: clienteNegocioNombre || business || clienteNombre || contact,
      };
    }),
  );
}
