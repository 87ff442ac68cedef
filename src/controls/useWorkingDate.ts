import { useEffect, useState } from 'react';
import { todayLocalISODate } from '@/core/calendar/calendarDates';

/**
 * The local day, YYYY-MM-DD. It doesn't change under somebody's hands at midnight, but when the page is next looked
 * at.
 */
export function useWorkingDate(): string {
  const [date, setDate] = useState(todayLocalISODate);
  useEffect(() => {
    const onVisibilityChange = () => {
      if (!document.hidden) setDate(todayLocalISODate());
    };
    document.addEventListener('visibilitychange', onVisibilityChange);
    return () => document.removeEventListener('visibilitychange', onVisibilityChange);
  }, []);
  return date;
}
