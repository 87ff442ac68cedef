import type { Cliente } from '@/clients/record/cliente';
import type { ClienteRuta } from '@/routes/services/routeRecords';
import type { RoutePlan } from './material/patterns';
import type { DemoWorld } from './world';

/** Routes are laid out so many days ahead. */
export const ROUTE_DAYS_AHEAD = 6;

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

/** The sellers' routes from `first` to `last` days from today. A day without a route of its own takes the week's first. */
export function layOutRoutes(
  world: DemoWorld,
  clients: ReadonlyMap<string, Cliente>,
  first: number,
  last: number,
): void {
  const { calendar, records, files } = world;
  const bySeller = new Map<string, RoutePlan[]>();
  for (const route of files.routes) {
    bySeller.set(route.vendedor_id, [...(bySeller.get(route.vendedor_id) ?? []), route]);
  }
  for (const [seller, plans] of bySeller) {
    const sets = plans.filter(({ weekday }) => weekday === plans[0]?.weekday).length;
    for (let offset = first; offset <= last; offset += 1) {
      const fecha = calendar.day(offset);
      const weekday = new Date(`${fecha}T12:00:00Z`).getUTCDay();
      // A seller with several routes a day drives them in turn, week by week.
      const own = plans.filter((plan) => plan.weekday === weekday);
      const week = Math.floor(Date.parse(fecha) / (7 * 86400000));
      const plan = own[week % Math.max(1, sets)] ?? own[0] ?? plans[0];
      if (!plan) continue;
      const { weekday: _, clientes, ...route } = plan;
      const createdAt = calendar.moment(calendar.day(offset - 7), '17:30');
      const fields = {
        ...route,
        venta_proyectada: clientes.reduce(
          (sum, code) => sum + (clients.get(code)?.ticket_promedio ?? 0) / 4,
          0,
        ),
        zona: 'IBAGUE',
        fecha,
        fecha_vigencia: fecha,
        fecha_creacion: createdAt,
        ciclo: Number(fecha.slice(8)) <= 15 ? 1 : 2,
        activa: true,
        es_visita_refuerzo: false,
        visita_numero: 1,
        estado: 'asignada',
        creado_por: 'Laura Gómez',
        createdAt,
        updatedAt: createdAt,
      };
      const id = `ruta-${seller}-${fecha}`;
      const stops = clientes.flatMap((code) => clients.get(code) ?? []);
      records.put('rutas_optimizadas', {
        ...fields,
        id,
        clientes_ordenados: stops.map((client, index) => routeStop(client, index + 1)),
      });
      records.put('rutas_optimizadas_resumen', {
        ...fields,
        id,
        modificado_por: '',
        tipo_creacion: '',
      });
    }
  }
}
