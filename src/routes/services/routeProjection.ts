import { stripUndefinedDeep } from '@/core/documents/cleanPayload';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { foldText } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import { readTimestampDate } from '@/core/time/timestamps';
import {
  CLIENTE_RUTA_FIELDS,
  type ClienteRuta,
  NO_METRICS,
  type RutaOptimizada,
  type RutaOptimizadaResumen,
  UNASSIGNED_ROUTE,
} from '@/routes/services/routeRecords';

/**
 * Reduces a client or route entry to the stored fields of a route entry. `position` counts from 0; a positive
 * `orden` of the client is kept, else it becomes `position` + 1.
 */
export function toClienteRuta(client: object, position: number): ClienteRuta {
  const entry: Partial<ClienteRuta> = Object.fromEntries(
    CLIENTE_RUTA_FIELDS.map((field) => [field, Reflect.get(client, field)]),
  );
  const id = entry.id || entry.codigo || entry.cliente_id || entry.clienteId;
  const orden = toFiniteNumber(entry.orden);
  return stripUndefinedDeep({
    ...entry,
    ...(id && { id, codigo: entry.codigo || id }),
    orden: orden > 0 ? orden : position + 1,
  });
}

/** Of a whole route: an entry of the route list has texts for its dates, which the live query would sort apart. */
export function buildRouteSummary(route: Partial<RutaOptimizada>): RutaOptimizadaResumen {
  return stripUndefinedDeep({
    nombre_ruta: route.nombre_ruta || 'Ruta',
    fecha_creacion: route.fecha_creacion || route.createdAt || new Date(),
    createdAt: route.createdAt,
    updatedAt: route.updatedAt,
    ultima_modificacion: route.ultima_modificacion,
    creado_por: route.creado_por || '',
    modificado_por: route.modificado_por || '',
    estado: route.estado || 'activa',
    vendedor_asignado: route.vendedor_asignado || UNASSIGNED_ROUTE.vendedor_asignado,
    vendedor_id: route.vendedor_id || UNASSIGNED_ROUTE.vendedor_id,
    zona_barrio: route.zona_barrio || '',
    venta_proyectada: route.venta_proyectada || 0,
    zona: route.zona || '',
    fecha: route.fecha || '',
    fecha_vigencia: route.fecha_vigencia || route.fecha || '',
    ciclo: route.ciclo || '',
    activa: route.activa === true,
    es_visita_refuerzo: route.es_visita_refuerzo === true,
    visita_numero: route.visita_numero || 1,
    tipo_creacion: route.tipo_creacion || '',
    metricas: {
      ...NO_METRICS,
      ...route.metricas,
      total_clientes:
        toFiniteNumber(route.metricas?.total_clientes) || (route.clientes_ordenados?.length ?? 0),
    },
  });
}

/** `YYYY-MM-DD`, or '' when unreadable. Timestamps and dates give their UTC day, texts their first ten characters. */
export function toRouteDateKey(value: unknown): string {
  const moment = typeof value === 'object' ? readTimestampDate(value) : null;
  const text = moment ? moment.toISOString() : toTrimmedText(value);
  return /^\d{4}-\d{2}-\d{2}/.exec(text)?.[0] ?? '';
}

/** The fields in which planned and older routes hold their day. */
export type DatedRoute = Partial<
  Record<'fecha_vigencia' | 'fecha' | 'fechaRuta' | 'fecha_ruta', unknown>
>;

/** `YYYY-MM-DD`; '' for a route without a day. */
export const routeDay = (route: DatedRoute): string =>
  toRouteDateKey(route.fecha_vigencia || route.fecha || route.fechaRuta || route.fecha_ruta);

/** A route's clients by channel, as the seller's day record holds them; other channels aren't counted. */
export function countChannels(entries: readonly { canal?: unknown }[]) {
  const channels = entries.map(({ canal }) => foldText(canal));
  const count = (channel: string) => channels.filter((word) => word === channel).length;
  return {
    especializados: count('especializado'),
    intermedios: count('intermedio'),
    distribucion: count('distribucion'),
    recuperar: count('recuperar'),
    potencial: count('potencial'),
    inactivos: count('inactivo'),
  };
}
