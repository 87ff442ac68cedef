// What the office waits for in the large company, screen by screen.
import type { Locator, Page } from 'playwright';

/** Names of the buttons on the page of plain measures. */
type PlainWork = 'makeTexts' | 'filterTexts' | 'addUpLines' | 'writeSheet' | 'groupRecords';

interface Task {
  what: string;
  /** Pressed one after another; the time runs from the last one on. */
  press: RegExp[];
  /** There when the person has what they asked for; a download when not given. */
  shows?(page: Page): Locator;
  plain: PlainWork;
  beside: string;
}

const sixRows = (page: Page) => page.locator('tbody tr').nth(5);
export const sum = { plain: 'addUpLines', beside: 'the lines of all orders added up' } as const;
const REPORTS = /^auditoría$/i;

const TASKS: Task[] = [
  {
    what: 'Opening the control tower',
    press: [/^entregas$/i],
    shows: (page) => page.getByRole('button', { name: /^Agregar / }).first(),
    ...sum,
  },
  {
    what: 'Opening the incidents',
    press: [/^novedades/i],
    shows: (page) => page.getByRole('button', { name: 'Seleccionar novedad' }).first(),
    ...sum,
  },
  { what: 'Opening the clients', press: [/^contactos$/i], shows: sixRows, ...sum },
  {
    what: 'Opening the route manager',
    press: [/^visitas$/i],
    shows: (page) => page.getByText('Abrir ruta →').first(),
    ...sum,
  },
  { what: 'Opening the route creator', press: [/^crear ruta$/i], shows: sixRows, ...sum },
  {
    what: 'Opening the details of a zone',
    press: [/^dibujar zonas$/i, /^editar zona$/i],
    shows: sixRows,
    ...sum,
  },
  { what: 'Opening the action plans', press: [/^accion$/i], shows: sixRows, ...sum },
  { what: 'Opening the products', press: [/^productos$/i], shows: sixRows, ...sum },
  {
    what: 'Opening the cost audit',
    press: [REPORTS, /AUDITORÍA DE COSTOS/],
    shows: sixRows,
    ...sum,
  },
  {
    what: 'Opening the margins',
    press: [REPORTS, /GESTIÓN FINANCIERA/],
    shows: sixRows,
    ...sum,
  },
  {
    what: 'Status workbook of all clients',
    press: [REPORTS, /KARDEX CLIENTE/, /^exportar$/i],
    plain: 'writeSheet',
    beside: 'the library writes as many rows',
  },
  {
    what: 'Changing to "Pipeline" after a campaign for all clients',
    press: [
      /^\d*\s*crm\s*\d*$/i,
      /^estrategias y planes$/i,
      /^lanzar campaña masiva$/i,
      /^lanzar ahora$/i,
      /^entendido$/i,
      /^pipeline$/i,
    ],
    shows: (page) => page.getByText('CAMPAÑA ACTIVA').first(),
    plain: 'groupRecords',
    beside: 'as many records grouped by their stage',
  },
];

export interface OfficeFigure {
  what: string;
  /** Milliseconds until the person has it. */
  time: number;
  /** The longest time in which the page answered nobody, up to a second later. */
  stall: number;
  plain: PlainWork;
  beside: string;
}

/** Time and longest stall of what `act` sets off; it ends when the person has what they asked for. */
export async function timed(page: Page, act: () => Promise<unknown>) {
  await page.evaluate(() => {
    const window = globalThis as typeof globalThis & { stalls: number[] };
    window.stalls = [];
    new PerformanceObserver((list) => {
      for (const { duration } of list.getEntries()) window.stalls.push(duration);
    }).observe({ type: 'longtask' });
  });
  const start = performance.now();
  await act();
  const time = performance.now() - start;
  await page.waitForTimeout(1000);
  const stalls = await page.evaluate(
    () => (globalThis as typeof globalThis & { stalls: number[] }).stalls,
  );
  return { time, stall: Math.max(0, ...stalls) };
}

/** Two letters in the search of the orders, which stands open and empty. */
async function measureSearch(page: Page): Promise<OfficeFigure[]> {
  const figures: OfficeFigure[] = [];
  const type = async (letter: string) => {
    const rows = await page.locator('tbody').textContent();
    await page.keyboard.press(letter);
    await page.waitForFunction(
      (before) => document.querySelector('tbody')?.textContent !== before,
      rows,
      { polling: 'raf' },
    );
  };
  await page.getByPlaceholder('Buscar').focus();
  const what = 'Searching the orders, until the rows show:';
  figures.push({
    what: `${what} first letter`,
    ...(await timed(page, () => type('s'))),
    plain: 'makeTexts',
    beside: 'the same orders as plain texts, made and filtered',
  });
  figures.push({
    what: `${what} next letter`,
    ...(await timed(page, () => type('a'))),
    plain: 'filterTexts',
    beside: 'the same plain texts, filtered',
  });
  return figures;
}

/** Begins on the orders. */
export async function measureOfficeWork(page: Page): Promise<OfficeFigure[]> {
  const figures = await measureSearch(page);
  for (const { press, shows, ...task } of TASKS) {
    const buttons = press.map((name) => page.getByRole('button', { name }).first());
    const last = buttons.pop();
    for (const button of buttons) await button.click();
    await last?.waitFor();
    await page.waitForTimeout(500);
    const result = await timed(page, async () => {
      const given = shows ? shows(page).waitFor() : page.waitForEvent('download');
      await Promise.all([given, last?.click()]);
    });
    figures.push({ ...task, ...result });
  }
  return figures;
}
