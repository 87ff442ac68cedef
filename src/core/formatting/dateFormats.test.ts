import { expect, test } from 'vitest';
import { formatDay, formatMoment } from '@/core/formatting/dateFormats';

test.each([
  ['a calendar date is that day, not the evening before', '2026-03-05', '05/03/2026'],
  ['a moment in UTC has its day in Colombia', '2026-03-06T02:00:00Z', '05/03/2026'],
  ['a moment from a cache', { seconds: Date.UTC(2026, 2, 5, 15) / 1000 }, '05/03/2026'],
  ['no date', 'pronto', ''],
  ['nothing', undefined, ''],
])('%s', (_, value, day) => {
  expect(formatDay(value)).toBe(day);
  expect(Boolean(formatMoment(value))).toBe(Boolean(day));
});
