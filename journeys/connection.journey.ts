import { expect, journey } from './kit/journey';

journey(
  'what is written without the server is there again with it',
  async ({ company, cloud, arrive }) => {
    company.role('vendedor', ['ventas:ver']);
    const carlos = company.user({ id: 'u-1', name: 'Carlos Ruiz', roleId: 'vendedor' });
    const diana = company.user({ id: 'u-2', name: 'Diana Salas', roleId: 'vendedor' });

    const first = await arrive('phone');
    await first.goTo();
    await first.signIn('Vendedor', carlos.name, carlos.password);
    await expect(first.page.getByText('Carlos Ruiz').first()).toBeVisible();
    await first.openPage('DaySummaries');

    const second = await arrive('desk');
    await second.enterAs(diana);
    await second.openPage('DaySummaries');
    await second.page.getByLabel('Resumen').fill('Ruta del norte completa');
    await second.page.getByRole('button', { name: 'Guardar' }).click();
    await expect(first.page.getByText('Ruta del norte completa')).toBeVisible();

    await cloud.goAway();
    await first.page.getByLabel('Resumen').fill('Tres pedidos sin señal');
    await first.page.getByRole('button', { name: 'Guardar' }).click();
    await expect(first.page.getByText('Tres pedidos sin señal')).toBeVisible();
    await first.page.reload();
    await expect(first.page.getByText('Tres pedidos sin señal')).toBeVisible();
    expect(company.read('resumenes_diarios/u-1')).toBeUndefined();

    await cloud.comeBack();
    await expect(second.page.getByText('Tres pedidos sin señal')).toBeVisible({ timeout: 40_000 });
    expect(company.read('resumenes_diarios/u-1')).toMatchObject({
      texto: 'Tres pedidos sin señal',
    });
  },
);
