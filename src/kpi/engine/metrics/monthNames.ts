/**
 * Cuts ISO dates at fixed positions and words them as short Spanish labels. The text must begin
 * with YYYY-MM; a month outside 01 to 12 gives an empty name, so 2025-13 becomes " 2025".
 */
const MONTH_ABBREVIATIONS: readonly string[] = [
  'Ene',
  'Feb',
  'Mar',
  'Abr',
  'May',
  'Jun',
  'Jul',
  'Ago',
  'Sep',
  'Oct',
  'Nov',
  'Dic',
];

/** "Mar" for 2025-03-07 or 2025-03. */
export const monthAbbreviation = (date: string): string =>
  MONTH_ABBREVIATIONS[Number(date.slice(5, 7)) - 1] ?? '';

/** "Mar 2025" for 2025-03-07 or 2025-03. */
export const monthLabel = (date: string): string =>
  `${monthAbbreviation(date)} ${date.slice(0, 4)}`;

/** "Mar 25" for 2025-03-07 or 2025-03. */
export const shortMonthLabel = (date: string): string =>
  `${monthAbbreviation(date)} ${date.slice(2, 4)}`;

/** "07 Mar" for 2025-03-07. */
export const dayLabel = (date: string): string => `${date.slice(8, 10)} ${monthAbbreviation(date)}`;
