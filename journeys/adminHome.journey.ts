import { expect, journey } from './kit/journey';

const order = (fecha: string, estado: string, total?: number) => ({
  fecha,
  estado,
  total,
  clienteId: 'C-1',
  items: [],
});

journey('The home shows the figures of the month as they grow', async ({ company, arrive }) => {
  company.role('gerencia', ['dashboard:ver', 'clientes:ver', 'ventas:ver']);
  const laura = company.user({ id: 'u-1', name: 'Laura Gómez', roleId: 'gerencia' });
  company.user({ id: 'u-2', name: 'Carlos Ruiz', roleId: 'vendedor' });
  company.store({
    'configuracion/remuneracionRules': {
      rules: [{ userId: 'u-2', roleId: 'vendedor', salesQuota: 2_600_000 }],
    },
    'pedidos/o-1': order('2026-06-10', 'FACTURADO', 185_000),
    'pedidos/o-2': order('2026-06-10', 'ANULADO', 90_000),
    'pedidos/o-3': order('2026-06-02', 'ENTREGADO', 320_500),
    'pedidos/o-4': order('2026-06-03', 'FACTURADO'),
    'pedidos/o-5': order('2026-05-31', 'ENTREGADO', 999_000),
    'clientes_visitas/v-1': { fecha: '2026-06-10', clienteCodigo: 'C-1', estado: 'Finalizada' },
    'clientes_visitas/v-2': { fecha: '2026-05-30', clienteCodigo: 'C-1', estado: 'Finalizada' },
    'sys_kpi_definitions/k-1': {
      fieldKey: 'ventas_totales',
      label: 'Ventas Totales',
      type: 'CURRENCY',
      targetValue: 2_000_000,
      showInInicio: '1',
      order: 1,
    },
  });

  const person = await arrive();
  const { page } = person;
  await person.enterAs(laura);
  const cards = page.getByRole('region', { name: 'Mes' }).getByRole('article');
  await expect(cards).toHaveText([
    /Ventas Mes\$\s505\.500 ?25\.3% Meta/,
    /Pedidos Totales3Este Mes/,
    /Ventas Hoy\$\s185\.000/,
    /Visitas4Realizadas/,
  ]);

  company.store({ 'pedidos/o-6': order('2026-06-10', 'FACTURADO', 14_500) });
  const grown = [
    /Ventas Mes\$\s520\.000 ?26\.0% Meta/,
    /Pedidos Totales4Este Mes/,
    /Ventas Hoy\$\s199\.500/,
    /Visitas5Realizadas/,
  ];
  await expect(cards).toHaveText(grown);
  const chosen = page.getByRole('article', { name: 'Ventas Totales' });
  await expect(chosen).toContainText(/\$\s520\.000.*Meta: \$\s2\.600\.000/);
  await person.picture('home');

  await page.getByRole('button', { name: 'Contactos' }).click();
  await expect(cards).toHaveCount(0);
  // What stands there as soon as the home is drawn, before anything is counted again.
  await page.evaluate(() => {
    new MutationObserver((_, observer) => {
      const month = document.querySelector('section[aria-label="Mes"]');
      if (!month) return;
      observer.disconnect();
      document.body.dataset.firstFigures = month.textContent ?? '';
    }).observe(document.body, { childList: true, subtree: true });
  });
  await page.getByRole('button', { name: 'INICIO' }).click();
  await expect(cards).toHaveText(grown);
  expect(await page.evaluate(() => document.body.dataset.firstFigures)).toContain('520.000');
});
