import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { firstFilledText, toTrimmedText } from '@/core/text/trimmedText';
import type { AdminUser } from '@/core/users/adminUsers';
import type { Sesion } from '@/core/users/sessionRecord';
import { OPEN_VISIT_STATES, selectVisitsOfDay } from '@/merchandiser/visits/visitRoute';
import { cappedPercent, selectOwnSales, sumTotals } from './ownSales';

/** Progress on today's route. */
export interface AvanceRutaMercaderista {
  /** Counted a visit. */
  totalVisitas: number;
  /** Distinct clients that were visited or bought. */
  visitasRealizadas: number;
  visitasFaltan: number;
  /** Whole percent. */
  porcentajeProgreso: number;
  clientesCompraron: number;
  /** Buyers among the clients done, whole percent. */
  efectividad: number;
  /** Pesos. */
  totalVendido: number;
  /** Visits by the client's channel. */
  especializados: number;
  intermedios: number;
  distribucion: number;
  recuperar: number;
}

const COMPLETED_VISIT_STATES = ['Completada', 'Realizada', 'Finalizada'];

const buyerOf = (order: Pedido) =>
  firstFilledText(order.clienteId, order.cliente_id, order.ClienteId);

export function computeRouteProgress(
  users: readonly AdminUser[],
  orders: readonly Pedido[],
  visits: readonly VisitaCliente[],
  clients: readonly Cliente[],
  session: Sesion,
  day: string,
): AvanceRutaMercaderista {
  const states = [...OPEN_VISIT_STATES, ...COMPLETED_VISIT_STATES];
  const planned = selectVisitsOfDay(visits, session, clients, users, states, day);
  const onRoute = new Set(planned.map(({ client }) => client.codigo));
  const sales = selectOwnSales(orders, session.user, (date) => date.startsWith(day)).filter(
    (order) => onRoute.has(buyerOf(order)),
  );
  const buyers = new Set(sales.map(buyerOf));
  const visited = planned.filter(({ visit }) =>
    COMPLETED_VISIT_STATES.includes(toTrimmedText(visit.estado)),
  );
  const done = new Set([...buyers, ...visited.map(({ client }) => client.codigo)]).size;
  const ofChannel = (name: RegExp) =>
    planned.filter(({ client }) => name.test(client.canal ?? '')).length;
  return {
    totalVisitas: planned.length,
    visitasRealizadas: done,
    visitasFaltan: planned.length - done,
    porcentajeProgreso: cappedPercent(done, planned.length),
    clientesCompraron: buyers.size,
    efectividad: cappedPercent(buyers.size, done),
    totalVendido: sumTotals(sales),
    especializados: ofChannel(/especializado/i),
    intermedios: ofChannel(/intermedio/i),
    distribucion: ofChannel(/distribuci[oó]n/i),
    recuperar: ofChannel(/recuperar/i),
  };
}
