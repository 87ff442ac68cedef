/*
 * Builds the entries that name a client in a route's list, and finds or removes a client in such
 * lists. Comparisons look at several identifier fields, because routes don't agree on one, and the
 * builders write the same code under each of the usual names. The functions store nothing and
 * leave the given lists unchanged.
 */
import type { Cliente } from '@/core/records/cliente';
import { distinctTexts, firstFilledText } from '@/core/text/trimmedText';
import type { RutaEntrada } from '@/routes/services/legacyRouteRecords';
import type { ClienteRuta } from '@/routes/services/routeRecords';
import { presentValues } from '@/seller/identity/clientIdentity';

/** What a new entry calls the client. */
export const routeCodeOf = ({ codigo, id }: Cliente): string => firstFilledText(codigo, id);

/**
 * A match on one of these fields is enough for the callers, whichever of them a route uses.
 */
export const entryIdentifiers = (entry: object): string[] =>
  distinctTexts(presentValues(entry, ['id', 'codigo', 'cliente_id', 'clienteId']));

/** The office's routes may name a client by the document's id. */
export const listsClient = (entries: readonly object[], { codigo, id }: Cliente): boolean =>
  entries.flatMap(entryIdentifiers).some((name) => name === codigo || name === id);

/** The others, numbered anew. */
export const withoutClient = <Entry extends object>(entries: readonly Entry[], code: string) =>
  entries
    .filter((entry) => !entryIdentifiers(entry).includes(code))
    .map((entry, place) => ({ ...entry, orden: place + 1 }));

/**
 * Missing texts become '', since Firestore refuses undefined fields by default. `orden` counts
 * from 1, so a caller passes the list's length plus one.
 */
export function toPlannedEntry(client: Cliente, orden: number) {
  const code = routeCodeOf(client);
  return {
    id: code,
    codigo: code,
    cliente_id: code,
    nombre: client.nombre || '',
    nombre_negocio: client.nombre_negocio || client.nombre || '',
    canal: client.canal || '',
    ciudad: client.ciudad || '',
    segmento: client.segmento || '',
    orden,
  } satisfies ClienteRuta;
}

export function toDayRouteEntry(
  client: Cliente,
  orden: number,
  day: { userId: string; date: string },
): RutaEntrada {
  // The state `PENDIENTE` set below is also what makes an entry count as a missed visit once its
  // day has passed.
  const planned = toPlannedEntry(client, orden);
  return {
    ...planned,
    clienteId: planned.id,
    cliente: planned.nombre_negocio,
    direccion: client.direccion || '',
    municipio: client.municipio || planned.ciudad,
    barrio: client.barrio || client.hood || '',
    estado: 'PENDIENTE',
    fecha: day.date,
    vendedor: day.userId,
  };
}
