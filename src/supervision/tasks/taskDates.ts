import { type DateStyle, formatMoment } from '@/core/formatting/dateFormats';
import type { TaskRecurrence } from '@/supervision/tasks/taskVocabulary';

const DAY_AND_TIME: DateStyle = {
  day: '2-digit',
  month: 'short',
  year: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
};

/** "Sin fecha" when the value is absent or can't be read. */
export const formatTaskDateTime = (value: unknown) =>
  formatMoment(value, DAY_AND_TIME) || 'Sin fecha';

/** Keeps the time of day. A month later may roll over: 31 January gives 3 March. */
export function nextRecurrenceDate(date: Date, recurrencia: TaskRecurrence): Date {
  const next = new Date(date);
  if (recurrencia === 'DIARIA') next.setDate(next.getDate() + 1);
  if (recurrencia === 'SEMANAL') next.setDate(next.getDate() + 7);
  if (recurrencia === 'MENSUAL') next.setMonth(next.getMonth() + 1);
  return next;
}
