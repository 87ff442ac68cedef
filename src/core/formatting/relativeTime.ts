import { formatDay } from '@/core/formatting/dateFormats';

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** At `now`: "Ahora", "Hace 5 min", "Hace 3h", "Ayer", "Hace 4 días", then the date. */
export function formatRelativeTime(date: Date, now: Date): string {
  const elapsed = now.getTime() - date.getTime();
  if (Number.isNaN(elapsed)) return '';
  if (elapsed < MINUTE) return 'Ahora';
  if (elapsed < HOUR) return `Hace ${Math.floor(elapsed / MINUTE)} min`;
  if (elapsed < DAY) return `Hace ${Math.floor(elapsed / HOUR)}h`;
  if (elapsed < 2 * DAY) return 'Ayer';
  if (elapsed < 7 * DAY) return `Hace ${Math.floor(elapsed / DAY)} días`;
  return formatDay(date);
}
