import { isRecord } from '@/core/documents/fieldKinds';
import type { ClientProfile } from '@/kpi/engine/metrics/clients/clientProfile';
import type { KpiContext } from '@/kpi/engine/metrics/kpiContext';
import { ordersDatedInPeriod } from '@/kpi/engine/metrics/orderIndex';
import { compactRecords, readTimestampMs } from '@/kpi/engine/metrics/recordReaders';
import { forEachSliced, type Sliced } from '@/kpi/engine/metrics/slicedMetric';

/** A client, an order, or the client that an older order embeds. */
type Source = Record<string, unknown>;

/** The names under which records of any age hold each fact, in the order in which they are tried. */
const NAMES: Record<keyof ClientProfile, readonly string[]> = {
  nombre: ['razon_social', 'nombre_negocio', 'business_name', 'nombre_empresa'],
  contacto: ['nombre', 'name', 'clienteNombre', 'contacto', 'nombre_contacto', 'nombres'],
  codigo: ['clienteId', 'codigo', 'code', 'nit', 'id'],
  telefono: ['telefono', 'phone', 'celular', 'movil', 'contact_phone'],
  direccion: ['direccion', 'address', 'direccion_entrega'],
  barrio: ['barrio', 'hood', 'barrio_entrega', 'sector', 'urbanizacion'],
  ciudad: ['ciudad', 'city', 'municipio'],
  lat: ['lat', 'latitude', 'gps_lat'],
  lng: ['lng', 'lon', 'longitude', 'gps_lon'],
  gps_url: ['gps_url', 'maps_link', 'ubicacion_url'],
};

/** Degrees; a coordinate this near to 0 stands for none. */
const LEAST_COORDINATE = 0.0001;

function isLocated(source: unknown): source is Source {
  if (!isRecord(source)) return false;
  const hasLatitude = NAMES.lat.some((name) => source[name] && Number(source[name]) !== 0);
  return hasLatitude || (typeof source.direccion === 'string' && source.direccion.length > 5);
}

/** Among the period's orders, or among all when it has none. */
function* newestLocatedSource({ peds, startDate, endDate }: KpiContext): Sliced<Source[]> {
  const ofPeriod = yield* ordersDatedInPeriod(peds, startDate, endDate);
  let newest: { time: number; sources: Source[] } = { time: 0, sources: [] };
  yield* forEachSliced(ofPeriod.length ? ofPeriod : compactRecords(peds), (order) => {
    const candidates: unknown[] = [order, order.cliente, order.infoCliente];
    const source = candidates.find(isLocated);
    const time = source ? readTimestampMs(order.fecha || order.createdAt) : 0;
    if (source && time > newest.time) newest = { time, sources: [source] };
  });
  return newest.sources;
}

/** What the client's record says; one without a location is completed from its orders. */
export function* readClientProfile(context: KpiContext): Sliced<ClientProfile> {
  const records: unknown[] = [context.clientData, context.cliente, context.currentClient];
  const sources: Source[] = records.filter(isRecord);
  if (!sources.some(isLocated)) sources.push(...(yield* newestLocatedSource(context)));

  const valuesOf = (field: keyof ClientProfile) =>
    sources.flatMap((source) => NAMES[field].map((name) => source[name]));
  const text = (field: keyof ClientProfile) =>
    valuesOf(field)
      .map((value) => (typeof value === 'string' ? value.trim() : ''))
      .find((value) => value.length > 1 && value !== 'N/A') ?? '';
  const coordinate = (field: keyof ClientProfile) =>
    valuesOf(field)
      .map((value) => Number.parseFloat(String(value)))
      .find((value) => Math.abs(value) > LEAST_COORDINATE) ?? 0;

  const contacto = text('contacto');
  const nombre = text('nombre') || contacto || 'Cliente Desconocido';
  return {
    nombre,
    contacto: contacto === nombre ? '' : contacto,
    codigo: text('codigo') || 'S/C',
    telefono: text('telefono'),
    direccion: text('direccion'),
    barrio: text('barrio'),
    ciudad: text('ciudad'),
    lat: coordinate('lat'),
    lng: coordinate('lng'),
    gps_url: text('gps_url'),
  };
}
