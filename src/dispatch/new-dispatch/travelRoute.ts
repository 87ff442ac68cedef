import { todayLocalISODate } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { Cliente } from '@/core/records/cliente';
import type { Pedido } from '@/core/records/orderRecord';
import { toTrimmedText } from '@/core/text/trimmedText';
import { firstKmRate } from '@/dispatch/pay-schemes/payRules';
import type { TravelPaySettings } from '@/dispatch/pay-schemes/paySettings';
import {
  type DispatchRouteInput,
  estimateDispatchRoute,
  type FindClient,
  type RouteTravelEstimate,
} from '@/dispatch/pay-schemes/routeEstimate';
import type { TollStation } from '@/dispatch/travel-cost/officialTolls';
import { UNKNOWN_POSITION } from '@/routes/services/clientPosition';
import { optimizeRoute } from '@/routes/services/routeOrdering';

export interface TravelRouteInput {
  orders: readonly Pedido[];
  findClient: FindClient;
  travelPay: TravelPaySettings;
  /** Pesos per gallon. */
  fuelPrice: number;
  tollTariffs: Record<string, number>;
  tollStations: TollStation[];
}

type RouteClient = Partial<Cliente> & { codigo: string; ciudad: string };

const trimmed = (...values: unknown[]) => toTrimmedText(values.find(Boolean));
const numberOnly = (value: unknown) => (typeof value === 'number' ? value : undefined);

/** The clients of the orders as the route planner takes them, each once; those without a city can't be placed. */
export function buildRouteClients(
  orders: readonly Pedido[],
  findClient: FindClient,
): RouteClient[] {
  const clients = new Map<string, RouteClient>();
  for (const { id, clienteId, clienteNombre, ciudad } of orders) {
    const client: Partial<Cliente> = findClient(clienteId) ?? {};
    const { codigo, nombre, nombre_negocio } = client;
    const key = trimmed(codigo, clienteId, id);
    if (!key || clients.has(key)) continue;
    clients.set(key, {
      ...client,
      codigo: codigo || clienteId || key,
      nombre: trimmed(nombre, clienteNombre, nombre_negocio, 'Cliente'),
      nombre_negocio: trimmed(nombre_negocio, clienteNombre, nombre, 'Cliente'),
      ciudad: trimmed(ciudad, client.ciudad),
      barrio: trimmed(client.barrio),
      direccion: trimmed(client.direccion),
      lat: numberOnly(client.lat),
      lng: numberOnly(client.lng),
    });
  }
  return [...clients.values()].filter(({ ciudad }) => ciudad);
}

function estimate(
  input: TravelRouteInput,
  measured?: DispatchRouteInput['measured'],
): RouteTravelEstimate {
  const { travelPay } = input;
  const route = estimateDispatchRoute({
    orders: [...input.orders],
    findClient: input.findClient,
    vehicle: travelPay.vehicleType,
    origin: travelPay.puntoPartida,
    fuelPriceHistory: [{ effectiveDate: todayLocalISODate(), pricePerGallonCOP: input.fuelPrice }],
    tollTariffs: input.tollTariffs,
    tollStations: input.tollStations,
    kmPerGallon: travelPay.vehicleEfficiencyKmPerGallon,
    measured,
  });
  return { ...route, tarifaKm: Math.round(route.kmTotal * firstKmRate(travelPay.reglasKm)) };
}

/** What the trip costs as far as the device knows the distances. */
export const estimateTravelRoute = (input: TravelRouteInput) => estimate(input);

/** What the trip costs along the roads; falls back on what the device knows. */
export async function measureTravelRoute(input: TravelRouteInput): Promise<RouteTravelEstimate> {
  const clients = buildRouteClients(input.orders, input.findClient);
  if (!clients.length) return estimate(input);
  const { lat, lng } = input.travelPay.puntoPartida;
  try {
    const route = await optimizeRoute(clients, lat, lng, 'CalculoViajero');
    // A stop that could not be placed lies in the base city, however far away it really is.
    const isMeasured = route.clientes_ordenados.every(
      ({ gps_source }) => gps_source !== UNKNOWN_POSITION,
    );
    const precomputedKmTotal = isMeasured ? toFiniteNumber(route.metricas.km_totales) : 0;
    if (precomputedKmTotal <= 0) {
      console.warn(
        '[Viajero] Optimizador no devolvió km GPS; expenseCalculator usará catálogo radial.',
      );
    }
    const municipalitySequence = route.clientes_ordenados
      .map(({ ciudad }) => trimmed(ciudad))
      .filter(Boolean);
    return estimate(input, { precomputedKmTotal, municipalitySequence });
  } catch (error) {
    console.warn('[Viajero] No se pudo medir la ruta:', error);
    return estimate(input);
  }
}
