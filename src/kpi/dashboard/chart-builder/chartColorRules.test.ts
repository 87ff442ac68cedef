/*
 * Checks the colour rules of the chart builder together with the normalizing of stored charts.
 * Forms are built from the defaults of a new chart plus the fields under test, so each case names
 * only what matters to it. The expected values also pin down the edges: values outside the bands,
 * unusable colours, old type names and widths beyond the sliders.
 */
import { expect, test } from 'vitest';
import {
  activeChartColor,
  chartColorForValue,
  cleanChartColors,
} from '@/kpi/dashboard/chart-builder/chartColorRules';
import {
  type KpiChartForm,
  lineLookOf,
  normalizeChartDefinition,
  normalizeChartGridSpan,
} from '@/kpi/dashboard/chart-builder/kpiChartForm';
import { guessChartCategory } from '@/kpi/dashboard/definitions/chartCategory';

/**
 * The fields go on top after normalizing, so a case can hold raw values such as the mode
 * "rainbow".
 */
const chart = (fields: Partial<KpiChartForm>) => ({ ...normalizeChartDefinition(), ...fields });
/**
 * Lowest first on purpose of the cases below: they give the right colours only if the rules sort
 * the bands.
 */
const TWO_BANDS = [
  { threshold: 50, color: '#555555' },
  { threshold: 80, color: '#888888' },
];

test.each<[Partial<KpiChartForm>, number[], string[]]>([
  [
    { barColorMode: 'auto' },
    [100, 70, 69.9, 39.9, -1],
    ['#10b981', '#3b82f6', '#f59e0b', '#ef4444', '#ef4444'],
  ],
  [{ barColorMode: 'gradient' }, [-5, 35, 95, 120], ['#8db7fa', '#6b9ae4', '#3267be', '#2d63bb']],
  [
    { barColorMode: 'custom', customBarColors: TWO_BANDS },
    [35, 60, 90],
    ['#555555', '#555555', '#888888'],
  ],
  [{ barColorMode: 'custom', customBarColors: [] }, [35], ['#3b82f6']],
])('the preview colours its values in %o', (fields, values, colors) => {
  // 69.9 stays in the band from 40, as a band begins exactly at its threshold. -1 and 35 lie below
  // their lowest band and take its colour.
  expect(values.map((value) => chartColorForValue(chart(fields), '#3b82f6', value))).toEqual(
    colors,
  );
});

test('colours are saved in order, and nothing but a colour is saved as one', () => {
  const form = chart({
    chartColorPreset: 'custom',
    customChartColor: 'url(x)',
    barColorMode: 'rainbow',
    customBarColor: ' #8b5cf6 ',
    customBarColors: [...TWO_BANDS, { threshold: 50, color: '' }],
  });
  // Spaces are cut off, but the short form and the capitals stay.
  expect(activeChartColor({ ...form, customChartColor: ' #ABC ' })).toBe('#ABC');
  expect(cleanChartColors(form)).toEqual({
    barColorMode: 'auto',
    customChartColor: '#3b82f6',
    cardIconColor: '#3b82f6',
    customBarColor: '#8b5cf6',
    customBarColors: [TWO_BANDS[1], TWO_BANDS[0], { threshold: 50, color: '#8b5cf6' }],
  });
});

test('an older chart opens in the words of today, and keeps what its sliders cannot show', () => {
  const form = normalizeChartDefinition({
    fieldKey: 'chart_productos_top',
    label: 'Top',
    type: 'NUMBER',
    chartDisplayType: 'TREND_BAND',
    chartItemsLimit: 0,
    lineStrokeWidth: 20,
    showInInicio: 'true',
  });
  expect(form).toMatchObject({
    chartDisplayType: 'LINE',
    chartItemsLimit: 15,
    lineStrokeWidth: 20,
    showInInicio: true,
  });
  // The limit applies to the look alone; the form above still holds 20.
  expect(lineLookOf(form).width).toBe(10);
  expect([form.fieldKey, 'chart_categorias_venta', 'prov_top'].map(guessChartCategory)).toEqual([
    'RANKINGS',
    'PRODUCTOS',
    'PROVEEDORES',
  ]);
  // Numbers and texts mix here: "50%" counts as 50 and gives 2 columns, while 10, "abc" and an
  // empty text end at 1.
  expect([' FULL', '50%', '75', 100, 3, 10, 'abc', ''].map(normalizeChartGridSpan)).toEqual([
    4, 2, 3, 4, 3, 1, 1, 1,
  ]);
});
