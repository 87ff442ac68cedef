/*
 * Works on log entries as plain data: it picks one client's stored comments, joins them with the
 * rebuilt entries, and reads from a single entry its author, invoice number and display text. What
 * kind an entry is follows from its `origen` text alone, through three small tests that the merge
 * and the author fallback share. The lists passed in stay as they are, since sorting happens on
 * filtered or newly built arrays.
 */
import { rememberForList } from '@/core/lists/rememberForList';
import type { ClienteComentario } from '@/core/records/clienteComentario';
import { toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampMillis } from '@/core/time/timestamps';
import type { Usuario } from '@/core/users/userRecords';

/**
 * Lower case on both sides of a lookup, so "Laura" in an entry finds the user "LAURA".
 */
const keyOf = (value: unknown) => toTrimmedText(value).toLowerCase();

const isDeliveryEntry = (origin: string) => origin.startsWith('ENTREGA');
const isStateEntry = (origin: string) =>
  origin.includes('CAMBIO_ESTADO') || origin.includes('GESTION_NOVEDAD');
/**
 * PEDIDO must match exactly: PEDIDO_RECONSTRUIDO tells a state and must not count as a comment,
 * while COMENTARIO_FACTURA_RECONSTRUIDO does count.
 */
const isInvoiceComment = (origin: string) =>
  origin === 'PEDIDO' || origin.includes('COMENTARIO_FACTURA');

const newestFirst = (a: ClienteComentario, b: ClienteComentario) =>
  readTimestampMillis(b.fecha) - readTimestampMillis(a.fecha);

/** A rebuilt entry was never stored, so there is nothing to delete. */
export const isRebuilt = ({ id }: ClienteComentario) => id.startsWith('rebuild-');

/** The client's stored comments, newest first. */
export function commentsOfClient(
  comments: readonly ClienteComentario[],
  clientCode: string,
): ClienteComentario[] {
  const code = clientCode.trim();
  // A blank code would otherwise match entries whose own code is blank.
  if (!code) return [];
  return comments
    .filter(({ clienteCodigo, clienteId }) =>
      [clienteCodigo, clienteId].some((value) => toTrimmedText(value) === code),
    )
    .sort(newestFirst);
}

/** Stored entries with what they don't tell yet, newest first; one invoice comment an order. */
export function mergeLog(
  stored: readonly ClienteComentario[],
  rebuilt: readonly ClienteComentario[],
): ClienteComentario[] {
  // Order ids of the stored entries whose origin passes the test. An entry without an order may
  // add an empty id, which does no harm because such ids are never looked up.
  const ordersOf = (belongs: (origin: string) => boolean) =>
    new Set(
      stored.filter(({ origen }) => belongs(toTrimmedText(origen))).map(({ pedidoId }) => pedidoId),
    );
  const commented = ordersOf(isInvoiceComment);
  const explained = ordersOf((origin) => isDeliveryEntry(origin) || isStateEntry(origin));
  // Comments and events are weighed apart. A stored ENTREGA entry for order P1 drops the rebuilt
  // delivery or state of P1, yet its rebuilt invoice comment stays until a stored invoice comment
  // exists for P1.
  const untold = rebuilt.filter(({ pedidoId, origen }) => {
    if (!pedidoId) return true;
    return !(isInvoiceComment(toTrimmedText(origen)) ? commented : explained).has(pedidoId);
  });

  // The last entry with an id wins in the Map, so the stored ones must come after the rebuilt
  // ones.
  const byId = new Map([...untold, ...stored].map((entry) => [entry.id, entry]));
  const ordersShown = new Set<string>();
  // Sorting has to come before this filter, which keeps the first invoice comment it meets for an
  // order: of two on P1 from 10:00 and 12:00, the one from 12:00 stays.
  return [...byId.values()].sort(newestFirst).filter(({ origen, pedidoId }) => {
    if (!pedidoId || !isInvoiceComment(toTrimmedText(origen))) return true;
    const isNewest = !ordersShown.has(pedidoId);
    ordersShown.add(pedidoId);
    return isNewest;
  });
}

const usersByName = rememberForList((users: readonly Usuario[]) => {
  const table = new Map<string, Usuario>();
  for (const user of users) {
    for (const value of [user.id, user.username, user.name, user.displayName]) {
      const key = keyOf(value);
      // The first user to claim a key keeps it. Blank keys are left out, so an entry without a
      // name can't land on a user who lacks one of these fields.
      if (key && !table.has(key)) table.set(key, user);
    }
  }
  return table;
});

/**
 * Tries a known user by name, then by id, then the raw name, the raw id and last a role label from
 * the origin. "Sistema" is passed over as a raw name because the later steps may tell more: with
 * no id and origin CAMBIO_ESTADO_MANUAL the result is "Administrador".
 */
export function entryAuthor(entry: ClienteComentario, users: readonly Usuario[]): string {
  const table = usersByName(users);
  const name = toTrimmedText(entry.usuario);
  const userId = toTrimmedText(entry.usuarioId || entry.updatedById);
  const user = table.get(keyOf(name)) ?? table.get(keyOf(userId));
  if (user) return user.username || user.name || user.displayName || user.id;
  if (name && keyOf(name) !== 'sistema') return name;
  if (userId) return userId;

  const origin = toTrimmedText(entry.origen);
  if (isDeliveryEntry(origin)) return 'Entregador';
  if (isStateEntry(origin)) return 'Administrador';
  return isInvoiceComment(origin) ? 'Vendedor/Admin' : 'No registrado';
}

/** "(FV-1234)", else "factura #FV-1234". */
const NUMBERS_IN_TEXT = [/\(([a-z]{1,6}-?\d{2,})\)/i, /factura\s*[:#-]?\s*([a-z]{0,6}-?\d{2,})/i];

/** The entry's invoice number, also when only its text names it. `numbers` are those of the client's orders. */
export function entryInvoiceNumber(
  { facturaNum, pedidoId, comentario }: ClienteComentario,
  numbers: ReadonlyMap<string, string>,
): string {
  const known = toTrimmedText(facturaNum) || numbers.get(toTrimmedText(pedidoId));
  if (known) return known;
  const text = toTrimmedText(comentario);
  // The pattern with brackets goes first. "Factura: 1234" fails it and gives "1234" through the
  // second one; a text that fits neither gives "".
  return NUMBERS_IN_TEXT.map((pattern) => pattern.exec(text)?.[1]).find(Boolean) ?? '';
}

/** The order in brackets, which stands beside the text already. */
const ORDER_OF_STATE_CHANGE = /(cambio estado manual.*?)\s*\([^()]*\)\s*(?=:)/is;

/**
 * Turns "Cambio estado manual (FV-12): Recibido" into "Cambio estado manual: Recibido". Other
 * origins return untouched, line breaks included, because the whitespace is folded for manual
 * state changes only.
 */
export function entryText({ origen, comentario }: ClienteComentario): string {
  const text = String(comentario ?? '');
  if (origen !== 'CAMBIO_ESTADO_MANUAL') return text;
  return text.replace(ORDER_OF_STATE_CHANGE, '$1').replace(/\s+/g, ' ').trim();
}
