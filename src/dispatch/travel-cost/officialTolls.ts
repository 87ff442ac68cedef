import { buildSettings } from '@/core/cloud/buildSettings';
import { toFiniteNumber } from '@/core/formatting/numbers';
import { stripAccents } from '@/core/text/foldText';
import { toTrimmedText } from '@/core/text/trimmedText';
import { readOfficialData } from '@/dispatch/travel-cost/officialData';

export interface OfficialTollTariffs {
  /** Pesos of a car by normalised station name. */
  tariffsByStation: Record<string, number>;
  sourceLabel: 'ANI oficial' | 'Tarifas 2026 (respaldo oficial)';
  /** ISO date-time. */
  fetchedAt: string;
  /** YYYY-MM-DD. */
  effectiveDate: string;
}

export interface TollStation {
  /** As published. */
  name: string;
  normalizedName: string;
  /** Degrees. */
  lat: number;
  lng: number;
  municipio?: string;
  departamento?: string;
}

/** Tariffs that stand in when the official service gives none. */
export const FALLBACK_TOLL_TARIFFS: Readonly<Record<string, number>> = Object.freeze({
  ALTAMIRA: 12800,
  ALVARADO: 16500,
  ARMERO: 16500,
  BRISAS: 7300,
  CAMBAO: 14600,
  CHICORAL: 16600,
  CHINAUTA: 15300,
  CHUSACA: 15300,
  COCORA: 17100,
  'EL PATA': 18900,
  FLANDES: 18900,
  GUALANDAY: 15300,
  GUATAQUI: 14600,
  HONDA: 16500,
  'LOS CAUCHOS': 12600,
  NEIVA: 18900,
});

/** Day from which the built-in tariffs hold: an older official value doesn't replace them. */
const FALLBACK_DATE = '2026-01-16';

/** Milliseconds that an answer is kept, a fallback too. */
const ANSWER_LIFETIME = 12 * 60 * 60 * 1000;

/** Comparison form of a place name: trimmed, upper case, without accents; "" for a missing text. */
export function normalizePlaceName(text: string | null | undefined): string {
  return stripAccents(
    String(text ?? '')
      .trim()
      .toUpperCase(),
  );
}

/** Gives the last answer again until it is too old; `read` never rejects. */
function keepAnswer<T>(read: () => Promise<T>): (force?: boolean) => Promise<T> {
  let kept: { answer: T; expiresAt: number } | null = null;
  return async (force = false) => {
    const now = Date.now();
    if (kept && !force && now < kept.expiresAt) return kept.answer;
    const answer = await read();
    kept = { answer, expiresAt: now + ANSWER_LIFETIME };
    return answer;
  };
}

interface TariffRow {
  peaje?: string;
  valor?: string | number;
  ultimofechacambiopeaje?: string;
}

/** The newest tariff of each station. */
function newestTariffs(rows: readonly TariffRow[]): Map<string, { value: number; date: string }> {
  const newest = new Map<string, { value: number; date: string }>();
  for (const { peaje, valor, ultimofechacambiopeaje } of rows) {
    const station = normalizePlaceName(peaje);
    const value = toFiniteNumber(valor);
    const date = toTrimmedText(ultimofechacambiopeaje).slice(0, 10);
    if (!station || value <= 0 || !date) continue;
    const known = newest.get(station);
    if (!known || date > known.date) newest.set(station, { value, date });
  }
  return newest;
}

async function readTariffs(): Promise<OfficialTollTariffs> {
  const rows = await readOfficialData(buildSettings.tollTariffsUrl, '/resource/7gj8-j6i3.json', {
    $where: "idcategoriatarifa='I'",
    $select: 'peaje,ultimofechacambiopeaje,valor',
    $limit: '5000',
  });
  const newest = newestTariffs(rows as TariffRow[]);
  if (!newest.size) throw new Error('The toll tariffs hold no usable row.');

  const tariffsByStation: Record<string, number> = { ...FALLBACK_TOLL_TARIFFS };
  let effectiveDate = FALLBACK_DATE;
  for (const [station, { value, date }] of newest) {
    if (date < FALLBACK_DATE) continue;
    tariffsByStation[station] = value;
    if (date > effectiveDate) effectiveDate = date;
  }
  const fetchedAt = new Date().toISOString();
  return { tariffsByStation, sourceLabel: 'ANI oficial', fetchedAt, effectiveDate };
}

interface StationFeature {
  attributes?: {
    Nombre?: string;
    Municipio?: string;
    Departamento?: string;
    Latitud?: number | string;
    Longitud?: number | string;
  };
}

function toStation({ attributes = {} }: StationFeature): TollStation | null {
  const { Nombre, Municipio, Departamento, Latitud, Longitud } = attributes;
  const name = toTrimmedText(Nombre);
  const lat = toFiniteNumber(Latitud);
  const lng = toFiniteNumber(Longitud);
  if (!name || !lat || !lng) return null;
  return {
    name,
    normalizedName: normalizePlaceName(name),
    lat,
    lng,
    ...(toTrimmedText(Municipio) && { municipio: toTrimmedText(Municipio) }),
    ...(toTrimmedText(Departamento) && { departamento: toTrimmedText(Departamento) }),
  };
}

async function readStations(): Promise<TollStation[]> {
  const path = '/arcgisserver/rest/services/OpenData/DatosAbiertos/FeatureServer/4/query';
  const answer = await readOfficialData(buildSettings.tollStationsUrl, path, {
    where: '1=1',
    outFields: 'Nombre,Municipio,Departamento,Latitud,Longitud',
    returnGeometry: 'false',
    f: 'json',
  });
  const { features = [] } = answer as { features?: StationFeature[] };
  return features.flatMap((feature) => toStation(feature) ?? []);
}

// Neither ever rejects. An answer is kept for 12 hours; `force` reads again.

export const fetchOfficialTollTariffs = keepAnswer<OfficialTollTariffs>(() =>
  readTariffs().catch(() => ({
    tariffsByStation: { ...FALLBACK_TOLL_TARIFFS },
    sourceLabel: 'Tarifas 2026 (respaldo oficial)',
    fetchedAt: new Date().toISOString(),
    effectiveDate: FALLBACK_DATE,
  })),
);

/** None when the service doesn't answer: tolls then follow from the municipalities alone. */
export const fetchOfficialTollStations = keepAnswer<TollStation[]>(() =>
  readStations().catch(() => []),
);
