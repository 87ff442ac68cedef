// What the office waits for in the large company, screen by screen.
import type { Locator, Page } from 'playwright';
import type { Row } from './row';
import type { PlainWork } from './stage';
import { timed, untilQuiet } from './stopwatch';

interface Task {
  what: string;
  /** Pressed one after another, from the home on; the time runs from the last one on. */
  press: RegExp[];
  /** There when the person has what they asked for; a download when not given. */
  shows?(page: Page): Locator;
  plain: PlainWork;
  beside: string;
}

const sixRows = (page: Page) => page.locator('tbody tr').nth(5);
export const sum = { plain: 'addUpLines', beside: 'the lines of all orders added up' } as const;
const CRM = /^\d*\s*crm\s*\d*$/i;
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
    press: [/^entregas$/i, /^novedades/i],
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
  {
    what: 'Opening the route creator',
    press: [/^visitas$/i, /^crear ruta$/i],
    shows: sixRows,
    ...sum,
  },
  {
    what: 'Opening the details of a zone',
    press: [/^visitas$/i, /^crear ruta$/i, /^dibujar zonas$/i, /^editar zona$/i],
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
  { what: 'Inventory: opening "MATRIZ"', press: [/^matriz$/i], shows: sixRows, ...sum },
  {
    what: 'Inventory: opening "KARDEX PRODUCTO"',
    press: [REPORTS, /KARDEX PRODUCTO/],
    shows: (page) => page.getByText('Vendido').first(),
    ...sum,
  },
  {
    what: 'Inventory: opening "Movimientos" of the audit log, with its read',
    press: [REPORTS, /BITÁCORA DE AUDITORÍA/, /^movimientos$/i],
    shows: (page) => page.getByTitle('Expandir día').first(),
    ...sum,
  },
  {
    what: 'Status workbook of all clients',
    press: [REPORTS, /KARDEX CLIENTE/, /^exportar$/i],
    plain: 'writeSheet',
    beside: 'the library writes as many rows',
  },
  {
    what: 'Opening the wallets',
    press: [REPORTS, /utilidad a nivel global/, /Saldos y movimientos/],
    shows: (page) => page.locator('section > header > strong').first(),
    ...sum,
  },
  {
    what: 'Opening the support desk',
    press: [/^ajustes$/i, /^MESA DE SOPORTE/],
    shows: (page) => page.getByRole('region', { name: 'Flujo del ticket' }),
    ...sum,
  },
  {
    what: 'Opening the CRM',
    press: [CRM],
    shows: (page) => page.getByRole('button', { name: /^pipeline$/i }),
    ...sum,
  },
  // Last, since it leaves the company with 5,000 more opportunities.
  {
    what: 'CRM: "Pipeline" after a campaign for all clients',
    press: [
      CRM,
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

export const OFFICE_ROWS: Row[] = TASKS.map(({ what, press, shows, plain, beside }) => ({
  what,
  beside,
  async measure(stage) {
    const page = await stage.home('office');
    const buttons = press.map((name) => page.getByRole('button', { name }).first());
    const last = buttons.pop();
    for (const button of buttons) await button.click();
    await last?.waitFor();
    if (buttons.length) await untilQuiet(page);
    await stage.profile(page);
    const result = await timed(page, async () => {
      await Promise.all([!shows && page.waitForEvent('download'), last?.click()]);
      return shows?.(page);
    });
    return { ...result, plain: await stage.plain(plain) };
  },
}));
