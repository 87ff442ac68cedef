import type { Page } from 'playwright';
import { expect, journey } from './kit/journey';
import { pressInBar } from './kit/sellerDay';

journey(
  'what is written without the server is there again with it',
  async ({ company, cloud, arrive }) => {
    company.role('mercaderista', ['visitas:ver']);
    company.role('oficina', ['reportes:ver', 'ventas:ver']);
    const paula = company.user({ id: 'u-1', name: 'Paula Rincón', roleId: 'mercaderista' });
    const marta = company.user({ id: 'u-2', name: 'Marta Rojas', roleId: 'oficina' });

    const office = await arrive('desk');
    await office.enterAs(marta);
    await office.page.getByRole('button', { name: 'AUDITORÍA' }).click();
    await office.page.getByRole('button', { name: 'RESÚMENES DE VENTA DIARIOS' }).click();

    const street = await arrive('phone');
    const { page } = street;
    await street.enterAs(paula);
    await pressInBar(page, 'RESUMEN');
    await page.getByPlaceholder('Escribe aquí los puntos clave').fill('Tres visitas sin señal');
    await cloud.goAway();
    for (const person of [office, street]) person.expectErrors(/\[Sync\] No se pudo sincronizar/);
    await page.getByRole('button', { name: 'Enviar Reporte →' }).tap();
    await street.confirm('El resumen quedó guardado en este teléfono');
    await expect.poll(() => page.evaluate(countUnsentWrites)).toBe(1);
    await page.reload();
    await expect(page.getByText('Paula Rincón').first()).toBeVisible();
    expect(company.list('resumenes_diarios')).toEqual([]);

    await cloud.comeBack();
    await expect(office.page.getByText('Tres visitas sin señal')).toBeVisible({ timeout: 40_000 });
    expect(company.list('resumenes_diarios')).toMatchObject([
      { vendedorId: 'u-1', comentarios: 'Tres visitas sin señal' },
    ]);
  },
);

journey(
  'what a second tab could not send is sent by the one that stays, or at the next start',
  async ({ company, cloud, arrive }) => {
    company.role('mercaderista', ['visitas:ver']);
    const paula = company.user({ id: 'u-1', name: 'Paula Rincón', roleId: 'mercaderista' });
    const street = await arrive('phone');
    await street.enterAs(paula);
    await expect(street.page.getByText('Paula Rincón').first()).toBeVisible();
    street.expectErrors(/\[Sync\] No se pudo sincronizar/);
    const summaries = () => company.list('resumenes_diarios').map(({ comentarios }) => comentarios);

    const reportInSecondTab = async (text: string) => {
      const further = await street.page.context().newPage();
      await further.goto('/');
      await pressInBar(further, 'RESUMEN');
      await further.getByPlaceholder('Escribe aquí los puntos clave').fill(text);
      await cloud.goAway();
      await further.getByRole('button', { name: 'Enviar Reporte →' }).tap();
      await expect(further.getByRole('alertdialog')).toContainText('guardado en este teléfono');
      return further;
    };

    await (await reportInSecondTab('Tres visitas sin señal')).close({ runBeforeUnload: true });
    await cloud.comeBack();
    await expect.poll(summaries, { timeout: 40_000 }).toEqual(['Tres visitas sin señal']);

    const further = await reportInSecondTab('Una cuarta');
    await street.page.goto('about:blank');
    await further.close();
    await cloud.comeBack();
    await street.goTo();
    await expect.poll(summaries, { timeout: 40_000 }).toContain('Una cuarta');
  },
);

journey('a phone that is busy while it starts still keeps its data', async ({ arrive }) => {
  const { page } = await arrive('phone');
  await page.addInitScript(() => {
    const { request } = LockManager.prototype;
    LockManager.prototype.request = function (this: LockManager, ...wish: unknown[]) {
      const answer = Reflect.apply(request, this, wish);
      const end = performance.now() + 1500;
      while (performance.now() < end);
      return answer;
    };
  });
  await page.goto('/');
  await expect(page.getByRole('button', { name: 'Vendedor' })).toBeVisible();
  const held = await page.evaluate(async () => (await navigator.locks.query()).held);
  expect(held).toMatchObject([{ name: 'database-cache' }]);
});

journey(
  'a save in the third office tab of a browser goes out at once',
  async ({ company, arrive }) => {
    company.role('oficina', ['crm:ver', 'crm:oportunidades_editar']);
    const marta = company.user({ id: 'u-2', name: 'Marta Rojas', roleId: 'oficina' });
    company.store({
      'crm_oportunidades/a': { titulo: 'Nevera nueva', etapa: 'LEAD', status: 'ABIERTA', valor: 1 },
    });
    const person = await arrive('desk');
    await person.enterAs(marta);

    const open = async (page: Page) => {
      await page.getByRole('button', { name: /CRM/ }).first().click();
      await page.getByRole('button', { name: 'Pipeline', exact: true }).click();
    };
    await open(person.page);
    for (const stage of ['Contactado', 'Propuesta']) {
      const page = await person.page.context().newPage();
      await page.goto('/');
      await open(page);
      await page.getByRole('button', { name: /Nevera nueva/ }).hover();
      await page.mouse.down();
      const column = page.getByRole('region', { name: stage, exact: true });
      await column.hover();
      await column.hover({ position: { x: 20, y: 20 } });
      await expect(column).toHaveAttribute('data-over', 'true');
      await page.mouse.up();
      const stored = () => company.read('crm_oportunidades/a')?.etapa;
      await expect.poll(stored).toBe(stage.toUpperCase());
    }
  },
);

/** Runs in the page: the writes that the database client has put aside on the device. */
async function countUnsentWrites(): Promise<number> {
  const answerTo = <T>(request: IDBRequest<T>) =>
    new Promise<T>((resolve) => {
      request.onsuccess = () => resolve(request.result);
    });
  const { name } =
    (await indexedDB.databases()).find((one) => /^firestore/.test(one.name ?? '')) ?? {};
  if (!name) return 0;
  const database = await answerTo(indexedDB.open(name));
  const count = await answerTo(database.transaction('mutations').objectStore('mutations').count());
  database.close();
  return count;
}
