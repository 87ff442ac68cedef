/*
 * Turns stored summaries, route figures and route names into what the daily report cards show.
 * Everything is joined by text keys made of a person and a day: readDayFigures and
 * routeNameEntries produce the keys, and dayCards and routeNameOf look them up. Both sides must
 * therefore build their keys with the same helpers. The rest puts figures, moods and satisfaction
 * levels into short texts, with a fallback where a value is missing.
 */
import { formatCOP } from '@/core/formatting/money';
import { toFiniteNumber } from '@/core/formatting/numbers';
import type { ResumenDiario } from '@/core/services/dailySummaries';
import { toTrimmedText } from '@/core/text/trimmedText';
import { normalizeIdentifier } from '@/core/users/userNames';
import { type RutaOptimizada, UNASSIGNED_ROUTE } from '@/routes/services/routeRecords';
import { isIntervention } from '@/supervision/supervisor/fieldForce';
import { laterDayFirst } from '@/supervision/supervisor/supervisorDates';

/**
 * Person "u7" and day D give "u7_D". The day is used as it is written, so both sides need the same
 * date format.
 */
export const dayKey = (who: string, day: string) => `${who}_${day}`;
/**
 * The "name_" in front keeps keys made from names apart from those made from ids, as both kinds
 * share one map.
 */
const nameKey = (name: unknown, day: string) => dayKey(`name_${normalizeIdentifier(name)}`, day);

/** What the cards read of a document of kpi_ruta_diaria. */
export const readDayFigures = (stored: Record<string, unknown>) => ({
  key: dayKey(toTrimmedText(stored.uid), toTrimmedText(stored.fecha)),
  sold: toFiniteNumber(stored.totalVendido),
  effectiveness: toFiniteNumber(stored.efectividad),
  visited: toFiniteNumber(stored.visitasRealizadas),
  planned: toFiniteNumber(stored.totalVisitas),
  buyers: toFiniteNumber(stored.clientesCompraron),
  progress: toFiniteNumber(stored.porcentajeProgreso),
});

export type DayFigures = ReturnType<typeof readDayFigures>;

/** A route's name, with the keys under which its day finds it. */
export function routeNameEntries(route: Partial<RutaOptimizada>): [key: string, name: string][] {
  const { nombre_ruta, vendedor_id, vendedor_asignado } = route;
  // fecha comes first; fecha_vigencia counts only when it is missing or empty.
  const day = route.fecha || route.fecha_vigencia;
  const entries: [string, string][] = [];
  if (!nombre_ruta || !day) return entries;
  // Unassigned routes share one placeholder id, so a key made from it would belong to no
  // particular person.
  if (vendedor_id && vendedor_id !== UNASSIGNED_ROUTE.vendedor_id)
    entries.push([dayKey(vendedor_id, day), nombre_ruta]);
  // Added besides the id key, not instead of it, so a route with both can be found either way.
  if (vendedor_asignado) entries.push([nameKey(vendedor_asignado, day), nombre_ruta]);
  return entries;
}

/**
 * The id is tried first; the name helps with routes that were stored without a usable id.
 */
export const routeNameOf = (
  { vendedorId, usuarioNombre, fecha }: ResumenDiario,
  names: ReadonlyMap<string, string>,
) =>
  names.get(dayKey(vendedorId, fecha)) ??
  names.get(nameKey(usuarioNombre, fecha)) ??
  'Sin ruta asignada';

export interface DayCard extends ResumenDiario {
  /** The day has figures and no summary yet; the card is stored nowhere. */
  isRouteOnly?: boolean;
}

/** Latest first; `day` is "" for all days. */
export function dayCards(
  summaries: readonly ResumenDiario[],
  person: { id: string; nombre: string },
  day: string,
  figures: ReadonlyMap<string, DayFigures>,
): DayCard[] {
  // filter gives a new array, so the sort at the end leaves the caller's summaries in their order.
  const reports = summaries.filter(
    (summary) =>
      summary.vendedorId === person.id &&
      (!day || summary.fecha === day) &&
      !isIntervention(summary),
  );
  const key = dayKey(person.id, day);
  // Needs a single day, since "" has no date to put on a card. Interventions are already left out,
  // so a day with figures and nothing but an intervention still gets this card.
  if (day && reports.length === 0 && figures.has(key)) {
    return [
      {
        id: `virtual_${key}`,
        vendedorId: person.id,
        usuarioNombre: person.nombre,
        fecha: day,
        isRouteOnly: true,
      },
    ];
  }
  return reports.sort((a, b) => laterDayFirst(a.fecha, b.fecha));
}

/** Caption and text of the six figures. */
export const shownFigures = (day: DayFigures | undefined) =>
  Object.entries({
    Venta: day ? formatCOP(day.sold) : '$0',
    Efectividad: day ? `${day.effectiveness}%` : '-',
    Visitas: day ? `${day.visited}/${day.planned}` : '-',
    Ventas: day ? String(day.buyers) : '-',
    'No Ventas': day ? String(Math.max(0, day.visited - day.buyers)) : '-',
    Progreso: day ? `${day.progress}%` : '-',
  });

/**
 * Capitals matter in these keys: there is a set in upper case and one in lower case.
 */
const MOOD_SIGNS = new Map([
  ['EXCELENTE', '😁'],
  ['BUENO', '🙂'],
  ['DIFICIL', '😓'],
  ['MALO', '😡'],
  ['feliz', '😄'],
  ['motivado', '🚀'],
  ['cansado', '😓'],
  ['frustrado', '😡'],
]);

/**
 * The exact spelling is tried first, which the upper-case keys need; then "Feliz" finds "feliz".
 * Anything else gets the neutral face.
 */
export const moodSign = (mood: string) =>
  MOOD_SIGNS.get(mood) ?? MOOD_SIGNS.get(mood.toLowerCase()) ?? '😐';

/**
 * Always five signs: 3.6 rounds to 4 and gives ★★★★☆, 7 is held at five filled stars, and -1 gives
 * five empty ones.
 */
export function satisfactionStars(level: unknown): string {
  const filled = Math.max(0, Math.min(5, Math.round(toFiniteNumber(level))));
  return '★'.repeat(filled).padEnd(5, '☆');
}
