import { expect, test } from 'vitest';
import { noSaleVisitId } from '@/core/records/visitRecords';
import { toDateValue } from '@/routes/services/dateValue';
import { findLinkPoint } from '@/routes/services/linkPoints';
import { toClienteRuta, toRouteDateKey } from '@/routes/services/routeProjection';

test.each([
  [1_700_000_000, new Date('2023-11-14T22:13:20Z')],
  [1_700_000_000_000, new Date('2023-11-14T22:13:20Z')],
  ['05/03/2026 10:00', new Date(2026, 2, 5)],
  ['31/2/2026', new Date(2026, 2, 3)],
  ['2026-03-05', new Date('2026-03-05T00:00:00Z')],
  ['pronto', null],
  [0, null],
])('the stored date %j', (stored, date) => {
  expect(toDateValue(stored)).toEqual(date);
});

test("a route's day is the UTC day of a moment and the beginning of a text", () => {
  const days = [
    new Date('2026-03-10T22:00-05:00'),
    ' 2026-03-10T22:00',
    '10/03/2026',
    new Date(Number.NaN),
  ];
  expect(days.map(toRouteDateKey)).toEqual(['2026-03-11', '2026-03-10', '', '']);
});

test.each([
  ['a pasted pair', ['', 0, '4.43, -75.24'], [4.43, -75.24]],
  ['an encoded comma', ['https://x.co/?q=4.43%2c-75.24'], [4.43, -75.24]],
  ['the view before the place', ['/!3d4.1!4d-75.1/@4.2,-75.2'], [4.2, -75.2]],
  ['the next form after a refused point', ['/@48.1,2.3/!3d4.1!4d-75.1'], [4.1, -75.1]],
  ['no placeholder link', ['https://maps.google.com/16?q=4.1,-75.1', '4.2,-75.2'], [4.2, -75.2]],
  ['no whole numbers', ['@4,-75', 4.43], null],
])("a link's point: %s", (_, candidates, expected) => {
  const point = findLinkPoint(candidates, ({ lng }) => lng < 0);
  expect(point && [point.lat, point.lng]).toEqual(expected);
});

test('a route entry keeps a null and a positive place, and nothing that it has no field for', () => {
  const client = { cliente_id: 'C7', lat: null, lng: undefined, nit: '9', orden: 'x' };
  const entry = { id: 'C7', codigo: 'C7', cliente_id: 'C7', lat: null };
  expect(toClienteRuta(client, 4)).toStrictEqual({ ...entry, orden: 5 });
  expect(toClienteRuta({ ...client, orden: '3' }, 4).orden).toBe(3);
});

test("a slash in a client's code doesn't get into the id of a no-sale", () => {
  expect(noSaleVisitId('2026-03-10', ' u-1', 'A/1')).toBe('NO_VENTA__2026-03-10__u-1__A%2F1');
});
