/*
 * Pins down how raw amounts, dates, visits and orders are read, mostly where two readers differ on
 * the same value. The later tests build on the earlier ones: cutting a list by period depends on
 * which day a record is given. Results in slices are run to their end before they are compared.
 */
import { expect, test } from 'vitest';
import { parseLenientAmount, parseOrderAmount } from '@/kpi/engine/metrics/amountReaders';
import {
  ordersInPeriod,
  validOrdersInPeriod,
  visitsInPeriod,
} from '@/kpi/engine/metrics/orderIndex';
import {
  isNoSaleVisit,
  readTimestampMs,
  toLocalNoonDate,
} from '@/kpi/engine/metrics/recordReaders';
import { runToEnd, type Sliced } from '@/kpi/engine/metrics/slicedMetric';
import { anOrder, aVisit } from '@/testing/sampleRecords';

const idsOf = (records: Sliced<readonly { id: string }[]>) => runToEnd(records).map(({ id }) => id);

// The readers disagree on purpose-built cases: "1,234" is 1.234 on an order, where the comma marks
// decimals, but 1234 leniently. "COP 900" is 0 on an order and 900 leniently.
test.each([
  ['$ 1.234,56', 1234.56, 1234.56],
  ['1,234.56', 1.23456, 1234.56],
  ['1,234', 1.234, 1234],
  ['$ 2.500', 2500, 2500],
  ['12.5', 12.5, 12.5],
  ['-12,5', -12.5, -12.5],
  ['1.234.567', 1_234_567, 1_234_567],
  ['1.234,567', 1234.567, 1_234_567],
  ['1,2.3.4', 1.234, 0],
  ['COP 900', 0, 900],
  [Number.NaN, 0, 0],
  [null, 0, 0],
])('%s is %s on an order and %s leniently', (value, onOrder, lenient) => {
  expect([parseOrderAmount(value), parseLenientAmount(value)]).toEqual([onOrder, lenient]);
});

// The expected moments hold only in a time zone five hours behind UTC: 02:00Z on the 8th is 21:00
// on the 7th. Text keeps the day it spells out, while stored seconds spell out none and get the
// local one.
test.each([
  ['a day', '2025-03-07', '2025-03-07T00:00', '2025-03-07'],
  ['with slashes', '2025/03/07', '2025-03-07T00:00', '2025-03-07'],
  ['the day first', '07/03/2025', '2025-03-07T00:00', '2025-03-07'],
  [
    'a moment in UTC keeps its written day',
    '2025-03-08T02:00:00Z',
    '2025-03-07T21:00',
    '2025-03-08',
  ],
  [
    'seconds',
    { seconds: Date.parse('2025-03-08T02:00Z') / 1000 },
    '2025-03-07T21:00',
    '2025-03-07',
  ],
  ['a plain number', 1_741_400_000_000, '', ''],
  ['an open start', 'GLOBAL_START', '', ''],
])('moments and days: %s', (_, value, moment, day) => {
  expect(readTimestampMs(value)).toBe(moment ? Date.parse(moment) : 0);
  expect(toLocalNoonDate(value)).toEqual(day ? new Date(`${day}T12:00`) : null);
});

// A merchandiser's reason and comment are passed over, but the explicit flag is looked at before
// the kind of visit and still counts.
test.each([
  [{ type: ' no venta ' }, true],
  [{ motivo_no_venta: 'Sin plata' }, true],
  [{ comentario: 'Local CERRADO hoy' }, true],
  [{ tipo: 'Mercaderista', motivo: 'Surtir', comentario: 'Estaba cerrado' }, false],
  [{ tipo: 'Mercaderista', isNoVenta: true }, true],
])('a visit with %o is a no-sale: %s', (fields, expected) => {
  expect(isNoSaleVisit(aVisit(fields))).toBe(expected);
});

test('a period keeps the order of the list, and each rule reads its own day', () => {
  const orders = [
    anOrder({ id: 'late', fecha: '2025-03-31' }),
    anOrder({ id: 'early', fecha: '2025-03-01', fechaPedido: '2025-02-28' }),
    anOrder({ id: 'returned', fecha: '2025-03-31T10:00', estado: 'Devolución parcial' }),
    anOrder({ id: 'created', createdAt: new Date('2025-03-05T10:00') }),
    anOrder({ id: 'april', fecha: '2025-04-01' }),
  ];
  const march = ['2025-03-01', '2025-03-31'] as const;
  expect(idsOf(ordersInPeriod(orders, ...march))).toEqual(['late', 'early', 'returned']);
  // "early" was ordered on 02-28 and drops out; the others have no `fechaPedido` in March to go by
  // and fall back on `fecha`.
  expect(idsOf(ordersInPeriod(orders, ...march, 'fechaPedido'))).toEqual(['late', 'returned']);
  // "created" has only `createdAt`, which `orderDate` falls back on, and "returned" is dropped for
  // its state.
  expect(idsOf(validOrdersInPeriod(orders, ...march))).toEqual(['late', 'early', 'created']);
  expect(idsOf(ordersInPeriod(orders, '2025-04-01', undefined))).toEqual([]);
  // The missing end is filled in with a far last day here, whereas `ordersInPeriod` above hands it
  // on as it is and finds nothing.
  expect(idsOf(validOrdersInPeriod(orders, '2025-04-01', undefined))).toEqual(['april']);
  // The very same array is expected, not an equal one, since further results are remembered by the
  // list.
  expect(runToEnd(ordersInPeriod(orders, ...march))).toBe(
    runToEnd(ordersInPeriod(orders, ...march)),
  );
});

test('a visit is in a period once, by its written day or by its moment', () => {
  // "evening" is written as April 1 but falls on March 31 at 21:00 local time. "both" is found by
  // day and by moment and must appear once. "older" is dated by `fechaRegistro`, which only the
  // moment reads.
  const visits = [
    aVisit({ id: 'evening', fecha: '2025-04-01T02:00:00Z' }),
    aVisit({ id: 'both', fecha: '2025-03-10T15:00:00Z' }),
    aVisit({ id: 'older', fecha: '', fechaRegistro: '2025-03-02' }),
  ];
  const until = (start: string) =>
    idsOf(visitsInPeriod(visits, start, '2025-03-31', 'dayOrMoment'));
  expect(until('2025-03-01')).toEqual(['evening', 'both', 'older']);
  // With an open start the moments aren't consulted, so only the written day counts.
  expect(until('GLOBAL_START')).toEqual(['both']);
});
