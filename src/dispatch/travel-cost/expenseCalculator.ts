import { readCalendarDate } from '@/core/calendar/calendarDates';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { distanceKm, type LatLng } from '@/core/rules/geometry';
import { readTimestampDate } from '@/core/time/timestamps';
import {
  getMunicipalityCatalog,
  type MunicipalityCatalogEntry,
  TOLL_CORRIDORS,
} from '@/dispatch/travel-cost/municipalityCatalog';
import {
  FALLBACK_TOLL_TARIFFS,
  normalizePlaceName,
  type TollStation,
} from '@/dispatch/travel-cost/officialTolls';
import { findTollsOnPath } from '@/dispatch/travel-cost/tollsOnPath';

/** A motorcycle pays no tolls. */
export type VehicleType = 'CARRO' | 'MOTO';

export const DEFAULT_KM_PER_GALLON: Readonly<Record<VehicleType, number>> = Object.freeze({
  CARRO: 40,
  MOTO: 140,
});

/** Pesos a gallon when no price applies. */
export const DEFAULT_FUEL_PRICE = 16_311;
/** Pesos for each toll whose station has no tariff. */
const FLAT_TOLL = 14500;
/** Kilometres within a municipality. */
const DEFAULT_LOCAL_KM = 10;

export interface FuelPriceEntry {
  effectiveDate: Date | string;
  pricePerGallonCOP: number;
}

export interface TripStop {
  municipio: string;
  /** Degrees. */
  lat?: number;
  lng?: number;
}

export interface TripCostOptions {
  /** Day whose fuel price applies; the latest one when not given. */
  calculationDate?: Date | string;
  fuelPriceHistory?: FuelPriceEntry[];
  /** Pesos by normalised station name. */
  officialTollTariffs?: Record<string, number>;
  officialTollStations?: TollStation[];
  /** The vehicle's default when not above 0. */
  vehicleEfficiencyKmPerGallon?: number;
  originLat?: number;
  originLng?: number;
  /** Municipalities in visiting order. */
  municipalitySequence?: string[];
  /** Kilometres of the whole trip, where a route planner has measured them. */
  precomputedKmTotal?: number;
  /** One-way toll costs set by hand. */
  tollOverrides?: { municipio: string; peajesIdaCOP?: number }[];
  /** Local kilometres for each municipality; 10 when not given. */
  localKmPerStop?: number;
  /** One-way number of tolls set by hand for the whole trip. */
  manualRoutePeajesIda?: number;
}

/** Costs in pesos. */
export interface TripCostEstimate {
  /** The municipality, or several joined by " - ". */
  municipio: string;
  /** There and back. */
  kmTotal: number;
  gastoGasolinaCOP: number;
  /** There and back. */
  costoPeajesTotalCOP: number;
  costoTotalViajeCOP: number;
  precioGasolinaGalonCOP: number;
  costoPeajesIdaCOP: number;
  municipalitiesVisited: string[];
  calculationMode: 'MASTER_SIMPLE' | 'MASTER_COMPOSITE' | 'GPS_COMPOSITE';
  /** Tolls paid, there and back. */
  peajesRutaCount: number;
  tollStationsApplied: string[];
}

/** Comparison form of a municipality as people write it: "Ibagué, Tolima" and "Ibagué (Centro)" are IBAGUE. */
function municipalityKey(name: unknown): string {
  const [beforeMarks = ''] = String(name ?? '').split(/[,/(]/, 1);
  const [municipality = ''] = beforeMarks.trim().split(/\s-\s/, 1);
  return normalizePlaceName(municipality);
}

const CATALOG_BY_KEY = new Map(
  getMunicipalityCatalog().map((entry) => [municipalityKey(entry.municipio), entry] as const),
);

const lookUp = (key: string) => CATALOG_BY_KEY.get(key === 'ESPINAL' ? 'EL ESPINAL' : key);

/** Whether a trip through `towns`, joined by " - ", passes the municipality, however either is written. */
export function passesTown(towns: string, municipality: string): boolean {
  const nameOf = (text: string) => {
    const key = municipalityKey(text);
    return lookUp(key)?.municipio ?? key;
  };
  return towns.split(' - ').map(nameOf).includes(nameOf(municipality));
}

/** Without names that follow themselves. */
const withoutRepeatedNeighbours = (names: readonly string[]) =>
  names.filter((name, index) => name !== names[index - 1]);

const isUsableCoordinate = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value) && value !== 0;

function readPoint(lat: unknown, lng: unknown): LatLng | undefined {
  return isUsableCoordinate(lat) && isUsableCoordinate(lng) ? { lat, lng } : undefined;
}

/** Built once for each list of tariffs: the pay panel estimates every municipality with the same one. */
const tariffsByList = new WeakMap<object, ReadonlyMap<string, number>>();

function readTollTariffs(
  official: Record<string, number> = FALLBACK_TOLL_TARIFFS,
): ReadonlyMap<string, number> {
  const known = tariffsByList.get(official);
  if (known) return known;
  const tariffs = new Map<string, number>();
  for (const [station, value] of [
    ...Object.entries(FALLBACK_TOLL_TARIFFS),
    ...Object.entries(official),
  ]) {
    const tariff = toFiniteNumber(value);
    if (tariff > 0) tariffs.set(normalizePlaceName(station), tariff);
  }
  tariffsByList.set(official, tariffs);
  return tariffs;
}

function readTollOverrides(overrides: TripCostOptions['tollOverrides'] = []): Map<string, number> {
  const entries = overrides.map(
    ({ municipio, peajesIdaCOP }) =>
      [municipalityKey(municipio), toFiniteNumber(peajesIdaCOP)] as const,
  );
  return new Map(entries.filter(([key, cost]) => key && cost >= 0));
}

/** The day of a date or a text; `fallback` when it can't be read. */
function readDay(value: Date | string | undefined, fallback: string): string {
  if (typeof value === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(value)) return value;
  return readCalendarDate(readTimestampDate(value)) || fallback;
}

function fuelPriceOf({ fuelPriceHistory = [], calculationDate }: TripCostOptions): number {
  const day = readDay(calculationDate, '9999-12-31');
  const inForce = fuelPriceHistory
    .map(({ effectiveDate, pricePerGallonCOP }) => ({
      from: readDay(effectiveDate, day),
      price: toFiniteNumber(pricePerGallonCOP),
    }))
    .filter(({ from, price }) => price > 0 && from <= day)
    .sort((a, b) => (a.from < b.from ? -1 : Number(a.from > b.from)));
  return inForce.at(-1)?.price ?? DEFAULT_FUEL_PRICE;
}

/**
 * A tour from the base city out to the first municipality, from each to the next along the difference of their
 * distances from the base, and back from the last. One municipality is gone to and come back from.
 */
function radialTourSum(distances: readonly number[]): number {
  const between = distances.slice(1).map((distance, i) => Math.abs(distance - (distances[i] ?? 0)));
  return between.reduce((sum, part) => sum + part, (distances[0] ?? 0) + (distances.at(-1) ?? 0));
}

/** A municipality of the trip with what it costs to get there. */
interface TripEntry extends Pick<MunicipalityCatalogEntry, 'municipio' | 'kilometrajeIda'> {
  peajesIda: number;
  /** Normalised names. */
  stations: readonly string[];
  /** Pesos, one way. */
  tollCost: number;
}

/** The tariffs of an estimate, read once for all its municipalities. */
class TollBook {
  readonly tariffs: ReadonlyMap<string, number>;
  private readonly overrides: ReadonlyMap<string, number>;

  constructor({ officialTollTariffs, tollOverrides }: TripCostOptions) {
    this.tariffs = readTollTariffs(officialTollTariffs);
    this.overrides = readTollOverrides(tollOverrides);
  }

  costOf(stations: readonly string[]): number {
    return stations.reduce((sum, station) => sum + (this.tariffs.get(station) ?? 0), 0);
  }

  toTripEntry(entry: MunicipalityCatalogEntry): TripEntry {
    const { municipio, kilometrajeIda, peajesIda, corredor, officialTollStationsOneWay } = entry;
    const ownStations = officialTollStationsOneWay?.length
      ? officialTollStationsOneWay
      : ((corredor && TOLL_CORRIDORS[corredor].slice(0, peajesIda)) ?? []);
    const stations = ownStations.map(normalizePlaceName);
    const tollCost =
      this.costOf(stations) ||
      (this.overrides.get(municipalityKey(municipio)) ??
        (Math.max(0, toFiniteNumber(entry.costoPeajesIdaCOP)) || peajesIda * FLAT_TOLL));
    return { municipio, kilometrajeIda, peajesIda, stations, tollCost };
  }
}

interface TollCosts {
  /** Pesos, there and back. */
  total: number;
  oneWay: number;
  count: number;
  stations: string[];
}

const NO_TOLLS: TollCosts = { total: 0, oneWay: 0, count: 0, stations: [] };

/**
 * The tolls of a tour along the corridors: those out to the first municipality, those of which only one of two
 * neighbours is behind, and those back. Undefined when a station isn't known for each toll.
 */
function followCorridors(entries: readonly TripEntry[], book: TollBook): TollCosts | undefined {
  const lists: (readonly string[])[] = [];
  for (const { peajesIda, stations } of entries) {
    const passed = peajesIda > 0 ? stations : [];
    const isKnown = passed.every((station) => book.tariffs.has(station));
    if (passed.length !== Math.max(0, peajesIda) || !isKnown) return undefined;
    lists.push(passed);
  }
  const paid = [...(lists[0] ?? [])];
  for (const [index, next] of lists.slice(1).entries()) {
    const previous = lists[index] ?? [];
    let shared = 0;
    while (shared < next.length && next[shared] === previous[shared]) shared++;
    paid.push(...previous.slice(shared), ...next.slice(shared));
  }
  paid.push(...(lists.at(-1) ?? []));
  return {
    total: book.costOf(paid),
    oneWay: Math.max(0, ...lists.map((list) => book.costOf(list))),
    count: paid.length,
    stations: [...new Set(paid)],
  };
}

function computeTolls(
  entries: readonly TripEntry[],
  book: TollBook,
  manualCount: number | undefined,
): TollCosts {
  const tour = followCorridors(entries, book);
  const stations = tour?.stations ?? [];
  if (typeof manualCount === 'number' && Number.isFinite(manualCount) && manualCount >= 0) {
    const oneWay = manualCount * FLAT_TOLL;
    return { total: Math.round(2 * oneWay), oneWay, count: 2 * manualCount, stations };
  }
  const count = Math.round(radialTourSum(entries.map(({ peajesIda }) => peajesIda)));
  if (tour?.count === count) return { ...tour, total: Math.round(tour.total) };
  const costs = entries.map(({ tollCost }) => tollCost);
  const total = Math.round(radialTourSum(costs));
  return { total, oneWay: Math.max(0, ...costs), count, stations };
}

interface Trip {
  label: string;
  entries: readonly TripEntry[];
  km: number;
  mode: TripCostEstimate['calculationMode'];
  /** Where the trip goes on the map; its own tolls count before those of the catalogue. */
  path?: readonly LatLng[];
}

function buildEstimate(
  { label, entries, km, mode, path }: Trip,
  vehicle: VehicleType,
  book: TollBook,
  options: TripCostOptions,
): TripCostEstimate {
  const { vehicleEfficiencyKmPerGallon, manualRoutePeajesIda, officialTollStations } = options;
  const ownEfficiency = toFiniteNumber(vehicleEfficiencyKmPerGallon);
  const efficiency = ownEfficiency > 0 ? ownEfficiency : DEFAULT_KM_PER_GALLON[vehicle];
  const gallons = km > 0 ? Math.max(1, Math.ceil(km / efficiency)) : 0;
  const price = fuelPriceOf(options);
  const fuel = Math.round(gallons * price);
  const tolls =
    vehicle === 'MOTO'
      ? NO_TOLLS
      : ((path && findTollsOnPath(path, officialTollStations ?? [], book.tariffs)) ??
        computeTolls(entries, book, manualRoutePeajesIda));
  return {
    municipio: label,
    kmTotal: Math.round(km * 10) / 10,
    gastoGasolinaCOP: fuel,
    costoPeajesTotalCOP: tolls.total,
    costoTotalViajeCOP: fuel + tolls.total,
    precioGasolinaGalonCOP: price,
    costoPeajesIdaCOP: tolls.oneWay,
    municipalitiesVisited: entries.map(({ municipio }) => municipio),
    calculationMode: mode,
    peajesRutaCount: tolls.count,
    tollStationsApplied: [...tolls.stations],
  };
}

const joinNames = (entries: readonly TripEntry[]) =>
  entries.map(({ municipio }) => municipio).join(' - ');

/** `names`: one municipality or several in one text; undefined when the catalogue knows none of them. */
export function estimateTripByMunicipalities(
  names: string,
  vehicle: VehicleType = 'CARRO',
  options: TripCostOptions = {},
): TripCostEstimate | undefined {
  const { municipalitySequence, localKmPerStop } = options;
  const sequence = Array.isArray(municipalitySequence) ? municipalitySequence : [];
  const keys = (sequence.length ? sequence : String(names ?? '').split(/[/+-]/)).map(
    municipalityKey,
  );
  const book = new TollBook(options);
  const known = new Set(keys.flatMap((key) => lookUp(key) ?? []));
  const entries = Array.from(known, (entry) => book.toTripEntry(entry));
  if (!entries.length) return undefined;
  const localKm = entries.length * (toFiniteNumber(localKmPerStop) || DEFAULT_LOCAL_KM);
  const km = radialTourSum(entries.map(({ kilometrajeIda }) => kilometrajeIda)) + localKm;
  const mode = entries.length > 1 ? 'MASTER_COMPOSITE' : 'MASTER_SIMPLE';
  return buildEstimate({ label: joinNames(entries), entries, km, mode }, vehicle, book, options);
}

interface KeyedStop {
  key: string;
  point: LatLng | undefined;
}

/** From the origin always on to the nearest stop that is left, and back; km along straight lines. */
function tourByNearest(origin: LatLng, stops: readonly (KeyedStop & { point: LatLng })[]) {
  const left = [...stops];
  const visited: typeof left = [];
  let km = 0;
  let from = origin;
  while (left.length) {
    const distances = left.map(({ point }) => distanceKm(from, point));
    const shortest = Math.min(...distances);
    const [next] = left.splice(distances.indexOf(shortest), 1);
    if (!next) break;
    visited.push(next);
    km += shortest;
    from = next.point;
  }
  return { visited, km: km + distanceKm(from, origin) };
}

const isLocated = (stop: KeyedStop): stop is KeyedStop & { point: LatLng } =>
  stop.point !== undefined;

/** Undefined when the stops can't be placed: neither on the map nor in the catalogue. */
export function estimateTripFromStops(
  stops: readonly TripStop[],
  vehicle: VehicleType = 'CARRO',
  options: TripCostOptions = {},
): TripCostEstimate | undefined {
  const keyed: KeyedStop[] = stops
    .map(({ municipio, lat, lng }) => ({
      key: municipalityKey(municipio),
      point: readPoint(lat, lng),
    }))
    .filter(({ key }) => key);
  if (!keyed.length) return undefined;

  const book = new TollBook(options);
  const origin = readPoint(toFiniteNumber(options.originLat), toFiniteNumber(options.originLng));
  const located = keyed.filter(isLocated);
  const estimateOnMap = (keys: readonly string[], km: number, points: readonly LatLng[]) => {
    const names = withoutRepeatedNeighbours(keys);
    const known = names.flatMap((key) => lookUp(key) ?? []);
    // A trip beyond the catalogue is as long as it is measured; only its tolls aren't known.
    const beyond = names.map((municipio) => ({ municipio, kilometrajeIda: 0, peajesIda: 0 }));
    const entries = (known.length ? known : beyond).map((entry) => book.toTripEntry(entry));
    const path = origin ? [origin, ...points, origin] : points;
    const trip: Trip = { label: joinNames(entries), entries, km, mode: 'GPS_COMPOSITE', path };
    return buildEstimate(trip, vehicle, book, options);
  };

  const keys = keyed.map(({ key }) => key);
  const { municipalitySequence, precomputedKmTotal } = options;
  const measuredKm = toFiniteNumber(precomputedKmTotal);
  if (measuredKm > 0) {
    const sequence = Array.isArray(municipalitySequence)
      ? municipalitySequence.map(municipalityKey).filter(Boolean)
      : [];
    const points = located.map(({ point }) => point);
    return estimateOnMap(sequence.length ? sequence : keys, measuredKm, points);
  }
  if (origin && located.length === keyed.length) {
    const { visited, km } = tourByNearest(origin, located);
    const points = visited.map(({ point }) => point);
    return estimateOnMap(
      visited.map(({ key }) => key),
      km,
      points,
    );
  }
  const outwards = [...new Set(keys.flatMap((key) => lookUp(key) ?? []))]
    .sort((a, b) => a.kilometrajeIda - b.kilometrajeIda)
    .map(({ municipio }) => municipio);
  return estimateTripByMunicipalities(outwards.join(' - '), vehicle, {
    ...options,
    municipalitySequence: outwards,
  });
}
