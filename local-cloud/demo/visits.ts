/*
 * Fills the demo company's visit records: first the sellers' visits that ended without a sale,
 * drawn from their orders, then the merchandiser's, which take what is left of the wanted count.
 * Inactive clients are left out of both. Each visit goes to world.records, and the merchandiser's
 * recent and coming ones also get a matching CRM activity. Both kinds draw from a seeded chance of
 * their own, so an added or moved draw changes the values that come after it within that kind.
 */
import type { Cliente } from '@/core/records/cliente';
import type { VisitaCliente } from '@/core/records/visitRecords';
import { activityLook } from './material/activities';
import { clockTime } from './material/calendar';
import { type Chance, drawKey, keyDrawer, seededChance } from './material/chance';
import type { DemoOrder } from './orders';
import { picture } from './pictures';
import { type DemoWorld, pastMoment, personName, takeInTurn } from './world';

/** In days ago, both included; negative ones lie ahead. */
export interface DayRange {
  newest: number;
  oldest: number;
}

const MERCHANDISER = 'paula-rincon';

/** Texts by reason, each list taken in turn. */
function textsByReason(texts: Readonly<Record<string, string[]>>): (reason: string) => string {
  // The takers are made once, so each reason keeps its place in its list between calls. A reason
  // without a list gives an empty text.
  const takers = new Map(
    Object.entries(texts).map(([reason, list]) => [reason, takeInTurn(list)] as const),
  );
  return (reason) => takers.get(reason)?.() ?? '';
}

/** Sellers' visits without a sale, in proportion to their orders; gives how many there are. */
function layOutNoSales(
  world: DemoWorld,
  orders: readonly DemoOrder[],
  routes: ReadonlyMap<string, readonly Cliente[]>,
): number {
  const { demand, texts } = world.files;
  const chance = seededChance(41);
  const drawReason = keyDrawer(demand.noSales);
  const note = textsByReason(texts.noSaleNotes);
  const ids = new Set<string>();

  for (const { order, daysAgo } of orders) {
    const seller = order.vendedorId ?? '';
    // At the default rate of 0.15 a draw of 0.14 makes a visit and one of 0.15 does not.
    if (chance() >= (demand.sellers[seller]?.noSalesPerOrder ?? 0.15)) continue;
    const own = routes.get(seller) ?? [];
    const client = own[Math.floor(chance() * own.length)];
    if (!client) continue;
    // Day, seller and client make the id, so a second draw of the same three is dropped below and
    // not counted. Encoding keeps slashes in a code out of the id.
    const id = ['NO_VENTA', order.fecha, seller, client.codigo].map(encodeURIComponent).join('__');
    if (ids.has(id)) continue;
    ids.add(id);
    const [hour = 0, minute = 0] = order.hora.split(':').map(Number);
    // The visit follows 25 minutes after the order, at 18:20 (minute 1100) at the latest: an order
    // of 10:40 gives minute 665, which is 11:05.
    const at = pastMoment(world, order.fecha, clockTime(Math.min(1100, hour * 60 + minute + 25)));
    const motivo = drawReason(chance);
    // hora is read back from the moment already limited to the present, so that it agrees with
    // createdAt: 16:05 in UTC less five hours is 11:05.
    const visit: VisitaCliente = {
      id,
      clienteCodigo: client.codigo,
      clienteId: client.codigo,
      clienteNombre: client.nombre_negocio ?? client.nombre,
      fecha: world.calendar.day(-daysAgo),
      hora: new Date(at.getTime() - 5 * 3600000).toISOString().slice(11, 16),
      tipo: 'NO VENTA',
      isNoVenta: true,
      estado: 'Finalizada',
      motivo,
      comentario: note(motivo),
      usuario: personName(world, seller),
      usuarioId: seller,
      vendedorId: seller,
      vendedorNombre: personName(world, seller),
      ruta: client.ruta ?? null,
      ciudad: client.ciudad ?? null,
      municipio: client.ciudad ?? null,
      createdAt: at,
      updatedAt: at,
    };
    world.records.put('clientes_visitas', visit);
  }
  return ids.size;
}

/** Days from the farthest visit booked ahead to today. */
export const VISIT_DAYS_AHEAD = 13;

/** The merchandiser's route turns to the next day at 19:00. */
const VISITS_OF_TOMORROW = 3;

/** Days ago of the merchandiser visits: some today and tomorrow, the others over the given days. */
function visitDays(world: DemoWorld, count: number, days: DayRange, chance: Chance): number[] {
  // Noon in UTC, read in UTC, keeps the weekday independent of the machine's time zone.
  const isSunday = (daysAgo: number) =>
    new Date(`${world.calendar.day(-daysAgo)}T12:00:00Z`).getUTCDay() === 0;
  // At least four, so that today's visits run through the whole cycle of todayStates. A count of
  // 1500 gives 5 today, 3 tomorrow and 1492 over the range.
  const today = Math.max(4, Math.round(count / 300));
  return Array.from({ length: Math.max(today + VISITS_OF_TOMORROW, count) }, (_, index) => {
    if (index < today) return 0;
    if (index < today + VISITS_OF_TOMORROW) return -1;
    // From -13 to 390 there are 404 possible days; the + 1 lets the oldest be drawn too.
    const daysAgo = days.newest + Math.floor(chance() * (days.oldest - days.newest + 1));
    // One day less ago is the Monday after. A Sunday that is itself the newest day stays, as the
    // range must not be left.
    return isSunday(daysAgo) ? Math.max(days.newest, daysAgo - 1) : daysAgo;
  });
}

/** The merchandiser's visits with their CRM activities. */
function layOutMerchandiserVisits(
  world: DemoWorld,
  clients: readonly Cliente[],
  dueClients: readonly Cliente[],
  count: number,
  days: DayRange,
): void {
  const { demand, texts } = world.files;
  const chance = seededChance(43);
  const laidOut = world.calendar.day(0);
  const drawReason = keyDrawer(demand.visits.reasons);
  const booking = textsByReason(texts.visitBookings);
  const report = textsByReason(texts.visitReports);
  const cancellation = takeInTurn(texts.visitCancellations);
  const photo = takeInTurn(['estante', 'exhibidor', 'fachada'].map(picture));
  const booker = takeInTurn(['sofia-mejia', 'diana-salas', 'carlos-ruiz', 'sofia-mejia']);
  const todayStates = takeInTurn(['Programada', 'Finalizada', 'En Proceso', 'Programada']);
  const visitedDays = visitDays(world, count, days, chance);

  for (const [index, daysAgo] of visitedDays.entries()) {
    const isOnRoute = daysAgo === 0 || daysAgo === -1;
    const pool = isOnRoute && dueClients.length > 0 ? dueClients : clients;
    const client = pool[Math.floor(chance() * pool.length)];
    // The pool is empty only when there are no clients at all, so no later turn could find one
    // either.
    if (!client) return;
    // The first entry that reaches the day wins, so the list must rise by untilDay: with entries
    // until 0 and 30, a visit of 10 days ago takes the second.
    const states = demand.visits.states.find(({ untilDay }) => untilDay >= daysAgo)?.weights ?? {};
    const drawState = () => (daysAgo === -1 ? 'Programada' : drawKey(states, chance));
    const estado = daysAgo === 0 ? todayStates() : drawState();
    const fecha = world.calendar.day(-daysAgo);
    // Half hours from 08:00 (480) to 15:30 (930).
    const hora = clockTime(480 + Math.floor(chance() * 16) * 30);
    const motivo = drawReason(chance);
    const done = estado === 'Finalizada';
    const by = booker();
    const comment = booking(motivo);
    // Booked three days before the visit, or three days before today when it is still ahead: 10
    // days ago gives 13, 5 days ahead gives 3.
    const bookedAt = pastMoment(world, world.calendar.day(-Math.max(0, daysAgo) - 3), '16:30');
    const changedAt =
      done || estado === 'Cancelada' || estado === 'En Proceso'
        ? pastMoment(world, fecha, hora)
        : bookedAt;
    // The draw stands before the test of detailedDays, so another setting there does not shift the
    // later draws.
    const photographed =
      done && chance() < demand.visits.withPhoto && daysAgo <= world.size.detailedDays;
    const id = `visita-${laidOut}-${index + 1}`;
    // Only the first visit of today and the first of tomorrow carry an assignment picture, as
    // indexOf finds the earliest place of a day in the list. A finished visit without a photo has
    // imageUrl null; on unfinished ones the field is absent.
    const visit: VisitaCliente = {
      id,
      clienteCodigo: client.codigo,
      clienteNombre: client.nombre_negocio ?? client.nombre,
      fecha,
      hora,
      tipo: 'Mercaderista',
      estado,
      motivo,
      comentario: done ? report(motivo) : estado === 'Cancelada' ? cancellation() : comment,
      usuario: personName(world, by),
      usuarioId: by,
      asignadoPorId: by,
      asignadoPorNombre: personName(world, by),
      asignadoPorRol: world.users.get(by)?.roleId,
      origenAsignacion: world.users.get(by)?.roleId,
      mercaderistaId: MERCHANDISER,
      mercaderistaNombre: personName(world, MERCHANDISER),
      ...(isOnRoute && visitedDays.indexOf(daysAgo) === index && { imageUrlAsignacion: photo() }),
      ruta: client.ruta,
      ciudad: client.ciudad,
      updatedById: done ? MERCHANDISER : by,
      updatedByNombre: personName(world, done ? MERCHANDISER : by),
      ...(done && {
        completedById: MERCHANDISER,
        completedByNombre: personName(world, MERCHANDISER),
        imageUrl: photographed ? photo() : null,
      }),
      createdAt: bookedAt,
      updatedAt: changedAt,
    };
    world.records.put('clientes_visitas', visit);
    if (daysAgo > world.size.detailedDays) continue;
    // The activity's fecha is the planned moment and may lie ahead, unlike createdAt and
    // updatedAt.
    world.records.put('crm_actividades', {
      id: `actividad-${id}`,
      visitaId: id,
      cliente_id: client.codigo,
      tipo: 'VISITA',
      titulo: `Visita Mercaderista: ${motivo}`,
      descripcion: `Visita programada por ${personName(world, by)} para ser realizada por ${personName(world, MERCHANDISER)}. Comentario: ${comment}`,
      fecha: world.calendar.moment(fecha, hora),
      completada: done,
      ...(done && { resultado: visit.comentario }),
      estado_visita: estado,
      horario: hora,
      owner_id: MERCHANDISER,
      owner_nombre: personName(world, MERCHANDISER),
      createdById: by,
      createdByNombre: personName(world, by),
      ...activityLook.VISITA,
      createdAt: bookedAt,
      updatedAt: changedAt,
    });
  }
}

/** About `count` visits: a part of the sellers' orders comes with visits without a sale, the rest is the merchandiser's. */
export function layOutVisits(
  world: DemoWorld,
  orders: readonly DemoOrder[],
  count: number,
  days: DayRange,
): void {
  // Clients without a seller gather under the empty key, where orders without a seller look them
  // up.
  const routes = new Map<string, Cliente[]>();
  for (const client of world.files.clients) {
    if (client.activo === false) continue;
    const seller = client.vendedor_id ?? '';
    routes.set(seller, [...(routes.get(seller) ?? []), client]);
  }
  const noSales = layOutNoSales(world, orders, routes);
  const open = world.files.clients.filter((client) => client.activo !== false);
  // An order of today would open at the merchandiser's desk in place of a new one.
  const lastBought = new Map<string, string>();
  for (const { clienteId = '', fecha = '' } of orders.map(({ order }) => order)) {
    if (fecha > (lastBought.get(clienteId) ?? '')) lastBought.set(clienteId, fecha);
  }
  const today = world.calendar.day(0);
  // A client without orders counts as having bought today and so is not due; one whose last order
  // was yesterday is.
  const due = open.filter(({ codigo }) => (lastBought.get(codigo) ?? today) < today);
  // A count of 1000 with 150 visits without a sale leaves 850. However little is left, visitDays
  // still lays out seven.
  layOutMerchandiserVisits(world, open, due, count - noSales, days);
}
