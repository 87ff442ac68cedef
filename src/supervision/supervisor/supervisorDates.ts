import { formatDay } from '@/core/formatting/dateFormats';

/** Day, short month and year of a YYYY-MM-DD text; any other text unchanged. */
export const formatSupervisorDate = (text: string): string =>
  (/^\d{4}-\d{2}-\d{2}$/.test(text) && formatDay(text, 'paddedNamed')) || text;

/** For sorting by texts of days. */
export const laterDayFirst = (a = '', b = ''): number => (a === b ? 0 : a < b ? 1 : -1);
