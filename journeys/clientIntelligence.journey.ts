/*
 * Gives one client a short history of orders and checks the figures, the alert and the product
 * suggestion drawn from it. A second client shares one product with the first, which is what makes
 * a suggestion possible. The journey then exports the page, opens the detailed list and moves to
 * the other client by search. The expected values depend on the order dates as seen from 10 June
 * 2026.
 */
import { expect, journey } from './kit/journey';

journey("One client's rhythm", async ({ company, arrive }) => {
  company.role('oficina', ['clientes:ver', 'clientes:ver_detalle', 'kpi:ver_cliente']);
  const laura = company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'oficina' });
  // One line of ten units at a tenth of the total, so the line and the order always agree.
  const order = (fecha: string, total: number, sku: string, estado = 'ENTREGADO') => ({
    clienteId: 'C-1',
    fecha,
    estado,
    total,
    items: [{ sku, nombre: `Producto ${sku}`, precio: total / 10, qty: 10, subtotal: total }],
  });
  // The cancelled order is by far the largest. If it slipped into the sums, it would show at once
  // in the 360,000 below.
  company.store({
    'clientes/C-1': { codigo: 'C-1', nombre: 'Ana Torres', nombre_negocio: 'Tienda La 15' },
    'clientes/C-2': { codigo: 'C-2', nombre: 'Luis Peña', nombre_negocio: 'Granero El Sol' },
    'pedidos/o-1': order('2026-04-21', 80_000, 'A'),
    'pedidos/o-2': order('2026-05-01', 70_000, 'B'),
    'pedidos/o-3': order('2026-05-21', 180_000, 'A'),
    'pedidos/o-4': order('2026-06-04', 30_000, 'A'),
    'pedidos/o-5': order('2026-06-09', 900_000, 'C', 'ANULADO'),
    'pedidos/o-6': {
      ...order('2026-06-09', 50_000, 'A'),
      clienteId: 'C-2',
      items: [
        { sku: 'A', nombre: 'Producto A', precio: 1000, qty: 1, subtotal: 1000 },
        { sku: 'D', nombre: 'Producto D', precio: 1000, qty: 1, subtotal: 1000 },
      ],
    },
  });
  const person = await arrive();
  const { page } = person;
  await person.enterAs(laura);
  await person.returnToScreen('CLIENTE_KARDEX', 'C-1');

  // The pattern must fit the whole term, so a longer label that contains the name is not taken.
  // The value is the first dd after it.
  const figure = (name: string) =>
    page
      .getByRole('term')
      .filter({ hasText: new RegExp(`^${name}$`) })
      .locator('xpath=following-sibling::dd[1]');
  await expect(page.getByText('total historico').first()).toBeVisible();
  await expect(page.getByText('$ 360.000', { exact: true })).toBeVisible();
  // 360,000 over the four orders that count is 90,000.
  await expect(figure('Ticket Prom')).toHaveText('$ 90.000');
  // The gaps are 10, 20 and 14 days; 44 / 3 is 14.7, shown as 15.
  await expect(figure('Frecuencia').first()).toHaveText('15');
  // The last two orders make 210,000 and the two before them 150,000, which is 40% more.
  await expect(figure('Tendencia')).toHaveText('+40%');
  // A quarter of that same 210,000.
  await expect(figure('Compras/Semana')).toHaveText('$ 52.500');
  await expect(figure('Ultima Compra')).toHaveText('4 de jun de 2026');
  // The last purchase on 4 June plus the 15 days between purchases.
  await expect(figure('Proxima Compra Est.')).toHaveText('19 de jun');
  const section = (title: string) =>
    page.locator('section').filter({ has: page.getByRole('heading', { name: title }) });
  await expect(section('Alertas y predicción').getByRole('listitem')).toHaveText([
    'Tendencia positiva: +40% vs mes anterior',
  ]);
  // The other client also buys product A, and D is what it has and this client lacks.
  await expect(section('Productos Sugeridos').getByRole('listitem')).toHaveText([
    /Producto D.*1 clientes similares/,
  ]);
  await person.picture('rhythm');

  // The wait starts before the click and is awaited after it, so a quick download cannot be
  // missed.
  const exported = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Exportar' }).click();
  expect((await exported).suggestedFilename()).toBe('Clientes360_2026-06-10.xlsx');

  await page.getByRole('button', { name: 'Kardex Detallado' }).click();
  await expect(section('Kardex de Compras').getByRole('row')).toHaveCount(5);
  // The search goes by the business name, while the option is found by the person's name.
  await page.getByPlaceholder('Buscar').fill('granero');
  await page.getByRole('option', { name: /Luis Peña/ }).click();
  await expect(page.getByRole('heading', { name: 'Luis Peña' })).toBeVisible();
});
