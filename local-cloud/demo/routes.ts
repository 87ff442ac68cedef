import type { Cliente } from '@/core/records/cliente';
import { isCalledOffState } from '@/core/records/orderReadings';
import { estimateRouteRevenue } from '@/core/rules/clientSegment';
import { buildRouteSummary, countChannels } from '@/routes/services/routeProjection';
import {
  type ClienteRuta,
  type KpiRutaDiaria,
  NO_METRICS,
  type RutaOptimizada,
  UNASSIGNED_ROUTE,
} from '@/routes/services/routeRecords';
import type { RoutePlan } from './material/patterns';
import type { DemoOrder } from './orders';
import type { DemoWorld } from './world';

/** Routes are laid out so many days ahead. */
export const ROUTE_DAYS_AHEAD = 6;

/** And so many days back. */
export const ROUTE_DAYS_BACK = 14;

const PLANNER = 'Laura Gómez';

function routeStop(client: Cliente, orden: number): ClienteRuta {
  const { codigo, nombre, nombre_negocio, canal, segmento, ciudad, departamento, barrio } = client;
  const { direccion, celular, lat, lng, gps_url, zona, ruta, vendedor, vendedor_id } = client;
  const { ticket_promedio, ultimo_visita, frecuencia_dias, lista_precios } = client;
  return {
    ...{ id: client.id, codigo, cliente_id: codigo, clienteId: codigo, nombre, nombre_negocio },
    ...{ canal, segmento, ciudad, municipio: ciudad, departamento, barrio, hood: barrio },
    ...{ direccion, telefono: celular, celular, lat, lng, gps_url, gps_source: 'GPS' },
    ...{ zona, ruta, vendedor, vendedor_id, ticket_promedio, ultimo_visita },
    ...{ frecuencia_dias, lista_precios, orden },
  };
}

/** What a route of so many days from today says, published a week before. */
function publishedFor({ calendar }: DemoWorld, offset: number) {
  const fecha = calendar.day(offset);
  const createdAt = calendar.moment(calendar.day(offset - 7), '17:30');
  return {
    zona: 'IBAGUE',
    fecha,
    fecha_vigencia: fecha,
    fecha_creacion: createdAt,
    ciclo: Number(fecha.slice(8)) <= 15 ? 1 : 2,
    activa: true,
    es_visita_refuerzo: false,
    visita_numero: 1,
    estado: 'asignada',
    creado_por: PLANNER,
    createdAt,
    updatedAt: createdAt,
  };
}

/** The office closes a route after a week, which takes its seller's id off it. One of yesterday is still under way. */
function changedByOffice({ calendar }: DemoWorld, seller: string, offset: number) {
  const signed = (day: number) => ({
    modificado_por: PLANNER,
    ultima_modificacion: calendar.moment(calendar.day(day), '09:15'),
  });
  if (offset < -7) {
    return { estado: 'completada', activa: false, vendedor_id: '', ...signed(offset + 7) };
  }
  return offset === -1 && seller === 'carlos-ruiz' ? { estado: 'en_progreso', ...signed(-1) } : {};
}

function storeRoute({ records }: DemoWorld, route: RutaOptimizada): void {
  records.put('rutas_optimizadas', route);
  records.put('rutas_optimizadas_resumen', { ...buildRouteSummary(route), id: route.id });
}

/** A route with its seller, whom a closed route no longer names. */
export interface DemoRoute {
  route: RutaOptimizada;
  seller: string;
  /** Days from today. */
  offset: number;
}

/**
 * The sellers' routes from `first` to `last` days from today. From yesterday on, a day without a route of its own takes
 * the week's first, so that there is always one to look at.
 */
export function layOutRoutes(
  world: DemoWorld,
  clients: ReadonlyMap<string, Cliente>,
  first: number,
  last: number,
): DemoRoute[] {
  const laidOut: DemoRoute[] = [];
  const bySeller = new Map<string, RoutePlan[]>();
  for (const route of world.files.routes) {
    bySeller.set(route.vendedor_id, [...(bySeller.get(route.vendedor_id) ?? []), route]);
  }
  for (const [seller, plans] of bySeller) {
    const sets = plans.filter(({ weekday }) => weekday === plans[0]?.weekday).length;
    for (let offset = first; offset <= last; offset += 1) {
      const fecha = world.calendar.day(offset);
      const weekday = new Date(`${fecha}T12:00:00Z`).getUTCDay();
      // A seller with several routes a day drives them in turn, week by week.
      const own = plans.filter((plan) => plan.weekday === weekday);
      const week = Math.floor(Date.parse(fecha) / (7 * 86400000));
      const plan = own[week % Math.max(1, sets)] ?? own[0] ?? (offset >= -1 ? plans[0] : null);
      if (!plan) continue;
      const { weekday: _, clientes, ...planned } = plan;
      const stops = clientes.flatMap((code) => clients.get(code) ?? []);
      const route = {
        ...planned,
        ...publishedFor(world, offset),
        ...changedByOffice(world, seller, offset),
        id: `ruta-${seller}-${fecha}`,
        venta_proyectada: stops.reduce((sum, client) => sum + (client.ticket_promedio ?? 0) / 4, 0),
        clientes_ordenados: stops.map((client, index) => routeStop(client, index + 1)),
      };
      storeRoute(world, route);
      laidOut.push({ route, seller, offset });
    }
  }
  return laidOut;
}

/** A route through these shops that was saved yesterday and has no seller yet. */
export function layOutDraftRoute(world: DemoWorld, shops: readonly Cliente[]): void {
  const total_clientes = shops.length;
  storeRoute(world, {
    ...publishedFor(world, ROUTE_DAYS_AHEAD),
    ...UNASSIGNED_ROUTE,
    id: 'ruta-borrador-picalena',
    nombre_ruta: 'PICALEÑA NUEVA',
    zona_barrio: 'Ibagué',
    estado: 'borrador',
    activa: false,
    venta_proyectada: estimateRouteRevenue(shops, world.now),
    clientes_ordenados: shops.map((client, index) => routeStop(client, index + 1)),
    metricas: {
      ...NO_METRICS,
      km_totales: 28.6,
      tiempo_estimado_minutos: 159,
      total_clientes,
      clientes_gps_original: total_clientes,
    },
  });
}

/** The record of each day up to today: its publication begins it, and the seller's phone adds what the day brought. */
export function layOutDayRecords(
  world: DemoWorld,
  routes: readonly DemoRoute[],
  orders: readonly DemoOrder[],
): void {
  const recent = orders.filter(
    ({ order, daysAgo }) => daysAgo <= ROUTE_DAYS_BACK && !isCalledOffState(order.estado),
  );
  for (const { route, seller, offset } of routes) {
    if (offset > 0) continue;
    const fecha = world.calendar.day(offset);
    const path = `kpi_ruta_diaria/${seller}_${fecha}`;
    const published = {
      uid: seller,
      fecha,
      routeName: route.nombre_ruta,
      totalVisitas: route.clientes_ordenados.length,
      ...countChannels(route.clientes_ordenados),
    };
    if (offset === 0) {
      world.records.set(path, published);
      continue;
    }
    const sold = recent
      .map(({ order }) => order)
      .filter((order) => order.fecha === fecha && order.vendedorId === seller);
    const stops = published.totalVisitas;
    const buyers = new Set(sold.map(({ clienteId }) => clienteId)).size;
    const visited = Math.max(buyers, Math.min(stops, buyers + 2 + (-offset % 3)));
    const record: KpiRutaDiaria = {
      ...published,
      visitasRealizadas: visited,
      visitasPendientes: Math.max(0, stops - visited),
      porcentajeProgreso: Math.min(100, Math.round((visited * 100) / Math.max(1, stops))),
      clientesCompraron: buyers,
      efectividad: Math.round((buyers * 100) / Math.max(1, visited)),
      totalVendido: sold.reduce((sum, { total }) => sum + total, 0),
      lastUpdate: world.calendar.moment(fecha, '17:40').toISOString(),
    };
    world.records.set(path, record);
  }
}
