// The accountant's screen with all vouchers of the large company.
import type { Page } from 'playwright';
import type { Row } from './row';
import { IDLE_FIELD, searchRepeatedly } from './searches';
import type { Stage } from './stage';
import { timed } from './stopwatch';

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

async function openBooks(page: Page, section: string): Promise<void> {
  await page
    .getByRole('button', { name: /^contabilidad$/i })
    .first()
    .click();
  await page.getByTitle(`Abrir ${section}`).click();
}

async function plainVouchers(stage: Stage): Promise<number> {
  const page = await stage.plainPage();
  await button(page, 'readVouchers').click();
  return Number.parseFloat(
    await page.getByRole('status').getByText('ms').innerText({ timeout: 300_000 }),
  );
}

export const BOOKS_ROWS: Row[] = [
  {
    what: 'Opening the books, until the statements show',
    beside: 'the SDK alone reads the vouchers',
    async measure(stage) {
      const page = await stage.home('office');
      await stage.profile(page);
      const result = await timed(page, async () => {
        await openBooks(page, 'Estados financieros');
        return page.getByText('Total activos');
      });
      return { ...result, plain: await plainVouchers(stage) };
    },
  },
  {
    what: 'Slowest key at a desk, searching the vouchers of the books',
    beside: `${IDLE_FIELD}, on a phone`,
    goal: { millis: 50 },
    async measure(stage) {
      const page = await stage.home('office');
      await openBooks(page, 'Movimientos');
      await button(page, 'Limpiar búsqueda y filtros').click();
      const field = page.getByLabel('Buscar comprobantes');
      await field.click();
      await stage.profile(page);
      const times = await searchRepeatedly(page, field, 'tienda la esperanza');
      return { ...times, plain: await stage.plainKey() };
    },
  },
];
