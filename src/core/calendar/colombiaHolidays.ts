import { toISODateString } from '@/core/calendar/calendarDates';

/** Month and day. */
const FIXED_HOLIDAYS = [
  [1, 1],
  [5, 1],
  [7, 20],
  [8, 7],
  [12, 8],
  [12, 25],
] as const;

/** Month and day; kept on the Monday on or after it. */
const MONDAY_HOLIDAYS = [
  [1, 6],
  [3, 19],
  [6, 29],
  [8, 15],
  [10, 12],
  [11, 1],
  [11, 11],
] as const;

/** Maundy Thursday, Good Friday, Ascension, Corpus Christi, Sacred Heart: days after Easter Sunday. */
const EASTER_HOLIDAYS = [-3, -2, 43, 64, 71] as const;

/** Gregorian calendar; the century's corrections come from the golden number and the Sunday letter. */
function easterSunday(year: number): { month: number; day: number } {
  const golden = year % 19;
  const century = Math.floor(year / 100);
  const moonCorrection = Math.floor((century - Math.floor((century + 8) / 25) + 1) / 3);
  const epact = (19 * golden + century - Math.floor(century / 4) - moonCorrection + 15) % 30;
  const weekday =
    (32 + 2 * (century % 4) + 2 * Math.floor((year % 100) / 4) - epact - (year % 4)) % 7;
  const shift = Math.floor((golden + 11 * epact + 22 * weekday) / 451);
  const days = epact + weekday - 7 * shift + 114;
  return { month: Math.floor(days / 31), day: (days % 31) + 1 };
}

function holidaysOf(year: number): string[] {
  const dateText = (month: number, day: number) =>
    toISODateString(new Date(year, month - 1, day, 12));
  const mondayFrom = (month: number, day: number) => {
    const weekday = new Date(year, month - 1, day, 12).getDay();
    return dateText(month, day + ((8 - weekday) % 7));
  };
  const easter = easterSunday(year);
  const dates = [
    ...FIXED_HOLIDAYS.map(([month, day]) => dateText(month, day)),
    ...MONDAY_HOLIDAYS.map(([month, day]) => mondayFrom(month, day)),
    ...EASTER_HOLIDAYS.map((days) => dateText(easter.month, easter.day + days)),
  ];
  return [...new Set(dates)].sort();
}

/** Public holidays, YYYY-MM-DD, from 2024-12-08 to 2026-12-25. */
export const COLOMBIA_HOLIDAYS: readonly string[] = [
  '2024-12-08',
  '2024-12-25',
  ...holidaysOf(2025),
  ...holidaysOf(2026),
];

const holidaysByYear = new Map<number, ReadonlySet<string>>(
  // Of 2024 only the two dates of the list count.
  [2024, 2025, 2026].map((year) => [year, new Set(COLOMBIA_HOLIDAYS)]),
);

/** For any year; the date is YYYY-MM-DD. */
export function isColombianHoliday(date: string): boolean {
  const year = Number(date.slice(0, 4));
  let holidays = holidaysByYear.get(year);
  if (!holidays) {
    holidays = new Set(holidaysOf(year));
    holidaysByYear.set(year, holidays);
  }
  return holidays.has(date);
}
