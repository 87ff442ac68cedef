import { isRecord } from '@/core/documents/fieldKinds';
import { toTrimmedText } from '@/core/text/trimmedText';
import { toMatchKey } from '@/routes/services/orderFacts';

const OPEN_STATES = new Set(['', 'activa', 'activo', 'asignada', 'en_progreso']);

/** These end a route even while it is still marked `activa`. */
const ENDED_STATES = /^(completad|finalizad|cancelad|eliminad)[ao]$/;

/** Match keys of the clients that a stored route holds; none for a draft or a route that is over. */
export function keysOnOpenRoute(route: Record<string, unknown>): string[] {
  const state = toTrimmedText(route.estado).toLowerCase();
  const isOpen = (route.activa === true || OPEN_STATES.has(state)) && !ENDED_STATES.test(state);
  if (!isOpen || !Array.isArray(route.clientes_ordenados)) return [];
  return route.clientes_ordenados
    .filter(isRecord)
    .flatMap(({ id, codigo, cliente_id }) => [id, codigo, cliente_id].map(toMatchKey))
    .filter(Boolean);
}
