/*
 * Checks the readers that bring loose input to one form: text for comparing, moments of several
 * shapes as milliseconds, and addresses as a link or null.
 */
import { expect, test } from 'vitest';
import { safeExternalHref } from '@/core/links/safeExternalHref';
import { foldText, normalizeStatusCode } from '@/core/text/foldText';
import { readTimestampDate, readTimestampMillis } from '@/core/time/timestamps';

test('texts for comparing', () => {
  expect(foldText('  Peñón ÁÉ ')).toBe('penon ae');
  expect(foldText(null)).toBe('');
  expect(normalizeStatusCode(' En   tránsito ')).toBe('EN_TRANSITO');
});

test.each([
  [{ seconds: 1, nanoseconds: 500_000 }, 1000.5],
  [{ seconds: 2 }, 2000],
  [{ toMillis: () => 5 }, 5],
  [{ toDate: () => new Date(6) }, 6],
  [new Date(7), 7],
  [8, 8],
  ['1970-01-01T00:00:01Z', 1000],
  ['ayer', 0],
  [null, 0],
  [{}, 0],
  [{ seconds: Number.NaN }, 0],
])('%j is the moment %s', (value, expected) => {
  expect(readTimestampMillis(value)).toBe(expected);
  // A date holds whole milliseconds, so 1000.5 becomes 1000; a null date stands for the 0 of
  // unreadable values.
  expect(readTimestampDate(value)?.getTime() ?? 0).toBe(Math.trunc(expected));
});

// URL parsing drops line breaks, so "java\nscript:" would still name the script scheme.
test.each([
  [' https://a.co/factura 1.pdf ', 'https://a.co/factura%201.pdf'],
  ['http://a.co', 'http://a.co/'],
  ['javascript:alert(1)', null],
  ['java\nscript:alert(1)', null],
  ['data:text/html,x', null],
  ['www.a.co', null],
  [undefined, null],
])('address %j', (address, expected) => {
  expect(safeExternalHref(address)).toBe(expected);
});
