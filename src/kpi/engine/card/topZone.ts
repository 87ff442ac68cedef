import { rememberForList } from '@/core/lists/rememberForList';
import type { ZonaDistribucion } from '@/core/records/zoneRecords';
import { foldText } from '@/core/text/foldText';

/** "Norte - $ 1.250.000" as its zone and its amount; the amount is "" when there is none. */
export function splitTopZoneValue(value: unknown): { zoneName: string; amountText: string } {
  const text = typeof value === 'string' ? value.trim() : '';
  const cut = text.lastIndexOf(' - $');
  if (cut <= 0) return { zoneName: text || 'Sin Zona', amountText: '' };
  return { zoneName: text.slice(0, cut).trim(), amountText: text.slice(cut + ' - '.length) };
}

const namedZones = rememberForList((zones: readonly ZonaDistribucion[]) =>
  zones.map((zone) => ({ zone, name: foldText(zone.nombre) })).filter(({ name }) => name),
);

/** The zone of that name; else the first whose name holds it or is part of it. */
export function findZone(
  zones: readonly ZonaDistribucion[],
  zoneName: string,
): ZonaDistribucion | undefined {
  const wanted = foldText(zoneName);
  if (!wanted) return undefined;
  const named = namedZones(zones);
  const found =
    named.find(({ name }) => name === wanted) ??
    named.find(({ name }) => name.includes(wanted) || wanted.includes(name));
  return found?.zone;
}

/** In units of the drawing. */
export interface ZoneOutline {
  /** For the attribute of a polygon. */
  pointsText: string;
  centroid: { x: number; y: number };
  minX: number;
  maxX: number;
  minY: number;
  maxY: number;
}

const SMALLEST_SPAN = 1e-9;

/** Each figure's place between the smallest and the largest, 0 to 1. */
function stretch(figures: readonly number[]): number[] {
  const least = Math.min(...figures);
  const span = Math.max(Math.max(...figures) - least, SMALLEST_SPAN);
  return figures.map((figure) => (figure - least) / span);
}

const mean = (figures: readonly number[]) =>
  figures.reduce((sum, figure) => sum + figure, 0) / figures.length;

/** Fills the box in both directions, north up; null with fewer than three usable points. */
export function projectZonePolygon(
  points: readonly ({ lat?: unknown; lng?: unknown } | null)[] | undefined,
  width: number,
  height: number,
  inset: number,
): ZoneOutline | null {
  const usable = (Array.isArray(points) ? points : [])
    .map((point) => ({ lat: Number.parseFloat(point?.lat), lng: Number.parseFloat(point?.lng) }))
    .filter(({ lat, lng }) => Number.isFinite(lat) && Number.isFinite(lng));
  if (usable.length < 3) return null;
  const xs = stretch(usable.map(({ lng }) => lng)).map((at) => inset + at * (width - 2 * inset));
  const ys = stretch(usable.map(({ lat }) => lat)).map(
    (at) => height - inset - at * (height - 2 * inset),
  );
  return {
    pointsText: xs.map((x, place) => `${x.toFixed(2)},${ys[place]?.toFixed(2)}`).join(' '),
    centroid: { x: mean(xs), y: mean(ys) },
    minX: Math.min(...xs),
    maxX: Math.max(...xs),
    minY: Math.min(...ys),
    maxY: Math.max(...ys),
  };
}
