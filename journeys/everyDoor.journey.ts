// Each role walks the demo company through all that it can open; kit/doors.ts says what is asked of every screen.
import type { Page } from 'playwright';
import type { Cloud } from './kit/cloud';
import type { Company } from './kit/company';
import { FirstSeconds, Walk } from './kit/doors';
import { expect, journey } from './kit/journey';
import type { Person } from './kit/person';

// Some thirty screens each, and each twice, on a machine where others may work too.
journey.describe.configure({ timeout: 480_000 });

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

type Tour = (page: Page, visitor: FirstSeconds | Walk) => Promise<void>;

/** Somebody of the demo company takes the tour twice: while the first lists are on their way, and with all of them. */
async function walkTwice(
  { company, cloud, arrive }: { company: Company; cloud: Cloud; arrive(): Promise<Person> },
  name: string,
  tour: Tour,
) {
  company.layOutDemo();
  const user = company.demoUser(name);
  const release = cloud.holdBack();
  const early = await arrive();
  await early.enterAs(user);
  const firstSeconds = new FirstSeconds(early);
  await tour(early.page, firstSeconds);
  await early.page.close();
  release();
  const person = await arrive();
  await person.enterAs(user);
  await tour(person.page, new Walk(person, firstSeconds));
}

/** Ends on a screen with the rail, which the home doesn't have. */
const enterOffice: Tour = async (page, walk) => {
  await expect(page.getByText('Ventas Mes')).toBeVisible({ timeout: 60_000 });
  await walk.around('INICIO');
  await page.getByRole('button', { name: /^contactos$/i }).click();
  // A new entry belongs into one of the walks.
  await expect(buttonsOf(page, 'Pantallas')).toHaveCount(
    Object.values(OFFICE_MENU).flat().length + 4,
  );
};

for (const [subject, entries] of Object.entries(OFFICE_MENU)) {
  journey(`Every door of the office opens: ${subject}`, async ({ company, cloud, arrive }) => {
    await walkTwice({ company, cloud, arrive }, 'Laura Gómez', async (page, walk) => {
      await enterOffice(page, walk);
      for (const entry of entries) {
        await walk.through(railEntry(page, entry));
        await expect(buttonsOf(page, 'Pantallas').and(page.locator('[aria-current]'))).toHaveCount(
          1,
        );
        if (entry !== 'ANÁLISIS FINANCIERO') continue;
        for (const action of ['Pagos Programados', 'Presupuesto', 'Billetera']) {
          const door = page.getByRole('button', { name: action });
          // They stand below the figures.
          if (walk instanceof FirstSeconds && (await door.isHidden())) continue;
          await walk.through(door);
          await page.goBack();
        }
      }
    });
  });
}

for (const [subject, { entry, cards, from, before }] of Object.entries(OFFICE_CARDS)) {
  journey(`Every door of the office opens: ${subject}`, async ({ company, cloud, arrive }) => {
    await walkTwice({ company, cloud, arrive }, 'Laura Gómez', async (page, walk) => {
      await enterOffice(page, walk);
      await walk.through(railEntry(page, entry));
      const grid = page.getByRole('button').filter({ has: page.locator('strong + small') });
      for (let place = from; place < before; place++) {
        await expect(grid).toHaveCount(cards);
        await walk.through(grid.nth(place));
        // The people to choose from are among the first lists.
        const isReport = page.getByRole('heading', { name: 'Reporte de Desempeño' }).isVisible();
        if (walk instanceof Walk && (await isReport)) {
          const people = page.getByRole('combobox', { name: 'Colaborador' });
          await people.selectOption('carlos-ruiz');
          await walk.around('Desempeño de Carlos');
        }
        await page.goBack();
      }
    });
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
  journey(`Every door of the ${role} opens`, async ({ company, cloud, arrive }) => {
    await walkTwice({ company, cloud, arrive: () => arrive('phone') }, name, async (page, walk) => {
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
  });
}

journey('Every door of the deliverer opens', async ({ company, cloud, arrive }) => {
  await walkTwice(
    { company, cloud, arrive: () => arrive('phone') },
    'Jorge Peña',
    async (page, walk) => {
      const tabs = buttonsOf(page, 'Secciones');
      await expect(tabs).toHaveCount(5, { timeout: 60_000 });
      for (const tab of await tabs.all()) await walk.through(tab);
    },
  );
});

journey('Every door of the supervisor opens', async ({ company, cloud, arrive }) => {
  await walkTwice(
    { company, cloud, arrive: () => arrive('phone') },
    'Sofía Mejía',
    async (page, walk) => {
      const tabs = buttonsOf(page, 'Supervisión');
      await expect(tabs).toHaveCount(4, { timeout: 60_000 });
      for (const tab of await tabs.all()) await walk.through(tab);
      for (const name of ['CRM', 'Actividad', 'Estado', 'Ofertas']) {
        await tabs.first().click();
        await walk.through(page.getByRole('button', { name, exact: true }));
      }
    },
  );
});
