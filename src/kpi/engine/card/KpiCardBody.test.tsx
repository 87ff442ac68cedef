/*
 * Tests the card body through the text it renders, with the chart and the reading of client
 * documents replaced by mocks. A table covers the choice of view and its wording on a fixed date.
 * The tests after it cover what must survive a new draw: the chart's points, the stillness of an
 * unchanged card, and the match between a client and its document.
 */
import { act, cleanup, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { readClientDocument } from '@/kpi/engine/card/clientDocument';
import { KpiCardBody, type KpiCardBodyProps } from '@/kpi/engine/card/KpiCardBody';
import type { KpiChartProps } from '@/kpi/engine/chart/chartModel';

/**
 * Hoisted because `vi.mock` is moved above the imports, and its factory could not otherwise reach
 * this constant. The text it returns, such as "2 puntos", is what the tests wait for.
 */
const drawChart = vi.hoisted(() =>
  vi.fn((props: KpiChartProps) => `${props.dataPoints.length} puntos`),
);
vi.mock('@/kpi/engine/chart/KpiChart', () => ({ KpiChart: drawChart }));
vi.mock('@/kpi/engine/card/clientDocument', () => ({ readClientDocument: vi.fn() }));

/**
 * `fields` override the definition and `props` the defaults of 0, so each case names only what
 * matters to it.
 */
const card = (fields: object, props: Partial<KpiCardBodyProps>) => (
  <KpiCardBody
    kpi={{ fieldKey: 'meta_diaria', label: 'Ventas', type: 'NUMBER', ...fields }}
    val={0}
    target={0}
    {...props}
  />
);

// Fixed dates and recorded calls would otherwise leak into the next test and upset its counts.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.clearAllMocks();
});

const CYCLE = { fieldKey: 'sys_ciclo_comercial' };
/**
 * The target is the cycle's total of working days. On 15 October, an end on the 31st gives 9
 * elapsed, 13 left and 9 / 22 = 41%; an end on the 14th is already over.
 */
const cycleUntil = (endDate: string) => ({
  target: 22,
  cycleConfig: { startDate: '2025-10-01', endDate },
});
const DAILY_GOAL = {
  isMoney: true,
  commercialChallengeGoal: { label: 'Ventas', targetValue: 453_846, type: 'CURRENCY' },
} as const;
/**
 * The deadline falls after the fixed date, so the challenge is still running; a value of 1200
 * against 1000 gives 120%.
 */
const CHALLENGE = {
  isChallenge: true,
  challengeDeadline: '2025-10-24',
  challengeTargetValue: 1000,
};
/**
 * Lines "Z0::0" to "Z10::10". The list is expected to stop at Z7, its eighth row, and count the
 * other 3.
 */
const ELEVEN_ROWS = Array.from({ length: 11 }, (_, row) => `Z${row}::${row}`).join('\n');

// The patterns match the joined text of the card, where neighbouring parts touch: "Z77" is the row
// Z7 followed by its value 7. The anchors `^` and `$` also prove that nothing else stands before
// or after.
test.each([
  ['countdown', CYCLE, cycleUntil('2025-10-31'), /13 Dias41%.*Transcurridos9Total Mes22$/],
  ['countdown at its end', CYCLE, cycleUntil('2025-10-14'), /^PERIODO FINALIZADO0 Dias/],
  [
    'timeline',
    { ...CYCLE, chartType: 'BULLET' },
    cycleUntil('2025-10-31'),
    /^DIA 10 DE 22.*Avanzado40\.9%$/,
  ],
  [
    'timeline at its end',
    { ...CYCLE, chartType: 'BULLET' },
    cycleUntil('2025-10-14'),
    /^DIA 22 DE 22/,
  ],
  [
    'a ring of the cycle has no goal',
    { ...CYCLE, chartType: 'DONUT' },
    cycleUntil('2025-10-31'),
    /^41%13 Dias$/,
  ],
  ['a ring of a share stops at 100', { chartType: 'DONUT' }, { val: 134, isPct: true }, /^100%$/],
  ['a bar does not', { chartType: 'SOLID_BAR' }, { val: 134, isPct: true }, /134%$/],
  [
    'a visual in lower case is none',
    { chartType: 'donut' },
    { val: 5, target: 10 },
    /^5Meta: 1050%$/,
  ],
  [
    "today's goal, open",
    {},
    { ...DAILY_GOAL, val: 300_000 },
    /\$\s300\.000 de \$\s453\.846Falta \$\s153\.846$/,
  ],
  ["today's goal, met", {}, { ...DAILY_GOAL, val: 500_000 }, /453\.846110%$/],
  [
    "the company's challenge on a seller's card",
    {},
    { ...DAILY_GOAL, isPartOfCompany: true },
    /Empresa · Meta del reto · Ventas/,
  ],
  [
    "the cycle's challenge on a seller's card",
    { ...CYCLE, ...CHALLENGE },
    { ...cycleUntil('2025-10-31'), isPartOfCompany: true },
    /Empresa · Reto · Ventas/,
  ],
  ["a seller's own", CHALLENGE, { isPartOfCompany: true }, /^0Reto · Ventas/],
  ['an own challenge, met', CHALLENGE, { challengeVal: 1200 }, /1\.200 de 1\.000 LOGRADO120%$/],
  ['a series as a list', {}, { val: ELEVEN_ROWS }, /Z77\+3 mas$/],
  ['a chart without a figure', { isChart: true }, { val: 'A::nada' }, /^Sin datos$/],
  ['a chart without a line', { isChart: true }, { val: '' }, /^Sin datos$/],
  ['a supplier without expenses', { isChart: true }, { val: 'Sin gastos::0::[]' }, /^Sin gastos$/],
  [
    'the best seller has a quota in pesos',
    { fieldKey: 'ven_top_vendedor' },
    { val: 'Ana', target: 22_000_000 },
    /Meta: \$\s22\.000\.000/,
  ],
  [
    'no zones',
    { fieldKey: 'ven_top_zona' },
    { val: 'Sin Zona Configurada' },
    /Configura zonas para ver resultado$/,
  ],
])('%s', (_, fields, props, text) => {
  // Months count from 0, so this is 15 October 2025 at 10:00 local time.
  vi.setSystemTime(new Date(2025, 9, 15, 10));
  expect(render(card(fields, props)).container.textContent).toMatch(text);
});

test.each([
  ['short', ''],
  ['long', `::{"info":"${'x'.repeat(500_000)}"}`],
])('the chart keeps the points of a %s series until its text changes', async (_, details) => {
  const ranking = (val: string) => card({ fieldKey: 'ven_ranking_diario' }, { val });
  const { rerender } = render(ranking(`Ana::5${details}`));
  await screen.findByText('1 puntos');
  rerender(ranking(`Ana::5${details}`));
  // A Set compares arrays by identity, so a size of 1 means that each draw so far got the very
  // same points, not equal copies.
  expect(new Set(drawChart.mock.calls.map(([props]) => props.dataPoints)).size).toBe(1);
  rerender(ranking(`Ana::5${details}\nLuis::3`));
  await screen.findByText('2 puntos');
});

test('a card moves when it appears and when its figure changes, not when it is only drawn again', () => {
  const animate = vi.fn();
  // Put on the prototype because the component calls it on an element of its own.
  Element.prototype.animate = animate;
  // Each draw passes a new empty list, so the signature must not depend on the identity of the
  // props.
  const { rerender } = render(card({}, { val: 1, subMetricsList: [] }));
  rerender(card({}, { val: 1, subMetricsList: [] }));
  rerender(card({}, { val: 2, subMetricsList: [] }));
  expect(animate.mock.calls.map(([, { duration }]) => duration)).toEqual([320, 220]);
});

test("a client's document stays with its client", async () => {
  vi.useFakeTimers();
  // C-1 answers far more slowly than C-2, so its document can arrive when the card already shows
  // the other client.
  vi.mocked(readClientDocument).mockImplementation(async (code) => {
    await new Promise((resolve) => setTimeout(resolve, code === 'C-1' ? 2000 : 10));
    return { nombre_negocio: `Tienda ${code}` };
  });
  const client = (codigo: string, ciudad = '') =>
    card({ fieldKey: 'cli_datos_ubicacion' }, { val: JSON.stringify({ codigo, ciudad }) });
  // Moves the fake clock inside `act`, so that promises and the React updates they cause are
  // settled before the text is read.
  const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));

  const { rerender, container } = render(client('C-1'));
  await wait(600);
  rerender(client('C-2'));
  await wait(3000);
  // Only the city changes: the name already read must stay beside the new city.
  rerender(client('C-2', 'Ibagué'));
  expect(container.textContent).toMatch(/Tienda C-2.*Ibagué/);

  // With these codes no document may be shown, nor may the name of the previous client linger.
  for (const code of ['S/C', 'a/b/c']) {
    rerender(client(code));
    await wait(600);
    expect(container.textContent).not.toMatch(/Tienda/);
  }
  // One read for each of the two clients; neither the new city nor the last two codes may add
  // another.
  expect(readClientDocument).toHaveBeenCalledTimes(2);
});
