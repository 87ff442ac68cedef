/*
 * Checks the rules behind the cards as plain functions, without rendering a component. Many cases
 * stand in tables whose first column goes into the test's name. Days are passed in as fixed texts,
 * so the results don't depend on when the tests run. toMatchObject compares just the fields that a
 * case names, which keeps the expectations short.
 */
import { expect, test } from 'vitest';
import type { SysKpiDefinition } from '@/kpi/dashboard/definitions/sysKpiDefinition';
import { buildCardView } from '@/kpi/engine/card/buildCardView';
import { SIGNAL } from '@/kpi/engine/card/cardColors';
import { parseMoneyText } from '@/kpi/engine/card/cardMoneyText';
import { challengeStatus } from '@/kpi/engine/card/challengeProgress';
import {
  completeClientLocation,
  hasLocation,
  readClientLocation,
} from '@/kpi/engine/card/clientLocation';
import { cycleDayProgress } from '@/kpi/engine/card/cycleDays';
import { chartPropsOf } from '@/kpi/engine/card/seriesCharts';
import { parseSeriesValue } from '@/kpi/engine/card/seriesValue';
import { rankingRows, subMetricText } from '@/kpi/engine/card/subMetricContent';
import { projectZonePolygon, splitTopZoneValue } from '@/kpi/engine/card/topZone';
import { radarLevels } from '@/kpi/engine/card/visuals/visualGeometry';

/**
 * The parameter is a plain object, so a case may override any field or add one without a type
 * check.
 */
const definition = (fields: object = {}): SysKpiDefinition => ({
  fieldKey: 'ventas_totales',
  label: 'Ventas',
  type: 'NUMBER',
  ...fields,
});

// With a "$" the last run of digits counts, so the 2 of "Norte 2" is passed over, but a later
// "(45)" is taken. In "- $ 5.000" the dash doesn't touch the digits and so is no minus sign.
test.each([
  ['$\u00a01.234.567', 1234567],
  ['Norte 2 - $ 2.500,50', 2500.5],
  ['1.234,5', 1234.5],
  ['12.5', 125],
  ['- $ 5.000', 5000],
  ['Total $ 1.200 (45)', 45],
  ['abc', 0],
])('the amount of "%s"', (text, amount) => {
  expect(parseMoneyText(text)).toBe(amount);
});

/**
 * The ranges are out of order and hold a null, both names of the lower bound and a colour that
 * isn't hexadecimal. The mode in small letters shows that case doesn't matter.
 */
const RANGES = {
  dynamicColorMode: 'percentage',
  dynamicColorRanges: [
    { threshold: 80, color: '#16a34a' },
    null,
    { min: 0, color: '#f00' },
    { min: 40, color: 'blue' },
  ],
};

// At 85 of 100 the ranges from 0 and 80 are both reached and 80 wins, while themeColor keeps its
// default. At 50 the range from 40 would win, but "blue" is dropped and the one from 0 remains.
// For refusals, 6 against 3 gives 6 * 100 / 3 = 200 and red.
test.each([
  [
    'beyond the goal only the bar stops',
    {},
    { val: 134, target: 100 },
    { percent: 134, barPercent: 100 },
  ],
  [
    'a share without a goal is its own percentage',
    {},
    { val: 12.345, target: 0, isPct: true },
    { valueText: '12.3%', percent: 12.345 },
  ],
  [
    'too many refusals',
    { fieldKey: 'des_tasa_rechazo' },
    { val: 6, target: 3 },
    { percent: 200, accentColor: SIGNAL.red },
  ],
  [
    'some refusals and no goal',
    { fieldKey: 'des_tasa_rechazo' },
    { val: 1, target: 0 },
    { accentColor: SIGNAL.amber },
  ],
  [
    'perfect deliveries ignore the goal',
    { fieldKey: 'des_entrega_perfecta' },
    { val: 75, target: 50 },
    { percent: 75, accentColor: SIGNAL.amber },
  ],
  [
    'the highest range reached',
    RANGES,
    { val: 85, target: 100 },
    { accentColor: '#16a34a', themeColor: '#3b82f6' },
  ],
  ['a named colour is no range', RANGES, { val: 50, target: 100 }, { accentColor: '#f00' }],
  [
    'no range colours a zone',
    { ...RANGES, fieldKey: 'ven_top_zona' },
    { val: 'Sur - $ 5', target: 0 },
    { accentColor: '#3b82f6' },
  ],
  [
    'a value that is no number',
    {},
    { val: Number.NaN, target: 10 },
    { valueText: '0', percent: 0 },
  ],
])('%s', (_, fields, props, expected) => {
  expect(buildCardView({ kpi: definition(fields), ...props }, '2025-10-15', 'a')).toMatchObject(
    expected,
  );
});

// The stored limit is passed on for the ranking and the products; the daily series gets undefined,
// so that no days are cut from it.
test.each([
  ['days stay in their order', 'chart_ventas_diario', undefined],
  ['a ranking is cut', 'chart_clientes_top', 15],
  ['products are cut', 'chart_categorias_venta', 15],
])('of a chart whose stored limit is 15 %s', (_, fieldKey, initialLimitN) => {
  const kpi = definition({ fieldKey, isChart: true, chartItemsLimit: 15 });
  const view = buildCardView({ kpi, val: 'A::1', target: 0 }, '2025-10-15', 'a');
  expect(chartPropsOf(view).initialLimitN).toBe(initialLimitN);
});

// The 13th of October 2025 is a holiday.
test.each([
  [
    'before it starts',
    '2025-09-30',
    {},
    { daysLeft: 22, color: SIGNAL.green, statusText: 'Inicio' },
  ],
  [
    'today counts as left',
    '2025-10-15',
    {},
    { daysLeft: 13, color: SIGNAL.amber, statusText: 'Avanzado' },
  ],
  ['with Saturdays', '2025-10-15', { workingDays: 26, includeSaturdays: true }, { daysLeft: 15 }],
  [
    'with a day off',
    '2025-10-15',
    { workingDays: 21, excludedDates: ['2025-10-24'] },
    { daysLeft: 12 },
  ],
  ['red before the word changes', '2025-10-27', {}, { color: SIGNAL.red, statusText: 'Avanzado' }],
  ['after its end', '2025-11-01', {}, { daysLeft: 0, percentConsumed: 100, statusText: 'Cierre' }],
  [
    'without a start the value counts',
    '2025-10-15',
    { startDate: 'GLOBAL_START' },
    { daysLeft: 7 },
  ],
])('the cycle: %s', (_, day, changes, expected) => {
  // October has 23 weekdays, 22 without the holiday. From Wednesday the 15th, 3 are left in that
  // week and 5 in each of the next two, which makes 13. The Saturdays 18 and 25 raise it to 15,
  // and taking out the 24th lowers it to 12.
  const october = { workingDays: 22, startDate: '2025-10-01', endDate: '2025-10-31', ...changes };
  // The value 7 goes into each case but shows up as the days left only where the start is no date.
  expect(cycleDayProgress(definition(), 7, 0, day, october)).toMatchObject(expected);
});

// Today and the deadline both count: from Tuesday the 21st to Friday the 24th are 4 days. The
// challenge's own Saturday setting goes before the general one, so on the 17th the 7 days with
// Saturday the 18th become 6.
test.each([
  ['2025-10-01', {}, { text: '10 días', color: '#059669' }],
  ['2025-10-21', {}, { text: '4 días', color: '#d97706' }],
  ['2025-10-24', {}, { text: '1 días', icon: 'AlertTriangle' }],
  ['2025-10-25', {}, { text: 'Finalizado', color: '#dc2626' }],
  ['2025-10-17', { includeSaturdays: true }, { text: '7 días' }],
  ['2025-10-17', { includeSaturdays: true, challengeIncludeSaturdays: false }, { text: '6 días' }],
])('a challenge on %s with %j', (today, fields, expected) => {
  const kpi = definition({
    challengeStartDate: '2025-10-10',
    challengeDeadline: '2025-10-24',
    challengeTotalDays: 10,
    ...fields,
  });
  expect(challengeStatus(kpi, false, today)).toMatchObject(expected);
});

// In the ranking line the last brackets hold the amount, so "(Sur)" stays in the label, and the
// PCT ending doesn't become a detail. Details are everything after the second separator, which
// lets them hold "::" themselves. Broken details cost a point its details, not its place in the
// series.
test.each([
  [
    'title and lines without a figure go',
    'chart_x',
    '__TITLE__::Top 5\nA::1.5\n\nB::nada\nC',
    [{ label: 'A', numericValue: 1.5 }],
  ],
  ['a money text', 'chart_x', 'A::$ 1.200', [{ numericValue: 1200 }]],
  [
    'a numbered ranking',
    'ven_ranking_diario',
    '1. Ana (Sur) ($\u00a0750.000) ::PCT::83',
    [{ label: 'Ana (Sur)', numericValue: 750000, details: [] }],
  ],
  ['counts with a thousands point', 'op_historico_visitas', 'Oct::1.234', [{ numericValue: 1234 }]],
  [
    'details that hold the separator',
    'chart_x',
    'A::1::{"zona":"a::b"}',
    [{ details: [{ zona: 'a::b' }] }],
  ],
  ['broken details', 'chart_x', 'A::1::[{\nB::2::[null,3]', [{ details: [] }, { details: [] }]],
])('a series: %s', (_, key, text, expected) => {
  // toMatchObject wants arrays of equal length, so these cases also show that no extra points come
  // through.
  expect(parseSeriesValue(text, key)).toMatchObject(expected);
});

test('a count of clients is not given the pesos of its days', () => {
  // One line is read under two keys: the count of clients loses seriesByDate, the sales chart
  // keeps it.
  const line = 'Oct::12::[{"pedidos":3,"seriesByDate":[]}]';
  // toMatchObject would also pass with the extra field present, so the details are compared with
  // toEqual.
  expect(parseSeriesValue(line, 'chart_clientes_activos')[0]?.details).toEqual([{ pedidos: 3 }]);
  expect(parseSeriesValue(line, 'chart_ventas')[0]?.details?.[0]).toHaveProperty('seriesByDate');
});

test('secondary metrics: a ranking in both forms, and a text that only looks like one', () => {
  const metric = { fieldKey: 'x', label: 'X', type: 'STRING' } as const;
  // Ana's line is the numbered form, the others use the separator, and "pct" may be in small
  // letters. Bars are measured against the largest amount: Ana's is full although her percentage
  // is 83, and Luis has 300000 of 750000, which is 40. "basura" has no amount and gives no row.
  const value = '1. Ana ($ 750.000) ::PCT::83\nLuis::300000::pct::40\nEva::0\nbasura';
  expect(rankingRows({ ...metric, value })).toMatchObject([
    { name: 'Ana', share: 100, percentage: 83, color: '#4ade80' },
    { name: 'Luis', share: 40, amountText: '$\u00a0300.000', color: '#eab308' },
    { name: 'Eva', share: 0, color: null },
  ]);
  // "1.234" begins like the first line of a numbered list, yet it must give no rows and be shown
  // unchanged.
  expect(rankingRows({ ...metric, value: '1.234' })).toEqual([]);
  expect(subMetricText({ ...metric, value: '1.234' })).toBe('1.234');
  expect(subMetricText({ ...metric, type: 'NUMBER', value: 'abc' })).toBe('-');
});

test('the radar lights its third level at exactly 60 %', () => {
  // The limit itself belongs to the level, so a figure that rounding left just under 60 would
  // light only two.
  expect(radarLevels(60).map(({ isLit }) => isLit)).toEqual([true, true, true, false, false]);
});

test('a zone: its name may hold a dash, north is up, and a flat or spoilt outline does no harm', () => {
  // The split has to be at the last dash, since the first one belongs to the name.
  expect(splitTopZoneValue('Zona - Sur - $\u00a01.250')).toEqual({
    zoneName: 'Zona - Sur',
    amountText: '$\u00a01.250',
  });
  // Each latitude takes its index as longitude. The inset of 6 on each side leaves 100 by 50 units
  // to draw in.
  const outline = (...lats: unknown[]) =>
    projectZonePolygon(
      lats.map((lat, lng) => ({ lat, lng })),
      112,
      62,
      6,
    );
  // Longitudes 0, 1 and 2 land at x 6, 56 and 106, and the highest latitude gets the smallest y
  // because SVG counts downwards. The text '5' is read as a number.
  expect(outline(4, '5', 4)?.pointsText).toBe('6.00,56.00 56.00,6.00 106.00,56.00');
  // With equal latitudes there is no height to divide by; the line rests on the lower inset, 62 -
  // 6 = 56.
  expect(outline(4, 4, 4)?.centroid).toEqual({ x: 56, y: 56 });
  // A null latitude isn't taken as 0, which would stretch the shape to the equator; it voids the
  // whole outline.
  expect(outline(4, null, 5)).toBeNull();
});

test('a client is completed from its document, and the map gets the pair that it reads', () => {
  // The pair arrives as lat and lng and must also be readable as gps_lat and gps_lon.
  const held = readClientLocation('{"nombre":"Ana","telefono":"310","lat":4.4,"lng":-75.2}');
  expect(held).toMatchObject({ gps_lat: 4.4, gps_lon: -75.2 });
  const stored = {
    razon_social: 'La 14',
    nombre: 'Ana',
    gps_url: 'https://m.test/?q=4.6,-74.08',
    gps_lat: '4.5',
    gps_lon: '-75',
  };
  // The company's name takes the place of the person's, who becomes the contact, and the phone
  // that the document lacks is kept. The link's 4.6 goes to lat, while the document's own pair,
  // stored as texts, comes out as numbers in gps_lat and gps_lon.
  expect(completeClientLocation(held, stored)).toMatchObject({
    nombre: 'La 14',
    contacto: 'Ana',
    telefono: '310',
    lat: 4.6,
    gps_lat: 4.5,
    gps_lon: -75,
  });
  // Text that can't be parsed gives a client named "N/A" instead of an exception, and a value of 0
  // gives one without a location.
  expect(readClientLocation('{roto').nombre).toBe('N/A');
  expect(hasLocation(readClientLocation(0))).toBe(false);
});
