/*
 * Lets two people edit the same stored expense at the same time, each on a page of their own. In
 * the first round they change different fields and both changes must stay. In the second they
 * change the same field, and the later save is held back once before it may win.
 */
import type { Page } from 'playwright/test';
import { expect, journey } from './kit/journey';

journey.use({ startsAt: '2026-09-17 10:00' });

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const row = (page: Page, text: string) => page.getByRole('row').filter({ hasText: text });

journey(
  'Two people change one expense, and neither undoes the other',
  async ({ company, arrive }) => {
    company.role('gastos', ['gastos:ver', 'gastos:editar']);
    const expense = 'gastos_generales/taxi';
    company.store({
      [expense]: {
        fecha: '2026-09-15',
        beneficiario: 'Taxi Real',
        codigoCuentaContable: '519530',
        monto: 80000,
        updatedAt: new Date('2026-09-15T15:00Z'),
      },
    });
    const open = async (id: string, name: string) => {
      const person = await arrive('desk');
      await person.enterAs(company.user({ id, name, roleId: 'gastos' }));
      await person.page
        .getByRole('button', { name: /^gastos generales$/i })
        .first()
        .click();
      await row(person.page, 'Taxi Real').getByTitle('Editar gasto').click();
      return person;
    };
    const laura = await open('u-1', 'Laura Gómez');
    const ivan = await open('u-2', 'Iván Mora');
    const save = async (person: typeof laura, message: string | RegExp) => {
      await button(person.page, 'Actualizar').click();
      await person.confirm(message);
    };

    await ivan.page.getByLabel('Observacion').fill('Viaje al banco');
    await laura.page.getByLabel('Monto').fill('800000');
    await save(laura, 'Guardado');
    // Iván has not reloaded: Laura's amount has to reach his open form, beside the note he has
    // typed but not saved. His save must then keep both.
    await expect(ivan.page.getByLabel('Monto')).toHaveValue('800.000');
    await save(ivan, 'Guardado');
    expect(company.read(expense)).toMatchObject({ monto: 800000, observacion: 'Viaje al banco' });

    for (const { page } of [laura, ivan]) {
      await row(page, 'Viaje al banco').getByTitle('Editar gasto').click();
    }
    await ivan.page.getByLabel('Monto').fill('90000');
    await laura.page.getByLabel('Monto').fill('95000');
    await save(laura, 'Guardado');
    // Once 95000 shows in Iván's list, his save surely comes second. It is refused, naming the
    // other value, and 95000 stays; having been told, he may save again, and 90000 is stored.
    await expect(row(ivan.page, '-$95.000')).toBeVisible();
    await save(ivan, /Otro usuario modificó lo mismo.*"95000"/);
    expect(company.read(expense)).toMatchObject({ monto: 95000 });
    await save(ivan, 'Guardado');
    expect(company.read(expense)).toMatchObject({ monto: 90000 });
  },
);
