import { rememberForList } from '@/core/lists/rememberForList';
import type { Cliente } from '@/core/records/cliente';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { distinctTexts, toTrimmedText } from '@/core/text/trimmedText';
import type { AdminUser } from '@/core/users/adminUsers';
import type { Sesion } from '@/core/users/sessionRecord';
import { findUserByIdentifier, getUserDisplayName } from '@/core/users/userNames';

/** A visit of the merchandiser's route of the day, with its client's data; built in memory. */
export interface VisitaRutaMercaderista {
  visitaId: string;
  /** YYYY-MM-DD. */
  fecha: string;
  /** The merchandiser's name. */
  vendedor: string;
  /** The client's `codigo`. */
  cliente_id: string;
  cliente: string;
  canal: string;
  ciudad: string;
  segmento?: string;
  motivo: string;
  comentario: string;
  /** Evidence photo. */
  imageUrl?: string;
}

export interface VisitWithClient {
  visit: VisitaCliente;
  client: Cliente;
}

/** States of a visit that is still to be made. */
export const OPEN_VISIT_STATES = [
  'Programada',
  'Pendiente',
  'Aceptada',
  'Iniciada',
  'En Proceso',
] as const;

/** Of two clients with one code, the first. */
export const clientsByCode = rememberForList(
  (clients: readonly Cliente[]) =>
    new Map(clients.toReversed().map((client) => [client.codigo, client])),
);

function ownershipOf({ user: signedIn }: Sesion, users: readonly AdminUser[]) {
  const profile = findUserByIdentifier(users, signedIn);
  const ownName = getUserDisplayName(profile, signedIn);
  const identities = distinctTexts([profile?.id, ownName, profile?.email, signedIn]);
  return (visit: VisitaCliente) => {
    const id = toTrimmedText(visit.mercaderistaId);
    const name = toTrimmedText(visit.mercaderistaNombre);
    if (identities.includes(id) || identities.includes(toTrimmedText(visit.usuario))) return true;
    if (name) return name === ownName || name.replace(' ', '') === ownName;
    return !id && visit.tipo === 'Mercaderista';
  };
}

/** The user's visits of a day in the given states, in list order; visits without a merchandiser are everybody's. */
export function selectVisitsOfDay(
  visits: readonly VisitaCliente[],
  session: Sesion,
  clients: readonly Cliente[],
  users: readonly AdminUser[],
  states: readonly string[],
  day: string,
): VisitWithClient[] {
  const isOwn = ownershipOf(session, users);
  return visits
    .filter(
      (visit) =>
        visit.fecha === day && states.includes(toTrimmedText(visit.estado)) && isOwn(visit),
    )
    .flatMap((visit) => {
      const client = visit.clienteCodigo && clientsByCode(clients).get(visit.clienteCodigo);
      return client ? [{ visit, client }] : [];
    });
}

/** Today's open visits of the user. */
export function buildTodayVisitRoute(
  visits: readonly VisitaCliente[],
  session: Sesion,
  clients: readonly Cliente[],
  users: readonly AdminUser[],
  today: string,
): VisitaRutaMercaderista[] {
  return selectVisitsOfDay(visits, session, clients, users, OPEN_VISIT_STATES, today).map(
    ({ visit, client }) => ({
      visitaId: visit.id,
      fecha: visit.fecha,
      vendedor: visit.mercaderistaNombre || visit.usuario || 'N/A',
      cliente_id: visit.clienteCodigo,
      cliente: client.nombre_negocio || client.nombre || 'Cliente no encontrado',
      canal: client.canal || 'N/A',
      ciudad: visit.ciudad || client.ciudad || 'N/A',
      segmento: client.segmento,
      motivo: toTrimmedText(visit.motivo) || 'Preventiva',
      comentario: visit.comentario ?? '',
      imageUrl: visit.imageUrl ?? undefined,
    }),
  );
}
