// A supplier's long invoice, entered in the large company.
import type { Row } from './row';
import { timed, untilQuiet } from './stopwatch';

const LINES = 50;

export const PURCHASE_ROWS: Row[] = [
  {
    what: `Saving a new purchase of ${LINES} lines`,
    beside: 'one transaction over as many products',
    goal: { millis: 2000 },
    async measure(stage) {
      const products = stage.company.database.transaction((tx) => tx.find('productos'));
      const page = await stage.home('office');
      const button = (name: string | RegExp) => page.getByRole('button', { name }).first();
      const lastLine = (field: string) => page.locator(`[aria-label="${field}"]`).last();

      await button(/^mercancia$/i).click();
      await page.getByLabel('Proveedor', { exact: true }).fill('altavega');
      await page.getByRole('listbox').getByRole('option').first().click();
      await page.getByLabel('Nº factura').fill('F-1002');
      for (const [place, { fields }] of products.slice(-LINES).entries()) {
        if (place > 0) await page.getByText('+ Agregar línea').click();
        await lastLine('Producto').fill(String(fields.sku));
        await page.keyboard.press('Enter');
        await lastLine('Costo').fill('1000');
      }
      await untilQuiet(page);
      await stage.profile(page);
      const result = await timed(page, async () => {
        await button('Cargar mercancía').click();
        return page.getByText('guardada con éxito');
      });
      return { ...result, plain: await stage.plain('changeProducts') };
    },
  },
];
