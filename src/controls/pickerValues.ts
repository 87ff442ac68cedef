/** Day of a YYYY-MM-DD text in local time; undefined when it names none. */
export function readDay(text: string): Date | undefined {
  const parts = text.split('-');
  const [year, month, day] = parts.map(Number);
  return parts.length === 3 && year && month && day ? new Date(year, month - 1, day) : undefined;
}

export function isTimeText(text: string): boolean {
  return /^\d{2}:\d{2}$/.test(text);
}

/** Times of a day as HH:MM, from 00:00 on; steps shorter than five minutes count as five. */
export function timeOptions(intervalMinutes: number): string[] {
  const step = Math.max(5, intervalMinutes);
  const times: string[] = [];
  for (let minute = 0; minute < 24 * 60; minute += step) {
    const hour = String(Math.floor(minute / 60)).padStart(2, '0');
    times.push(`${hour}:${String(Math.floor(minute % 60)).padStart(2, '0')}`);
  }
  return times;
}
