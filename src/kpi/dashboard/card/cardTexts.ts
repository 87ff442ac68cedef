/*
 * Words the small texts on a card: the line naming its period and the label telling whose figures
 * it shows. The period line depends on the day passed in and not on the clock, so it follows the
 * day the card is computed for.
 */
import { toLocalNoon } from '@/core/calendar/calendarDates';
import { readPeriodKeyword } from '@/core/calendar/periods';
import { formatDay } from '@/core/formatting/dateFormats';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import type { KpiViewScope } from '@/kpi/dashboard/grid/dashboardViews';
import { OWN_DAYS_KEYS } from '@/kpi/engine/chart/seriesTraits';

const FIXED_PERIOD_LABELS = new Map([
  ['TODAY', 'Hoy'],
  ['WEEK', 'Esta Semana'],
  ['ALL_TIME', 'Histórico Global'],
  ['CUSTOM', 'Rango Personalizado'],
]);

/** "Octubre 2025". */
function monthAndYear(day: string, monthsBack: number): string {
  const month = toLocalNoon(day);
  // Setting day 1 in the same call keeps short months from spilling over: 31 March less one month
  // would otherwise land in March again. January less one gives December of the year before.
  month.setMonth(month.getMonth() - monthsBack, 1);
  const name = formatDay(month, { month: 'long' });
  return `${name.charAt(0).toUpperCase()}${name.slice(1)} ${month.getFullYear()}`;
}

/** The period line under a card's title on that day (YYYY-MM-DD); "" for periods without one, and for series of other days. */
export function kpiPeriodLabel({ period, fieldKey }: SysKpiDefinition, day: string): string {
  if (OWN_DAYS_KEYS.has(fieldKey)) return '';
  const keyword = readPeriodKeyword(period);
  if (keyword === 'MONTH') return monthAndYear(day, 0);
  if (keyword === 'LAST_MONTH') return monthAndYear(day, 1);
  return keyword === 'YEAR' ? `Año ${day.slice(0, 4)}` : (FIXED_PERIOD_LABELS.get(keyword) ?? '');
}

export function cardScopeLabel(
  isClientContext: boolean,
  viewScope: KpiViewScope,
): 'CLIENTE' | 'MI RESULTADO' | 'GLOBAL' {
  // A client's card says so whatever the view scope is.
  if (isClientContext) return 'CLIENTE';
  return viewScope === 'PERSONAL' ? 'MI RESULTADO' : 'GLOBAL';
}
