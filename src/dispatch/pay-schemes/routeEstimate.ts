/*
 * Turns the orders of a dispatch into a route and its travel cost. The orders are first reduced to
 * one stop a client; the trip calculator then places the stops by a measured route, by their
 * positions or by its catalogue, and answers with kilometres, fuel and tolls. When it can't place
 * them, the amounts are zero but the city names from the orders remain.
 */
import type { Cliente } from '@/core/records/cliente';
import type { PuntoPartida } from '@/core/records/manifestRecords';
import type { Pedido } from '@/core/records/orderRecord';
import {
  estimateTripFromStops,
  type FuelPriceEntry,
  type TripCostOptions,
  type TripStop,
  type VehicleType,
} from '@/dispatch/travel-cost/expenseCalculator';
import type { TollStation } from '@/dispatch/travel-cost/officialTolls';

/** Finds a client by code or id. */
export type FindClient = (key: string | undefined) => Cliente | undefined;

/** A client on the route. */
export interface RouteStop extends TripStop {
  stopId: string;
}

/** Cost of a travelling run, pesos. */
export interface RouteTravelEstimate {
  /** Fuel plus tolls. */
  totalRuta: number;
  /** Municipalities in visiting order. */
  cities: string[];
  kmTotal: number;
  /** The deliverer's pay for the distance. */
  tarifaKm: number;
  gastoGasolina: number;
  costoPeajes: number;
  /** The municipalities joined by " - ". */
  ciudadPrincipal: string;
}

export const EMPTY_ROUTE_ESTIMATE: Readonly<RouteTravelEstimate> = Object.freeze({
  totalRuta: 0,
  cities: [],
  kmTotal: 0,
  tarifaKm: 0,
  gastoGasolina: 0,
  costoPeajes: 0,
  ciudadPrincipal: '',
});

/** One stop a client. */
export function buildRouteStops(orders: Pedido[], findClient: FindClient): RouteStop[] {
  // Keeps the order in which the clients first appear with a city; that first order settles the
  // stop.
  const stops = new Map<string, RouteStop>();
  for (const { id, clienteId, ciudad } of orders) {
    const client = findClient(clienteId);
    const municipio = String(ciudad || client?.ciudad || '').trim();
    // The client's code goes before the key used in the order, so orders that name one client by
    // code and by id share a stop.
    const stopId = String(client?.codigo || clienteId || id || municipio).trim();
    // An order without a city isn't remembered, so a later order of the same client can still add
    // the stop.
    if (!municipio || stops.has(stopId)) continue;
    const { lat, lng } = client ?? {};
    // A position counts only as a pair; half of one would be of no use on the map.
    const isLocated = typeof lat === 'number' && typeof lng === 'number';
    stops.set(stopId, { municipio, ...(isLocated && { lat, lng }), stopId });
  }
  return [...stops.values()];
}

export interface DispatchRouteInput {
  orders: Pedido[];
  findClient: FindClient;
  vehicle: VehicleType;
  origin: PuntoPartida;
  fuelPriceHistory: FuelPriceEntry[];
  tollTariffs: Record<string, number>;
  tollStations: TollStation[];
  /**
   * At 0 or less the calculator takes the default of the kind of vehicle.
   */
  kmPerGallon: number;
  /** What a route planner found out. */
  measured?: Pick<TripCostOptions, 'municipalitySequence' | 'precomputedKmTotal'>;
}

/** Leaves `tarifaKm` at 0: the caller knows the pay per kilometre. */
export function estimateDispatchRoute(input: DispatchRouteInput): RouteTravelEstimate {
  const { orders, findClient, vehicle, origin } = input;
  const stops = buildRouteStops(orders, findClient);
  // Today's date picks the fuel price in force. The measured values come last and, when present,
  // decide the kilometres and the order of the towns.
  const estimate = estimateTripFromStops(stops, vehicle, {
    calculationDate: new Date(),
    fuelPriceHistory: input.fuelPriceHistory,
    officialTollTariffs: input.tollTariffs,
    officialTollStations: input.tollStations,
    vehicleEfficiencyKmPerGallon: input.kmPerGallon,
    originLat: origin.lat,
    originLng: origin.lng,
    ...input.measured,
  });
  const cities = estimate?.municipalitiesVisited.length
    ? estimate.municipalitiesVisited
    : [...new Set(stops.map(({ municipio }) => municipio.toUpperCase()))];
  const ciudadPrincipal = cities.join(' - ');
  // The copy gets its own list of cities, as the freeze doesn't reach into the array of the shared
  // constant.
  if (!estimate) return { ...EMPTY_ROUTE_ESTIMATE, cities, ciudadPrincipal };
  return {
    totalRuta: estimate.costoTotalViajeCOP,
    cities,
    kmTotal: estimate.kmTotal,
    tarifaKm: 0,
    gastoGasolina: estimate.gastoGasolinaCOP,
    costoPeajes: estimate.costoPeajesTotalCOP,
    ciudadPrincipal,
  };
}
