// Each role walks the demo company through all that it can open; `Walk` says what is asked of every screen.
import type { Page } from 'playwright';
import type { Company } from './kit/company';
import { Walk } from './kit/doors';
import { expect, journey } from './kit/journey';
import type { Person } from './kit/person';

// Some thirty screens each, on a machine where others may work too.
journey.describe.configure({ timeout: 300_000 });

/** The office's menu between "INICIO" and "Salir", but for the two screens of cards. */
const OFFICE_MENU = {
  indicators: ['KPI', 'CHART', 'VENTAS', 'INCENTIVOS', 'CRM', 'ACCION'],
  operations: [
    'PEDIDOS',
    'CARGUE',
    'ENTREGAS',
    'Contactos',
    'VISITAS',
    'INVENTARIO',
    'PRODUCTOS',
    'MERCANCIA',
    'COMPRAS',
    'AYUDA',
    'ANÁLISIS FINANCIERO',
    'Flujo Caja',
    'GASTOS',
    'GASTOS GENERALES',
    'BUZÓN ERP',
  ],
  books: ['CONTABILIDAD'],
};

const OFFICE_CARDS = {
  'reports on money and stock': { entry: 'AUDITORÍA', cards: 16, from: 0, before: 5 },
  'reports on trade and people': { entry: 'AUDITORÍA', cards: 16, from: 5, before: 16 },
  settings: { entry: 'AJUSTES', cards: 18, from: 0, before: 18 },
};

const buttonsOf = (page: Page, menu: string) =>
  page.getByRole('navigation', { name: menu, exact: true }).getByRole('button');
const railEntry = (page: Page, title: string) =>
  page.getByRole('navigation', { name: 'Pantallas' }).getByTitle(title, { exact: true });

async function enterDemo(company: Company, person: Person, name: string) {
  company.layOutDemo();
  await person.enterAs(company.demoUser(name));
  return { page: person.page, walk: new Walk(person) };
}

/** Ends on a screen with the rail, which the home doesn't have. */
async function enterOffice(company: Company, person: Person) {
  const { page, walk } = await enterDemo(company, person, 'Laura Gómez');
  await expect(page.getByText('Pedido promedio')).toBeVisible({ timeout: 60_000 });
  await walk.around('INICIO');
  await page.getByRole('button', { name: /^contactos$/i }).click();
  // A new entry belongs into one of the walks.
  await expect(buttonsOf(page, 'Pantallas')).toHaveCount(
    Object.values(OFFICE_MENU).flat().length + 4,
  );
  return { page, walk };
}

for (const [subject, entries] of Object.entries(OFFICE_MENU)) {
  journey(`Every door of the office opens: ${subject}`, async ({ company, arrive }) => {
    const { page, walk } = await enterOffice(company, await arrive());
    for (const entry of entries) {
      await walk.through(railEntry(page, entry));
      await expect(buttonsOf(page, 'Pantallas').and(page.locator('[aria-current]'))).toHaveCount(1);
      if (entry !== 'ANÁLISIS FINANCIERO') continue;
      for (const action of ['Pagos Programados', 'Presupuesto', 'Billetera']) {
        await walk.through(page.getByRole('button', { name: action }));
        await page.goBack();
      }
    }
  });
}

for (const [subject, { entry, cards, from, before }] of Object.entries(OFFICE_CARDS)) {
  journey(`Every door of the office opens: ${subject}`, async ({ company, arrive }) => {
    const { page, walk } = await enterOffice(company, await arrive());
    await walk.through(railEntry(page, entry));
    const grid = page.getByRole('button').filter({ has: page.locator('strong + small') });
    for (let place = from; place < before; place++) {
      await expect(grid).toHaveCount(cards);
      await walk.through(grid.nth(place));
      if (await page.getByRole('heading', { name: 'Reporte de Desempeño' }).isVisible()) {
        const people = page.getByRole('combobox', { name: 'Colaborador' });
        await people.selectOption('carlos-ruiz');
        await walk.around('Desempeño de Carlos');
      }
      await page.goBack();
    }
  });
}

for (const [role, name, home, onlyInBars] of [
  [
    'seller',
    'Carlos Ruiz',
    'Inicio del vendedor',
    [/^historial$/i, /^pedidos$/i, /^cambio$/i, /^visita$/i, /^no venta$/i],
  ],
  [
    'merchandiser',
    'Paula Rincón',
    'Inicio del mercaderista',
    [/^hist. visitas$/i, /^cambio$/i, /^hist.$/i],
  ],
] as const) {
  journey(`Every door of the ${role} opens`, async ({ company, arrive }) => {
    const { page, walk } = await enterDemo(company, await arrive('phone'), name);
    const tiles = buttonsOf(page, home);
    await expect(tiles).toHaveCount(12, { timeout: 60_000 });
    for (const tile of await tiles.all()) {
      await walk.through(tile);
      await page.goBack();
    }
    await expect(tiles).toHaveCount(12);
    await walk.around('Inicio');

    await tiles.first().click();
    const barEntries = page.getByRole('navigation').getByRole('button');
    for (const entry of onlyInBars) await walk.through(barEntries.filter({ hasText: entry }));
  });
}

journey('Every door of the deliverer opens', async ({ company, arrive }) => {
  const { page, walk } = await enterDemo(company, await arrive('phone'), 'Jorge Peña');
  const tabs = buttonsOf(page, 'Secciones');
  await expect(tabs).toHaveCount(5, { timeout: 60_000 });
  for (const tab of await tabs.all()) await walk.through(tab);
});

journey('Every door of the supervisor opens', async ({ company, arrive }) => {
  const { page, walk } = await enterDemo(company, await arrive('phone'), 'Sofía Mejía');
  const tabs = buttonsOf(page, 'Supervisión');
  await expect(tabs).toHaveCount(4, { timeout: 60_000 });
  for (const tab of await tabs.all()) await walk.through(tab);
  for (const name of ['CRM', 'Actividad', 'Estado', 'Ofertas']) {
    await tabs.first().click();
    await walk.through(page.getByRole('button', { name, exact: true }));
  }
});
